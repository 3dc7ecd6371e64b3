#include "articles.h"
#include "datawindow/datastore.h"
#include "measure.h"

int main() {
    createArticles();
    DataStore store;
    store.createFromStatement(articles);
    store.retrieve();
    const QString dearShirts = "art_precio > 50 and estart_pk = 1 and left(upper(art_desc), 3) = 'CAM'";
    within("filter 100,000 rows by two comparisons and a text function", 40, [&] { store.setFilter(dearShirts); });
    store.setFilter("");
    within("sort them by a text, in Spanish order", 300, [&] { store.setSort("art_desc A"); }, [&] { store.setSort("art_pk A"); });
    within("find one of them by its key", 5, [&] { if (!store.find("art_pk = 77777")) std::abort(); });
}
