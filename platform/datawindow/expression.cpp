/*
 * Turns the text of an expression into a tree of nodes and works that tree out for a row. Reader
 * descends through the text by operator rank and gives the nodes function pointers; evaluation is
 * then a chain of calls in which At carries the node, the rows and the row number down to the
 * operands. What depends on constants alone is worked out while reading and replaced by its
 * result. The tree isn't changed afterwards: what totals keep between evaluations lives in Rows,
 * under the total's key. Conditions travel as Truth and become values only where a value is asked
 * for.
 */
#include "datawindow/expression.h"
#include "values/mask.h"
#include "values/text.h"
#include <atomic>

using Node = Expression::Node;
using V = const Value &;

/// The result of a condition, which is unknown when a value in it is null.
enum Truth : char { False, True, Unknown };
// The cast relies on False being 0 and True 1. Other code relies on Unknown being the largest, so
// the order of the enumerators matters.
static Truth truthOf(V value) { return value.isNull() ? Unknown : Truth(value.toBool()); }
static Value valueOf(Truth truth) { return truth == Unknown ? Value() : Value(int(truth)); }

/// A node of an expression and the row for which it is worked out. [] works out an operand.
struct At {
    // References only: an At serves one step of the evaluation and must not outlast the node or
    // the rows.
    const Node &node;
    const Rows &rows;
    long row;
    Value operator[](size_t operand) const;
    Truth truth(size_t operand) const;
};

// Where both `decide` and `work` are set, `decide` wins; the reader gives comparisons both. The
// pointers also tell what kind a node is: isConstant, collectFields, collectEqualities and inGraph
// compare them.
struct Expression::Node {
    // How it is worked out: a condition by `decide`, anything else by `work`
    Truth (*decide)(const At &) = nullptr;
    Value (*work)(const At &) = nullptr;
    bool (*holds)(int order) = nullptr;          // of a comparison, whose operands are ordered below 0, 0 or above 0
    Value (*plain)(V, V, V) = nullptr;           // of a function that looks only at its operands

    std::vector<Node> operands;
    Value constant;
    int number = 0;                              // number of a field or an argument; level of a group
    int step = 0;                                // distance to another row, as in column[-1]
    Rows::Range range = Rows::Range::All;
    quint64 key = 0;                             // of a total: the name under which the rows keep it

    // Asked for a value, a condition gives 1, 0 or null; asked for a truth, any other node has its
    // value tested. So either kind can stand where the other is expected.
    Value value(const Rows &rows, long row) const { return decide ? valueOf(decide({*this, rows, row})) : work({*this, rows, row}); }
    Truth truth(const Rows &rows, long row) const { return decide ? decide({*this, rows, row}) : truthOf(work({*this, rows, row})); }
};

Value At::operator[](size_t operand) const { return node.operands[operand].value(rows, row); }
Truth At::truth(size_t operand) const { return node.operands[operand].truth(rows, row); }

// ---------------------------------------------------------------------------------------------------------------- evaluating

static Value constantly(const At &at) { return at.node.constant; }
// A step may lead before the first row or behind the last one, where the rows give null.
static Value fieldOf(const At &at) { return at.rows.field(at.node.number, at.row + at.node.step); }
static Value argumentOf(const At &at) { return at.rows.argument(at.node.number); }
static bool isConstant(const Node &node) { return node.work == constantly; }

/// An operand's value. A constant is looked at where it is, since a copy would take as long as the work itself.
class Operand {
public:
    // For a constant, `worked` stays null and isn't looked at. Anything else is worked out once
    // here, however often it is used afterwards.
    Operand(const At &at, size_t operand) : node(at.node.operands[operand]), worked(isConstant(node) ? Value() : at[operand]) {}
    // The reference points into the tree or into this object, so it must not be kept longer than
    // the Operand.
    V operator*() const { return isConstant(node) ? node.constant : worked; }
    const Value *operator->() const { return &**this; }
private:
    // Must stay declared before `worked`, whose initializer already uses it.
    const Node &node;
    const Value worked;
};

