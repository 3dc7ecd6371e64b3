#include "windows/waiting.h"
#include "windows/dialogs.h"
#include "windows/look.h"
#include "windows/toolkit.h"
#include <QApplication>
#include <QLabel>
#include <QThread>

QString waitingText = "Esperando al servidor...";

/// No event may run meanwhile, not even one that paints: a statement is in the middle of its work. So the line is part of a window that is
/// there already, and painted by hand.
void showWaiting(bool waits) {
    if (!qApp || QThread::currentThread() != qApp->thread()) return;
    static QPointer<QLabel> line;
    static bool busy = false;                    // the script itself had shown the hourglass
    if (!waits) {
        if (!busy) hourglass(false);
        delete line;
        return;
    }
    busy = QApplication::overrideCursor();
    hourglass();
    QWidget *front = Toolkit::active() ? Toolkit::widget(*Toolkit::active())->window() : nullptr;
    if (!front || !front->isVisible()) return;
    line = new QLabel(waitingText, front);
    line->setFont(font("Arial", Toolkit::scaled(17), 700));
    line->setAlignment(Qt::AlignCenter);
    line->setAutoFillBackground(true);
    line->setFrameShape(QFrame::Box);
    line->setPalette(QPalette(Qt::black, QColor(255, 244, 200)));
    const QSize size = line->sizeHint() + QSize(Toolkit::scaled(40), Toolkit::scaled(16));
    line->setGeometry(QRect({(front->width() - size.width()) / 2, (front->height() - size.height()) / 2}, size).intersected(front->rect()));
    line->show();
    line->repaint();
}
