#pragma once
#include <QLineEdit>

/// One line of typed text. What is selected when it gets the focus, scripts decide, however the focus came.
class Line : public QLineEdit {
protected:
    void focusInEvent(QFocusEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
private:
    bool entered = false;                        // by the click that follows
};
