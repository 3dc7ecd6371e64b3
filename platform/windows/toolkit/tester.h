#pragma once
#include "windows/toolkit.h"
#include <optional>

/// The user's part, which a test takes.
struct Toolkit::Tester {
    virtual ~Tester() = default;
    virtual std::optional<Reply> asked(const QString &window, const Any &parameter) = 0;         ///< an answer given beforehand
    virtual void waiting(Window &dialog) = 0; ///< drives an open dialog, or fails the test
    virtual std::optional<int> message(const QString &title, const QString &text) = 0;
    virtual std::optional<QString> file(const QString &title) = 0;                               ///< nothing: cancelled
    virtual QString menu() = 0;                                                                  ///< the item chosen in a pop-up menu
    virtual void failed(const QString &where, const QString &what) = 0;
    bool keeps = true;                           ///< closed windows stay readable
};
