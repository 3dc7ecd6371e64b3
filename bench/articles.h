/*
 * Fills the test database with 100,000 articles computed from a number sequence, so that each
 * benchmark starts from the same rows. createArticles also connects sqlca, which the benchmarks go
 * on using, while bareConnection opens a second connection to the same database for comparison.
 */
#pragma once
#include "testing/database.h"
#include <mysql.h>

/// 100,000 articles in 25 columns, as lists show them.
inline const char *const articles = "SELECT articulos.*, 0.000 AS cantidad, '' AS talla, 0 AS color FROM articulos";

inline void createArticles() {
    sqlca.connect(testDatabase());
    sqlca.exec("DELETE FROM articulos");
    // Article 997, for example, gets the reference 00997, the bar code 8400000000997 and the price
    // 9.97. Benchmarks rely on these patterns to find articles.
    sqlca.exec("INSERT INTO articulos (art_pk, famart_pk, estart_pk, tempo_pk, art_desc, art_ref, art_stock_min, art_stock_max, art_precio,"
               " art_margen, art_stock_actual, art_codbar, art_pvp, art_preciomedio, art_pvp2, art_orden, art_etiqueta)"
               " SELECT seq, seq % 20 + 1, 1, seq % 4 + 1, CONCAT(ELT(seq % 5 + 1, 'Camisa', 'Pantalón', 'Ñandú', 'Árbol', 'Zapato'),"
               " ' de algodón ', seq), LPAD(seq, 5, '0'), 5, 50, seq % 9999 / 100, 45.5, seq % 100, CONCAT('84', LPAD(seq, 11, '0')),"
               " seq % 9999 / 100, seq % 9999 / 200, seq % 9999 / 100, seq % 77, CONCAT('Artículo ', seq) FROM seq_1_to_100000");
}

/// A connection by the client library alone, for peers.
inline MYSQL *bareConnection() {
    const ConnectionData data = testDatabase();
    MYSQL *server = mysql_init(nullptr);
    mysql_options(server, MYSQL_SET_CHARSET_NAME, "utf8mb4");
    // The server's name is passed as the path of a Unix socket, with neither host nor port. A
    // failed connection gives null.
    return mysql_real_connect(server, nullptr, qPrintable(data.user), qPrintable(data.password), qPrintable(data.database), 0,
                              qPrintable(data.server), 0);
}
