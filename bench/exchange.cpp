/*
 * Times the exchange between a shop and its centre, first over a direct socket and then over a
 * line with a delay. main connects to the centre, copies the shop's database out of it and then
 * moves sqlca to that copy, where the sales are made. What an exchange finds to do depends on the
 * marks that lastExchanged sets before it. Both databases lie on one server, so a statement can
 * reach either by its name.
 */
#include "measure.h"
#include "system/files.h"
#include "system/ini.h"
#include "windows/program.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"
#include <QDir>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <thread>
#include <unistd.h>

// A further shop exchanges a day with a centre that has ten years of sales. `bench/run` makes the centre and starts its server; the shop
// has a database of its own there.

static constexpr long shop = 2;
static const QString database = "zoqtpv_2";

/// Only what has changed since then is new. An exchange also looks at the hour before the last one began.
static void lastExchanged(const QString &moment, const QString &centre) {
    // Both sides keep a row for the shop, and their marks have to agree. For the moment 09:00 they
    // store 10:00, so that the exchange looks from 09:00 on.
    for (const QString &one : {centre, database})
        sqlca.exec("UPDATE " + one + ".almacenes SET alm_ult_actualiz = ? + INTERVAL 1 HOUR, alm_parc_actualiz = ? + INTERVAL 1 HOUR"
                   " WHERE alm_pk = ?", moment, moment, shop);
}
static QString now() { return sqlca.value("SELECT cast(now() AS char)"); }

/// What the shop would have after exchanging for ten years: its own rows, and those that are nobody's.
static void createShop(const QString &centre) {
    // A finished copy is kept for later runs. The marks are written as the last step below, so a
    // copy whose mark is still null is made anew. The first question keeps the second from asking
    // a database that doesn't exist.
    if (!sqlca.value("SELECT 1 FROM information_schema.schemata WHERE schema_name = ?", database).isNull()
        && !sqlca.value("SELECT alm_ult_actualiz FROM " + database + ".almacenes WHERE alm_pk = ?", shop).isNull()) return;
    sqlca.exec("CREATE OR REPLACE DATABASE " + database);
    const QString tables = sqlca.value("SELECT group_concat(table_name) FROM information_schema.tables WHERE table_schema = ?"
                                       " AND table_type = 'BASE TABLE'", centre);
    for (const QString &table : tables.split(',')) {
        // The column that tells which shop a row belongs to. If a table has several, the leftmost
        // counts; if it has none, the name stays empty.
        const QString whose = sqlca.value("SELECT column_name FROM information_schema.columns WHERE table_schema = ? AND table_name = ?"
                                          " AND column_name IN ('venca_alm', 'cajac_alm', 'fracab_alm', 'pecab_alm', 'talla_alm',"
                                          " 'cli_alm', 'desc_alm') ORDER BY ordinal_position LIMIT 1", centre, table);
        sqlca.exec(QString("CREATE TABLE %1.%2 LIKE %3.%2").arg(database, table, centre));
        // For shop 2 the condition reads ifnull(venca_alm, 2) = 2: it takes the shop's own rows
        // and those with null, and leaves out shop 1. A table without such a column gets NULL in
        // its place, which makes the condition true for each row, so it is copied whole.
        sqlca.exec(QString("INSERT INTO %1.%2 SELECT * FROM %3.%2 WHERE ifnull(%4, ?) = ?")
                       .arg(database, table, centre, whose.isEmpty() ? "NULL" : whose), shop, shop);
    }
    lastExchanged(now(), centre);
}