/// Runs a function that looks only at its operands; with a null among them it gives null.
static Value plainly(const At &at) {
    // Fills the places of operands that weren't given, so that functions of one, two and three
    // operands share one signature.
    static const Value none;
    const size_t count = at.node.operands.size();
    // Needs at least one operand; functions that take none have a `work` of their own. Operands
    // are worked out from left to right, and the first null spares the rest.
    const Operand a(at, 0);
    if (a->isNull()) return null;
    if (count == 1) return at.node.plain(*a, none, none);
    const Operand b(at, 1);
    if (b->isNull()) return null;
    if (count == 2) return at.node.plain(*a, *b, none);
    const Operand c(at, 2);
    return c->isNull() ? Value() : at.node.plain(*a, *b, *c);
}

static Truth compared(const At &at) {
    // One comparison serves six operators: it gives an order, and `holds` says whether that order
    // counts. For 3 <= 5 the order is below 0, so the node is True. Both temporary operands live
    // until the end of the statement, so the references into them stay good.
    const std::optional<int> order = Value::compare(*Operand(at, 0), *Operand(at, 1));
    return order ? Truth(at.node.holds(*order)) : Unknown;
}
// Has a name, unlike the other tests in the table, because collectEqualities recognises an
// equality by this pointer.
static bool isSame(int order) { return order == 0; }

static Truth notOf(const At &at) {
    const Truth truth = at.truth(0);
    // Unknown needs its own case: it is 2, and !2 would make it False.
    return truth == Unknown ? Unknown : Truth(!truth);
}

static Truth bothOf(const At &at) {
    const Truth left = at.truth(0);
    // False settles it alone, even against a null, and the right side isn't worked out.
    if (left == False) return False;
    const Truth right = at.truth(1);
    // Only True (1) and Unknown (2) are left here, so the larger one is Unknown as soon as one
    // side is.
    return right == False ? False : std::max(left, right);
}

static Truth eitherOf(const At &at) {
    const Truth left = at.truth(0);
    if (left == True) return True;
    const Truth right = at.truth(1);
    // Here False (0) and Unknown (2) are left: False or Unknown gives Unknown, False or False
    // gives False.
    return right == True ? True : std::max(left, right);
}

static Truth amongOf(const At &at) {
    const Operand sought(at, 0);
    if (sought->isNull()) return Unknown;
    // A null in the list doesn't end the search, as a later match still decides: 3 in (null, 3) is
    // True, 3 in (null, 4) is Unknown, 3 in (4, 5) is False.
    Truth found = False;
    for (size_t i = 1; i < at.node.operands.size(); i++) {
        const Operand one(at, i);
        if (*one == *sought) return True;
        if (one->isNull()) found = Unknown;
    }
    return found;
}

/// Whether a text has the form of a pattern: % stands for any text, _ for one character.
static bool isLike(QStringView text, QStringView pattern) {
    // `star` is the place of the last % met and `from` the end of the text it has taken. On a
    // mismatch that % takes one character more and matching resumes behind it. With "abcbd" and
    // "a%bd", the first b fits but d doesn't fit c; the % then grows to "b" and to "bc", after
    // which "bd" fits. Going back to earlier % signs would gain nothing.
    qsizetype t = 0, p = 0, star = -1, from = 0;
    while (t < text.size()) {
        // Tested before equal characters, or a % in the text would use up the % of the pattern as
        // an ordinary character.
        if (p < pattern.size() && pattern[p] == '%') star = p++, from = t;
        else if (p < pattern.size() && (pattern[p] == '_' || pattern[p] == text[t])) p++, t++;
        else if (star >= 0) p = star + 1, t = ++from;
        else return false;
    }
    while (p < pattern.size() && pattern[p] == '%') p++;
    // Trailing % signs may stand for nothing, but no other character may be left: "ab" fits "ab%"
    // and not "abc".
    return p == pattern.size();
}

static Truth likeOf(const At &at) {
    const Operand text(at, 0), pattern(at, 1);
    return text->isNull() || pattern->isNull() ? Unknown : Truth(isLike(text->text(), pattern->text()));
}

