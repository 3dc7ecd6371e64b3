/*
 * Compares storing 1,000 changed rows through a DataStore with the same updates sent by the bare
 * client library. Both sides take turns on the same articles.
 */
#include "articles.h"
#include "datawindow/datastore.h"
#include "measure.h"

int main() {
    createArticles();
    MYSQL *server = bareConnection();
    DataStore store;
    store.create("table(retrieve=\"SELECT art_pk, art_desc, art_pvp FROM articulos\" update=\"articulos\")");
    store.retrieve();
    // Shared by both sides and raised by each run, so that the values differ from those stored
    // before and the server really has to write.
    int round = 0;
    const auto ours = [&] {
        ++round;
        // Takes rows 90, 180 and so on up to 90,000, spread over the table.
        for (int i = 1; i <= 1000; ++i)
            store.row(90 * i).set("art_pvp", i + round).set("art_desc", QString("Camisa %1 %2").arg(i).arg(round));
        if (!store.update()) std::abort();
    };
    const auto bare = [&] {
        ++round;
        // One transaction for the 1,000 statements; otherwise the server would commit each by
        // itself.
        mysql_query(server, "START TRANSACTION");
        for (int i = 1; i <= 1000; ++i) {
            char statement[200];
            std::snprintf(statement, sizeof statement, "UPDATE articulos SET art_desc = 'Camisa %d %d', art_pvp = %d WHERE art_pk = %d", i,
                          round, i + round, 90 * i);
            if (mysql_query(server, statement)) std::abort();
        }
        mysql_query(server, "COMMIT");
    };
    compare("store 1,000 changed rows", 1.3, ours, bare);
}
