#include "sql/cursor.h"
#include "system/files.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_error.h"
#include "zoqkernel/nvo_indices.h"
#include <map>

Saved nvo_articulos::f_importar(const QString &ps_archivo, long &pl_rechazadas) {
    struct Linea { QString referencia, barras, descripcion; Decimal rebajado; long familia; Decimal pvp; };
    std::map<long, Linea> lineas;                // by article
    pl_rechazadas = 0;
    TextFile archivo(ps_archivo);
    for (QString linea; archivo && archivo.read(linea) >= 0;) {
        if (linea.trimmed().isEmpty()) continue;
        const auto campo = [&linea](int desde, int ancho) { return linea.mid(desde, ancho).trimmed(); };
        const QString referencia = campo(0, 6);
        const long articulo = toLong(referencia.size() == 6 ? '1' + referencia : referencia);    // so that its zeros count
        if (linea.size() > 145 || articulo < 1) {
            errores->f_error(ps_archivo, 0, linea);
            ++pl_rechazadas;
            continue;
        }
        lineas[articulo] = {referencia, campo(6, 13), campo(19, 90), toDecimal(campo(109, 13)),
                            referencia.startsWith("980") ? 9 : toLong(campo(122, 9)), toDecimal(campo(131, 13))};
    }
    if (lineas.empty()) return {.outcome = Saved::Refused, .why = 11351};

    std::map<long, Decimal> iva;
    for (Cursor familias(sqlca, "SELECT famart_pk, famart_iva FROM fam_articulo"); familias.next();)
        iva[familias.value(0).toLong()] = familias.value(1);
    const long cuantos = long(lineas.size()), primera_compra = indices->f_get_pk("pro_articulo", cuantos),
        primera_talla = indices->f_get_pk("tallas", cuantos);
    if (primera_compra < 0 || primera_talla < 0) return {.outcome = Saved::Failed};

    return sqlca.save([&] {
        sqlca.exec("UPDATE articulos SET art_modificado = 0 WHERE art_modificado <> 0");
        long proa_pk = primera_compra, talla_pk = primera_talla;
        for (const auto &[articulo, l] : lineas) {
            const auto familia = iva.find(l.familia);
            const Decimal con_iva = 1 + (familia == iva.end() ? Decimal(0) : familia->second) / 100, coste = l.pvp / con_iva;
            const Decimal pvp = std::max(l.pvp, l.rebajado), rebajado = l.rebajado > 0 ? l.rebajado : pvp,
                dto = (100 - rebajado * 100 / pvp).orZero();
            const Selected anterior = sqlca.select("SELECT art_pvp2 FROM articulos WHERE art_pk = ?", articulo);
            if (anterior.status() == SqlDone) {
                sqlca.exec("UPDATE articulos SET art_desc = ?, art_ref = ?, art_codbar = ?, famart_pk = ?, art_precio = ?, art_pvp = ?,"
                           " art_dto = ?, art_pvp2 = ?, art_modificado = ? WHERE art_pk = ?",
                           l.descripcion, l.referencia, l.barras, l.familia, pvp / con_iva, pvp, dto, rebajado,
                           anterior[0] != Value(rebajado), articulo);
                sqlca.exec("UPDATE pro_articulo SET proa_ref = ?, proa_precio = ? WHERE art_pk = ?", l.referencia, coste, articulo);
                continue;
            }
            f_articulo({.art_pk = articulo, .famart_pk = l.familia, .art_desc = l.descripcion, .art_ref = l.referencia,
                        .art_precio = pvp / con_iva, .art_dto = dto, .art_codbar = l.barras, .art_pvp = pvp, .art_preciomedio = coste,
                        .art_modificado = true, .art_pvp2 = rebajado});
            f_pro_articulo(proa_pk++, articulo, 1, 0, 0, coste, 0, l.referencia);
            sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk) SELECT ?, alm_pk, ? FROM almacenes", talla_pk++, articulo);
        }
    });
}
