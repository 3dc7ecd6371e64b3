#include "datawindow/style.h"
#include <QGuiApplication>
#include <QPalette>

QColor colour(qint64 number) {
    const QColor plain(number & 255, number >> 8 & 255, number >> 16 & 255);
    const QPalette look = QGuiApplication::palette();
    switch (number >> 24) { // high bits: what the number stands for; the others are the colour that it had when it was chosen
    case 0x02: return look.color(QPalette::WindowText);
    case 0x04: return look.color(QPalette::Window);
    case 0x08:
        if ((number & 255) == 22) return look.color(QPalette::Midlight);
        return (number & 255) == 23 ? QColor(Qt::black) : look.color(QPalette::Window);
    case 0x20: return Qt::transparent;
    case 0x40: return look.color(QPalette::Base);
    }
    return plain;
}

static QString twin(const QString &face) {
    struct Twin { const char *name, *shown; };
    static constexpr Twin twins[] = {
        {"Arial Narrow", "Liberation Sans Narrow"}, {"Arial", "Liberation Sans"}, {"Courier", "Liberation Mono"},
        {"Times", "Liberation Serif"}};
    for (const Twin &t : twins)
        if (face.startsWith(QLatin1String(t.name), Qt::CaseInsensitive)) return QLatin1String(t.shown);
    return face.isEmpty() ? QStringLiteral("Liberation Sans") : face;
}

QFont font(const QString &face, double pixels, int weight, bool italic, bool underline) {
    QFont f(QStringList{twin(face), QStringLiteral("Liberation Sans")});
    f.setPixelSize(qMax(1, qRound(pixels)));
    f.setBold(weight >= 600);
    f.setItalic(italic);
    f.setUnderline(underline);
    f.setHintingPreference(QFont::PreferVerticalHinting);        // widths grow with the size, so what fits at one zoom fits at all
    return f;
}
