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
    qputenv("QT_FONT_DPI", "96");                        // texts grow with the layout, not with the desktop's own idea
    QFont::insertSubstitution("Arial", "Liberation Sans");
    new QApplication(argc, argv);
    QApplication::setApplicationName(name);
    QApplication::setQuitOnLastWindowClosed(false);      // between two windows none is open
    QApplication::setStyle(QStyleFactory::create("Fusion"));
    QApplication::setPalette(calm());
    QApplication::setFont(Toolkit::font("Arial", -10));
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
    return unitsAcross(int(std::ceil(QFontMetricsF(Toolkit::font(font, size, bold ? 700 : 400)).horizontalAdvance(text))));
}

QColor Toolkit::colour(int colour) {
    switch (colour) {
        case 33554432: return QApplication::palette().color(QPalette::WindowText);
        case 67108864: case 79741120: return QApplication::palette().color(QPalette::Window);
        case 1073741824: return QApplication::palette().color(QPalette::Base);
        case 536870912: case 553648127: return Qt::transparent;
        case 134217728 + 22: return QApplication::palette().color(QPalette::Light);
        case 134217728 + 23: return Qt::black;
        case 276856960: return QColor(0x80, 0x80, 0x80);
    }
    if (colour >= 134217728) return QApplication::palette().color(QPalette::Window);
    return QColor(colour & 255, colour >> 8 & 255, colour >> 16 & 255);
}

QFont Toolkit::font(const QString &name, int size, int weight, bool italic, bool underline) {
    QFont font(name.isEmpty() ? QString("Arial") : name);
    if (size < 0) font.setPointSizeF(-size);
    else if (size > 0) font.setPixelSize(std::max(1, pixelsDown(size)));
    font.setWeight(QFont::Weight(std::clamp(weight, 1, 1000)));
    font.setItalic(italic);
    font.setUnderline(underline);
    return font;
}