/// The operands are the value, pairs of when and then, and at the end what else.
static Value caseOf(const At &at) {
    const Value value = at[0];
    // With value, when, then, when, then, else, `last` is 5 and the loop looks at 1 and 3. The
    // reader adds a null where there is no else, so the last operand is never a then. Only the
    // chosen result is worked out.
    const size_t last = at.node.operands.size() - 1;
    for (size_t i = 1; i < last; i += 2)
        if (at[i] == value) return at[i + 1];
    return at[last];
}

static Value sumOf(const At &at, long from, long to) {
    Decimal sum;
    // A fresh At aims the same node at another row. A null counts as zero here instead of making
    // the whole sum null.
    for (long row = from; row <= to; row++) sum += At{at.node, at.rows, row}[0].orZero();
    return sum;
}

static Value countOf(const At &at, long from, long to) {
    long count = 0;
    for (long row = from; row <= to; row++) count += !At{at.node, at.rows, row}[0].isNull();
    return count;
}

/// The largest (1) or smallest value (-1); nulls are left out.
template <int side> static Value extremeOf(const At &at, long from, long to) {
    // Null until a value is found, and anything replaces a null. Once there is a value, a null in
    // a later row has no order, counts as 0 and is passed over. With side -1 an order below 0
    // turns positive, so the same test finds the smallest. A range without values gives null.
    Value extreme;
    for (long row = from; row <= to; row++) {
        const Value one = At{at.node, at.rows, row}[0];
        if (extreme.isNull() || Value::compare(one, extreme).value_or(0) * side > 0) extreme = one;
    }
    return extreme;
}

// These two look at a single row at the edge of the range; a null there is the result, and no
// further row is tried.
static Value firstOf(const At &at, long from, long) { return At{at.node, at.rows, from}[0]; }
static Value lastOf(const At &at, long, long to) { return At{at.node, at.rows, to}[0]; }

template <Value (*total)(const At &, long from, long to)> static Value totalOf(const At &at) {
    const auto [from, to] = at.rows.range(at.node.range, at.node.number, at.row);
    // A total is the same for all rows of its range, so its key and the first row identify it:
    // rows 5 to 9 of a group share what is kept under 5. Rows that keep nothing give nullptr, and
    // the total is added up at each call.
    if (const Value *known = at.rows.remembered(at.node.key, from)) return *known;
    const Value result = total(at, from, to);
    at.rows.remember(at.node.key, from, result);
    return result;
}

/// A running sum: goes back to the last row whose sum is known, and on from there, so that painting row after row adds one row each time.
static Value runningSumOf(const At &at) {
    // Each row has its own sum here, so sums are kept under the row itself and not under the start
    // of the range as in totalOf.
    const long first = at.rows.range(at.node.range, at.node.number, at.row).first;
    Decimal sum;
    long from = at.row;
    // Asked for row 7 with row 5 kept, this stops at 5, and the loop below adds 6 and 7. With
    // nothing kept it ends at first - 1, and adding begins at `first`.
    for (; from >= first; from--)
        if (const Value *known = at.rows.remembered(at.node.key, from)) { sum = known->number(); break; }
    // The `max` matters only for a row before the range, for which nothing is then added.
    for (long row = std::max(from + 1, first); row <= at.row; row++) {
        sum += At{at.node, at.rows, row}[0].orZero();
        at.rows.remember(at.node.key, row, sum);
    }
    return sum;
}

// ---------------------------------------------------------------------------------------------------------------- functions

std::function<QString(long)> textOfItem;

// A function has either `plain` or `work`. Where `work` is missing, the reader gives the node
// `plainly`, which deals with nulls before `plain` is called.
struct Function {
    const char *name;
    size_t least, most;
    Value (*plain)(V, V, V);                     // for functions that look only at their operands: null when one of these is
    Value (*work)(const At &) = nullptr;         // for functions that look at rows, or know what to do with a null
    // Keeps the reader from folding the call: today() has no operands, so it would otherwise count
    // as constant and stay at the day of reading.
    bool changing = false;                       // gives another result on another row, page or day
};

