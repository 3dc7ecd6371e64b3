/*
 * Turns the server's binary rows into cells, and cells into values on request. The constructor
 * runs the statement, sizes one cell per column and registers a callback; a fetch in next() then
 * has the client library call it column by column, which fills the cells in place. They hold one
 * row at a time, so they are read only after next() has returned true. The shared connection is
 * marked as reading until the rows end, a fetch fails or the cursor goes.
 */
#include "sql/cursor.h"
#include "sql/inside.h"
#include "sql/question.h"
#include <charconv>
#include <cstring>

constexpr uint binaryCharset = 63;

static ResultColumn::Type typeOf(const MYSQL_FIELD &field) {
    switch (field.type) {
    case MYSQL_TYPE_TINY: case MYSQL_TYPE_SHORT: case MYSQL_TYPE_INT24: case MYSQL_TYPE_LONG: case MYSQL_TYPE_LONGLONG:
    case MYSQL_TYPE_YEAR:
        return ResultColumn::Whole;
    case MYSQL_TYPE_DECIMAL: case MYSQL_TYPE_NEWDECIMAL: return ResultColumn::Decimal;
    case MYSQL_TYPE_FLOAT: case MYSQL_TYPE_DOUBLE: return ResultColumn::Real;
    case MYSQL_TYPE_DATE: case MYSQL_TYPE_NEWDATE: return ResultColumn::Date;
    case MYSQL_TYPE_TIME: return ResultColumn::Time;
    case MYSQL_TYPE_DATETIME: case MYSQL_TYPE_TIMESTAMP: return ResultColumn::DateTime;
    // BLOB and TEXT columns arrive under the same type codes, so only the character set tells
    // bytes from text.
    case MYSQL_TYPE_TINY_BLOB: case MYSQL_TYPE_BLOB: case MYSQL_TYPE_MEDIUM_BLOB: case MYSQL_TYPE_LONG_BLOB: case MYSQL_TYPE_BIT:
        return field.charsetnr == binaryCharset ? ResultColumn::Bytes : ResultColumn::Text;
    default: return ResultColumn::Text;
    }
}

QList<ResultColumn> Prepared::columns() const {
    QList<ResultColumn> columns;
    MYSQL_RES *result = mysql_stmt_result_metadata(handle);
    if (!result) return columns;
    for (uint i = 0; i < mysql_num_fields(result); ++i) {
        const MYSQL_FIELD &field = mysql_fetch_fields(result)[i];
        const auto type = typeOf(field);
        // The server gives lengths in bytes, with four for each character of text: 160 bytes make
        // 40 characters.
        const int bytesEach = type == ResultColumn::Text && field.charsetnr != binaryCharset ? 4 : 1;
        columns.append({type, QString::fromUtf8(field.name), QString::fromUtf8(field.org_table), QString::fromUtf8(field.org_name),
                        int(std::min<ulong>(field.length, INT_MAX)) / bytesEach, type == ResultColumn::Decimal ? int(field.decimals) : 0,
                        bool(field.flags & PRI_KEY_FLAG)});
    }
    mysql_free_result(result);
    return columns;
}

/// The error of a statement, or of its connection when that broke while rows came in.
SqlError Prepared::error() const {
    // A statement whose connection was closed has a null mysql pointer; then its own error is all
    // there is, and the line below must not be reached.
    if (mysql_stmt_errno(handle) || !handle->mysql)
        return {int(mysql_stmt_errno(handle)), QString::fromUtf8(mysql_stmt_error(handle)), text};
    return {int(mysql_errno(handle->mysql)), QString::fromUtf8(mysql_error(handle->mysql)), text};
}

struct Cursor::Inside {
    static void take(void *inside, uint column, uchar **at);

    Connection::Inside &connection;
    std::unique_ptr<Prepared> statement;
    QList<ResultColumn> columns;
    std::vector<Cell> cells;
    std::vector<enum_field_types> types;
    std::vector<std::array<char, 32>> reals;     ///< digits of real numbers
    bool failed = false;

    bool fits();                                 ///< false when the answer is too large for a spreadsheet or for the memory
    qint64 rows = 0, size = 0;
    const Waiting now {};                        ///< for the whole answer, however many packets it has
};

