#pragma once
#include "datawindow/datastore.h"
#include "windows/control.h"

/// A data store on the screen: shows, chooses and edits its rows.
class DataWindow : public Control, public DataStore {
public:
    DataWindow(Container &parent, const Face &face = {});
    ~DataWindow() override;

    bool setRow(long row) override;
    bool rereadLists() override;                 ///< what is being chosen from one stays
    void scrollToRow(long row);                  ///< makes this row the current one; beyond the end it is the last
    long firstVisibleRow() const;
    bool acceptText() override;                  ///< takes in the text being typed; false when it fits no value. Raises itemchanged
    QString text() const override;               ///< text of the field being edited, as typed so far
    void setText(const QString &text) override;
    QString columnName() const;                  ///< column of the field being edited
    bool setColumn(QAnyStringView column);       ///< false when nothing can be typed there
    void selectText(int from, int length);
    virtual bool marksCurrentRow() const { return true; }        ///< with a bar; lists whose chosen rows stand out do without
    void setRowMarker(const QString &file);      ///< puts a picture in front of the current row; "" for none
    void setZoom(int percent);
    void preview(const DataStore &store);        ///< shows the pages of a store as they print; it has to live as long
    void nextPage();
    void previousPage();
    QString objectAtPointer(long *row = nullptr) const;

    Event<void(long, QString)> clicked {*this}, doubleclicked {*this}, rightDown {*this};     // row, object; row 0 on headings
    Event<void(long, QString, QString)> buttonclicked {*this};                      // row, action, button
    Event<long(long, long)> rowfocuschanging {*this};                               // from, to; 1 refuses
    Event<void(long)> rowfocuschanged {*this};
    // Row, column, typed text; 0 accepts, 1 refuses and stays in the field, 2 refuses and goes on
    Event<long(long, QString, QString)> itemchanged {*this};
    Event<void(long, QString)> itemfocuschanged {*this};
    Event<void(long, QString, QString)> editchanged {*this};     // at every keystroke
    Event<long(long, QString, QString)> itemerror {*this};       // the typed text fits no value; 1: no message
    Event<void(long)> retrieveend {*this};
    Event<long(Key, Modifiers)> keyDown {*this};                 // 1: nothing further
    Event<void(Key, Modifiers)> keyUp {*this};
    Event<long()> enter {*this};                                 // Enter pressed, not in a field of several lines; 1: nothing further

protected:
    void apply(const Face &face) override;
    bool uses(Key key) const override;
    long pressed(Key key, Modifiers modifiers) override;
    void released(Key key, Modifiers modifiers) override;
    void finished() override;
    bool types() const override;

    void rowsChanged() override;
    void itemsChanged() override;
    bool rowFocusChanging(long from, long to) override;
    void rowFocusChanged(long row) override;
    void retrieved(long rows) override;
private:
    class DataView &view() const;
};
