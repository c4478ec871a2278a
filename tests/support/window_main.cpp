// The main function of tests that show windows or need an event loop.
#include <gtest/gtest.h>

#include "classes/look.h"
#include "classes/loop.h"

int main(int argc, char** argv) {
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
    testing::InitGoogleTest(&argc, argv);
    classes::Application application(argc, argv);
    classes::look::dress(application);
    return RUN_ALL_TESTS();
}