// Adds to running totals, so it may be called only once per row. A cell costs 8 bytes plus its
// text: a number and a text of 20 bytes add 36.
bool Cursor::Inside::fits() {
    for (const Cell &cell : cells) size += 8 + (cell.null || !cell.text ? 0 : cell.length);
    return ++rows <= mostAnswers && size <= 256 * 1024 * 1024;
}

// How the server packs a row: numbers with the low byte first, texts behind their length, dates without the last parts when they are 0.

template <class T> static T number(const uchar *&at) {
    T n;
    memcpy(&n, at, sizeof n);
    at += sizeof n;
    return n;
}

// A first byte below 251 is the length itself; otherwise it tells how many bytes of length follow.
// The bytes 252, 44, 1 give 44 + 256 = 300 and move the pointer by three. The length starts at 0
// because the copy may fill only its low bytes.
static qsizetype lengthAt(const uchar *&at) {
    const uchar first = *at++;
    if (first < 251) return first;
    int bytes = 8;
    if (first == 252) bytes = 2;
    if (first == 253) bytes = 3;
    quint64 length = 0;
    memcpy(&length, at, size_t(bytes));
    at += bytes;
    return qsizetype(length);
}

// The bytes 234, 7, 12, 31 give the year 234 + 7 * 256 = 2026 and so 20261231. A date of noughts
// comes with length 0 and no bytes to read.
static qint64 dateAt(const uchar *at, int length) {
    return length < 4 ? 0 : (at[0] + at[1] * 256) * 10000 + at[2] * 100 + at[3];
}

static qint64 timeAt(const uchar *at) { return at[0] * 10000 + at[1] * 100 + at[2]; }

// Runs inside mysql_stmt_fetch(), with a null row for NULL. The pointer must end exactly behind
// the value, since the next column is read from there.
void Cursor::Inside::take(void *inside, uint column, uchar **row) {
    auto &cursor = *static_cast<Inside *>(inside);
    Cell &cell = cursor.cells[column];
    cell.null = !row;
    if (!row) return;
    const uchar *at = *row;
    // Writes the shortest digits that read back as the same number. A float isn't widened first,
    // so 0.1 stays "0.1". Each column has its own buffer because its cell points there until the
    // next row.
    const auto real = [&](auto value) {
        auto &digits = cursor.reals[column];
        cell.text = digits.data();
        cell.length = std::to_chars(digits.data(), digits.data() + digits.size(), value).ptr - digits.data();
    };
    switch (cursor.types[column]) {
    case MYSQL_TYPE_TINY: cell.number = number<qint8>(at); break;
    case MYSQL_TYPE_SHORT: case MYSQL_TYPE_YEAR: cell.number = number<qint16>(at); break;
    case MYSQL_TYPE_INT24: case MYSQL_TYPE_LONG: cell.number = number<qint32>(at); break;
    case MYSQL_TYPE_LONGLONG: cell.number = number<qint64>(at); break;
    case MYSQL_TYPE_FLOAT: real(number<float>(at)); break;
    case MYSQL_TYPE_DOUBLE: real(number<double>(at)); break;
    case MYSQL_TYPE_DATE: case MYSQL_TYPE_NEWDATE: {
        const int length = *at++;
        cell.number = dateAt(at, length);
        cell.null = cell.number == 0;
        at += length;
        break;
    }
    case MYSQL_TYPE_DATETIME: case MYSQL_TYPE_TIMESTAMP: {
        const int length = *at++;
        // Length 4 means midnight, sent without time bytes. Fractions of a second aren't read, but
        // the step by the full length passes over them.
        cell.number = dateAt(at, length) * 1000000 + (length > 4 ? timeAt(at + 4) : 0);
        cell.null = cell.number == 0;
        at += length;
        break;
    }
    case MYSQL_TYPE_TIME: {                      // sign, days, hours, minutes, seconds
        const int length = *at++;
        // Days become hours: 1 day and 02:03:04 give 20304 + 240000 = 260304.
        cell.number = length < 8 ? 0 : timeAt(at + 5) + (at[1] + at[2] * 256) * 240000;
        if (length && at[0]) cell.number = -cell.number;
        at += length;
        break;
    }
    default:
        cell.length = lengthAt(at);
        cell.text = reinterpret_cast<const char *>(at);
        at += cell.length;
    }
    *row = const_cast<uchar *>(at);
}

