#include "shell/options.h"

#include <gtest/gtest.h>

#include "classes/screens.h"
#include "shell/screens.h"

namespace {

// Each goes from here when it is built.
const QStringList NotBuiltYet = {

    // The updater
    "update_app",
};

TEST(Options, RunOnlyNamesThatAreKnown) {
    classes::forgetNames();
    shell::nameScreens();
    for (const QString& name : shell::namesOfOptions())
        EXPECT_NE(classes::isNamed(name), NotBuiltYet.contains(name)) << name.toStdString();
}

}  // namespace
