/*
 * Finds pictures by name and draws a substitute where there is no file. picture() looks on the
 * disk first and falls back to drawn(), which composes an image from a table of icons, texts and
 * key shapes. Such an image carries its name as a text entry; sharp() reads that and draws it anew
 * at the wanted size, while photos are scaled down. Both functions keep their results in static
 * tables.
 */
#include "datawindow/pictures.h"
#include "system/files.h"
#include <QDateTime>
#include <QFileInfo>
#include <QHash>
#include <QImageReader>
#include <QPainter>

namespace {

constexpr QRgb none = 0, dark = 0xff232629, green = 0xff1e9e55, red = 0xffda4453, blue = 0xff2469ba, orange = 0xffe07b00,
    white = 0xffffffff;
constexpr bool key = true;

struct StandIn {
    int size;
    const char *icon;
    QRgb ink;
    const char *names;
    bool isKey = false;
};

const StandIn standIns[] = {
#include "../../resources/pictures.inc"
};

const StandIn *standIn(const QString &name) {
    static const QHash<QString, const StandIn *> byName = [] {
        QHash<QString, const StandIn *> all;
        // An entry answers to several names separated by blanks; where two entries share a name,
        // the later one wins. The names are kept in lower case, so they have to be asked for in
        // lower case.
        for (const StandIn &one : standIns) for (const QString &answers : QString(one.names).toLower().split(' ')) all[answers] = &one;
        return all;
    }();
    return byName.value(name);
}

void drawKey(QPainter &painter, const QRect &room, bool held) {
    const double side = std::min(room.width(), room.height());
    const double edge = side / 40;
    painter.setPen(QPen(QColor(held ? blue : 0xffb4bec8), edge));
    painter.setBrush(QColor(held ? 0xffcfe3f7 : 0xfffafbfc));
    // Moved in by the width of the pen, so that the outline isn't cut off at the border.
    painter.drawRoundedRect(QRectF(room).adjusted(edge, edge, -edge, -edge), side / 8, side / 8);
}

void drawText(QPainter &painter, const QRect &place, const QString &text, QRgb ink) {
    QFont font("Liberation Sans");
    // A single character gets the full height; longer texts get two thirds, 16 pixels of 24.
    font.setPixelSize(text.size() > 1 ? place.height() * 2 / 3 : place.height());
    painter.setFont(font);
    painter.setPen(QColor(ink ? ink : dark));
    painter.drawText(place, Qt::AlignCenter | Qt::TextDontClip, text);
}

void drawIcon(QPainter &painter, const QRect &place, const QString &icon, QRgb ink) {
    QImageReader file("/usr/share/icons/breeze/" + icon + ".svg");
    file.setScaledSize(place.size());
    QImage shape = file.read();
    // Without a readable icon the image stays transparent, or shows just its key.
    if (shape.isNull()) return;
    if (ink) {
        QPainter tint(&shape);
        // Replaces the colours of the shape but keeps its transparency. Ink 0 leaves the icon as
        // it is.
        tint.setCompositionMode(QPainter::CompositionMode_SourceIn);
        tint.fillRect(shape.rect(), QColor(ink));
    }
    painter.drawImage(place, shape);
}

QImage drawn(const QString &name, QSize pixels = {}) {
    const StandIn *wanted = standIn(name);
    // A name that is unknown as it stands but ends in n is looked up without the n, and its key is
    // drawn held down. The full name goes first, so a known name ending in n isn't shortened.
    const bool held = !wanted && name.endsWith('n');
    if (held) wanted = standIn(name.chopped(1));
    if (!wanted) return {};
    if (pixels.isEmpty()) pixels = QSize(wanted->size, wanted->size);

    QImage image(pixels, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    image.setText("stands for", name);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    int side = std::min(pixels.width(), pixels.height());
    if (wanted->isKey) {
        drawKey(painter, image.rect(), held);
        // A key of 24 pixels leaves 15 for its icon.
        side = side * 5 / 8;
    }
    QRect place(0, 0, side, side);
    place.moveCenter(image.rect().center());
    const QString icon = wanted->icon;
    if (icon.startsWith("text/")) drawText(painter, place, icon.mid(5), wanted->ink);
    else if (!icon.isEmpty()) drawIcon(painter, place, icon, wanted->ink);
    return image;
}

}

QImage photo(const QString &path) {
    constexpr int enough = 2000;                 // pixels of the longer side
    QImageReader file(path);
    file.setAutoTransform(true);
    const QSize size = file.size();
    // A photo of 4000 x 3000 is read as 2000 x 1500. An unreadable file has an invalid size, which
    // stays below the limit, and read() then gives a null image.
    if (std::max(size.width(), size.height()) > enough) file.setScaledSize(size.scaled(enough, enough, Qt::KeepAspectRatio));
    return file.read();
}

QImage picture(const QString &name) {
    struct Known { QDateTime changed; QImage image; };
    static QHash<QString, Known> known;
    if (name.isEmpty() || name == "_") return {};
    const QFileInfo file(diskPath(name));
    Known &picture = known[file.filePath()];
    const QDateTime changed = file.lastModified();
    // A file with another time is read again. A missing file has no valid time and gets a drawn
    // picture; a name that yields neither is tried anew at the next call.
    if (picture.image.isNull() || picture.changed != changed)
        picture = {changed, changed.isValid() ? photo(file.filePath()) : drawn(file.completeBaseName().toLower())};
    return picture.image;
}

QImage sharp(const QImage &picture, const QSize &pixels) {
    const QString icon = picture.text("stands for");
    // A photo no wider than asked is returned as it is, not enlarged.
    if (picture.size() == pixels || (icon.isEmpty() && picture.width() <= pixels.width())) return picture;
    static QHash<QString, QImage> known;
    constexpr int enough = 500;                  // pictures that are kept; photos of a long list come and go
    // Emptied before the reference below is taken, which would otherwise be left pointing to a
    // removed entry.
    if (known.size() > enough) known.clear();
    QImage &image = known[QString("%1 %2 %3").arg(icon.isEmpty() ? QString::number(picture.cacheKey()) : icon).arg(pixels.width())
                          .arg(pixels.height())];
    if (image.isNull())
        image = icon.isEmpty() ? picture.scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation) : drawn(icon, pixels);
    return image;
}