Cursor::Cursor(Connection &connection, const QString &statement, const QList<Value> &values)
    : in(std::make_unique<Inside>(*connection.in)) {
    in->statement = in->connection.execute(statement, values);
    in->failed = !in->statement;
    if (in->failed) return;
    MYSQL_STMT *handle = in->statement->handle;
    in->columns = in->statement->columns();
    in->connection.reading = !in->columns.isEmpty();
    in->cells.resize(size_t(in->columns.size()));
    in->reals.resize(in->cells.size());
    // ResultColumn merges integers of different widths, so take() needs the server's own types to
    // know how many bytes to read.
    for (size_t i = 0; i < in->cells.size(); ++i) in->types.push_back(handle->fields[i].type);
    cells = in->cells.data();
    mysql_stmt_attr_set(handle, STMT_ATTR_CB_USER_DATA, in.get());
    mysql_stmt_attr_set(handle, STMT_ATTR_CB_RESULT, reinterpret_cast<const void *>(&Inside::take));
}

Cursor::~Cursor() {
    if (!in->statement) return;
    // Unread rows must be gone before the statement is handed back for reuse.
    mysql_stmt_free_result(in->statement->handle);
    in->connection.reading = false;
    in->connection.keep(std::move(in->statement));
}

bool Cursor::next() {
    if (!in->statement || in->columns.isEmpty()) return false;
    const Connection::Inside::Asking now(in->connection);
    const int result = mysql_stmt_fetch(in->statement->handle);
    const bool tooMuch = result == 0 && in->connection.data.readOnly && !in->fits();
    if (result == 0 && !tooMuch) return true;
    in->connection.reading = false;
    if (result == MYSQL_NO_DATA) return false;
    in->failed = true;
    if (tooMuch) in->connection.giveUp();
    in->connection.fail(tooMuch ? SqlError {TooManyRows, "the answer is too long", in->statement->text} : in->statement->error());
    // The error had to be copied from the statement before this destroys it. From now on next()
    // returns false at once, and the destructor has nothing to hand back.
    in->statement.reset();
    return false;
}

bool Cursor::failed() const { return in->failed; }
const QList<ResultColumn> &Cursor::columns() const { return in->columns; }

static QDate dateOf(qint64 n) { return QDate(int(n / 10000), int(n / 100 % 100), int(n % 100)); }
// QTime holds only a time of day: a negative span, or one of 24 hours and more, gives an invalid
// one, while the cell keeps the number.
static QTime timeOf(qint64 n) { return n < 0 ? QTime() : QTime(int(n / 10000), int(n / 100 % 100), int(n % 100)); }

Value Cursor::value(int column) const {
    const Cell &cell = cells[column];
    if (cell.null) return null;
    switch (in->columns[column].type) {
    case ResultColumn::Whole: return cell.number;
    // The digits have no terminating zero in the row, so they are copied by length first.
    case ResultColumn::Decimal: case ResultColumn::Real: return Decimal(std::string(cell.text, size_t(cell.length)).c_str());
    case ResultColumn::Date: return dateOf(cell.number);
    case ResultColumn::Time: return timeOf(cell.number);
    case ResultColumn::DateTime: return QDateTime(dateOf(cell.number / 1000000), timeOf(cell.number % 1000000));
    case ResultColumn::Bytes: return QByteArray(cell.text, cell.length);
    case ResultColumn::Text: break;
    }
    return QString::fromUtf8(cell.text, cell.length);
}

QList<ResultColumn> Connection::describe(const QString &statement) {
    // The server knows the columns once the statement is prepared, so placeholders need no values
    // here.
    auto prepared = in->reach(statement, [&] { return in->prepare(statement); });
    if (!prepared) return {};
    const auto columns = prepared->columns();
    in->keep(std::move(prepared));
    return columns;
}
