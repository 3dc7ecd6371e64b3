#include "zoqcaja/nvo_caja.h"
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "system/files.h"
#include "system/ini.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include <QFile>

Service<nvo_caja> gnvo_caja;

// ---- Sessions

nvo_caja::nvo_caja() {
    if (sqlca.value("SELECT count(*) FROM cajas WHERE caja_pk = ?", caja) == 0)
        sqlca.exec("INSERT IGNORE INTO cajas (caja_pk, caja_alm, caja_desc) VALUES (?, ?, ?)", caja, gi_almacen,
                   QString("CAJA %1").arg(caja));
}

long nvo_caja::f_cajaabierta(long &pl_numcaja) {
    const Selected sesion = sqlca.select("SELECT cajac_pk, usu_pk FROM cajas_cab WHERE caja_pk = ? AND cajac_alm = ?"
                                         " AND cajac_horac IS NULL ORDER BY cajac_pk DESC", caja, gi_almacen);
    if (sesion.status() == SqlFailed) return -1;
    long usuario = 0;
    pl_numcaja = 0;
    sesion.into(pl_numcaja, usuario);
    return usuario;
}

long nvo_caja::f_usuario_caja(const ShopKey &sesion) {
    return sqlca.value("SELECT usu_pk FROM cajas_cab WHERE cajac_pk = ? AND cajac_alm = ?", sesion.pk, sesion.alm).toLong();
}

QString nvo_caja::f_nombre_caja(long pl_caja) {
    return sqlca.value("SELECT IFNULL(caja_desc, '--') FROM cajas WHERE caja_pk = ?", pl_caja);
}

/// Adds an operation that belongs to no sale to the lines of a session.
static bool apuntar(DataStore &lineas, long cajac_pk, long tipooc_pk, const Decimal &importe, const QDateTime &ahora) {
    lineas.row(lineas.insertRow()).set("cajac_pk", cajac_pk).set("cajac_alm", gi_almacen).set("tipooc_pk", tipooc_pk)
        .set("cajad_importe", importe)
        .set("cajad_fecha", ahora.date()).set("cajad_hora", ahora.time());
    return indices->giveKeys(lineas);
}

Mensaje nvo_caja::f_abrircaja(const Decimal &cambio) {
    DataStore sesiones("dw_cajas_cab"), lineas("dw_cajas_det");
    const QDateTime ahora = nvotime->f_now_dt();
    sesiones.row(sesiones.insertRow()).set("cajac_alm", gi_almacen).set("caja_pk", caja).set("usu_pk", gv_key).set("cajac_cambio", cambio)
        .set("cajac_fecha", ahora.date()).set("cajac_horaa", ahora.time());
    if (!indices->giveKeys(sesiones)) return NO_GUARDADO;
    const long cajac_pk = sesiones.item(1, "cajac_pk").toLong();
    if (!apuntar(lineas, cajac_pk, 1, cambio, ahora)) return NO_GUARDADO;
    const Saved abierta = sqlca.save([&] {
        // Of two tills that open the same register at once the second finds it open, and sells there too.
        sqlca.value("SELECT caja_pk FROM cajas WHERE caja_pk = ? FOR UPDATE", caja);
        if (f_cajaabierta(gi_numcaja) > 0) return CAJA_YA_ABIERTA;
        return sesiones.update() && lineas.update() ? 0 : NO_GUARDADO;
    });
    if (abierta) gi_numcaja = cajac_pk;
    return motivo(abierta);
}

static const char *const sesionAbierta = "SELECT 1 FROM cajas_cab WHERE cajac_pk = ? AND cajac_alm = ? AND cajac_horac IS NULL";

/// In a save: whether this session is open, and stays so until the save has ended.
static bool abierta(long cajac_pk) {
    return !sqlca.value(QString(sesionAbierta) + " LOCK IN SHARE MODE", cajac_pk, gi_almacen).isNull();
}

Mensaje nvo_caja::f_cerrarcaja(long pl_cajac_pk, const str_cierre &recuento) {
    DataStore lineas("dw_cajas_det");
    const QDateTime ahora = nvotime->f_now_dt();
    if (!apuntar(lineas, pl_cajac_pk, 2, recuento.apunte, ahora)) return NO_GUARDADO;
    return motivo(sqlca.save([&] {
        // Sales that are being stored come first; those that follow find the session closed.
        if (sqlca.value(QString(sesionAbierta) + " FOR UPDATE", pl_cajac_pk, gi_almacen).isNull()) return CAJA_YA_CERRADA;
        const str_resumencaja sesion = f_resumencaja({pl_cajac_pk, gi_almacen});
        if (sesion.total() != recuento.esperado) return CAJA_CAMBIADA;
        // Prices change later, so the session keeps what its broken and faulty goods were worth.
        sqlca.exec("UPDATE cajas_cab SET cajac_horac = ?, cajac_remanente = ?, cajac_tarjeta = ?, cajac_descuadre = ?, usu_usu_pk = ?,"
                   " cajac_queda_en_caja = 0, cajac_rotura = ?, cajac_defectuoso = ?"
                   " WHERE cajac_pk = ? AND cajac_alm = ?", ahora.time(), recuento.efectivo, recuento.tarjeta,
                   recuento.efectivo + recuento.tarjeta - recuento.esperado, recuento.usuario, sesion.rotura, sesion.defectuoso,
                   pl_cajac_pk, gi_almacen);
        return lineas.update() ? 0 : NO_GUARDADO;
    }));
}

