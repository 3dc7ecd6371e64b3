#pragma once
#include "sql/connection.h"
#include "sql/where.h"
#include "zoqarticulos/str_paso_ventana.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/session.h"
#include "zoqkernel/shopkey.h"
#include <map>

/// Percentages of a family; 0 for one that doesn't exist.
struct str_datos_familia { Decimal margen, iva, dto; };

/// A whole row of table `articulos`, as f_articulo() stores it.
struct str_ficha_articulo {
    long art_pk = 0;                                             // 0: a new article
    long estart_pk = 1;
    Value tempo_pk, famart_pk;
    QString art_desc, art_etiqueta, art_ref;
    long art_stock_min = 0, art_stock_max = 0;
    Decimal art_precio, art_dto, art_margen, art_stock_actual;
    QString art_codbar;
    Decimal art_pvp = null;                                      // null: f_ponerpvp() gives it a price
    Decimal art_preciomedio;
    long art_modificado = 0;
    Decimal art_pvp2 = null;
    bool art_impresora = false;
    Value art_orden;
    bool art_escandallo = false;
};

/// A row of table `tallas`, as f_crear_tallas() stores it: a size and colour of an article in a warehouse.
struct str_fila_talla {
    long talla_pk = 0;                                           // 0: new rows
    long art_pk = 0, tipta_pk = 0, color_pk = 0;                 // without size or colour: 0
    Decimal talla_stock;
    long talla_alm = gi_almacen;
};

/// A row of table `pro_articulo`, as f_pro_articulo() stores it: an article as one supplier sells it.
struct str_pro_articulo {
    long proa_pk = 0;                                            // 0: a new row
    long art_pk = 0, pro_pk = 0;
    Decimal proa_precio, proa_stock;
    QString proa_ref;
    Decimal proa_rotura, proa_defecto;
};

/// The content of an article file. Lines that lack the article's code, name or price, or a family that exists, are logged and left out.
struct str_articulos_leidos {
    struct Linea {
        QString referencia, barras, descripcion;
        Decimal rebajado = null;                                 // null: not in the file
        long familia = 0;
        Decimal iva, pvp;
    };
    std::map<long, Linea> lineas;                                // by article
    long nuevos = 0, rechazadas = 0, codigos_ajenos = 0;         // `codigos_ajenos`: barcodes left out, as other articles have them
};

inline constexpr long SIN_COLOR = 1;             // the colour of new articles, until goods in another one come

/// In place of a supplier's key: goods come from another warehouse, or leave for one. Their row of `pro_articulo` has supplier 0, who is
/// none.
inline constexpr long TRASPASOS = -1;
/// Condition for rows of `pro_articulo`: those of a supplier, of transfers, or with 0 of all suppliers.
QString deProveedor(long pl_pro_pk);
/// What an article's goods have cost on average, as its orders say, in a statement that reads `articulos`; null where none were bought.
/// Transfers don't count. What came to shops with a database of their own does: at the centre their lines are ENTREGADO. `lineas` is a
/// condition for the lines that count.
QString costeDeCompra(const QString &lineas = "true");

/// The articles of the shop, their size rows in each warehouse, and their prices and references with suppliers. Where nothing is found,
/// keys are -1 and texts "". Where an article has several suppliers or sizes and none is named, the oldest row counts. A margin is a markup
/// over the average purchase price, in percent.
class nvo_articulos : public nvo_raiz {
public:
    // Finding an article that was scanned or typed. Setting OCULTAR_BAJAS hides withdrawn articles; otherwise active ones come first.
    /// By whatever its code means: a barcode, then a size label, then a reference. Scanners add noughts in front, or leave one out
    str_paso_ventana f_codigo(const QString &codigo, const Where &filtro = {});
    /// By reference; with setting VARIOS_ALMACENES only what has a size row here
    str_paso_ventana init(const QString &ps_codigo, const Where &filtro = {});
    /// By its barcode or, with setting VARIOS_CODIGOS, a further one, which may have a description and a price of its own. Articles that
    /// have size rows, but none here, aren't found.
    str_paso_ventana f_cod_barras(const QString &ps_cod_barras, const Where &filtro = {});
    /// By size, key and colour
    str_paso_ventana f_init(long pl_tipta_pk, const QString &ps_codigo, long pl_color_pk, const Where &filtro = {});
    /// By a size label: size, key and colour in nine digits, or in twelve and their check digit.
    str_paso_ventana f_etiqueta(const QString &ps_codigo, const Where &filtro = {});

    Where f_palabras(const QString &ps_texto);   ///< articles that have each of its words in their name or reference, or in a supplier's

    // One key from another
    long f_dame_art_pk(const ShopKey &talla);
    long f_dame_talla_pk(long pl_art_pk, long pl_talla_alm);
    long f_dame_articulo(long pl_proa_pk);
    long f_dame_famart_pk(long pl_art_pk);
    long f_get_color_pk(const ShopKey &talla);
    long f_get_tipta_pk(const ShopKey &talla);

    // Texts
    QString f_nombre_articulo(long pl_art_pk);
    QString f_get_talla(long pl_tipta_pk);
    QString f_get_color(long pl_color_pk);
    QString f_get_modelo(long pl_art_pk);
    QString generaref(const QString &refe);                      ///< a reference of five digits: "42" is "00042"