// Names stand in lower case, as tokens are lowered before they are compared. "if" works out only
// the branch it takes, and an unknown condition takes the third value. "left" raises a negative
// count to 0, because QString::left would give the whole text for it. "pos" counts from 1, so a
// text that isn't found gives 0. Parts of an invalid date or time are null.
static const Function functions[] = {
    {"if", 3, 3, nullptr, [](const At &at) { return at.truth(0) == True ? at[1] : at[2]; }},
    {"isnull", 1, 1, nullptr, [](const At &at) -> Value { return int(at[0].isNull()); }},
    {"fullname", 3, 3, nullptr, [](const At &at) { return fullname(at[0], at[1], at[2]); }},

    {"isnumber", 1, 1, [](V a, V, V) -> Value { return int(a.isNumber() || isNumber(a.text())); }},
    {"long", 1, 1, [](V a, V, V) -> Value { return a.toLong(); }},
    {"integer", 1, 1, [](V a, V, V) -> Value { return a.toLong(); }},
    {"dec", 1, 1, [](V a, V, V) -> Value { return a.number(); }},
    {"int", 1, 1, [](V a, V, V) -> Value { return a.number().floor(); }},
    {"round", 2, 2, [](V a, V b, V) -> Value { return a.number().round(int(b.toLong())); }},
    {"truncate", 2, 2, [](V a, V b, V) -> Value { return a.number().truncate(int(b.toLong())); }},
    {"abs", 1, 1, [](V a, V, V) -> Value { return a.number().abs(); }},
    {"sign", 1, 1, [](V a, V, V) -> Value { return a.number().sign(); }},
    {"mod", 2, 2, [](V a, V b, V) -> Value { return a.number() % b.number(); }},
    {"rgb", 3, 3, [](V a, V b, V c) -> Value { return rgb(int(a.toLong()), int(b.toLong()), int(c.toLong())); }},

    {"upper", 1, 1, [](V a, V, V) -> Value { return upper(a.text()); }},
    {"left", 2, 2, [](V a, V b, V) -> Value { return a.text().left(std::max<qint64>(0, b.toLong())); }},
    {"len", 1, 1, [](V a, V, V) -> Value { return a.text().size(); }},
    {"trim", 1, 1, [](V a, V, V) -> Value { return a.text().trimmed(); }},
    {"pos", 2, 2, [](V a, V b, V) -> Value { return a.text().indexOf(b.text()) + 1; }},
    {"wordcap", 1, 1, [](V a, V, V) -> Value { return wordcap(a.text()); }},
    {"string", 1, 2, [](V a, V b, V) -> Value { return shown(a, b.text()); }},
    {"bitmap", 1, 1, [](V a, V, V) -> Value { return a; }},
    {"getitem", 1, 1, nullptr, [](const At &at) -> Value { return textOfItem ? textOfItem(at[0].toLong()) : QString(""); }, true},

    {"month", 1, 1, [](V a, V, V) -> Value { return a.date().isValid() ? Value(a.date().month()) : Value(); }},
    {"hour", 1, 1, [](V a, V, V) -> Value { return a.time().isValid() ? Value(a.time().hour()) : Value(); }},
    {"minute", 1, 1, [](V a, V, V) -> Value { return a.time().isValid() ? Value(a.time().minute()) : Value(); }},
    {"today", 0, 0, nullptr, [](const At &) -> Value { return QDate::currentDate(); }, true},
    {"now", 0, 0, nullptr, [](const At &) -> Value { return QTime::currentTime(); }, true},

    {"getrow", 0, 0, nullptr, [](const At &at) -> Value { return at.rows.firstBeside(at.row); }, true},
    {"currentrow", 0, 0, nullptr, [](const At &at) -> Value { return at.rows.currentRow(); }, true},
    {"rowcount", 0, 0, nullptr, [](const At &at) -> Value { return at.rows.rowCount(); }, true},
    {"page", 0, 0, nullptr, [](const At &at) -> Value { return at.rows.page(); }, true},
    {"pagecount", 0, 0, nullptr, [](const At &at) -> Value { return at.rows.pageCount(); }, true},
};

