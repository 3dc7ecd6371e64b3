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
    virtual ~CellEditor();                       ///< the widget goes once its events have ended

    virtual QString text() const = 0;            ///< as typed; of a list the stored value
    virtual void setText(const QString &text) = 0;
    virtual void select(int from, int length) { Q_UNUSED(from) Q_UNUSED(length) }       ///< from 0
    virtual bool keepsLines() const { return false; }            ///< Enter, Up and Down are its own
    virtual bool isList() const { return false; }
    QWidget *widget() const { return box; }

    std::function<void()> typed;                 ///< at every change by the user
    std::function<void()> chosen;                ///< from a list: a value, not a part of one
protected:
    explicit CellEditor(QWidget *editor) : box(editor) {}
    QPointer<QWidget> box;
};

/// A field's value as its editor shows it, and what was typed as a value: nothing when it fits none of the column.
QString editedText(const DataStore &store, int object, long row);
std::optional<Value> typedValue(const DataStore &store, int object, long row, const QString &typed);
