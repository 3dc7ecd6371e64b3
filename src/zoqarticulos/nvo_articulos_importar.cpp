/*
 * Reads a fixed-width text file of articles, checks its lines against the database and writes the
 * good ones in batches. Reading changes no article: f_leer_importacion() cuts the lines into
 * fields, and quitarAjenos() settles who gets which barcode. The result goes to f_importar(),
 * which reserves keys for all lines first and then has f_importar_linea() write each article
 * inside a save. The number of size keys reserved for a line has to agree with the rows that its
 * INSERT makes.
 */
#include "sql/cursor.h"
#include "system/files.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/precios.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_error.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/windows/progreso.h"
#include <QFile>

/// The second column of a statement by its first.
static std::map<long, Decimal> porClave(const QString &consulta) {
    std::map<long, Decimal> valores;
    for (Cursor filas(sqlca, consulta); filas.next();) valores[filas.value(0).toLong()] = filas.value(1);
    return valores;
}

/// Leaves out the barcodes that other articles have once all is imported: two may exchange theirs. `orden` has the articles as the file
/// does, whose first one gets a barcode that several lines name.
static void quitarAjenos(str_articulos_leidos &leidos, const QList<long> &orden) {
    std::map<QString, long> de_quien;            // the active article that is sold by each barcode in the end
    // The barcode that each active article has before the import. A new article has no entry,
    // which counts as none.
    std::map<long, QString> tenia;
    const auto llega = [&](long articulo) {
        const auto linea = leidos.lineas.find(articulo);
        return linea == leidos.lineas.end() ? QString("") : linea->second.barras;
    };
    for (Cursor filas(sqlca, "SELECT art_codbar, art_pk FROM articulos WHERE estart_pk = 1 AND art_codbar <> ''"); filas.next();) {
        const QString codigo = filas.value(0).text().trimmed();
        const long articulo = filas.value(1).toLong();
        tenia[articulo] = codigo;
        // An article that gets no barcode from the file keeps its own, so it holds that one from
        // the start. One that gets another sets its old code free, which is what makes an exchange
        // possible.
        if (llega(articulo).isEmpty()) de_quien[codigo] = articulo;
    }
    if (on(VARIOS_CODIGOS))
        for (Cursor filas(sqlca, "SELECT cod_barra, art_pk FROM cod_barras JOIN articulos USING (art_pk) WHERE estart_pk = 1");
             filas.next();)
            de_quien[filas.value(0).text().trimmed()] = filas.value(1).toLong();

    for (const long articulo : orden) {
        QString codigo = llega(articulo);
        // A free code goes to this article; a taken one stays with its owner. The comparison lets
        // an article pass that already holds the code, for instance because the file names it
        // twice.
        if (codigo.isEmpty() || de_quien.try_emplace(codigo, articulo).first->second == articulo) continue;
        // It keeps the one that it has, and so does in turn whoever was to get that
        for (long queda = articulo; !codigo.isEmpty() && llega(queda) == codigo;) {
            // Say A has code 1 and is to get 2, B has 2 and is to get 3, and C keeps 3. B is
            // refused and keeps 2, which A had been given, so A is refused too and keeps 1. Nobody
            // was to get 1, and the chain ends with two codes counted.
            leidos.lineas[queda].barras = "";
            ++leidos.codigos_ajenos;
            codigo = tenia[queda];
            queda = std::exchange(de_quien[codigo], queda);
        }
    }
}