/// Totals over the rows named by "for all", "for group 1", "for page".
static const std::pair<const char *, Value (*)(const At &)> totals[] = {
    {"sum", totalOf<sumOf>}, {"count", totalOf<countOf>}, {"max", totalOf<extremeOf<1>>}, {"min", totalOf<extremeOf<-1>>},
    {"first", totalOf<firstOf>}, {"last", totalOf<lastOf>}, {"cumulativesum", runningSumOf},
};

/// Operators between two values; a higher rank binds closer.
struct Operator {
    const char *sign;
    int rank;
    // Null for arithmetic, which has `plain` instead.
    Truth (*decide)(const At &);
    bool (*holds)(int order) = nullptr;
    Value (*plain)(V, V, V) = nullptr;
};
// Not lies between And and Comparison, so "not a = b" denies the comparison, while "not a and b"
// denies only a. Single lies above the ranks in the table: it is what the right side of * or / is
// read with, so that side takes no further operator.
enum { Or = 1, And, Not, Comparison, Sum, Product, Single };

// Tokens are compared whole, so "<" can stand before "<=" here. "+" joins the operands as shown
// when either is a text, and adds numbers otherwise.
static const Operator operators[] = {
    {"or", Or, eitherOf},
    {"and", And, bothOf},
    {"like", Comparison, likeOf},
    {"=", Comparison, compared, isSame},
    {"<>", Comparison, compared, [](int order) { return order != 0; }},
    {"<", Comparison, compared, [](int order) { return order < 0; }},
    {"<=", Comparison, compared, [](int order) { return order <= 0; }},
    {">", Comparison, compared, [](int order) { return order > 0; }},
    {">=", Comparison, compared, [](int order) { return order >= 0; }},
    {"+", Sum, nullptr, nullptr,
     [](V a, V b, V) { return a.isText() || b.isText() ? Value(shown(a) + shown(b)) : Value(a.number() + b.number()); }},
    {"-", Sum, nullptr, nullptr, [](V a, V b, V) -> Value { return a.number() - b.number(); }},
    {"*", Product, nullptr, nullptr, [](V a, V b, V) -> Value { return a.number() * b.number(); }},
    {"/", Product, nullptr, nullptr, [](V a, V b, V) -> Value { return a.number() / b.number(); }},
};
// Has the signature of the other plain functions, so that it runs through `plainly` and minus null
// stays null.
static Value opposite(V a, V, V) { return -a.number(); }

// ------------------------------------------------------------------------------------------------------------------ reading

namespace {

// Reads with one token of look-ahead: `kind` and `token` describe the token not yet used, `start`
// and `at` where it begins and ends. Each reading method finds its first token there and leaves
// behind the first one that it didn't use.
class Reader {
public:
    // Reads the first token at once, as the methods expect one. A blank text gives End, for which
    // `value` fails.
    Reader(const QString &expression, const Names &known) : text(expression), names(known) { next(); }

    Node whole() {
        Node node = from(Or);
        // Reading stops at the first token that continues nothing, so in "a b" the b is reported
        // here.
        if (kind != End) fail("An operator or the end");
        return node;
    }

private:
    // Both belong to the caller and must outlive the Reader.
    const QString &text;
    const Names &names;
    enum { End, Name, Number, Text, Sign } kind = End;
    QString token;                               // names in lower case, texts without quotes
    qsizetype start = 0, at = 0;

    // Limits for texts of any length in shops' files: each bracket, sign and operator takes room on the stack, here and whenever the
    // expression is worked out.
    int depth = 0, joined = 0;
    // Counts a level for as long as the method holding it is on the stack. `from` and
    // `signedValue` each hold one, so a bracket costs two: around a single value 99 brackets are
    // read and the hundredth fails.
    struct Deeper {
        explicit Deeper(Reader &reader) : in(reader) { if (++in.depth > 200) in.fail("Less in one another"); }
        ~Deeper() { --in.depth; }
        Reader &in;
    };

