/*
 * Measures filtering, sorting and finding on 100,000 rows that a DataStore already holds, so the
 * server's time stays out of the figures. The steps share one store, and each starts from the
 * order and filter that the one before left.
 */
#include "articles.h"
#include "datawindow/datastore.h"
#include "measure.h"

int main() {
    createArticles();
    DataStore store;
    store.createFromStatement(articles);
    store.retrieve();
    within("filter 100,000 rows", 40, [&] { store.setFilter("art_pvp > 50 and estart_pk = 1 and left(upper(art_desc), 3) = 'CAM'"); });
    store.setFilter("");
    const auto unsorted = [&](const char *columns) {             // otherwise later runs would sort sorted rows
        store.setSort("art_pk");
        // Only this sort is timed; the one by key just restores the order.
        return milliseconds([&] { store.setSort(columns); });
    };
    double best = unsorted("art_desc");
    for (int i = 1; i < runs; ++i) best = std::min(best, unsorted("art_desc"));
    report("sort 100,000 rows by a text", best, 300, "ms");
    // The rows are still sorted by text here, so the keys aren't in order.
    within("find one of 100,000 rows by key", 5, [&] { if (store.find("art_pk = 99999") <= 0) std::abort(); });
}