str_articulos_leidos nvo_articulos::f_leer_importacion(const QString &ps_archivo) {
    constexpr int largo = 144;                   // of a whole line; one letter more is accepted
    constexpr long mas_caro = 999999999;         // the most that a price column holds
    str_articulos_leidos leidos;
    QFile archivo(diskPath(ps_archivo));
    if (!archivo.open(QFile::ReadOnly)) return leidos;
    const auto iva = porClave("SELECT famart_pk, famart_iva FROM fam_articulo");
    const auto estados = porClave("SELECT art_pk, estart_pk FROM articulos");

    QStringList lineas = textOf(archivo.readAll()).split('\n'), malas;
    QList<long> orden;
    // A file that ends with a line break leaves an empty text at the end of the list. A shorter
    // last line is cut off, most likely within the price, which is the last column: half a price
    // would still look like a number.
    if (lineas.last().size() < largo && !lineas.last().isEmpty()) malas << lineas.takeLast();    // the file has broken off here
    for (QString &linea : lineas) {
        if (linea.endsWith('\r')) linea.chop(1);
        if (linea.trimmed().isEmpty()) continue;
        const auto campo = [&linea](int desde, int ancho) { return linea.mid(desde, ancho).trimmed(); };
        const QString referencia = campo(0, 6);
        const QString rebajado = campo(109, 13);
        // "001234" becomes article 1001234, while "1234" stays 1234, so the two don't collide.
        const long articulo = toLong(referencia.size() == 6 ? '1' + referencia : referencia);    // keeps the zeros in front
        // References that start with 980 belong to family 9, whatever their family column says.
        // The VAT is 0 only until the family has been found.
        str_articulos_leidos::Linea l {referencia, campo(6, 13), campo(19, 90), rebajado.isEmpty() ? null : toDecimal(rebajado),
                                       referencia.startsWith("980") ? 9 : toLong(campo(122, 9)), 0, toDecimal(campo(131, 13))};
        const auto familia = iva.find(l.familia);
        // A reduced price of 0 passes, since it takes a discount away. The limit applies to the
        // larger of both prices, because f_importar_linea() may make either one the full price.
        if (linea.size() > largo + 1 || articulo < 1 || l.descripcion.isEmpty() || familia == iva.end() || !(l.pvp > 0)
            || l.rebajado < 0 || larger(l.pvp, l.rebajado.orZero()) > mas_caro) {
            malas << linea;
            continue;
        }
        l.iva = familia->second.orZero();
        const auto estado = estados.find(articulo);
        if (estado == estados.end() || estado->second == 1) orden << articulo;   // a withdrawn article leaves its barcode to others
        // When an article comes twice, its last good line counts.
        leidos.lineas[articulo] = l;
    }
    quitarAjenos(leidos, orden);
    leidos.rechazadas = long(malas.size());
    if (leidos.rechazadas) errores->f_error(ps_archivo, 0, malas.join("\r\n"));
    leidos.nuevos = std::count_if(leidos.lineas.begin(), leidos.lineas.end(), [&](const auto &l) { return !estados.contains(l.first); });
    return leidos;
}

bool nvo_articulos::f_importar(const str_articulos_leidos &leidos) {
    constexpr int cada_vez = 100;                // articles in one save: tills that sell them have to wait for it
    const long cuantos = long(leidos.lineas.size());
    const auto de_familia = on(TALLAS) ? porClave("SELECT famart_pk, count(*) FROM tipo_talla GROUP BY famart_pk")
                                       : std::map<long, Decimal>();
    const auto tallas = [&](const str_articulos_leidos::Linea &linea) {
        const auto cuantas = de_familia.find(linea.familia);
        // One row without a size is made for a family that has none, so one key is needed then,
        // too. With fewer keys than rows, the next article's size rows would get keys that are
        // already in use.
        return cuantas == de_familia.end() ? 1L : cuantas->second.toLong();
    };
    long filas = 0;
    for (const auto &[articulo, linea] : leidos.lineas) filas += tallas(linea);
    const bool por_tallas = porTallas();
    long compra = indices->f_get_pk("pro_articulo", cuantos);
    long talla = por_tallas ? indices->f_get_pk("tallas", filas) : 0;
    // Nothing has been written so far, so a failure here leaves the articles as they were.
    if (compra < 0 || talla < 0) return false;

    Progreso progreso {14402, cuantos};
    for (auto siguiente = leidos.lineas.begin(); siguiente != leidos.lineas.end();) {
        auto linea = siguiente;
        long libre = talla;
        const Saved guardado = sqlca.save([&] {
            // Both start again from the outer values, so that running this block again would take
            // the same articles and the same keys.
            linea = siguiente;
            libre = talla;
            for (int n = 0; n < cada_vez && linea != leidos.lineas.end(); ++n, ++linea) {
                // A supplier row's key follows from the place in the batch, and articles that
                // exist leave theirs unused. Size keys advance by the number of sizes instead.
                f_importar_linea(linea->first, linea->second, compra + n, por_tallas ? libre : 0);
                libre += tallas(linea->second);
            }
        });
        if (!guardado) return false;
        // Position and keys move on only after the batch has been saved.
        siguiente = linea;
        compra += cada_vez;
        talla = libre;
        progreso.f_hechos(cada_vez);
    }
    return true;
}

