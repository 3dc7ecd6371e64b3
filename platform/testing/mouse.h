#pragma once
#include "windows/keys.h"
#include <QPoint>

class QWidget;

/// The left button, where the user sees the widget; fails when it is hidden, disabled or covered there.
void clickAt(QWidget &widget, QPoint at, bool twice = false, Modifiers with = Modifiers::None);
void dragAt(QWidget &widget, QPoint from, QPoint to);
