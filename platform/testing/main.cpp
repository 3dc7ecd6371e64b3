#include "windows/program.h"
#include <QByteArray>
#include <gtest/gtest.h>

int main(int argc, char **argv) {
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" PROJECT_FOLDER "/platform/testing/screen.json");
    testing::InitGoogleTest(&argc, argv);
    Program program(argc, argv, "test");
    return RUN_ALL_TESTS();
}