void nvo_articulos::f_importar_linea(long articulo, const str_articulos_leidos::Linea &l, long proa_pk, long talla_pk) {
    Decimal dto;
    // This also fetches the discount of an article that exists. It stays in force unless the file
    // brings a different reduced price.
    const bool nuevo = sqlca.select("SELECT ifnull(art_dto, 0) FROM articulos WHERE art_pk = ?", articulo).into(dto) != SqlDone;
    const Decimal con_iva = 1 + l.iva / 100;
    // The cost is the file's price without VAT: 12.10 at 21 % gives 10.
    const Decimal coste = l.pvp / con_iva;
    // Where the reduced price is the higher one, it becomes the full price and the discount comes
    // out as 0.
    const Decimal pvp = nuevo ? l.pvp : larger(l.pvp, l.rebajado.orZero());      // a new article is sold at its full price
    const QString referencia = generaref(l.referencia);
    const bool cambia = !nuevo && !l.rebajado.isNull() && l.rebajado != l.pvp;
    // A price of 20 reduced to 15 gives 100 - 1500 / 20 = 25 %. The final price is then taken from
    // the file and not worked out from the percentage, which may be rounded: 30 reduced to 20 is
    // 33.33... %.
    if (cambia) dto = l.rebajado > 0 ? 100 - l.rebajado * 100 / pvp : Decimal(0);
    const Decimal rebajado = cambia && l.rebajado > 0 ? l.rebajado : (pvp * (100 - dto) / 100).round(3);
    if (!nuevo) {
        // MySQL assigns from left to right, so `art_modificado` has to come before `art_pvp2`:
        // behind it, the comparison would see the new price and find no change. `<=>` also works
        // where the old price is null.
        sqlca.exec("UPDATE articulos SET art_modificado = if(art_pvp2 <=> ?, art_modificado, 1), art_desc = ?, art_ref = ?,"
                   " art_codbar = if(? = '', art_codbar, ?), famart_pk = ?, art_precio = ?, art_pvp = ?, art_dto = ?, art_pvp2 = ?,"
                   " art_margen = " + QString(MARGEN_DE_ARTICULO) + " WHERE art_pk = ?",
                   rebajado, l.descripcion, referencia, l.barras, l.barras, l.familia, pvp / con_iva, pvp, dto, rebajado, articulo);
        // Every supplier of the article gets this reference and cost. `<=>` leaves out the row of
        // transfers but keeps rows whose supplier is null, which `<>` would lose.
        sqlca.exec("UPDATE pro_articulo SET proa_ref = ?, proa_precio = ? WHERE art_pk = ? AND NOT pro_pk <=> 0", l.referencia, coste,
                   articulo);
        return;
    }
    f_articulo({.art_pk = articulo, .famart_pk = l.familia, .art_desc = l.descripcion, .art_ref = referencia,
                .art_precio = pvp / con_iva, .art_dto = dto, .art_codbar = l.barras, .art_pvp = pvp,
                .art_preciomedio = coste, .art_modificado = 1, .art_pvp2 = rebajado});
    f_pro_articulo({.proa_pk = proa_pk, .art_pk = articulo, .pro_pk = 1, .proa_precio = coste, .proa_ref = l.referencia});
    // The sizes are numbered from 0, and each number is repeated for every warehouse: with key
    // 500, three sizes and two warehouses, the keys 500 to 502 have two rows each. The LEFT JOIN
    // keeps one row when the family has no sizes or they are switched off, and that row has no
    // colour either.
    if (talla_pk)                                // a row for each size of its family, or one without size
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk)"
                   " SELECT ? + numero, alm_pk, ?, tipta_pk, if(tipta_pk IS NULL, NULL, ?)"
                   " FROM (SELECT tipta_pk, row_number() OVER (ORDER BY tipta_pk) - 1 AS numero FROM fam_articulo"
                   " LEFT JOIN tipo_talla ON ? AND tipo_talla.famart_pk = fam_articulo.famart_pk WHERE fam_articulo.famart_pk = ?) AS filas"
                   " JOIN almacenes", talla_pk, articulo, SIN_COLOR, on(TALLAS), l.familia);
}
