#pragma once
#include "values/mask.h"
#include <QLineEdit>
#include <QPlainTextEdit>
#include <functional>
#include <optional>

class QToolButton;

// The toolkit's widgets in which the user types: as boxes, and as fields of data windows.

/// One line. What a key does to the text, its mask knows; without one it simply takes the character. As with the toolkit's own, textEdited
/// tells of the user's changes, textChanged of all.
class Line : public QLineEdit {
public:
    explicit Line(QWidget *parent = nullptr);

    Mask mask;
    int limit = 0;                               // for typing; 0 none
    bool upper = false;                          // what is typed turns into capitals
    std::function<void()> full;                  // typed into the last place of the mask
    std::function<void()> clicked;

    void showArrows(bool on);                    ///< that step a number, or the part of a date at the caret
    std::optional<Decimal> least, most;          // of a number
    bool ranged = false;                         // somebody has said so
    bool numeric = false;                        // takes numbers, though no mask says so
    bool measures() const;                       ///< an amount or a date, which no scanned code is. Digits alone may be either

    /// What the mask makes of a key, at the caret or the selection.
    template <class What> Edited after(Edited (Mask::*key)(const QString &, int, int, What) const, const std::decay_t<What> &what) const {
        return (mask.*key)(text(), hasSelectedText() ? selectionStart() : cursorPosition(), int(selectedText().size()), what);
    }
    /// The text and the caret change together, so that scripts see both.
    void show(const Edited &now);

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
private:
    bool take(const Edited &now);
    bool inRange(const QString &typed) const;
    void type(const QString &characters);
    void spin(int by);
    void placeArrows();

    QToolButton *arrows[2] {};
    QString before;                              // as it was when the focus came
    bool entered = false;                        // by the click that follows
};

/// Several lines; Enter makes a new one.
class Lines : public QPlainTextEdit {
public:
    using QPlainTextEdit::QPlainTextEdit;
    int limit = 0;
    bool upper = false;
protected:
    void keyPressEvent(QKeyEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *event) override;
    void insertFromMimeData(const QMimeData *source) override;
private:
    void put(const QString &text);
};
