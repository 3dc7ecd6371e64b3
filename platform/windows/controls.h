#pragma once
#include "values/mask.h"
#include "windows/control.h"
#include <QStringList>

class QStringListModel;

// Each kind of control. Events of the mouse get the place, in layout units from the control's corner.

class StaticText : public Control {
public:
    StaticText(Container &parent, const Face &face = {});
    Event<void()> clicked {*this}, doubleclicked {*this};
protected:
    void apply(const Face &face) override;
};

/// A text that opens an address in the browser.
class Hyperlink : public StaticText {
public:
    Hyperlink(Container &parent, const Face &face = {}, const QString &address = {});
    QString address;
};

class GroupBox : public Control { public: GroupBox(Container &parent, const Face &face = {}); };

/// A picture by its stored name ("recursos\x.gif"), stock name ("AppIcon!") or bytes. A missing file shows an empty picture.
class Picture : public Control {
public:
    Picture(Container &parent, const Face &face = {});
    QString file() const;
    void setFile(const QString &file);           ///< the same name again reloads the file
    void setBytes(const QByteArray &bytes);
    Event<void()> clicked {*this}, doubleclicked {*this};
    Event<void(int, int)> mouseDown {*this}, mouseUp {*this}, rightDown {*this};
protected:
    void apply(const Face &face) override;
};

class CommandButton : public Control {
public:
    CommandButton(Container &parent, const Face &face = {});
    bool isDefault() const;
    void setDefault(bool on);
    bool isCancel() const;
    void setCancel(bool on);
    Event<void()> clicked {*this};
    Event<long(Key, Modifiers)> key {*this};     // 1: nothing further
    Event<void(Key, Modifiers)> keyUp {*this};
    Event<void(int, int)> mouseDown {*this}, mouseUp {*this}, rightDown {*this};
protected:
    void apply(const Face &face) override;
    bool uses(Key key) const override;
    long pressed(Key key, Modifiers modifiers) override;
    void released(Key key, Modifiers modifiers) override;
private:
    bool defaults = false, cancels = false;
};

class PictureButton : public CommandButton {
public:
    PictureButton(Container &parent, const Face &face = {});
    QString file() const;
    void setFile(const QString &file);
    void setDisabledFile(const QString &file);
protected:
    void apply(const Face &face) override;
};

/// Background of the box, or the field of a list, that has the focus. Where it is set, a box also selects its text when it gets the focus,
/// unless it has several lines. Numbers and dates are always selected then.
extern int focusColour;

/// Ancestor of all boxes for typing.
class TextBox : public Control {
public:
    virtual QString selectedText() const = 0;
    virtual void selectText(int from, int length) = 0;           ///< counts from 1
    void selectAll() { selectText(1, int(text().size())); }      ///< what is typed next replaces the text
    virtual int position() const = 0;                            ///< place of the caret, from 1
    virtual bool readOnly() const = 0;
    virtual void setReadOnly(bool on) = 0;
    virtual int limit() const = 0;
    virtual void setLimit(int characters) = 0;                   ///< limit for typing; 0 for none
    bool marksFocus = true;                      ///< shows the focus by focusColour

    Event<long(Key, Modifiers)> keyDown {*this}; // before the text changes; 1: the key does nothing
    Event<void(Key, Modifiers)> keyUp {*this};   // raised in the control that has the focus by then
    Event<void()> changed {*this};               // at every change: typed, pasted, scanned, set by code
    Event<void()> modified {*this};              // after Enter, or when the focus leaves, if the user has changed the text
protected:
    using Control::Control;
    void apply(const Face &face) override;
    long pressed(Key key, Modifiers modifiers) override;
    void released(Key key, Modifiers modifiers) override;
    void finished() override;
    void entered(bool in) override;
    bool types() const override { return true; }
    void set(const std::function<void()> &change);
    void tellChanged();
    bool tidying() const { return answering; }
private:
    bool typed = false;                          // changed by the user since `modified` was raised last
    bool setting = false, answering = false;     // code changes the text; a script answers a key or a change
};

class SingleLineEdit : public TextBox {
public:
    SingleLineEdit(Container &parent, const Face &face = {});
    QString text() const override;
    void setText(const QString &text) override;
    QString selectedText() const override;
    void selectText(int from, int length) override;
    int position() const override;
    bool readOnly() const override;
    void setReadOnly(bool on) override;
    int limit() const override;
    void setLimit(int characters) override;
    Event<void()> clicked {*this};
protected:
    void apply(const Face &face) override;
    void finished() override;
    void showColours() override;
    void entered(bool in) override;
    void show(const QString &text, int caret);
};

/// A box whose text follows a mask. `text` is the shown one, with the mask's marks; amounts are read and written as values.
class EditMask : public SingleLineEdit {
public:
    EditMask(Container &parent, const Face &face = {});
    void setText(const QString &text) override;  ///< a plain number appears through the mask
    Value value() const;
    void setValue(const Value &value);
    Decimal amount() const { return value().orZero(); }
    const Mask &mask() const;
    void setMask(const QString &mask, MaskKind kind = MaskKind::None);
protected:
    void apply(const Face &face) override;
    void finished() override;
};

