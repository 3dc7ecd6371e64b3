/*
 * An event filter notes when the control's widget gets a Paint event. The destructor processes
 * events until then, so the end of the scope does the waiting.
 */
#pragma once
#include "windows/toolkit.h"
#include <QCoreApplication>
#include <QEvent>

/// Waits until the control has been painted again.
class Painted : public QObject {
public:
    explicit Painted(Control &control) { Toolkit::widget(control)->installEventFilter(this); }
    ~Painted() override { while (!is) QCoreApplication::processEvents(); }
private:
    bool eventFilter(QObject *, QEvent *event) override { is |= event->type() == QEvent::Paint; return false; }
    bool is = false;
};
