/*
 * Checks how the text of a layout, or a bare SQL statement, becomes a Layout with columns,
 * computed fields, bands and placed objects. Most tests read a small text through read() and
 * compare the outcome as strings made by columns(), looks() and place(), so that one comparison
 * covers many attributes. Statements are looked up over the connection sqlca, so the tests need
 * the database with its tables clientes, ventas_det and articulos. Others check the messages for
 * broken texts, the binding of arguments, names in braces and the decoding of bytes.
 */
#include "datawindow/datastore.h"
#include "sql/statement.h"
#include "system/files.h"
#include "testing/database.h"
#include <gtest/gtest.h>

static Layout::Ptr read(const QString &text) { return Layout::read(text, "shop.srd", sqlca); }

// An unknown name gives an empty object instead of reaching outside the list, so a missing object
// shows as a failed comparison. It is static because a reference to it is returned.
static const LayoutObject &object(const Layout::Ptr &layout, const char *name) {
    static const LayoutObject none;
    const int number = layout->objectNumber(name);
    return number < 0 ? none : layout->objects[number];
}

/// Some attributes of an object that are the same on every row, with blanks between them.
static std::string looks(const Layout::Ptr &layout, const char *name, std::initializer_list<Look> wanted) {
    QStringList found;
    // Worked out without rows, so this suits attributes that don't depend on data.
    for (Look look : wanted) found << object(layout, name)[look].on(NoRows(), 0).text();
    return found.join(' ').toStdString();
}
static std::string place(const Layout::Ptr &layout, const char *name) {
    return looks(layout, name, {Look::X, Look::Y, Look::Width, Look::Height});
}

/// "name type table.field key update", one a line.
static std::string columns(const Layout::Ptr &layout) {
    QStringList lines;
    for (const LayoutColumn &c : layout->columns)
        lines << QString("%1 %2 %3.%4%5%6").arg(c.name, c.typeName(), c.table, c.field, c.key ? " key" : "",
                                                c.update ? " update" : "");
    return lines.join('\n').toStdString();
}

// A receipt as shops keep it: everything quoted, much that no one here needs, texts with marks in them.
static const char *const receipt = R"srd(A line that belongs to nothing
release 9;
datawindow(units=0 timer_interval=0 color=16777215 processing=0 print.documentname="" print.orientation = 0 print.margin.left = 110 print.preview.buttons=no )
header(height=0 color="536870912" )
detail(height=72 color="536870912~tif(getrow() = 1, 255, 0)" height.autosize=yes )
table(column=(type=char(60) updatewhereclause=no name=caja dbname="caja" )
 column=(type=decimal(3) updatewhereclause=no name=importe dbname="importe" initial="0" )
 column=(type=long updatewhereclause=no name=tipo_venta dbname="tipo_venta" values="Contado	1/Deuda	2/" )
 column=(type=date name=dia dbname="dia"))
text(band=detail alignment="2" text="Vale \"n~" border="0" name=unclosed)
)srd";

