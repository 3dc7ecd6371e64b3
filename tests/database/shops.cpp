/*
 * Makes a database for each kind of shop with the load script and checks its contents by queries.
 * The first test of a kind in a process creates the database and keeps what the script printed;
 * later tests find that entry and only connect, so they must not change any rows. Checks on the
 * books and keys are written as queries for rows that break a rule, and pass when none comes back.
 * The remaining ones compare the texts and the script's output as a whole.
 */
#include "testing/database.h"
#include "testing/folder.h"
#include "sql/cursor.h"
#include "system/programs.h"
#include <QFile>
#include <QMap>
#include <gtest/gtest.h>

/// A shop of each kind, made as `./run` makes it, in a database of its own.
class Shop : public testing::TestWithParam<const char *> {
protected:
    Shop() {
        ConnectionData data = testDatabase();
        // Connects without the new database first, because it may not exist yet. The second
        // connect below enters it.
        shop.connect(data);
        data.database = QString("made_%1").arg(GetParam());
        // The entry is there even after a failed load, so a broken script runs once and not again
        // for each test.
        if (!complaints.contains(data.database)) {
            shop.exec("CREATE OR REPLACE DATABASE " + data.database);
            complaints[data.database] = create(data);
        }
        shop.connect(data);
    }
    static QString create(const ConnectionData &data) {
        // GetParam is static in GoogleTest, so a static function may call it.
        const Ended made = runProgram(projectFolder() + "/database/load",
                                      {GetParam(), "--show-warnings", "--socket=" + data.server, data.database});
        // Empty only if all went well: warnings and errors are text already, and a script that
        // fails silently adds a word of its own.
        return made.output + made.errors + (made ? "" : "failed");
    }
    /// Each row as one text, its values joined by a tab.
    QStringList rows(const QString &select) {
        QStringList found;
        Cursor cursor(shop, select);
        while (cursor.next()) {
            QStringList values;
            for (int i = 0; i < cursor.columns().size(); i++) values.append(cursor.value(i).text());
            found.append(values.join('\t'));
        }
        // Without this a select with a mistake would give no rows and satisfy expectNone.
        EXPECT_FALSE(cursor.failed()) << qPrintable(select) << "\n" << qPrintable(shop.error().text);
        return found;
    }
    void expectNone(const QString &select, const char *what = "") {
        const QStringList found = rows(select);
        // Shows five rows at most, enough to see the pattern when a whole table is wrong.
        EXPECT_TRUE(found.isEmpty()) << what << " " << qPrintable(select) << "\n" << qPrintable(found.mid(0, 5).join('\n'));
    }

    Connection shop;
    // Shared by all tests of the process, while each test has a fixture and a connection of its
    // own.
    static inline QMap<QString, QString> complaints;
};
// Names the tests by kind instead of by number, so a single kind can be picked with a filter.
INSTANTIATE_TEST_SUITE_P(Kinds, Shop, testing::Values("empty", "test", "demo"), [](const auto &kind) { return std::string(kind.param); });

TEST_P(Shop, IsMadeWithoutAWarning) {
    EXPECT_EQ(complaints[shop.data().database], "");
}

TEST_P(Shop, HasEveryTextAsTheFileHasIt) {
    QFile file(projectFolder() + "/database/texts.tsv");
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    // Skipping empty parts drops the one behind the last line break, which would otherwise count
    // as a text.
    QStringList texts = QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts);
    texts.removeFirst();                         // the names of the columns
    // Joined by tabs, a row looks like a line of the file: code, text with idi_pk 1, text with
    // idi_pk 2. The lists are compared whole, so the file has to be sorted by code. A text that
    // lacks one of the languages falls out of the join and fails the test too.
    EXPECT_EQ(rows("SELECT multil_codigo, es.multil_desc, en.multil_desc FROM multileng es JOIN multileng en USING (multil_codigo)"
                   " WHERE es.idi_pk = 1 AND en.idi_pk = 2 ORDER BY multil_codigo"), texts);
}

TEST_P(Shop, CountsOnBehindItsHighestKeys) {
    for (const QString &table : rows("SELECT indi_tabla, indi_tabla_pk, indi_pk FROM indices")) {
        const QStringList t = table.split('\t');
        // With 12 as the highest key, an indi_pk of 12 is reported and 13 passes. An empty table
        // has a null maximum, which meets no condition, so it passes with any counter.
        expectNone(QString("SELECT max(%2) FROM %1 HAVING max(%2) >= %3").arg(t[0], t[1], t[2]));
    }
}

