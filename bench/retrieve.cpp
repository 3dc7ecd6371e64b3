/*
 * Compares a DataStore with the bare client library on the same statement, in memory and in time.
 * The bytes that fetchBare counts are the measure for memory: the store may use three times as
 * many.
 */
#include "articles.h"
#include "datawindow/datastore.h"
#include "measure.h"
#include <malloc.h>

// Large blocks are mapped separately by malloc and appear in hblkhd alone, so both figures are
// needed.
static qint64 memory() { return qint64(mallinfo2().uordblks + mallinfo2().hblkhd); }

/// Reads every field by the client library alone, and answers the number of bytes.
static size_t fetchBare(MYSQL *server) {
    size_t bytes = 0;
    mysql_query(server, articles);
    MYSQL_RES *result = mysql_store_result(server);
    while (MYSQL_ROW row = mysql_fetch_row(result)) {
        const unsigned long *lengths = mysql_fetch_lengths(result);
        // A null field has no bytes and is skipped.
        for (unsigned i = 0; i < mysql_num_fields(result); ++i) if (row[i]) bytes += lengths[i];
    }
    mysql_free_result(result);
    return bytes;
}

int main() {
    createArticles();
    MYSQL *server = bareConnection();
    DataStore store;
    store.createFromStatement(articles);
    const qint64 before = memory();
    store.retrieve();
    report("memory of 100,000 rows", double(memory() - before) / 1e6, 3 * double(fetchBare(server)) / 1e6, "MB");
    compare("retrieve 100,000 rows of 25 columns", 1.3, [&] { store.retrieve(); }, [&] { fetchBare(server); });
}
