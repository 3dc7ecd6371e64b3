#include "datawindow/pictures.h"
#include "printing/printer.h"
#include "sql/waiting.h"
#include "windows/calmstyle.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/sizes.h"
#include "windows/toolkit/tester.h"
#include "windows/toolkit/windows.h"
#include "windows/waiting.h"
#include <QApplication>
#include <QFontMetricsF>
#include <QLibraryInfo>
#include <QPixmapCache>
#include <QPointer>
#include <QScreen>
#include <QStyleHints>
#include <QTranslator>
#include <cmath>
#include <unistd.h>

std::function<void(const QString &, const QString &)> Program::onFault;

/// Replaces the toolkit's page about its plugins, with which it ends the program where there is no display.
static void noDisplay(QtMsgType type, const QMessageLogContext &, const QString &) {
    if (type != QtFatalMsg) return;
    std::fputs("The display can't be opened: start the program on a desktop, as the user who is logged in there\n", stderr);
    _exit(1);
}

/// Keeps open files from programs started here, such as the lock that keeps the shop's database server alive: a browser may stay open for
/// days.
static void keepInheritedFiles() { close_range(3, ~0U, CLOSE_RANGE_CLOEXEC); }

Program::Program(int &argc, char **argv, const QString &name) {
    keepInheritedFiles();
    const auto usual = qInstallMessageHandler(noDisplay);
    new QApplication(argc, argv);
    qInstallMessageHandler(usual);
    QApplication::setApplicationName(name);
    QApplication::setQuitOnLastWindowClosed(false);              // between two windows there may be none
    QApplication::setStyle(new CalmStyle);
    QApplication::setPalette(CalmStyle::colours());
    QApplication::setFont(font("Arial", Toolkit::scaled(13)));
    QApplication::setWindowIcon(QIcon(QPixmap::fromImage(picture("AppIcon!"))));
    QGuiApplication::styleHints()->setMouseQuickSelectionThreshold(0);           // dragging selects sideways only, also below the text
    QApplication::setCursorFlashTime(0);                         // no blinking caret: an idle program rests
    QPixmapCache::setCacheLimit(64 * 1024);                      // kilobytes, for pictures as large as the screen
    Toolkit::listen();
    onServerWait = showWaiting;
    onPage = showPage;
}

Program::~Program() {
    Toolkit::Windows::quitting = true;
    for (Window *window : openWindows()) Toolkit::Windows::gone(*window);
    if (Toolkit::tester) Toolkit::tester->keeps = false;
    Toolkit::Windows::bury();
    delete qApp;
}

int Program::run() {
    Toolkit::Windows::running = true;
    return QApplication::exec();
}
void Program::quit() {
    Toolkit::Windows::quitting = true;
    QApplication::exit();                        // quit() would ask every window
}

void Program::setLanguage(const QString &code) {
    static QTranslator texts;                    // the toolkit's own texts are English
    QApplication::removeTranslator(&texts);
    if (texts.load("qtbase_" + code.toLower(), QLibraryInfo::path(QLibraryInfo::TranslationsPath))) QApplication::installTranslator(&texts);
}

void Toolkit::Events::failed(Object &of, const QString &what) {
    QString where = of.window() ? of.window()->name() : QString("");
    qWarning("%s: %s", qPrintable(where), qPrintable(what));
    if (tester) tester->failed(where, what);
    else if (Program::onFault) Program::onFault(where, what);
    else message(QCoreApplication::applicationName(), what, Icon::Stop);
}

int unitsAcross(int pixels) { return Toolkit::scale().units(QPointF(pixels, 0)).x(); }
int unitsDown(int pixels) { return Toolkit::scale().units(QPointF(0, pixels)).y(); }
int pixelsAcross(int units) { return Toolkit::scale().pixels(units, 0).x(); }
int pixelsDown(int units) { return Toolkit::scale().pixels(0, units).y(); }

static QSize screenSize() {
    if (Toolkit::Sizes::screen.isValid()) return Toolkit::Sizes::screen;
    return QGuiApplication::primaryScreen() ? QGuiApplication::primaryScreen()->size() : QSize(800, 600);
}
int screenWidth() { return screenSize().width(); }
int screenHeight() { return screenSize().height(); }

int textWidth(const QString &text, int size, bool bold, const QString &face) {
    return Scale().units({std::ceil(QFontMetricsF(font(face, textPixels(size), bold ? 700 : 400)).horizontalAdvance(text)), 0}).x();
}