TEST(Layout, ReadsTheFilesOfShops) {
    // Keeps the receipt up to its broken last object and puts well-formed ones in its place.
    // SaysWhereItIsBroken uses the receipt whole.
    const auto layout = read(QString(receipt).section("text(band", 0, 0) + R"srd(
text(band=detail alignment="2" text="~"Vale~" n~~: " border="0" color="0" x="5" y="4" height="56" width="300" html.valueishtml="0"  name=t_1_t tag="I:11177#" visible="1"  font.face="Courier New" font.height="-9" font.weight="700"  font.family="2" background.mode="1" background.color="553648127" )
column(band=detail id=2 alignment="1" tabsequence=32766 border="0" color="0" x="310" y="4" height="56" width="300" format="###,##0.00"  name=importe_2 visible="1~tif(tipo_venta=1 or isnull( tipo_venta ), 1, 0)" edit.limit=0 edit.case=upper edit.displayonly=yes  font.face="Arial" font.height="-9" )
compute(band=detail alignment="0" expression="case(tipo_venta  when 2 then ~"DEUDA~" else ~"Cambio~")" x="10" y="4" width="99" height="56" name=compute_1 )
htmltable(border="1" )
export.xml(headgroups="1" includewhitespace="0" )
)srd");
    EXPECT_EQ(columns(layout), "caja char(60) .\nimporte decimal(3) .\ntipo_venta long .\ndia date .");
    EXPECT_EQ(layout->columns[1].initial, Value(0));
    EXPECT_EQ(layout->columns[2].values, (QList<std::pair<QString, QString>>{{"Contado", "1"}, {"Deuda", "2"}}));
    EXPECT_EQ(layout->general["print.margin.left"].constant, Value(110));
    // Names are found in either case. ~" stands for a quote and ~~ for one ~; of the two blanks
    // after the colon, one belongs to the text and one comes from looks().
    EXPECT_EQ(looks(layout, "T_1_T", {Look::Text, Look::Tag, Look::Alignment, Look::FontFace, Look::FontHeight}),
              "\"Vale\" n~:  I:11177# 2 Courier New -9");
    EXPECT_EQ(place(layout, "t_1_t"), "5 4 300 56");
    const LayoutObject &amount = object(layout, "importe_2");
    // id counts from 1 and field from 0, so id=2 is field 1.
    EXPECT_EQ(amount.field, 1);
    // What stands before ~t is the constant, what follows it the expression; both are kept.
    EXPECT_EQ(amount[Look::Visible].constant, Value(1));
    EXPECT_FALSE(amount[Look::Visible].expression.isEmpty());
    EXPECT_TRUE(amount.upper && amount.readOnly);
    // Without rows tipo_venta isn't 2, so the case falls to its else.
    EXPECT_EQ(layout->computed[0].value(NoRows(), 1), Value("Cambio"));
    EXPECT_EQ(layout->band("detail")->height.constant, Value(72));
    EXPECT_TRUE(layout->band("detail")->autoHeight);
}

TEST(Layout, TakesColumnsFromTheStatement) {
    const auto own = read("table(retrieve=\"SELECT cli_pk, cli_alm, cli_nombre, cli_ape1, cli_nombre AS antes, 0 AS marcado FROM clientes\""
                          " column=(name=marcado type=decimal(2) initial=1) column=(name=nota type=char(10))"
                          " column=(name=cli_ape1 update=no))");
    EXPECT_EQ(own->updateTable, "clientes");
    // Types, keys and tables come from the database. cli_nombre is updated only through its first
    // column and not through antes as well. marcado has no source and takes its declared type, and
    // nota, which the statement lacks, is added at the end.
    EXPECT_EQ(columns(own), "cli_pk long clientes.cli_pk key update\ncli_alm long clientes.cli_alm key update\n"
                            "cli_nombre char(60) clientes.cli_nombre update\n"
                            "cli_ape1 char(60) clientes.cli_ape1\nantes char(60) clientes.cli_nombre\nmarcado decimal(2) .\n"
                            "nota char(10) .");

    const QString joined = "retrieve=\"SELECT d.vendet_pk, a.art_desc, d.vendet_cant, SUM(d.vendet_dto) FROM ventas_det d"
                           " JOIN articulos a ON a.art_pk = d.art_pk WHERE d.ven_pk = :pl_venta\"";
    // With two tables in the statement there is no telling which to update, so none is chosen
    // unless update= names one. Then only the columns of that table are updated. Arguments match
    // in either case, and the unnamed SUM gets a numbered name.
    EXPECT_EQ(read("table(arguments=((\"pl_venta\", string)) " + joined + ")")->updateTable, "");
    EXPECT_EQ(columns(read("table(update=ventas_det arguments=((\"PL_VENTA\", string)) " + joined + ")")),
              "vendet_pk long ventas_det.vendet_pk key update\nart_desc char(255) articulos.art_desc\n"
              "vendet_cant decimal(3) ventas_det.vendet_cant update\ncompute_0001 decimal(6) .");

    // Declared with their place in the database, columns stand for those of the statement one by one, and may be fewer.
    const auto declared = read("table(column=(type=char(60) name=uno dbname=\"clientes.cli_nombre\" update=yes)"
                               " column=(type=long name=dos dbname=\"clientes.cli_pk\" key=yes)"
                               " retrieve=\"SELECT cli_nombre, cli_pk, cli_ape1 FROM clientes\")");
    // The third column of the statement has no declaration and is dropped. dos is a key but not
    // updated, since it doesn't say update=yes.
    EXPECT_EQ(columns(declared), "uno char(60) clientes.cli_nombre update\ndos long clientes.cli_pk key");
}

