/*
 * Gives the window tests a shared record of events: w_talking and its controls append words to
 * happened, and a test compares them through story(). Since the list is global to the test
 * program, the Story fixture empties it before a test begins.
 */
#pragma once
#include "testing/testing.h"
#include "windows/dialogs.h"
#include "windows/frame.h"
#include "windows/program.h"
#include <gtest/gtest.h>

/// Events in their order, joined by blanks. Reading empties the list.
inline QStringList happened;
inline std::string story() { return std::exchange(happened, {}).join(' ').toStdString(); }

class Story : public testing::Test { protected: Story() { happened.clear(); } };

/// A window that writes down each of its events.
class w_talking : public Window {
public:
    w_talking();
    void open() override { happened << "open"; }
    void activate() override { happened << "activate"; }
    void deactivate() override { happened << "deactivate"; }
    bool closequery() override { happened << "closequery"; return leaves; }
    void close() override { happened << "close"; }
    long key(Key key, Modifiers modifiers) override;

    // The controls are built before the constructor's body runs, which is why that body can attach
    // handlers to them.
    StaticText     st_name   {*this, {.at = {40, 40, 500, 64}, .text = "&Nombre"}};
    SingleLineEdit sle_code  {*this, {.at = {40, 120, 800, 92}, .tab = 10}};
    SingleLineEdit sle_name  {*this, {.at = {40, 240, 800, 92}, .tab = 20}};
    CommandButton  cb_accept {*this, {.at = {40, 400, 402, 128}, .text = "&Aceptar", .tab = 30, .isDefault = true}};
    CommandButton  cb_cancel {*this, {.at = {460, 400, 402, 128}, .text = "&Cancelar", .tab = 40, .isCancel = true}};

    // These let a test decide what closequery() and key() answer, and whether key() writes
    // anything down.
    bool leaves = true, tellsKeys = false;
    long keyAnswer = 0;
};