/// A column that is named as the key of a table points to it: famart_pk to fam_articulo, ven_pk with venca_alm to ventas_cab. 0 is none.
TEST_P(Shop, FindsTheRowBehindEveryKey) {
    QMap<QString, QStringList> columns;          // of each table
    // The join with the tables leaves out views, whose columns would be checked twice.
    for (const QString &column : rows("SELECT table_name, column_name FROM information_schema.columns JOIN information_schema.tables"
                                      " USING (table_schema, table_name) WHERE table_schema = database() AND table_type = 'BASE TABLE'"))
        columns[column.section('\t', 0, 0)].append(column.section('\t', 1));

    QMap<QString, QString> owners;               // of each key; the tables of lines begin with the key of their head, but theirs are longer
    // Each row is the columns of a primary key, a tab and the table. The entry is filed under the
    // first column: "ven_pk,venca_alm" is cut at the comma, while "famart_pk", a tab and
    // "fam_articulo" has none and is cut at the tab. Longer keys come first, so of the tables that
    // share a first column the one with the shortest key is written last and stays as the owner.
    for (const QString &key : rows("SELECT group_concat(column_name ORDER BY ordinal_position), table_name"
                                   " FROM information_schema.key_column_usage"
                                   " WHERE table_schema = database() AND constraint_name = 'PRIMARY'"
                                   " GROUP BY table_name ORDER BY count(*) DESC"))
        owners[key.section(',', 0, 0).section('\t', 0, 0)] = key;

    int checked = 0;
    for (const QString &owner : owners) {
        const QStringList key = owner.section('\t', 0, 0).split(',');
        const QString head = owner.section('\t', 1);
        for (auto table = columns.constBegin(); table != columns.constEnd(); ++table) {
            // A table points to the owner only if it has all columns of the key. One with ven_pk
            // but without venca_alm can't tell which sale is meant and is passed over.
            const bool points = std::all_of(key.begin(), key.end(), [&](const QString &column) { return table->contains(column); });
            if (!points || table.key() == head) continue;
            // The first column stands for the whole key: being part of a primary key it is never
            // null in a real row, so null means that the join found nothing. A null in the
            // pointing table is let through like 0, since a comparison with null isn't true.
            expectNone(QString("SELECT DISTINCT %1.%3 FROM %1 LEFT JOIN %2 USING (%4) WHERE %1.%3 <> 0 AND %2.%3 IS NULL")
                           .arg(table.key(), head, key[0], key.join(", ")));
            checked++;
        }
    }
    // Guards the test itself: if the queries above found hardly any tables or keys, it would pass
    // without having checked anything.
    EXPECT_GT(checked, 80);
}