    [[noreturn]] void fail(const QString &expected) const {
        const QString found = kind == End ? QString("the end") : "\"" + text.mid(start, 20) + "\"";
        throw ExpressionError(QString("%1 expected instead of %2 (character %3) in: %4").arg(expected, found).arg(start + 1)
                              .arg(text.left(300)).toStdString());
    }

    void next() {
        // Digits may stand in a name but not begin it, since the branch for numbers is tried
        // first.
        const auto isWord = [this] { return at < text.size() && (text[at].isLetterOrNumber() || text[at] == '_'); };
        while (at < text.size() && text[at].isSpace()) at++;
        start = at;
        if (at >= text.size()) {
            kind = End;
        } else if (text[at] == '\'' || text[at] == '"') {
            // Must leave here, as the last line would take the text with its quotes and in lower
            // case.
            return readText();
        } else if (text[at].isDigit() || text[at] == '.') {
            // Gathers digits and dots without looking at their order; what they amount to is found
            // out where the token is used.
            kind = Number;
            while (at < text.size() && (text[at].isDigit() || text[at] == '.')) at++;
        } else if (isWord()) {
            kind = Name;
            while (isWord()) at++;
        } else {
            kind = Sign;
            const QStringView two = QStringView(text).mid(at, 2);
            // Only these three signs have two characters, so "a<-1" is read as "<" and "-".
            at += two == u"<>" || two == u"<=" || two == u">=" ? 2 : 1;
        }
        token = text.mid(start, at - start).toLower();
    }

    void readText() {
        const QChar quote = text[at++];
        kind = Text;
        token = QString("");
        for (; at < text.size() && text[at] != quote; at++) {
            // A ~ makes the next character an ordinary one: 'it~'s' gives it's, and ~~ gives one
            // ~. This undoes what quoted() does.
            if (text[at] == '~' && at + 1 < text.size()) at++;
            token += text[at];
        }
        if (at == text.size()) fail(QString("A closing %1").arg(quote));
        at++;
    }

    // A quoted text is never a word or a sign, so 'and' in quotes stays a value.
    bool is(const char *word) const { return kind != Text && kind != End && token == QLatin1String(word); }
    // Moves on only after a match, so callers can try one word after another.
    bool take(const char *word) {
        if (!is(word)) return false;
        next();
        return true;
    }
    void need(const char *word) { if (!take(word)) fail(QString("\"%1\"").arg(word)); }
    int wholeNumber() {
        if (kind != Number) fail("A number");
        const int n = token.toInt();
        next();
        return n;
    }

    static Node constant(const Value &value) { return {.work = constantly, .constant = value}; }
    /// Works out at once what depends on nothing.
    static Node folded(Node node) {
        // True for a node without operands as well. Fields, arguments, totals and changing
        // functions must therefore not be passed here.
        const bool fixed = std::all_of(node.operands.begin(), node.operands.end(), isConstant);
        // No operand looks at a row, so no rows are needed. 2 * 3 + a is kept as 6 + a, and a
        // condition such as 1 = 1 becomes the number 1.
        return fixed ? constant(node.value(NoRows(), 0)) : node;
    }
    template <class... N> static Node over(Node node, N... operands) {
        (node.operands.push_back(std::move(operands)), ...);
        return folded(std::move(node));
    }
    static Node opposed(Node condition) { return over({.decide = notOf}, std::move(condition)); }

