#include "shell/options.h"

#include <gtest/gtest.h>

#include "classes/screens.h"
#include "shell/screens.h"

namespace {

TEST(Options, RunOnlyNamesThatAreKnown) {
    classes::forgetNames();
    shell::nameScreens();
    for (const QString& name : shell::namesOfOptions())
        EXPECT_TRUE(classes::isNamed(name)) << name.toStdString();
}

}  // namespace
