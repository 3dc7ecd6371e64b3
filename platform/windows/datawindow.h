#pragma once
#include "datawindow/datastore.h"
#include "windows/control.h"

class Picture;

/// A data store on the screen: shows, chooses and edits its rows.
class DataWindow : public Control, public DataStore {
public:
    DataWindow(Container &parent, const Face &face = {});
    ~DataWindow() override;

    bool setRow(long row) override;
    void scrollToRow(long row);                  ///< makes it current; past the end the last one
    long firstVisibleRow() const;
    bool acceptText() override;                  ///< false when the typed text fits no value; raises itemchanged
    QString typedText() const;
    QString columnName() const;                  ///< of the field being edited
    bool setColumn(QAnyStringView column);
    void selectText(int from, int length);
    void rowFocusIndicator(Picture &picture);
    void setZoom(int percent);
    void nextPage();
    void previousPage();
    QString objectAtPointer(long *row = nullptr) const;

    Event<void(int, int, long, QString)> clicked {*this}, doubleclicked {*this};     // x, y, row, object; row 0 on headings
    Event<void(int, int, long, QString)> rightDown {*this}, mouseUp {*this};
    Event<void(long, QString, QString)> buttonclicked {*this};                      // row, action, button
    Event<long(long, long)> rowfocuschanging {*this};                               // from, to; 1 refuses
    Event<void(long)> rowfocuschanged {*this};
    Event<long(long, QString, QString)> itemchanged {*this};     // row, column, typed: 0 accepts, 1 refuses and stays, 2 refuses and goes on
    Event<void(long, QString)> itemfocuschanged {*this};
    Event<void(long, QString, QString)> editchanged {*this};     // at every keystroke
    Event<long(long, QString, QString)> itemerror {*this};       // 1: no message
    Event<void(long)> retrieveend {*this};
    Event<void(SqlError, Buffer, long)> dberror {*this};
    Event<long(Key, Modifiers)> keyDown {*this};                 // 1: nothing further
    Event<void(Key, Modifiers)> keyUp {*this};
    Event<long()> enter {*this};                                 // Enter pressed; 1: nothing further

protected:
    void apply(const Face &face) override;
    void rowsChanged() override;
    void itemsChanged() override;
    bool rowFocusChanging(long from, long to) override;
    void rowFocusChanged(long row) override;
    void retrieved(long rows) override;
    void databaseError(const SqlError &error, Buffer buffer, long row) override;
private:
    friend struct Toolkit;
    struct View;
    std::unique_ptr<View> view;
};