Mensaje nvo_caja::f_cierre_parcial(const Decimal &importe) {
    DataStore lineas("dw_cajas_det");
    if (!apuntar(lineas, gi_numcaja, 8, importe, nvotime->f_now_dt())) return NO_GUARDADO;
    return motivo(sqlca.save([&] {
        if (!abierta(gi_numcaja)) return CAJA_YA_CERRADA;        // what was counted belongs to no other session
        return lineas.update() ? 0 : NO_GUARDADO;
    }));
}

long nvo_caja::f_reabiertas() {
    return sqlca.value("SELECT count(*) FROM ventas_temp WHERE vente_alm IS NULL AND tipov_pk > 0"
                       " AND vente_efectivo + vente_tarjeta > 0").toLong();
}

// ---- Sales in their session

static const char *const lineaDeVenta = "ven_pk = ? AND venca_alm = ?";

bool nvo_caja::f_sigue_abierta() {
    return abierta(gi_numcaja) || (f_cajaabierta(gi_numcaja) > 0 && abierta(gi_numcaja));
}

bool nvo_caja::f_apuntecaja(const ShopKey &vendida, const Decimal &saldado) {
    DataStore ventas("ds_venta"), lineas("dw_cajas_det");
    return bool(sqlca.save([&] {
        // A closing waits until the sale is stored; once the session is closed, nothing more gets into it.
        if (!f_sigue_abierta()) return SIN_CAJA;
        if (ventas.retrieve({vendida.pk, vendida.alm}) < 1) return NO_GUARDADO;
        if (lineas.retrieve({}, Where().add(lineaDeVenta, vendida.pk, vendida.alm)) < 1) lineas.insertRow();

        const Row venta = ventas.row(1);
        lineas.row(lineas.rowCount()).set("cajac_pk", gi_numcaja).set("cajac_alm", gi_almacen).set("ven_pk", vendida.pk)
            .set("venca_alm", vendida.alm)
            .set("tipooc_pk", venta["tipov_pk"].number() + 2).set("cajad_importe", venta["venca_importe"].number() + saldado)
            .set("cajad_fecha", venta["venca_fecha"]).set("cajad_hora", venta["venca_hora"]);
        return indices->giveKeys(lineas) && lineas.update() ? 0 : NO_GUARDADO;
    }));
}

long nvo_caja::f_delete_caja_det(const ShopKey &vendida) {
    DataStore lineas("dw_cajas_det");
    const long cuantas = lineas.retrieve({}, Where().add(lineaDeVenta, vendida.pk, vendida.alm));
    if (cuantas != 1) return cuantas;
    lineas.deleteRow(1);
    return lineas.update() ? 1 : -1;
}

// ---- Cash in the drawer

bool nvo_caja::f_limitecaja() {
    if (!on(VIGILAR_EFECTIVO)) return false;
    const str_resumencaja sesion = f_resumencaja({gi_numcaja, gi_almacen});
    return sesion.en_caja() - sesion.inicial > amountOf(EFECTIVO_MAXIMO);
}

bool nvo_caja::f_retirada(const Decimal &importe) {
    const Decimal retirado = larger(importe.orZero(), 0);
    f_cajaabierta(gi_numcaja);                   // the dialog may have stood there until the next shift
    return sqlca.exec("UPDATE cajas_cab SET cajac_retirada = IFNULL(cajac_retirada, 0) + ?, cajac_numavisos = IFNULL(cajac_numavisos,"
                      " 0) + 1 WHERE cajac_pk = ? AND cajac_alm = ? AND cajac_horac IS NULL", retirado, gi_numcaja, gi_almacen) == SqlDone
        && (retirado == 0 || sqlca.rows() > 0);
}

// ---- The receipt printer's own language

/// Sends a file of the printer's own language to the port that the ini file names; "" there means nowhere. Where it names none, the file
/// goes to the receipt printer.
static void copiar(const QString &fichero) {
    const QString ninguno = "?", puerto = iniRead(fconfig, "Ticket", "Puerto", ninguno);
    if (puerto != ninguno) return void(copyToPort(fichero, puerto));
    if (QFile bytes(diskPath(fichero)); bytes.open(QFile::ReadOnly)) RawJob(lsi_ticket).send(bytes.readAll());
}

QByteArray nvo_caja::f_codigos_cajon() {
    QByteArray codigos;
    const QString texto = kernel->f_get_descriptor(CODIGOS_CAJON);
    if (texto.trimmed().isEmpty()) return codigos;
    for (const QString &codigo : texto.split(',')) {
        const int byte = codigo.trimmed().toInt();
        if (byte > 0 && byte < 256) codigos += char(byte);
    }
    const long veces = std::clamp(numberOf(IMPULSOS_CAJON), 0L, 255L);
    return codigos + QByteArray("\x1BK1").repeated(veces);
}

void nvo_caja::f_abrir_cajon() {
    RawJob(lsi_ticket).send(f_codigos_cajon());
    if (fileExists("cash.dat")) copiar("cash.dat");
}

void nvo_caja::f_imprime_logo() {
    if (!on(LOGOTIPO)) return;
    static const char logo[] = "\x1B*\r\n\x1Cp\x01\x01\r\n\x1B@"; // prints the first logo stored in the printer, then resets it
    if (!fileExists("logo.dat")) TextFile("logo.dat", TextFile::Replace, TextFile::Raw).write(QString::fromLatin1(logo));
    copiar("logo.dat");
}
