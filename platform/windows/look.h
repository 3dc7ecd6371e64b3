#pragma once
#include "windows/control.h"
#include <QImage>
#include <QWidget>

// For controls that draw themselves.

/// Draws a text so that all of it is seen: words wrap where there is room below, and what is still too long gets smaller, down to half
/// its size. "&" marks the Alt letter behind it.
void drawCaption(QPainter &painter, const QRect &room, const QString &caption, Qt::Alignment alignment);
QSize captionSize(const QFont &font, int width, const QString &text);

/// Draws a picture as large as fits, sharp at any size and on any screen.
void drawPicture(QPainter &painter, const QRect &room, const QImage &image, bool enabled = true);

/// A widget that draws itself. Its text is a property, as with the toolkit's own.
class Drawn : public QWidget {
public:
    void apply(const Face &face);
    Qt::Alignment align = Qt::AlignLeft;
    Border border = Border::None;
protected:
    virtual void draw(QPainter &, const QRect &) {}
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *) override;
};

Qt::Alignment toolkitAlign(Align align);
