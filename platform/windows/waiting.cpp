#include "windows/waiting.h"
#include "windows/dialogs.h"
#include "windows/look.h"
#include "windows/toolkit/keys.h"
#include "windows/toolkit/windows.h"
#include <QApplication>
#include <QLabel>
#include <QProgressBar>
#include <QProgressDialog>
#include <QThread>

QString waitingText = "Esperando al servidor...", pageText = "Página %1 de %2";

/// Shows that the program waits for the server. No event may run meanwhile, not even one that paints, since a statement is in the middle of
/// its work. So the line is part of a window that is there already, and painted by hand.
void showWaiting(bool waits) {
    if (!qApp || QThread::currentThread() != qApp->thread()) return;
    static QPointer<QLabel> line;
    static bool busy = false;                    // the script had shown the hourglass itself
    if (!waits) {
        if (!busy) hourglass(false);
        delete line;
        Toolkit::Keys::serverIsBack();
        return;
    }
    busy = QApplication::overrideCursor();
    hourglass();
    QWidget *front = Toolkit::Windows::active() ? Toolkit::widget(*Toolkit::Windows::active())->window() : nullptr;
    if (!front || !front->isVisible() || front->findChild<QProgressBar *>()) return;     // a bar says more, and stays in sight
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

bool showPage(int page, int pages) {
    constexpr int quick = 50;                    // a print of so many pages is over before anybody wonders
    static std::unique_ptr<QProgressDialog> box;
    if (pages <= quick) return true;
    if (page == 1) {
        box = std::make_unique<QProgressDialog>(QString(), buttonTexts.cancel, 0, pages, QApplication::activeWindow());
        box->setWindowModality(Qt::ApplicationModal);            // nothing else may change the printed rows
        box->setMinimumDuration(1000);
        box->setMinimumWidth(Toolkit::scaled(360));
        box->setAutoClose(false);
    }
    if (page % 10 == 0) {
        box->setLabelText(pageText.arg(page).arg(pages));
        box->setValue(page);
    }
    const bool goesOn = !box->wasCanceled();
    if (!goesOn || page == pages) box.reset();
    return goesOn;
}