    /// Reads a value and the operators behind it that bind at least this close.
    Node from(int rank) {
        const Deeper here(*this);
        // A leading "not" is read only where a condition may stand, and takes in all that binds
        // closer: "not a = b or c" is (not (a = b)) or c.
        Node left = rank <= Not && take("not") ? opposed(from(Not)) : signedValue();
        for (;;) {
            // A "not" behind a value denies the operation after it, as in "a not in (1, 2)": that
            // is read first, and its result is turned round at the end of this pass.
            const bool denied = rank <= Comparison && take("not");
            // An operator that binds less than `rank` isn't taken here but left to a call further
            // up.
            const auto isNext = [&](const Operator &o) { return o.rank >= rank && is(o.sign); };
            const auto o = std::find_if(std::begin(operators), std::end(operators), isNext);
            if (rank <= Comparison && take("in")) {
                left = among(std::move(left));
            } else if (o != std::end(operators)) {
                // Counted over the whole text and not by depth: a + b + c + ... is read in this
                // loop without going deeper, yet each operator adds a level to the tree that
                // evaluation must descend.
                if (++joined > 2000) fail("The end");
                next();
                // The right side is read one rank higher, so equal ranks group to the left: 8 - 3
                // - 2 is (8 - 3) - 2 = 3.
                left = over({.decide = o->decide, .work = plainly, .holds = o->holds, .plain = o->plain}, std::move(left),
                            from(o->rank + 1));
            } else if (denied) {
                fail("\"in\" or \"like\"");
            } else {
                return left;
            }
            if (denied) left = opposed(std::move(left));
        }
    }

    Node among(Node sought) {
        Node list {.decide = amongOf, .operands = {std::move(sought)}};
        need("(");
        // Items may be sums, while a condition among them needs brackets. At least one item is
        // required, since a value is read before the closing bracket is looked for.
        do list.operands.push_back(from(Sum)); while (take(","));
        need(")");
        return folded(std::move(list));
    }

    Node signedValue() {
        const Deeper here(*this);
        // The sign belongs to the value right behind it, so -a * b is (-a) * b. Signs may follow
        // one another: - -5 gives 5.
        if (take("-")) return over({.work = plainly, .plain = opposite}, signedValue());
        take("+");
        return value();
    }

    Node value() {
        if (take("(")) {
            Node inner = from(Or);
            need(")");
            return inner;
        }
        // A name is a call only if a bracket follows, with or without spaces. So a column may be
        // called "left" or "page" like a function.
        if (kind == Name) return QStringView(text).mid(at).trimmed().startsWith('(') ? call() : named();
        if (kind != Text && kind != Number) fail("A value");
        const Value v = kind == Text ? Value(token) : Value(Decimal(token.toLatin1().constData()));
        // Refused here, or a token that isn't a number would pass as a null constant.
        if (v.isNull()) fail("A number");
        next();
        return constant(v);
    }

    Node named() {
        Node node {.work = fieldOf, .number = names.fieldNumber(token)};
        // A field hides an argument of the same name.
        if (node.number < 0) node = {.work = argumentOf, .number = names.argumentNumber(token)};
        // Fails before moving on, so that the message points at the unknown name and not behind
        // it.
        if (node.number < 0) fail("A column, a computed field or an argument");
        next();
        if (take("[")) {
            const bool before = take("-");
            // column[-1] gives step -1, the row before; column[2] looks two rows ahead.
            node.step = before ? -wholeNumber() : wholeNumber();
            need("]");
        }
        return node;
    }

    Node call() {
        // "case" and the totals have words of their own between the brackets, so they are sorted
        // out before the ordinary functions.
        if (is("case")) return choice();
        for (const auto &[name, work] : totals) if (is(name)) return total(work);
        const auto function = std::find_if(std::begin(functions), std::end(functions), [this](const Function &f) { return is(f.name); });
        if (function == std::end(functions)) fail("A function");
        Node node {.work = function->work ? function->work : plainly, .plain = function->plain};
        next();
        need("(");
        if (!is(")")) do node.operands.push_back(from(Or)); while (take(","));
        // Evaluation takes operands by position without checking, so a wrong number of them must
        // be stopped here.
        if (node.operands.size() < function->least) fail(QString("%1 values for %2").arg(function->least).arg(function->name));
        if (node.operands.size() > function->most) fail(QString("No more than %1 values for %2").arg(function->most).arg(function->name));
        need(")");
        return function->changing ? node : folded(std::move(node));
    }

