/*
 * A proxy style that takes over painting, the places of parts, sizes, metrics and hints in one
 * class. QProxyStyle passes whatever isn't overridden on to the style beneath it.
 */
#pragma once
#include <QProxyStyle>

/// The look of the program: flat and even, the focus a clear blue edge, sizes that grow with the text.
class CalmStyle : public QProxyStyle {
public:
    CalmStyle();
    static QPalette colours();

    void drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter, const QWidget *widget) const override;
    void drawControl(ControlElement element, const QStyleOption *option, QPainter *painter, const QWidget *widget) const override;
    void drawComplexControl(ComplexControl control, const QStyleOptionComplex *option, QPainter *painter,
                            const QWidget *widget) const override;
    // Qt also asks for these places to find which part the mouse is on, so they must agree with
    // what drawComplexControl() paints.
    QRect subControlRect(ComplexControl control, const QStyleOptionComplex *option, SubControl part, const QWidget *widget) const override;
    QSize sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &size, const QWidget *widget) const override;
    int pixelMetric(PixelMetric metric, const QStyleOption *option, const QWidget *widget) const override;
    int styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget, QStyleHintReturn *more) const override;
};
