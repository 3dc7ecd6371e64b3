/*
 * Draws captions and pictures into given rectangles, and supplies the base of widgets that paint
 * themselves. A caption is shrunk until it fits, then placed on whole pixels, and cut with an
 * ellipsis as the last resort in a low room. Pictures are scaled in device pixels and kept in the
 * pixmap cache. A Drawn paints pen colour and border itself and hands the remaining room to the
 * virtual `draw`.
 */
#include "windows/look.h"
#include "datawindow/pictures.h"
#include "windows/toolkit.h"
#include <QEvent>
#include <QPainter>
#include <QPixmapCache>
#include <QRegularExpression>

// --- Texts

static constexpr int Wrapped = Qt::TextWordWrap | Qt::TextShowMnemonic;

// The height of 10000 leaves room for wrapping. A single word wider than `width` is not broken, so
// the result can be wider than asked, which is how drawCaption notices it.
QSize captionSize(const QFont &font, int width, const QString &text) {
    return QFontMetrics(font).boundingRect(0, 0, width, 10000, Wrapped, text).size();
}

void drawCaption(QPainter &painter, const QRect &room, const QString &caption, Qt::Alignment alignment) {
    if (caption.isEmpty() || room.isEmpty()) return;
    static const QRegularExpression itself("&&|&(?!\\w)");       // marks without a letter: "Fish & chips"
    const QString text = QString(caption).replace(itself, "&&");
    QFont font = painter.font();
    const int full = font.pixelSize();
    // Half the size, but not below 8 pixels unless the font starts smaller: 20 goes down to 10, 12
    // to 8, and 6 stays 6.
    const int least = std::max(full / 2, std::min(full, 8));
    auto fits = [&] {
        const QSize size = captionSize(font, room.width(), text);
        const int line = QFontMetrics(font).height();
        // With a line height of 16, one line may overrun the room by 2 pixels, while wrapped lines
        // get no such allowance.
        const int spare = size.height() > line ? 0 : line / 8;  // a single line needs no distance
        return size.width() <= room.width() && size.height() <= room.height() + spare;
    };
    for (int pixels = full; !fits() && pixels > least;) font.setPixelSize(--pixels);
    painter.save();
    painter.setFont(font);
    QRect lines = room;
    if (int line = painter.fontMetrics().height(); line > room.height()) {       // a room a little too low cuts above and below alike
        lines.setHeight(line);
        lines.moveCenter(room.center());
    }
    double toPixel = 0;                          // between two pixels, the line below a letter would touch it
    if (alignment & Qt::AlignVCenter) {
        const QFontMetricsF metrics(font);
        const double high = metrics.boundingRect(QRectF(0, 0, room.width(), 10000), Wrapped, text).height();
        const double baseline = (lines.height() - high) / 2 + metrics.ascent();
        // With 21 pixels of height, a text 16 high and an ascent of 13, the baseline falls at
        // 15.5, so the text moves down by 0.5.
        toPixel = std::round(baseline) - baseline;
    }
    const bool one = room.height() < 2 * painter.fontMetrics().height();
    const QString shown = one && !fits() ? painter.fontMetrics().elidedText(text, Qt::ElideRight, room.width(), Qt::TextShowMnemonic)
        : text;
    painter.drawText(QRectF(lines).translated(0, toPixel), int(alignment) | Wrapped | Qt::TextDontClip, shown);
    painter.restore();
}

// --- Pictures

void drawPicture(QPainter &painter, const QRect &room, const QImage &image, bool enabled) {
    if (image.isNull() || room.isEmpty()) return;
    const qreal ratio = painter.device()->devicePixelRatio();
    // A room of 100 x 50 at a ratio of 1.5 needs 150 x 75 pixels; setDevicePixelRatio below makes
    // them cover 100 x 50 again.
    const QSize pixels = (QSizeF(room.size()) * ratio).toSize();
    const QString key = QString("%1/%2x%3").arg(image.cacheKey()).arg(pixels.width()).arg(pixels.height());
    QPixmap scaled;
    if (!QPixmapCache::find(key, &scaled)) {
        scaled = QPixmap::fromImage(sharp(image, pixels).scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
        scaled.setDevicePixelRatio(ratio);
        QPixmapCache::insert(key, scaled);
    }
    painter.setOpacity(enabled ? 1 : 0.4);
    painter.drawPixmap(room.topLeft(), scaled);
    painter.setOpacity(1);
}

// --- Widgets that draw themselves

Qt::Alignment toolkitAlign(Align align) {
    if (align == Align::Right) return Qt::AlignRight;
    return align == Align::Centre ? Qt::AlignHCenter : Qt::AlignLeft;
}

void Drawn::apply(const Face &face) {
    if (face.align != Align::Own) align = toolkitAlign(face.align);
    if (face.border != Border::Own) border = face.border;
    update();
}

bool Drawn::event(QEvent *event) {
    switch (event->type()) {
        case QEvent::DynamicPropertyChange: case QEvent::FontChange: case QEvent::PaletteChange: case QEvent::EnabledChange:
            update();
            break;
        default: break;
    }
    return QWidget::event(event);
}

void Drawn::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setPen(palette().color(isEnabled() ? QPalette::Normal : QPalette::Disabled, foregroundRole()));
    QRect room = rect();
    if (border != Border::None) {
        painter.save();
        painter.setPen(palette().color(QPalette::Mid));
        // A one pixel pen draws the right and bottom edges just outside the rectangle's size,
        // hence one less to stay inside the widget.
        painter.drawRect(room.adjusted(0, 0, -1, -1));
        painter.restore();
        room.adjust(4, 1, -4, -1);
    }
    draw(painter, room);
}
