#pragma once
#include "windows/keys.h"
#include <QPoint>

class QWidget;

/// Clicks with the left button on a widget; fails where it is hidden, disabled or covered.
void clickAt(QWidget &widget, QPoint at, bool twice = false, Modifiers with = Modifiers::None);
void dragAt(QWidget &widget, QPoint from, QPoint to);