TEST(Layout, GivesWhatIsLeftOut) {
    const auto list = read("datawindow(processing=1 font.height=-9)\nheader(font.weight=700)\n"
                           "table(column=(name=a type=char(10)) column=(name=b type=long))\n"
                           "column(name=a label=\"Uno\" tag=\"I:64#\" width=300)\ncolumn(name=b label=\"Dos\" width=200 alignment=right)\n"
                           "compute(name=c expression=\"b * 2\")\n"
                           "compute(name=d expression=\"c + 1\" x=318 width=100 background.color=\"rgb(1, 0, 0)\")");
    // A label becomes a text of its own, named after the column with _t, and takes the tag along:
    // the column's own tag is empty below. The weight given for the header reaches the heading,
    // while the column keeps 400.
    EXPECT_EQ(looks(list, "a_t", {Look::Text, Look::Tag, Look::FontHeight, Look::FontWeight}), "Uno I:64# -9 700");
    EXPECT_EQ(looks(list, "a", {Look::Tag, Look::FontFace, Look::FontWeight, Look::Visible, Look::BackgroundMode}), " Arial 400 1 1");
    EXPECT_EQ(looks(list, "d", {Look::BackgroundColor, Look::BackgroundMode}), "1 0");
    EXPECT_EQ(object(list, "b_t").band, "header");
    // Left out, x follows from the column before: a's width of 300 and 18 units of space make 318.
    // The height of 68 and 4 units above and below make the band's 76.
    EXPECT_EQ(place(list, "b"), "318 4 200 68");
    EXPECT_EQ(place(list, "b_t"), "318 4 200 68");
    EXPECT_EQ(looks(list, "b_t", {Look::Alignment}), "1");
    EXPECT_EQ(place(list, "d"), "318 4 100 68"); // at the place of b
    EXPECT_EQ(list->band("detail")->height.constant, Value(76));
    EXPECT_EQ(list->objectNumber("c"), -1);      // only worked out
    // Computed fields are numbered on after the columns: a is 0, b is 1, so c is 2.
    EXPECT_EQ(list->computed[1].value.fields(), QList<int>{2});

    const auto form = read("table(column=(name=a type=char(10)) column=(name=b type=long))\n"
                           "column(name=a label=\"Nombre:\" label.name=nombre_t x=520 width=700)\ncolumn(name=b x=520 width=100)\n"
                           "text(name=t text=\"(*)\" width=50)\nreport(name=r1 dataobject=x)\nreport(name=r2 dataobject=y)");
    EXPECT_EQ(object(form, "nombre_t").band, "detail");
    EXPECT_EQ(looks(form, "nombre_t", {Look::Y, Look::Alignment}), "4 1");
    EXPECT_EQ(place(form, "b"), "520 80 100 76");                // its x does not lie right of a's, so it starts a line
    // It follows b on the same line: 520 + 100 + 9 = 629.
    EXPECT_EQ(place(form, "t"), "629 80 50 76");
    EXPECT_EQ(place(form, "r1"), "0 156 0 0");
    // Reports stand one below the other: r1 starts where the line of b ends, at 80 + 76 = 156, and
    // r2 4 units after it, as r1 has no height yet.
    EXPECT_EQ(place(form, "r2"), "0 160 0 0");
}

