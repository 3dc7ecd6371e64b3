#include "windows/toolkit.h"
#include <QApplication>
#include <QFontMetricsF>
#include <QScreen>
#include <QStyleFactory>
#include <cmath>

std::function<void(const QString &, const QString &)> Program::onFault;

static QPalette calm() {
    QPalette p(QColor(240, 242, 245));
    p.setColor(QPalette::Window, QColor(240, 242, 245));
    p.setColor(QPalette::Base, Qt::white);
    p.setColor(QPalette::Button, QColor(250, 251, 252));
    p.setColor(QPalette::Highlight, QColor(36, 105, 186));
    return p;
}

Program::Program(int &argc, char **argv, const QString &name) {
    new QApplication(argc, argv);
    QApplication::setApplicationName(name);
    QApplication::setQuitOnLastWindowClosed(false);      // between two windows none is open
    QApplication::setStyle(QStyleFactory::create("Fusion"));
    QApplication::setPalette(calm());
    QApplication::setFont(font("Arial", textPixels(-10)));
    Toolkit::listen();
}

Program::~Program() { delete qApp; }
int Program::run() { return QApplication::exec(); }
void Program::quit() { QApplication::quit(); }

void yield() { Toolkit::runPosted(); repaint(); }
void repaint() { QCoreApplication::processEvents(QEventLoop::ExcludeUserInputEvents); }

int unitsAcross(int pixels) { return int(std::lround(pixels * 32 / 7.0)); }
int unitsDown(int pixels) { return pixels * 4; }
int pixelsAcross(int units) { return int(std::lround(units * 7 / 32.0)); }
int pixelsDown(int units) { return int(std::lround(units / 4.0)); }

int screenWidth() { QScreen *screen = QGuiApplication::primaryScreen(); return screen ? screen->size().width() : 800; }
int screenHeight() { QScreen *screen = QGuiApplication::primaryScreen(); return screen ? screen->size().height() : 600; }

int textWidth(const QString &text, int size, bool bold, const QString &font) {
    return unitsAcross(int(std::ceil(QFontMetricsF(::font(font, textPixels(size), bold ? 700 : 400)).horizontalAdvance(text))));
}
