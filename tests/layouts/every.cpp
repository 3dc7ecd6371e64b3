/*
 * Goes through the layouts that Layout::names lists and checks them against the database and each
 * other. The first test loads the codes of the texts of language 1 once and hands each object of a
 * layout to `checkNames`, which follows the names it holds. The second looks for percentages that
 * can be typed and checks where they end. The traces put layout and object into the message of a
 * failure.
 */
#include "datawindow/datastore.h"
#include "testing/database.h"
#include <QRegularExpression>
#include <QSet>
#include <gtest/gtest.h>

/// Checks all names that lead out of a layout: reports, lists and their columns, texts in the user's language.
static void checkNames(const Layout &layout, const LayoutObject &object, const QSet<QString> &texts) {
    SCOPED_TRACE(object.name.toStdString());
    if (object.kind == LayoutObject::Report) {
        const auto report = Layout::find(object[Look::DataObject].constant.text(), sqlca);
        // ASSERT leaves this function alone, so the caller goes on with the next object.
        ASSERT_TRUE(report) << "no layout " << object[Look::DataObject].source.toStdString();
        // Arguments that are written out must be as many as the report takes. Without them they
        // are passed by name, so the layout around it needs one of the same name for each.
        if (!object.nestArguments.isEmpty()) EXPECT_EQ(object.nestArguments.size(), report->arguments.size());
        else
            for (const QString &argument : report->arguments)
                EXPECT_GE(layout.argumentNumber(argument), 0) << "nothing to pass as " << argument.toStdString();
    }
    if (!object.listLayout.isEmpty()) {
        const auto list = Layout::find(object.listLayout, sqlca);
        ASSERT_TRUE(list) << "no layout " << object.listLayout.toStdString();
        EXPECT_GE(list->fieldNumber(object.listData), 0) << object.listData.toStdString();
        EXPECT_GE(list->fieldNumber(object.listDisplay), 0) << object.listDisplay.toStdString();
    }
    static const QRegularExpression id("^I:(\\d+)#$");
    const QString tag = object[Look::Tag].constant.text();
    // I:123# is looked up as 123. A tag of another form matches nothing and is looked up as an
    // empty text.
    EXPECT_TRUE(tag.isEmpty() || texts.contains(id.match(tag).captured(1))) << "no text " << tag.toStdString();
}

TEST(EveryLayout, FitsTheSchemaAndTheOthers) {
    QSet<QString> texts;
    DataStore store;
    ASSERT_EQ(store.createFromStatement("SELECT multil_codigo FROM multileng WHERE idi_pk = 1"), "");
    ASSERT_GT(store.retrieve(), 0);
    for (long row = 1; row <= store.rowCount(); row++) texts << store.item(row, "multil_codigo").text();

    for (const QString &name : Layout::names()) {
        SCOPED_TRACE(name.toStdString());
        try {
            const auto layout = Layout::find(name, sqlca);
            // A layout that can't be read is one failure, and the loop goes on with the next.
            for (const LayoutObject &object : layout->objects) checkNames(*layout, object, texts);
        } catch (const LayoutError &e) { ADD_FAILURE() << e.what(); }
    }
}

/// A discount in percent ends at 100, or the shop would pay its customer.
TEST(EveryLayout, TakesOffNoMoreThanThereIs) {
    static const QRegularExpression percent("%|dto|escuento", QRegularExpression::CaseInsensitiveOption);
    int found = 0;
    for (const QString &name : Layout::names()) {
        const auto layout = Layout::find(name, sqlca);
        for (const LayoutObject &object : layout->objects) {
            // Only numbers that the user can reach and type count; a tab sequence of 0 means that
            // the cursor never gets there.
            const bool typed = object.kind == LayoutObject::Column && object[Look::TabSequence].constant.toBool()
                && (object.edit == EditStyle::Edit || object.edit == EditStyle::Mask)
                && layout->columns[object.field].type == LayoutColumn::Number;
            // The heading of `vendet_dto` is the object `vendet_dto_t`. Name and heading are
            // searched together, because either may be the only one to speak of a percentage.
            const int heading = layout->objectNumber(object.name + "_t");
            const QString called = object.name + (heading < 0 ? "" : layout->objects[heading][Look::Text].constant.text());
            if (!typed || !called.contains(percent) || object.spinFrom < 0) continue;             // a change that may go up has no end
            ++found;
            EXPECT_EQ(object.spinTo, 100) << name.toStdString() << '.' << object.name.toStdString();
        }
    }
    // Keeps the test from passing because the pattern no longer finds anything.
    EXPECT_GT(found, 5);
}