// Lines count from 1 and name the place to mend: an open bracket is reported where it was opened,
// a bad expression or statement where its attribute stands. The circle between a and b is reported
// at a. The cases with thousands of brackets or signs must end in a message, not in a recursion
// that uses up the stack.
TEST(Layout, SaysWhereItIsBroken) {
    const struct { QString text; const char *expected; } cases[] = {
        {"", "shop.srd:1: datawindow(...) or table(...) expected"},
        {receipt, "shop.srd:10: closing \" expected"},
        {"datawindow(\n units=0", "shop.srd:1: \")\" expected"},
        {"datawindow()\n\ntext(name=t\n x=\"if(1\")", "shop.srd:4: 3 values for if"},
        {"table(column=(name=a type=long))\ncolumn(name=b)", "shop.srd:2: a column of the statement expected in place of b"},
        {"table(column=(name=a type=long))\ncompute(name=b expression=\"upper(x)\")",
         "shop.srd:2: A column, a computed field or an argument expected instead of \"x)\""},
        {"table()\ncompute(name=a expression=\"b\")\ncompute(name=b expression=\"a + 1\")", "shop.srd:2: a refers to itself"},
        {"table(\nretrieve=\"SELECT nada FROM clientes\")", "shop.srd:2: Unknown column 'nada'"},
        {"table(retrieve=\"SELECT cli_pk FROM clientes WHERE cli_pk = :pl\")", "shop.srd:1: an argument for each :name expected"},
        {"table(column=(name=a dbname=a) column=(name=b dbname=b)\n retrieve=\"SELECT cli_pk FROM clientes\")",
         "shop.srd:1: 2 columns in the statement"},
        {"table" + QString("(").repeated(5000), "shop.srd:1: less in one another expected"},
        {"table()\ncompute(name=a expression=\"" + QString("(").repeated(5000) + "\")", "shop.srd:2: Less in one another expected"},
        {"table()\ncompute(name=a expression=\"" + QString("-").repeated(5000) + "1\")", "shop.srd:2: Less in one another expected"},
        {"table()\ncompute(name=a expression=\"1" + QString("+1").repeated(50000) + "\")", "shop.srd:2: The end expected"},
        {"table()\ngroup(level=1)", "shop.srd:2: by=(\"column\") expected"},
    };
    for (const auto &[text, expected] : cases) {
        try {
            read(text);
            ADD_FAILURE() << "was read: " << text.toStdString();
        } catch (const LayoutError &e) { EXPECT_EQ(std::string(e.what()).rfind(expected, 0), 0u) << e.what(); }
    }
    // One case may leave an entry here; the other texts are turned down without one.
    EXPECT_EQ(dataErrors().size(), 1);
}

TEST(Layout, CountsLinesWhereRecordsStandSideBySide) {
    DataStore strip;
    ASSERT_EQ(strip.create("datawindow(rows_per_detail=8)\ntable(column=(name=a type=long))\n"
                           "compute(name=line expression=\"int(getrow() / 8)\")"), "");
    // Nine records at eight a line fill one line and begin a second. For that getrow() must be
    // below 8 on row 8, as when counted from 0: int(7 / 8) is 0 and int(8 / 8) is 1. Counted from
    // 1, row 8 would already give 1.
    for (int i = 0; i < 9; i++) strip.insertRow();
    EXPECT_EQ(strip.item(8, "line"), Decimal(0));
    EXPECT_EQ(strip.item(9, "line"), Decimal(1));
}