/// A box of several lines: Enter makes a new one.
class MultiLineEdit : public TextBox {
public:
    MultiLineEdit(Container &parent, const Face &face = {});
    QString text() const override;
    void setText(const QString &text) override;
    QString selectedText() const override;
    void selectText(int from, int length) override;
    int position() const override;
    bool readOnly() const override;
    void setReadOnly(bool on) override;
    int limit() const override;
    void setLimit(int characters) override;
protected:
    void apply(const Face &face) override;
    bool uses(Key key) const override;
};

class CheckBox : public Control {
public:
    CheckBox(Container &parent, const Face &face = {});
    bool checked() const;
    void setChecked(bool on);
    Event<void()> clicked {*this};               // raised once it has toggled, unless automatic is off
protected:
    void apply(const Face &face) override;
};

/// A button of which one is chosen in each group: within the surrounding group box, or else within the parent.
class RadioButton : public Control {
public:
    RadioButton(Container &parent, const Face &face = {});
    bool checked() const;
    void setChecked(bool on);
    Event<void()> clicked {*this};               // at every click, on the chosen button too
protected:
    void apply(const Face &face) override;
};

/// Ancestor of lists of texts. Entries are numbered from 1, in the order in which they came. Choosing from code raises no event.
class ListControl : public Control {
public:
    int addItem(const QString &text);            ///< answers the entry's number
    void insertItem(const QString &text, int before);
    void deleteItem(int number);
    void setItems(const QStringList &texts);     ///< replaces all entries; none is chosen
    void reset();
    int totalItems() const;
    int findItem(const QString &text, int after = 0) const;      ///< in any letter case; 0 when there is none
    QString text() const override;
    QString text(int number) const;
    virtual int selected() const = 0;            ///< 0 when nothing is chosen
    virtual void selectItem(int number) = 0;     ///< 0 takes the choice back
    Event<void(int)> selectionchanged {*this};   // raised when the user chooses
    Event<long(Key, Modifiers)> keyDown {*this};
    Event<void(Key, Modifiers)> keyUp {*this};
protected:
    ListControl(Container &parent, QWidget *list);
    bool uses(Key key) const override;
    long pressed(Key key, Modifiers modifiers) override;
    void released(Key key, Modifiers modifiers) override;
    void byCode(const std::function<void()> &change);
    void chosen();
    QStringListModel *entries;
private:
    bool setting = false;
};

/// A list that opens under its box. `height` is that of the open list.
class DropDownList : public ListControl {
public:
    DropDownList(Container &parent, const Face &face = {});
    int selected() const override;
    void selectItem(int number) override;
    using ListControl::text;
    QString text() const override;
    void setText(const QString &text) override;  ///< chooses the entry with this text, unless the box is editable
    QString selectedText() const;
    void selectText(int from, int length);
    int position() const;
    void setListWidth(int units);                ///< width of the open list
    Event<void()> modified {*this}, changed {*this};
protected:
    void apply(const Face &face) override;
    void finished() override;
    bool types() const override;
private:
    bool typed = false;
};

class ListBox : public ListControl {
public:
    ListBox(Container &parent, const Face &face = {});
    int selected() const override;
    void selectItem(int number) override;
    Event<void(int)> doubleclicked {*this};
};

class ProgressBar : public Control {
public:
    ProgressBar(Container &parent, const Face &face = {});
    void setRange(int from, int to);
    int position() const;
    void setPosition(int position);
    void step(int by = 1);
};

class TrackBar : public Control {
public:
    TrackBar(Container &parent, const Face &face = {});
    void setRange(int from, int to);
    int position() const;
    void setPosition(int position);
    Event<void(int)> moved {*this};
};

enum class Shape { Line, Rectangle, RoundRectangle, Oval };
/// A line or shape on the window, without focus or events.
class Drawing : public Control { public: Drawing(Container &parent, Shape shape, const Face &face = {}); };

/// A part of a window with controls of its own. Panels inherit, are placed in windows, tabs and other panels, and answer their host by
/// events.
class Panel : public Control, public Container {
public:
    Panel(Container &parent, const Face &face = {});
    Window *hostWindow() override { return window(); }
protected:
    void apply(const Face &face) override;
    QWidget *inside() override { return widget; }
};

/// Pages with a row of captions. The pages are the panels created in it, numbered from 1, hidden ones included. A page's text is its
/// caption; a hidden or disabled page can't be chosen.
class Tab : public Control, public Container {
public:
    Tab(Container &parent, const Face &face = {});
    int selected() const;
    void selectTab(int number);
    Panel *page(int number) const;
    Event<long(int, int)> selectionchanging {*this};             // old, new; 1 refuses
    Event<void(int, int)> selectionchanged {*this};              // also once as the control is created, with old -1
    Event<void(Key, Modifiers)> key {*this};                     // while the row of captions has the focus
    Window *hostWindow() override { return window(); }
protected:
    void created() override;
    long pressed(Key key, Modifiers modifiers) override;
    QWidget *inside() override;                  ///< the widget in which the next page lies
};

/// A web page. The web engine is loaded when the first one is shown, so that nothing else pays for it. The control's text shows where there
/// is no engine.
class WebView : public Control {
public:
    WebView(Container &parent, const Face &face = {});
    void load(const QString &address);
protected:
    bool uses(Key) const override { return true; }               // all keys belong to the page
};
