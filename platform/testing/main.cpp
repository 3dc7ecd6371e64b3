/*
 * Runs all tests within one Program, offscreen unless the environment names a platform.
 */
#include "testing/folder.h"
#include "windows/program.h"
#include <QByteArray>
#include <gtest/gtest.h>

int main(int argc, char **argv) {
    const QString screen = "offscreen:configfile=" + projectFolder() + "/platform/testing/screen.json";
    // Has to precede Program: Qt reads the variable when the application is created.
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", screen.toUtf8());
    testing::InitGoogleTest(&argc, argv);
    Program program(argc, argv, "test");
    return RUN_ALL_TESTS();
}
