/*
 * Opens the connection on which the user's queries run. When it is closed, f_abrir works through
 * `sqlca` to set up a database of views and a user who may only read them, and then connects as
 * that user. If this setup fails, the connection data of the shop stay in use, and `ocultas` names
 * what queries must leave alone. The views are made again only when the statements that make them
 * have changed.
 */
#include "zoqgenerainformes/nvo_lectura.h"
#include "sql/cursor.h"
#include "sql/question.h"
#include "windows/window.h"
#include "zoqkernel/ajustes.h"
#include <QCryptographicHash>
#include <QRandomGenerator>

Service<nvo_lectura> lectura;

// f_elegir_campo looks up the chosen table here and puts the listed columns into sum(). A table
// that isn't listed has none.
const QMap<QString, QStringList> sumas {{"articulos_vendidos", {"unidades", "importe"}},
                                        {"iva_ventas", {"base", "cuota_iva", "cuota_recargo", "importe"}}};

static QString nombre(const QString &texto) { return '`' + texto + '`'; }

/// The statements that make a view of each table and view, without passwords: these stand in columns named so, and in three settings.
static QStringList crear_vistas(const QString &vistas) {
    const QString sin_claves = QString(" WHERE desc_pk NOT IN (%1, %2, %3)").arg(CLAVE_PRECIOS).arg(CENTRAL_CLAVE).arg(CENTRAL_LLAVE);
    const QString tienda = nombre(sqlca.data().database);
    QStringList sentencias;
    // The backslash makes the underscore a plain character, so only names that end in "_clave" are
    // left out. Sorting by position gives each view the column order of its table, and the
    // fingerprint the same text each time.
    Cursor tablas(sqlca, "SELECT table_name, GROUP_CONCAT('`', column_name, '`' ORDER BY ordinal_position) FROM information_schema.columns"
                         " WHERE table_schema = DATABASE() AND column_name NOT LIKE '%\\_clave' GROUP BY table_name");
    while (tablas.next()) {
        const QString tabla = tablas.value(0).text();
        const QString condicion = tabla == "descriptores" ? sin_claves : QString();
        sentencias << QString("CREATE VIEW %1.%2 AS SELECT %3 FROM %4.%2")
            .arg(nombre(vistas), nombre(tabla), tablas.value(1).text(), tienda) + condicion;
    }
    return sentencias;
}

/// Makes the views anew when the tables have changed: the comment of their database tells from which statements they were made.
static bool actualizar_vistas(const QString &vistas) {
    const QStringList sentencias = crear_vistas(vistas);
    const QString huella = QCryptographicHash::hash(sentencias.join('\n').toUtf8(), QCryptographicHash::Sha1).toHex();
    // Asked twice, before and after waiting for the lock: the program that held it may have made
    // the views meanwhile.
    const auto actual = [&] {
        return sqlca.value("SELECT schema_comment FROM information_schema.schemata WHERE schema_name = ?", vistas).text() == huella;
    };
    if (actual()) return true;
    sqlca.value("SELECT GET_LOCK('vistas', 60)");                // another program may be making them
    bool hecho = actual();
    if (!hecho) {
        // This also throws away the old views and the old comment. The fingerprint is written only
        // after every view stands, so a run that breaks off is begun again at the next call.
        hecho = sqlca.exec("CREATE OR REPLACE DATABASE " + nombre(vistas)) == SqlDone;
        for (const QString &sentencia : sentencias) hecho = hecho && sqlca.exec(sentencia) == SqlDone;
        hecho = hecho && sqlca.exec(QString("ALTER DATABASE %1 COMMENT '%2'").arg(nombre(vistas), huella)) == SqlDone;
    }
    sqlca.value("SELECT RELEASE_LOCK('vistas')");
    return hecho;
}

// The list of privileges writes users with quotes, so shop@localhost has to become
// 'shop'@'localhost' to be found. The privilege must be one that can be passed on.
static bool puede_crear_usuarios() {
    return sqlca.value("SELECT COUNT(*) FROM information_schema.user_privileges"
                       " WHERE privilege_type = 'CREATE USER' AND is_grantable = 'YES'"
                       " AND grantee = CONCAT('''', REPLACE(CURRENT_USER(), '@', '''@'''), '''')") > 0;
}

/// A database user who can only read the views. He stays, but gets a new password for each connection, so that none has to be kept.
static bool crear_usuario(ConnectionData &datos) {
    const QString vistas = datos.database + "_informes";
    if (!puede_crear_usuarios() || !actualizar_vistas(vistas)) return false;
    // The part behind @ is the host from which `sqlca` is seen to connect, so the new user is
    // valid from this same machine.
    const QString usuario = QString("'%1'@'%2'").arg(vistas, sqlca.value("SELECT SUBSTRING_INDEX(USER(), '@', -1)").text());
    QString clave;
    // Base 36 gives only digits and small letters, so the password can stand between quotes in the
    // statement below.
    for (int i = 0; i < 4; ++i) clave += QString::number(QRandomGenerator::system()->generate64(), 36);
    // An existing user is left as he is by the first statement, so the second has to set the
    // password. In GRANT an underscore in a database name stands for any character; the backslash
    // ties the right to this one database.
    for (const QString &sentencia : {"CREATE USER IF NOT EXISTS " + usuario, "ALTER USER " + usuario + " IDENTIFIED BY '" + clave + "'",
                                     "GRANT SELECT ON " + nombre(QString(vistas).replace("_", "\\_")) + ".* TO " + usuario})
        if (sqlca.exec(sentencia) != SqlDone) return false;
    // `datos` changes only after every statement has succeeded, since f_abrir goes on with it when
    // this function fails.
    datos.database = datos.user = vistas;
    datos.password = clave;
    return true;
}

nvo_lectura::nvo_lectura() {
    // The hook stands as long as this object lives; the destructor empties it.
    whileAsking = [](const std::function<bool()> &contestada) { return ask("w_consultando", contestada).number() == 1; };
}

nvo_lectura::~nvo_lectura() { whileAsking = {}; }

bool nvo_lectura::f_abrir() {
    if (conexion.connected()) return true;
    ConnectionData datos = sqlca.data();
    datos.readOnly = true;
    // Each new connection decides again what is hidden, as the setup may work this time where it
    // failed before.
    ocultas.clear();
    if (!crear_usuario(datos)) ocultas = {"usuarios", "descriptores", "mysql", "information_schema", "performance_schema", "sys"};
    return conexion.connect(datos);
}
