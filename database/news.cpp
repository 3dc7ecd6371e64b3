#include "news.h"
#include "script.h"
#include <QDir>
#include <QRegularExpression>

static const QString folder = PROJECT_FOLDER "/database/";

using Rows = QList<QStringList>;

static QString contents(const QString &name) {
    QFile file(folder + name);
    return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readAll()) : "";
}

/// The lines of a .tsv without their heading. Each begins with its key.
static Rows rowsOf(const QString &name) {
    Rows rows;
    for (const QString &line : contents(name).split('\n', Qt::SkipEmptyParts).mid(1)) rows << line.split('\t');
    return rows;
}

static const Rows &settings() { static const Rows rows = rowsOf("settings.tsv"); return rows; }
static const Rows &permissions() { static const Rows rows = rowsOf("permissions.tsv"); return rows; }
static const Rows &texts() { static const Rows rows = rowsOf("texts.tsv"); return rows; }

static Rows counters() {
    Rows names;
    auto found = QRegularExpression("SELECT ('\\w+')").globalMatch(contents("counters.sql"));
    while (found.hasNext()) names << QStringList(found.next().captured(1));
    return names;
}

// ---- What is missing --------------------------------------------------------------------------------------------------------------------

static QStringList sorted(QStringList names) {
    names.sort();
    return names;
}

static QStringList ownChanges() { return sorted(QDir(folder + "changes").entryList({"*.sql"})); }

/// The changes that a shop has had. None in a shop from before there were changes; the first one makes their table.
static QStringList changesOf(Connection &shop) {
    const QString names = shop.value("SELECT group_concat(cambio_archivo SEPARATOR '/') FROM cambios_esquema").text();
    return sorted(names.split('/', Qt::SkipEmptyParts));
}

/// SQL that is true when the table has all these rows, once or `times`.
static QString holds(const QString &table, const Rows &rows, const QString &times = "1") {
    QStringList keys;
    for (const QStringList &row : rows) keys << row[0];
    return QString("(SELECT count(*) FROM %1 IN (%2)) = %3 * %4").arg(table, keys.join(','), QString::number(rows.size()), times);
}

static bool hasEveryRow(Connection &shop) {
    return shop.value("SELECT " + QStringList {
        holds("multileng WHERE idi_pk = 1 AND multil_codigo", texts()),
        holds("descriptores WHERE desc_pk", settings(), "(SELECT count(DISTINCT desc_alm) FROM descriptores)"),
        holds("permisos WHERE per_pk IN (SELECT per_pk FROM perm_perf WHERE perf_pk = 1) AND per_pk", permissions()),
        holds("indices WHERE indi_tabla", counters())}.join(" AND ")) == 1;
}

// ---- What is brought --------------------------------------------------------------------------------------------------------------------

static void addSettings(Connection &shop) {
    for (const QStringList &setting : settings())                    // number, meaning, values, default
        shop.exec("INSERT IGNORE INTO descriptores (desc_pk, desc_alm, desc_codigo, desc_desc)"
                  " SELECT ?, desc_alm, ?, ? FROM (SELECT DISTINCT desc_alm FROM descriptores) AS almacen",
                  setting[0].toInt(), setting[3], setting[1]);
}

/// Profile 1 holds every permission, and no window can give it one.
static void addPermissions(Connection &shop) {
    for (const QStringList &permission : permissions())              // number, name, text
        shop.exec("INSERT IGNORE INTO permisos (per_pk, per_nombre, per_desc) VALUES (?, ?, ?)",
                  permission[0].toInt(), permission[1], permission[2]);
    shop.exec("INSERT INTO perm_perf (pp_pk, per_pk, perf_pk)"
              " SELECT (SELECT max(pp_pk) FROM perm_perf) + row_number() OVER (ORDER BY permisos.per_pk), permisos.per_pk, 1"
              " FROM permisos LEFT JOIN perm_perf AS tiene ON tiene.per_pk = permisos.per_pk AND tiene.perf_pk = 1"
              " WHERE tiene.pp_pk IS NULL");
    // Other shops get it by this time.
    if (shop.rows() > 0) shop.exec("UPDATE perfiles SET perf_acceso = current_timestamp WHERE perf_pk = 1");
}

/// Adds texts that are missing. The shop's own languages get them in Spanish, to be translated.
static void addTexts(Connection &shop) {
    for (const QStringList &text : texts())                          // number, Spanish, English
        shop.exec("INSERT IGNORE INTO multileng (multil_codigo, idi_pk, multil_desc) VALUES (?, 1, ?), (?, 2, ?)",
                  text[0].toInt(), text[1], text[0].toInt(), text[2]);
    shop.exec("INSERT IGNORE INTO multileng (multil_codigo, idi_pk, multil_desc) SELECT multil_codigo, idioma.idi_pk, multil_desc"
              " FROM multileng AS texto JOIN idi_idioma AS idioma WHERE texto.idi_pk = 1");
}

/// The script's own connection may notice it first.
static bool hasStopped(const Ended &changed, const Connection &shop) {
    return !changed && (!shop.connected() || changed.errors.contains("ERROR 2013"));             // lost connection
}

static const QString stopped = "The database server stopped while it was bringing the shop up to date. Start again: it goes on from there";

QString bringNews(const ConnectionData &data) {
    Connection shop;
    if (!shop.connect(data)) return shop.error().text;
    if (changesOf(shop) == ownChanges() && hasEveryRow(shop)) return "";

    if (shop.value("SELECT get_lock('a shop is changed', 600)") != 1)        // the lock lasts until this connection ends
        return "Another till is bringing the shop's database up to date. Start again in some minutes";
    const QStringList had = changesOf(shop);
    const QStringList own = ownChanges();
    for (const QString &change : had)
        if (!own.contains(change))
            return QString("A newer version of the program has changed this shop's database (%1). Update the program on this till, too")
                .arg(change);
    // Only reports ask views: the shop sells without them, and gets them as soon as its account may have them
    const auto ofViews = [](const QString &change) { return change.endsWith("-vistas.sql"); };
    if (std::ranges::any_of(own, [&](const QString &change) { return !had.contains(change) && !ofViews(change); })) {
        std::puts("Bringing the shop's database up to date. With many years of sales this takes some minutes");
        std::fflush(stdout);
    }
    // On a server that it has moved to, new tables would get that one's collation, and comparing them with the old ones would fail
    shop.exec("ALTER DATABASE CHARACTER SET utf8mb4 COLLATE utf8mb4_spanish_ci");
    for (const QString &change : own) {
        if (had.contains(change)) continue;
        const Ended changed = runScript("change", change, data);
        if (hasStopped(changed, shop)) return stopped;
        if (changed) continue;
        const QString why = QString("by %1: %2").arg(change, reason(changed, shop, data.database));
        if (!ofViews(change)) return "The shop's database could not be brought up to date " + why;
        std::fprintf(stderr, "The reports could not be brought up to date %s\n", qPrintable(why));
    }
    const Saved saved = shop.save([&] {          // tables that open tills write to, settings and counters, are locked last
        addTexts(shop);
        addPermissions(shop);
        addSettings(shop);
        shop.exec(contents("counters.sql"));
    });
    if (!saved && !shop.connected()) return stopped;
    return saved ? "" : saved.error.text;
}