    // Prices
    Decimal f_dame_pvp(long pl_art_pk);                          ///< price with VAT; 0 when it has none yet, -1 for no article
    Decimal f_pvp_articulo(long pl_art_pk);                      ///< price after the discount; 0 for no article
    Decimal f_get_iva(long pl_artpk);
    str_datos_familia f_datos_familia(long pl_famart_pk);
    /// Average price of the goods that orders brought; 0 for none. In a shop that exchanges with a centre, only the centre's orders count.
    Decimal f_preciomedio(long pl_articulo_pk);
    /// What was entered by hand, without an order, has cost so much, unless it is on a supplier's invoice: no window shows these entries.
    /// For a month, as long as nothing else was bought of the article, that is its supplier's price, too.
    void f_corregir_entradas(long pl_articulo_pk, const Decimal &pd_coste);
    Decimal f_margen(long pl_articulo_pk, const Decimal &pl_precio); ///< margin of a price without VAT; -1 when nothing was purchased
    /// Gives an article without a price one, from its average purchase price and its family's margin. A price that is there stays, and the
    /// price without VAT and the margin follow it. Before anything has come, `pd_coste` is what the article costs, when that is known.
    void f_ponerpvp(long pl_artpk, const Decimal &pd_coste = 0);
    bool f_cambia_dto(const QList<long> &articulos, const Decimal &pd_dto);      ///< marks them down by so many percent; false for none
    /// The families of these articles that have a larger discount, with it: "ABRIGOS (30 %), CAMISAS (12,5 %)". The counter gives that.
    QString f_familias_mas_rebajadas(const QList<long> &articulos, const Decimal &pd_dto);
    long f_cambia_dto_familia(long pl_famart_pk, const Decimal &pd_dto);         ///< marks down a whole family: how many articles, or -1
    bool f_hay_cambio_precios();                                 ///< whether labels still show an old price
    void f_etiquetas_impresas(const QList<long> &articulos);     ///< these articles have labels with today's price

    // Articles
    long f_nueva_clave();                        ///< for a new article, or -1. No other one has the reference that is made of it
    bool f_articulo(const str_ficha_articulo &ficha);
    /// Adds an article from a supplier's list; its key, or -1. The colour in the supplier's reference is made where it is missing, and
    /// called NUEVO COLOR.
    long nuevo_articulo(const Value &famart_pk, const QString &art_desc, const Decimal &proa_precio, const QString &proa_ref,
                        QString &ps_color);
    /// Reads the text file in which a central purchasing office hands over articles.
    str_articulos_leidos f_leer_importacion(const QString &ps_archivo);
    /// Makes these articles, or gives them the names and prices of the file. When a run breaks off, all articles so far are complete, and
    /// the next run goes on.
    bool f_importar(const str_articulos_leidos &leidos);

    // Size rows
    /// Key 0: makes the missing rows of a size and colour in every warehouse, with the same number as far as possible, by which other shops
    /// know them; gives the key of the one in `talla_alm`. The stock goes there, and rows that exist keep theirs. Any other key: rewrites
    /// that row. -1 where size rows don't count.
    long f_crear_tallas(const str_fila_talla &fila);
    long f_buscatiptapk(long pl_artpk, const QString &pl_talla);                 ///< "XL" among the sizes of its family; 0 for none
    long f_buscatallapk(long pl_artpk, const QString &pl_talla, long pl_color, long pl_almacen = gi_almacen);
    /// Makes rows for each size of its family; colours come with the goods. An article without sizes gets one row, with the stock.
    bool f_crear_tallas_familia(long pl_art_pk, const Decimal &pl_stock = 0);
    /// The row for goods that come without a word about their size: the only one in use, or one without size and colour, until somebody
    /// counts them.
    long f_talla_por_contar(long pl_art_pk, long pl_almacen);
    /// Takes a row without size and colour into use or out of it: beside others it is in use as long as it isn't empty.
    void f_revisar_sin_talla(long pl_art_pk);
    /// Key of the same size and colour in another warehouse; the row is made where it is missing
    long f_talla_en(const ShopKey &talla, long pl_almacen);
    /// In all warehouses
    bool f_poner_talla_activo(long pl_art_pk, long pl_tipta_pk, long pl_color_pk, long pl_talla_activo);
    bool f_cambiar_tallas_masivas(long pl_art_pk, long pl_tipta_anterior, long pl_tipta_posterior);

    // Supplier rows
    long f_pro_articulo(const str_pro_articulo &fila);           ///< key 0 adds a row, any other rewrites that one; its key, or -1
    long f_dame_proa_pk(long pl_art_pk, long pl_pro_pk);         ///< the row is made when it is missing; supplier 0: the oldest
    Decimal f_dame_precio_compra(long pl_art_pk, long pl_pro_pk);                ///< that of another supplier when this one has none
    bool f_actualiza_precio_compra(long pl_proa_pk, const Decimal &pd_proa_precio);      ///< and the article's margin with it
    /// Gives articles without a supplier the first one, since nothing is sold without.
    bool f_comprobar_articulos_sin_proveedor();

private:
    void f_importar_linea(long articulo, const str_articulos_leidos::Linea &linea, long proa_pk, long talla_pk);
};
extern Service<nvo_articulos> gnvo_articulos;