TEST(Layout, BindsArguments) {
    // Each ? is matched by an entry in order, the position of its argument in the given list: :B
    // is 1, :a is 0, and :c, which isn't in the list, is -1. Colons within quotes, backticks and
    // comments stay as they are.
    const auto [statement, order] =
        Layout::bindable("SELECT ':no', `:a`, \"it\\\":b\" FROM t WHERE x = :B AND y=:a AND z > :b AND t = :c -- :b", {"a", "b"});
    EXPECT_EQ(statement.toStdString(), "SELECT ':no', `:a`, \"it\\\":b\" FROM t WHERE x = ? AND y=? AND z > ? AND t = ? -- :b");
    EXPECT_EQ(order, (QList<int>{1, 0, 1, -1}));
}

TEST(Layout, KnowsWhatStatementsNameInBraces) {
    // spelledOut() isn't handed these names; they are known through this object, which has to be
    // set up before the calls. Braces with an unknown name or a date in them stay as written, as
    // do those in texts and comments.
    const SqlNames names {{"de_ana", "cli_pk = 2"}, {"dos", 2}};
    const struct { const char *written, *expected; } cases[] = {
        {"SELECT {dos} FROM t WHERE {de_ana} AND a = :a", "SELECT 2 FROM t WHERE cli_pk = 2 AND a = :a"},
        {"SELECT '{dos}', {tres}, {d '2020-01-01'} -- {dos}", "SELECT '{dos}', {tres}, {d '2020-01-01'} -- {dos}"},
    };
    for (const auto &[written, expected] : cases) EXPECT_EQ(spelledOut(written).toStdString(), expected);
    EXPECT_TRUE(read("table(retrieve=\"SELECT cli_pk FROM clientes WHERE {de_ana}\")")->select.endsWith("WHERE cli_pk = 2"));
}

TEST(Layout, MakesAGridOfAnyStatement) {
    const auto grid = Layout::ofStatement("SELECT COUNT(*), cli_alm FROM clientes GROUP BY cli_alm", sqlca);
    EXPECT_EQ(columns(grid), "compute_0001 long .\ncli_alm long clientes.cli_alm key update");
    // The column gets a generated name, but its heading shows what was written in the statement.
    EXPECT_EQ(looks(grid, "compute_0001_t", {Look::Text}), "COUNT(*)");
    EXPECT_EQ(object(grid, "cli_alm_t").band, "header");
    EXPECT_GE(Layout::ofStatement("SHOW TABLES", sqlca)->columns.size(), 1);
    // Two columns are called cli_pk and one alias holds blanks and a dot. The fields must still be
    // told apart, each showing its own value.
    DataStore twins;
    ASSERT_EQ(twins.createFromStatement("SELECT a.cli_pk, b.cli_pk, 7, a.cli_pk AS `El n. 1` FROM clientes a, clientes b"
                                        " WHERE a.cli_pk = 2 AND b.cli_pk = 3"), "");
    ASSERT_EQ(twins.retrieve(), 1);
    QStringList shown;
    for (int i = 0; i < twins.layout().objects.size(); ++i)
        if (twins.layout().objects[i].kind == LayoutObject::Column) shown += twins.shown(i, 1);
    EXPECT_EQ(shown.join(' '), "2 3 7 2");
    EXPECT_THROW(Layout::ofStatement("SELEC 1", sqlca), LayoutError);
    EXPECT_THROW(Layout::ofStatement(" \n", sqlca), LayoutError);
    EXPECT_EQ(dataErrors().size(), 2);
}

TEST(Layout, ReadsBothKindsOfText) {
    // The literals are split because the c of "culo" is a hexadecimal digit and would be drawn
    // into the escape before it. The second spelling isn't valid UTF-8 and is read as
    // Windows-1252, where 0x80 is the euro sign.
    EXPECT_EQ(textOf("Art\xc3\xad" "culo \xe2\x82\xac"), QString::fromUtf8("Artículo €"));
    EXPECT_EQ(textOf("Art\xed" "culo \x80"), QString::fromUtf8("Artículo €"));
}