/// Each of these queries finds rows that disagree.
TEST_P(Shop, KeepsBooksThatAgree) {
    // An article without suppliers has a null sum, which a plain comparison would let through; <=>
    // reports it. For a sale, the amount of each VAT rate is the rounded running total less the
    // rounded total before it, so the parts add up to the rounded whole. Two rates of 1.004 give
    // 1.00 and 2.01 - 1.00 = 1.01, together 2.01, where rounding each alone would give 2.00. In a
    // line's amount the sign of vendet_cant is applied to the price only, so vendet_unidad must
    // bring its own: -2 pieces at 10 less 10 percent give 2 * -9 = -18.
    static const std::pair<const char *, const char *> disagreements[] = {
        {"an article's stock is that of its sizes", R"(
            SELECT art_pk, art_stock_actual, sum(talla_stock) AS sizes FROM articulos JOIN tallas USING (art_pk)
            GROUP BY art_pk HAVING art_stock_actual <> sizes)"},
        {"and that of its suppliers", R"(
            SELECT art_pk, art_stock_actual, sum(proa_stock) AS suppliers FROM articulos LEFT JOIN pro_articulo USING (art_pk)
            GROUP BY art_pk HAVING NOT art_stock_actual <=> suppliers)"},
        {"what was bought and not sold is there, in shops that buy", R"(
            SELECT talla_pk, talla_stock FROM tallas t WHERE EXISTS (SELECT * FROM pedidos_cab) AND talla_stock <>
                (SELECT ifnull(sum(pedet_cant_real), 0) FROM pedidos_det p WHERE p.talla_pk = t.talla_pk AND p.talla_alm = t.talla_alm) -
                (SELECT ifnull(sum(vendet_cant), 0) FROM ventas_det v WHERE v.talla_pk = t.talla_pk AND v.talla_alm = t.talla_alm))"},
        {"an order's amount is that of its lines", R"(
            SELECT pecab_pk, pecab_importe, sum(if(pedet_cant_real = 0, pedet_cant, pedet_cant_real) * pedet_precio) AS its_lines
            FROM pedidos_cab JOIN pedidos_det USING (pecab_pk, pecab_alm) GROUP BY pecab_pk, pecab_alm HAVING pecab_importe <> its_lines)"},
        {"a line's amount follows from price, discount and surcharge", R"(
            SELECT vendet_pk, vendet_importe FROM ventas_det WHERE tdet_pk <> 3 AND vendet_importe <> abs(vendet_cant) * round(
                vendet_imp_unit * (1 - vendet_dto / 100) * sign(vendet_cant) + vendet_unidad * vendet_requiv / 100, 3))"},
        {"a sale's totals are the sums of its lines", R"(
            SELECT ven_pk, venca_importe, venca_base, venca_impiva + venca_imprec AS taxes,
                sum(importe) AS its_lines, sum(round(importe / (1 + (vendet_iva + vendet_requiv) / 100), 2)) AS without_vat
            FROM ventas_cab JOIN (SELECT ven_pk, venca_alm, vendet_iva, vendet_requiv,
                    round(sum(sum(vendet_importe)) OVER hasta, 2)
                    - round(sum(sum(vendet_importe)) OVER hasta - sum(vendet_importe), 2) AS importe
                FROM ventas_det WHERE tdet_pk <> 3 GROUP BY ven_pk, venca_alm, vendet_iva, vendet_requiv
                WINDOW hasta AS (PARTITION BY ven_pk, venca_alm ORDER BY vendet_iva, vendet_requiv)) AS tipos
                USING (ven_pk, venca_alm) GROUP BY ven_pk, venca_alm
            HAVING venca_importe <> its_lines OR venca_base <> without_vat OR venca_importe <> venca_base + taxes)"},
        {"a sale is paid in full", R"(
            SELECT ven_pk FROM ventas_cab WHERE tipov_pk = 1 AND venca_importe <> venca_efectivo + venca_tarjeta + venca_valein)"},
        {"a sale has one movement in the register, of its amount, kind and day", R"(
            SELECT v.ven_pk, count(cajad_pk) AS movements
            FROM ventas_cab v LEFT JOIN caja_det d ON d.ven_pk = v.ven_pk AND d.venca_alm = v.venca_alm
                AND cajad_importe = venca_importe AND tipooc_pk = tipov_pk + 2 AND cajad_fecha = venca_fecha
            GROUP BY v.ven_pk, v.venca_alm HAVING movements <> 1)"},
        {"a closed register held what came in, or says what was missing", R"(
            SELECT cajac_pk, cajac_remanente - cajac_descuadre - cajac_cambio AS cash, cajac_tarjeta, sum(venca_tarjeta) AS cards,
                sum(venca_efectivo + if(tipov_pk = 3, venca_importe + abs(venca_valeout), 0)) AS came_in
            FROM cajas_cab JOIN caja_det USING (cajac_pk, cajac_alm) JOIN ventas_cab USING (ven_pk, venca_alm)
            WHERE cajac_horac IS NOT NULL GROUP BY cajac_pk, cajac_alm HAVING cash <> came_in OR cajac_tarjeta <> cards)"},
        {"an invoice's amount is that of its lines", R"(
            SELECT fracab_pk, fracab_importe, round(sum(fradet_importe + fradet_impiva + fradet_imprec), 2) AS its_lines
            FROM fra_cab JOIN fra_det USING (fracab_pk, fracab_alm) GROUP BY fracab_pk, fracab_alm HAVING fracab_importe <> its_lines)"},
        {"what isn't paid of it is due some day", R"(
            SELECT fracab_pk, fracab_importe - fracab_entregado AS unpaid, ifnull(sum(vf_importe - vf_pagado), 0) AS due
            FROM fra_cab LEFT JOIN vf_vencimiento USING (fracab_pk, fracab_alm) GROUP BY fracab_pk, fracab_alm
            HAVING abs(unpaid - due) > 0.01)"},
    };
    // A query that finds something doesn't stop the loop, so one run names every rule that is
    // broken. Shops without sales or orders pass, as there are no rows to disagree.
    for (const auto &[what, select] : disagreements) expectNone(select, what);
}