    Node choice() {
        next();
        need("(");
        // The parts need no commas: `from` stops at a word that is no operator, here when, then,
        // else or the bracket.
        Node node {.work = caseOf, .operands = {from(Or)}};
        while (take("when")) {
            node.operands.push_back(from(Or));
            need("then");
            node.operands.push_back(from(Or));
        }
        node.operands.push_back(take("else") ? from(Or) : constant(null));
        need(")");
        return folded(std::move(node));
    }

    Node total(Value (*work)(const At &)) {
        next();
        need("(");
        static std::atomic<quint64> totalsRead;
        // A new key for each total read, atomic so that it stays unique when several threads read.
        // Copies of an Expression share the tree and with it the key and the kept totals. Keys
        // begin at 1, and 0 stays with nodes that aren't totals.
        Node node {.work = work, .operands = {from(Or)}, .key = ++totalsRead};
        if (take("for")) {
            if (take("group")) node.range = Rows::Range::Group, node.number = wholeNumber();
            else if (take("page")) node.range = Rows::Range::Page;
            else if (is("graph")) return inGraph(std::move(node));
            else if (!take("all")) fail("\"all\", \"group\", \"page\" or \"graph\"");
        }
        need(")");
        // Not folded, even over a constant: sum(1) depends on the number of rows.
        return node;
    }

    /// A total in a graph stands for its operand: the graph adds up the rows of each category itself.
    Node inGraph(Node total) {
        next();
        need(")");
        // Adding up this operand over the rows gives the same as the total would.
        if (total.work == totalOf<sumOf>) return std::move(total.operands[0]);
        if (total.work != totalOf<countOf>) fail("A sum or a count for the graph");
        // A count becomes 1 or 0 for each row, so that adding these up gives the count.
        total.work = [](const At &row) -> Value { return int(!row[0].isNull()); };
        return total;
    }
};

// Goes through the whole tree, including operands of totals and branches that may not be taken. A
// field read twice is listed twice.
void collectFields(const Node &node, QList<int> &fields) {
    if (node.work == fieldOf) fields << node.number;
    for (const Node &operand : node.operands) collectFields(operand, fields);
}

void collectEqualities(const Node &node, QList<std::pair<int, Value>> &equalities) {
    // Only "and" is followed, as both its sides must hold. "a = 1 and (b = 2 or c = 3)" gives a =
    // 1 alone, since neither part of the "or" is required.
    if (node.decide == bothOf)
        for (const Node &operand : node.operands) collectEqualities(operand, equalities);
    if (node.holds != isSame) return;
    const Node &left = node.operands[0];
    const Node &right = node.operands[1];
    // The constant may stand on either side. A field of another row, as in a[-1] = 1, says nothing
    // about this row and is left out.
    if (left.work == fieldOf && !left.step && isConstant(right)) equalities.append({left.number, right.constant});
    if (right.work == fieldOf && !right.step && isConstant(left)) equalities.append({right.number, left.constant});
}

}

// If the reader throws, no object comes into being. The tree is const, so copies can share it.
Expression::Expression(const QString &text, const Names &names) : root(std::make_shared<const Node>(Reader(text, names).whole())) {}

Value Expression::operator()(const Rows &rows, long row) const { return root ? root->value(rows, row) : Value(); }
bool Expression::holds(const Rows &rows, long row) const { return root && root->truth(rows, row) == True; }
// The leading :: reaches the function for nodes, which this member would hide.
bool Expression::isConstant() const { return !root || ::isConstant(*root); }

QList<int> Expression::fields() const {
    QList<int> found;
    if (root) collectFields(*root, found);
    return found;
}

QList<std::pair<int, Value>> Expression::equalities() const {
    QList<std::pair<int, Value>> found;
    if (root) collectEqualities(*root, found);
    return found;
}

QString quoted(const QString &text) {
    QString safe = text;
    // ~ must be doubled first: the other way round, the ~ put before an apostrophe would be
    // doubled too and no longer escape it.
    return "'" + safe.replace("~", "~~").replace("'", "~'") + "'";
}
