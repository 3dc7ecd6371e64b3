#pragma once
#include "datawindow/datastore.h"
#include <QObject>
#include <QPointer>
#include <QWidget>
#include <functional>

/// The widget in which one field of a data window is typed or chosen. It lies over the place where the field is drawn.
class CellEditor {
public:
    /// Null for fields that need none: check boxes, radio buttons.
    static std::unique_ptr<CellEditor> of(DataStore &store, int object, long row, const QFont &font, Qt::Alignment align, QWidget *parent);
    virtual ~CellEditor();                       ///< the widget is deleted once its events have ended

    virtual QString text() const = 0;            ///< the typed text; of a list the stored value
    virtual void setText(const QString &text) = 0;
    virtual void select(int from, int length) { Q_UNUSED(from) Q_UNUSED(length) }       ///< counts from 0
    virtual void noteClick() {}                  ///< the click that has led here was the first
    virtual bool keepsLines() const { return false; }            ///< whether Enter, Up and Down work within the text
    virtual bool isList() const { return false; }
    virtual void entriesChanged() {}             ///< the list has other rows now, and nothing is chosen until the next setText()
    QWidget *widget() const { return box; }

    std::function<void()> typed;                 ///< called at every change by the user
    std::function<void()> chosen;                ///< called when a whole value is chosen from a list
protected:
    explicit CellEditor(QWidget *editor) : box(editor) {}
    QPointer<QWidget> box;
};

/// The text that a field's editor shows, and the value of a typed text: nothing when the column can't hold it.
QString editedText(const DataStore &store, int object, long row);
std::optional<Value> typedValue(const DataStore &store, int object, long row, const QString &typed);
