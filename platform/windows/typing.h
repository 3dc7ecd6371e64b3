#pragma once
#include "values/mask.h"
#include <QComboBox>
#include <QElapsedTimer>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <functional>
#include <optional>

class QToolButton;

// Widgets of the toolkit in which the user types: as boxes, and as fields of data windows.

/// A box of one line. Its mask knows what a key does to the text; without a mask the box simply takes the character. As with the toolkit's
/// own, textEdited tells of the user's changes, textChanged of all.
class Line : public QLineEdit {
public:
    explicit Line(QWidget *parent = nullptr);

    Mask mask;
    int limit = 0;                               // letters that can be typed; 0: no limit
    bool upper = false;                          // turns typed letters into capitals
    bool bare = false;                           // a text that is too long loses blanks, points, hyphens and round brackets
    std::function<void()> full;                  // called when the last place of the mask was typed
    std::function<void()> clicked;

    void showArrows(bool on);                    ///< arrows that step a number, or the part of a date at the caret
    std::optional<Decimal> least, most;          // range of a number
    bool ranged = false;                         // a range was set
    bool numeric = false;                        // takes numbers, though it has no mask for them
    bool whole = false;                          // those have no decimals
    bool measures() const; ///< whether it takes an amount or a date, which no scanned code is. Digits alone may be either
    bool takesNumber() const;                    ///< or a date: those are selected when the user comes to them

    /// The text after a key, typed at the caret or over the selection.
    template <class What> Edited after(Edited (Mask::*key)(const QString &, int, int, What) const, const std::decay_t<What> &what) const {
        return (mask.*key)(text(), hasSelectedText() ? selectionStart() : cursorPosition(), int(selectedText().size()), what);
    }
    /// Changes text and caret together, so that scripts see both.
    void show(const Edited &now);
    bool isSelected() const { return selectedText().size() == text().size(); }   ///< the whole text is: the next key replaces it
    void noteClick();                            ///< the user has clicked here: the next click sets the caret, unless he types before

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
private:
    bool take(Edited now);
    bool inRange(const QString &typed) const;
    void type(const QString &characters, bool keypad = false);
    void paste();
    bool isBehind(QChar character, bool keypad);
    void regroup(QChar character);
    void beginAnew();
    void spin(int by);
    void placeArrows();
    void selectAt(const QPointF &click);
    void comeBack();

    QToolButton *arrows[2] {};
    QString before;                              // the text when the focus came
    qint64 clickedAfter = -1;                    // the last key that was struck before the last click; -1: none since the focus came
    bool away = false;                           // the focus is in another window, and nothing was typed here since
    std::optional<QPoint> pressed;               // where a click has left everything selected
    bool ended = false;                          // a comma has ended a whole number
    QString struck;                              // the characters struck since the number was begun; "?" in front: not all are known
};

/// A box of several lines; Enter makes a new one.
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

/// A drop-down list. In a closed one letters, arrows and the wheel pass entries on their way to another one: nothing is chosen yet.
class DropDown : public QComboBox {
public:
    using QComboBox::QComboBox;
    bool passing = false;                        // such a key or the wheel is at work
protected:
    void keyPressEvent(QKeyEvent *event) override;
private:
    QElapsedTimer searched;                      // since the last letter
};