/// A line to the centre on which each question takes so much longer.
class SlowLine {
public:
    // Listens on the loopback address and passes what arrives on to the server's Unix socket. Port
    // 0 lets the system choose a free port, which getsockname then tells. If bind or listen fails,
    // port stays 0.
    SlowLine(const QString &socket, int ms) : milliseconds(ms) {
        to.sun_family = AF_UNIX;
        qstrncpy(to.sun_path, socket.toUtf8().constData(), sizeof to.sun_path);
        sockaddr_in here {.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        socklen_t size = sizeof here;
        if (bind(door, reinterpret_cast<sockaddr *>(&here), size) || listen(door, 1)) return;
        getsockname(door, reinterpret_cast<sockaddr *>(&here), &size);
        port = ntohs(here.sin_port);
        // The thread serves one connection after another and never ends by itself. It uses this
        // object, which therefore has to outlive the connections.
        std::thread([this] { for (;;) carry(accept(door, nullptr, nullptr)); }).detach();
    }
    int port = 0;
private:
    void carry(int till) const {
        const int centre = ::socket(AF_UNIX, SOCK_STREAM, 0), atOnce = 1;
        setsockopt(till, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);  // as the server does it
        connect(centre, reinterpret_cast<const sockaddr *>(&to), sizeof to);
        pollfd ends[] {{till, POLLIN, 0}, {centre, POLLIN, 0}};
        char data[65536];
        for (bool asking = false; poll(ends, 2, -1) > 0;) {
            // A closed end also sets revents; read then gives 0 and the loop ends. If both ends
            // are ready, the centre's data waits for the next round.
            const bool asks = ends[0].revents;
            const ssize_t size = read(asks ? till : centre, data, sizeof data);
            if (size <= 0) break;
            // Waits once when the direction turns from answer to question. Further pieces of the
            // same question pass without delay, so a long one costs no more than a short one.
            if (asks && !asking) std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
            asking = asks;
            // write may take just a part of the data, so the rest is sent again from where it
            // stopped.
            for (ssize_t sent = 0, more = 1; sent < size && more > 0; sent += more)
                more = write(asks ? centre : till, data + sent, size_t(size - sent));
        }
        close(till);
        close(centre);
    }
    const int milliseconds, door = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_un to {};
};

/// A hundred sales of three articles here, and at the centre fifty new prices.
static void workADay(const QString &centre) {
    const Value article = sqlca.value("SELECT max(art_pk) - 999 FROM articulos");
    for (int n = 0; n < 100; ++n) {
        DataStore lines("dw_ventadetalle");
        const str_venta sale {.pago = 1000};
        for (int line = 0; line < 3; ++line) {
            // Each sale takes the next three articles: sale 1 has those at 3, 4 and 5 after the
            // first. A day thus touches 300 different articles.
            const long art = article.toLong() + n * 3 + line;
            const Value size = sqlca.value("SELECT talla_pk FROM tallas WHERE art_pk = ? AND talla_alm = ? LIMIT 1", art, shop);
            cal->calculo(lines.row(lines.insertRow()).set("art_pk", art).set("ventas_det_talla_pk", size).set("ventas_det_talla_alm", shop)
                         .set("vendet_cant", 1).set("ventas_det_estado", VENDIDA), sale);
        }
        if (!venta->f_guardar_venta(sale, lines)) std::exit(1);
    }
    sqlca.exec("UPDATE " + centre + ".articulos SET art_pvp = art_pvp + 1 WHERE art_pk BETWEEN 50000 AND 50049");
}

static void exchange() {
    // Any result but 1 ends the program, so that a failed exchange is never reported as a quick
    // one.
    if (reserva->f_sincronizacion([](long, const QString &, bool) { return true; }) != 1) std::exit(1);
}

int main(int argc, char **argv) {
    Program program(argc, argv, "bench");
    setInstallationFolder(QDir::currentPath() + "/build/big-shop");
    ConnectionData data = ConnectionData::parse(iniRead(fconfig, "BBDD", "DBParm"));
    const QString socket = data.server, centre = data.database;
    if (!sqlca.connect(data)) return 1;
    createShop(centre);

    data.database = database;
    // From here on sqlca works in the shop's database; the centre is reached by name or through
    // the exchange.
    sqlca.connect(data);
    gi_almacen = shop;
    caja = 3;
    gv_key = gl_idioma = 1;
    if (gnvo_caja->f_cajaabierta(gi_numcaja) < 1) gnvo_caja->f_abrircaja(100);
    const auto centreAt = [](const QString &server, int port) {
        kernel->f_set_descriptor(CENTRAL_SERVIDOR, server);
        kernel->f_set_descriptor(CENTRAL_PUERTO, QString::number(port));
    };
    kernel->f_set_descriptor(CENTRAL_USUARIO, data.user);
    kernel->f_set_descriptor(CENTRAL_BASE, centre);
    centreAt(socket, 0);

    // Taken before the work, so that the day's sales and prices are later than the mark.
    const QString morning = now();
    lastExchanged(morning, centre);
    workADay(centre);
    report("exchange of a day", milliseconds(exchange), 1000, "ms");
    // Moves the marks back to the morning: the same rows are looked at again, though both sides
    // have them by now.
    lastExchanged(morning, centre);
    report("exchange of the same day again", milliseconds(exchange), 1000, "ms");
    lastExchanged(now(), centre);
    report("exchange with nothing new", milliseconds(exchange), 500, "ms");
    lastExchanged(now(), centre);
    workADay(centre);
    const SlowLine line(socket, 30);
    centreAt("127.0.0.1", line.port);
    // At 30 ms for each question, 250 questions alone would use up the 7500 ms. The goal therefore
    // limits how often the exchange may ask.
    report("exchange of a day over a slow line", milliseconds(exchange), 7500, "ms");
    endServices();
}
