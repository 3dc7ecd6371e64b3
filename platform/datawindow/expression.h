#pragma once
#include "values/value.h"
#include <QList>
#include <functional>
#include <memory>
#include <stdexcept>

/// What an expression looks at. Rows count from 1; a field is a column or a computed field.
class Rows {
public:
    virtual ~Rows() = default;
    virtual long rowCount() const = 0;
    virtual Value field(int field, long row) const = 0;          ///< null for a row that isn't there
    virtual Value argument(int number) const { Q_UNUSED(number) return {}; }
    virtual long currentRow() const { return 0; }
    virtual long firstBeside(long row) const { return row; }     ///< first record of the line, where several stand side by side
    virtual long page() const { return 1; }
    virtual long pageCount() const { return 1; }
    /// The rows of a total: "for all", "for group n" (level 1, 2) or "for page", seen from one of them.
    enum class Range { All, Group, Page };
    virtual std::pair<long, long> range(Range range, int level, long row) const {
        Q_UNUSED(range) Q_UNUSED(level) Q_UNUSED(row)
        return {1, rowCount()};
    }
    /// A total that was kept; totals stay until a row changes. `key` stands for one total of one expression, `from` is the first row of its
    /// range.
    virtual const Value *remembered(quint64 key, long from) const { Q_UNUSED(key) Q_UNUSED(from) return nullptr; }
    virtual void remember(quint64 key, long from, const Value &total) const { Q_UNUSED(key) Q_UNUSED(from) Q_UNUSED(total) }
};

/// For expressions that need no rows, or are worked out before there are any.
struct NoRows final : Rows {
    long rowCount() const override { return 0; }
    Value field(int, long) const override { return {}; }
};

/// The names that an expression may use: each has a number, -1 for an unknown one.
class Names {
public:
    virtual ~Names() = default;
    virtual int fieldNumber(QAnyStringView name) const = 0;      ///< in any letter case
    virtual int argumentNumber(QAnyStringView name) const { Q_UNUSED(name) return -1; }
};

/// Says what is wrong in an expression, and where.
struct ExpressionError : std::runtime_error { using runtime_error::runtime_error; };

/// The one language of computed fields, attributes, filter, sort, find and protect: read once, then evaluated for any row.
/// Logic is three-valued: a comparison with null is unknown, and unknown counts as false at the end.
class Expression {
public:
    Expression() = default;                      ///< an empty one gives null
    Expression(const QString &text, const Names &names);         ///< throws ExpressionError

    Value operator()(const Rows &rows, long row) const;
    bool holds(const Rows &rows, long row) const;                ///< true only where the result is known and not 0
    bool isEmpty() const { return !root; }
    bool isConstant() const;                     ///< the same on every row and page
    QList<int> fields() const;                   ///< numbers of the fields that it reads
    /// Fields that must equal a constant for it to hold ("a = 1 and b = 'x' and ..."): rows with other values needn't be worked out.
    QList<std::pair<int, Value>> equalities() const;

    struct Node;
private:
    std::shared_ptr<const Node> root;
};

/// The text behind getitem(83) in an expression: a text of the program by its number, in the user's language. Whoever has the texts sets
/// it.
extern std::function<QString(long)> textOfItem;

/// A text as it stands in an expression, its apostrophes escaped: find("art_ref = " + quoted(typed)).
QString quoted(const QString &text);
