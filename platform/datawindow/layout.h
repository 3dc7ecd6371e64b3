#pragma once
#include "datawindow/expression.h"
#include <QHash>
#include <QList>
#include <QRectF>
#include <QStringList>
#include <memory>
#include <optional>

class Connection;

/// Says file, line and what was expected there.
struct LayoutError : std::runtime_error { using runtime_error::runtime_error; };

/// The attributes that objects know. Each is addressed by its path, "empresa.text", in any letter case.
enum class Look : unsigned char {
    Visible, Text, Tag, X, Y, Width, Height, X1, Y1, X2, Y2, Color, BackgroundColor, BackgroundMode, FontFace, FontHeight, FontWeight,
    FontUnderline, FontItalic, Alignment, Border, Format, Mask, Filename, BrushColor, PenColor, PenWidth, Protect, Pointer, Moveable,
    TabSequence, DataObject, AutoHeight, GraphType, Count
};
/// "background.color" is Look::BackgroundColor; nothing for a path that objects don't know.
std::optional<Look> lookAt(QAnyStringView path);

/// A number as layouts write it, also by one of their words ("yes", "right", "lowered"); null for anything else.
Value numberInLayout(const QString &text);

/// An attribute of a layout or of one of its objects: a constant, an expression for each row, or both ("-9~tif(pl_deuda = 1, 80, 55)").
struct Attribute {
    Value constant;
    Expression expression;
    QString source;                              ///< as written
    /// Reads it from a layout's text, or from a change at run time. Numbers may be words ("yes", "right") or expressions by themselves; in
    /// a text only what follows ~t is an expression. Throws ExpressionError.
    static Attribute read(Look look, const QString &text, const Names &names);
    /// The same for the layout itself, by path: colours may be expressions, the rest is a number, one of their words or a text.
    static Attribute readGeneral(const QString &path, const QString &text, const Names &names);
    bool given() const { return !constant.isNull() || !expression.isEmpty(); }
    Value on(const Rows &rows, long row) const { return expression.isEmpty() ? constant : expression(rows, row); }
};

enum class EditStyle : unsigned char { Edit, Mask, DropDownList, DropDownData, CheckBox, RadioButtons };

/// A column of the rows: from the statement, or declared.
struct LayoutColumn {
    enum Type : unsigned char { Text, Number, Date, Time, DateTime, Bytes } type = Text;
    QString name;                                ///< its name in layouts and code
    QString table, field;                        ///< where it is stored; "" for working columns
    int places = -1;                             ///< decimal places of a number, to which it is rounded as soon as it is set; -1 for any
    int length = 0;                              ///< letters of a text; 0: no limit
    bool key = false, update = false;
    Value initial;
    QList<std::pair<QString, QString>> values;   ///< code table: shown text, stored value
    QString tag;                                 ///< names the shown texts of the code table in their order, "I:11904#I:11905#"
    QString typeName() const;                    ///< "char(20)", "decimal(2)", "long", "date"
};

/// An object of a band: what is drawn, and for columns how it is edited.
struct LayoutObject {
    enum Kind : unsigned char { Column, Compute, Text, Picture, Button, Line, Rectangle, RoundRectangle, Ellipse, GroupBox, Report,
                               Graph } kind = Text;
    QString name, band; ///< "header", "detail", "footer", "summary", "header.1", "trailer.1", "background", "foreground"
    int field = -1;                              ///< number of a column or computed field
    QString label;                               ///< name of the text that names the field; "" for none
    int slot = 0;                                ///< n-up: which record of the line, from 0
    bool picture = false;                        ///< a computed field whose text names a picture file
    Attribute look[int(Look::Count)];
    const Attribute &operator[](Look l) const { return look[int(l)]; }

    EditStyle edit = EditStyle::Edit;
    int limit = 0;
    bool multiLine = false, readOnly = false, upper = false, bare = false, spin = false, leftText = false;
    Value spinFrom, spinTo;
    QString on = "1", off = "0";                 ///< values of a check box
    int buttonColumns = 1;                       ///< radio buttons side by side
    QString listLayout, listData, listDisplay;   ///< drop-down data window
    QList<Expression> nestArguments; ///< nested report: its arguments in their order; without any it gets those of the same name
    Expression category, values;                 ///< graph: rows of the same category are one column, their values summed
    Attribute categoryLabel, valuesLabel;        ///< titles of the axes
    QHash<QString, QString> other;               ///< further attributes by path, as written: "category.format", "values.format"...
};

struct LayoutBand {
    QString name;
    Attribute height, color, visible;
    bool autoHeight = false;
};

struct LayoutGroup { int level = 1; QList<Expression> by; bool newPage = false; };

/// A layout: columns, objects and where they stand, read and compiled once per process and shared by the stores that use it.
class Layout : public Names {
public:
    using Ptr = std::shared_ptr<const Layout>;
    /// The kind of layout. Form is everything that is drawn freely: forms, receipts, printed lists, records side by side, a floor plan.
    enum Style : unsigned char { Form = 0, Grid = 1, Label = 2, Graph = 3, Composite = 5 };

    /// A layout of the system by its name, in any letter case; null when there is none. The statement is described by the connection,
    /// which gives column names, types, lengths and keys.
    static Ptr find(const QString &name, Connection &connection);
    /// Reads the text of a layout file; `file` stands in the errors. Throws LayoutError.
    static Ptr read(const QString &text, const QString &file, Connection &connection);
    /// A grid over any statement: headings `<column>_t`, columns by the names and types of the result.
    static Ptr ofStatement(const QString &select, Connection &connection);
    /// Layouts compiled into a library; libraries enlist theirs when they are loaded.
    static void enlist(const char *name, const char *text, size_t size);
    static QStringList names();                  ///< names of all enlisted layouts
    static QByteArray source(const QString &name);
    /// The statement with ? for each :name, and the number of each one's argument; -1 for an unknown name.
    static std::pair<QString, QList<int>> bindable(const QString &statement, const QStringList &arguments);

    QString name;
    Style style = Form;
    bool thousandths = false;                    ///< measures are thousandths of a centimetre, not layout units
    int perLine = 1;                             ///< records side by side
    QString select;                              ///< with :name for the arguments
    QString updateTable;
    QStringList arguments;
    QList<LayoutColumn> columns;
    struct Computed { QString name; Expression value; QString source; };
    QList<Computed> computed;                    ///< a field's number is columns.size() + its place here
    QList<LayoutObject> objects;                 ///< in drawing order
    QList<LayoutBand> bands;
    QList<LayoutGroup> groups;
    QString sort, filter;                        ///< applied after every retrieval
    /// Attributes of the layout itself: "print.margin.left", "color", "label.width"...
    QHash<QString, Attribute> general {{"zoom", {.constant = 100}}, {"print.preview.zoom", {.constant = 100}}};

    int fieldNumber(QAnyStringView name) const override;
    int argumentNumber(QAnyStringView name) const override;
    int objectNumber(QAnyStringView name) const; ///< -1 when there is none
    const LayoutBand *band(QAnyStringView name) const;

private:
    QHash<QString, int> fields, objectNumbers;
    friend class LayoutReader;
};
