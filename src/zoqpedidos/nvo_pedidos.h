#pragma once
#include "sql/connection.h"
#include "sql/seen.h"
#include "sql/where.h"
#include "zoqarticulos/labels/nvo_etiquetas.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/session.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/texto_numerado.h"

// Texts that say why orders aren't made, changed or received.
inline constexpr int PEDIDO_NO_CREADO = numeroDe(11547, "No se ha podido crear el pedido.");
inline constexpr int LINEA_NO_GUARDADA = numeroDe(11541, "No se ha podido guardar una línea del pedido.");
inline constexpr int PEDIDO_CAMBIADO = numeroDe(11970, "El pedido ha cambiado mientras tanto. Vuelva a abrirlo.");
inline constexpr int PEDIDO_FACTURADO = numeroDe(11329, "Este pedido ya está en una factura de proveedor. No se puede eliminar.");
inline constexpr int TRASPASO_CONFIRMADO = numeroDe(11862, "Este traspaso ya está confirmado.");
inline constexpr int PEDIDO_VACIO = numeroDe(11597, "El pedido no tiene artículos.");
inline constexpr int SIN_DATOS = numeroDe(11351, "El archivo no contiene datos que importar.");

class DataStore;
class Row;

/// The states of orders and of their lines that the program tells apart (table estado_pedido).
inline constexpr long NO_ENVIADO = 1, ENVIADO = 2, RECIBIDO = 3, EN_PARTE = 4, ANULADO = 5, AUTOMATICO = 7, SUBIDO = 8,
                      DE_TIENDA = 9, TRASPASO_ENVIADO = 10, DE_CENTRAL = 11, ENTREGADO = 12,
                      TRASPASO_PENDIENTE = 13;

// References (`pecab_referencia`) by which orders are known
inline constexpr const char *PEDIDO_MANUAL = "PEDIDO DE ARTICULOS MANUALES";     ///< goods that came in without an order
inline constexpr const char *PEDIDO_AUTOMATICO = "PEDIDO AUTOMATICO";            ///< made by the stock minimum

/// Stores what the lines of some orders add up to; %1 says which.
inline constexpr const char *SUMAR_PEDIDOS =
    "UPDATE pedidos_cab LEFT JOIN (SELECT pecab_pk, pecab_alm, sum(ifnull(nullif(pedet_cant_real, 0), pedet_cant) * pedet_precio)"
    " AS importe, sum(pedet_cant_real * pedet_precio * (1 + pedet_iva / 100)) AS con_iva"
    " FROM pedidos_det WHERE %1 GROUP BY pecab_pk, pecab_alm) AS lineas USING (pecab_pk, pecab_alm)"
    " SET pecab_importe = ifnull(importe, 0), pecab_importe_total = ifnull(con_iva, 0), pecab_acceso = pecab_acceso WHERE %1";

/// The head of an order.
struct str_pedido {
    long pro_pk = 0;                             ///< supplier
    long estped_pk = NO_ENVIADO;
    QString pecab_referencia;
    long pecab_alm = gi_almacen;
    long emp_pk = std::max(1L, empresaActual()); ///< company that buys
};

/// A line of an order that is to be written.
struct str_linea_pedido {
    long proa_pk = 0;                            ///< the article as that supplier sells it
    Decimal pedet_cant, pedet_precio;            ///< without VAT
    ShopKey talla;                               ///< size row; none for an article without one
    long estped_pk = NO_ENVIADO;
    Decimal defectuosos, rotos;                  ///< how many of these are faulty, and broken
};

/// Goods that have come, as a terminal or a supplier's file names them: by their article.
struct str_leido {
    long art_pk = 0;
    Decimal cantidad, precio;                    ///< without VAT; null: as it was ordered
    Decimal defectuosos, rotos;                  ///< how many of these are faulty, and broken; kept where they weren't ordered
    long estped_pk = 0;                          ///< the state that its lines get; 0: as the quantities say
};

/// An order as somebody has it before him.
struct str_pedido_visto {
    ShopKey pedido;
    Seen visto;
};

/// What has come for an order, apart from its lines.
struct str_recepcion {
    ShopKey pedido;
    QString pecab_referencia;                    ///< number of the delivery note
    Value emp_pk = null;                         ///< company that buys; null: the order's own
    long almacen = 0;                            ///< where the goods go; 0: each line to the one it was ordered for
};

/// Orders to suppliers.
class nvo_pedidos : public nvo_raiz {
public:
    long f_pedidospendientes();                  ///< how many have not been sent yet
    /// Orders in a state as users choose it: what waits to be sent is one state to them, and what was entered by hand was never ordered.
    Where f_en_estado(const Value &pl_estped_pk);

    /// Whether there is less than the minimum of an active article, or with a size row of that one. Articles without a maximum are never
    /// short.
    bool f_bajo_stock(long pl_art_pk, const ShopKey &talla = {});
    /// Orders up to the maximum what is short here and on no order yet: each article from its cheapest supplier, who gets one order until
    /// it is sent. To call after a sale has been kept.
    void f_pedidoautomatico();
    /// The supplier's order in this warehouse that new lines can join, AUTOMATICO or NO_ENVIADO: it isn't on his invoice yet. 0 when there
    /// is none.
    long f_haypedido(long pl_pro_pk, long pl_estped_pk);

    /// What whoever changes an order decides by: its supplier, state and lines. What takes a `visto` refuses where that has changed. Tills
    /// add lines to an automatic order all day: those that come later are no change.
    Seen f_ver(const ShopKey &pedido);

    // These write orders. Inside a save() they are part of it
    long f_crearpedidos_cab(const str_pedido &pedido);           ///< the order's key, or -1
    /// The key of the first line, which the others follow; or -1
    long f_crearpedidos_det(const ShopKey &pedido, const QList<str_linea_pedido> &lineas);
    /// Enters goods that are here without ever having been ordered. They count in average purchase prices like others.
    bool f_entrada_manual(long pl_pro_pk, const str_linea_pedido &linea);
    /// Stores what the lines of an order add up to: as received, or as ordered where nothing has come yet. With VAT only what has been
    /// received counts, at the rate that its article had when it came, which each line keeps.
    void f_actualiza_importes_cabecera(const ShopKey &pedido);

    void f_borrar_pedidos_det(const ShopKey &pedido, long pl_pedet_pk);          ///< a transfer goes with its last line
    void f_cambiar_estado_pedido(const ShopKey &pedido, long pl_estped_pk);      ///< the order's and its lines', from today on
    /// Gives the order, and what hasn't come of it yet, to another supplier, at his prices. False for goods that another warehouse sends,
    /// and once the order is on an invoice.
    bool f_cambiar_proveedor(const ShopKey &pedido, long pl_pro_pk);
    bool f_emitible(const ShopKey &pedido, const Seen &visto);   ///< nobody has sent or changed it meanwhile
    Mensaje f_emitir(const ShopKey &pedido, const Seen &visto = {});             ///< the order is sent to the supplier, once
    /// Deletes an order with what it has brought, which leaves the stock. Refused, with the text that says why, once it is on a supplier's
    /// invoice, or on its way.
    Mensaje f_eliminar_pedido(const ShopKey &pedido, const Seen &visto = {});

    /// Takes the lines of dw_casarpedido as they have been counted. What has changed since they were read goes into the stock or out of it,
    /// and average purchase prices and margins follow. Prices that weren't typed stay as they are stored. More goods at another price than
    /// those of their line that came before get a line of their own. Refused, with the text that says why, when the order was received
    /// elsewhere meanwhile.
    Mensaje f_recibir(const str_recepcion &recepcion, DataStore &lineas);
    long f_estado_leido(const Row &leido);       ///< the state of a row of dw_entrada_detalles_pda, as its quantities say
    /// RECIBIDO once all has come, or all that was to go back has gone; otherwise EN_PARTE
    long f_estado_linea(const Decimal &pedido, const Decimal &recibido);
    /// Takes what has been read as the goods of an order, with their delivery note; what wasn't ordered gets a line. Within a save(): 0, or
    /// the text that says why not.
    Mensaje f_recibir_leidos(const ShopKey &pedido, const QString &ps_albaran, const QList<str_leido> &leidos);

    // Deliveries read with hand-held terminals: table pda_ped_pedidos
    /// Takes what dw_entrada_detalles_pda says was read as the goods of an order, and deletes the delivery, so that it comes in once.
    Mensaje f_recibir_pda(long pl_ped_pk, const ShopKey &pedido, DataStore &leidos);
    bool f_borrar_pda(long pl_ped_pk);
    bool f_borrar_leidos(long pl_ped_pk, const QList<long> &articulos);          ///< deletes what was read of these articles in a delivery

    // Goods for other warehouses wait in orders too: transfers. Their lines name the size rows that will get them.
    bool f_traspaso_pendiente(const ShopKey &pedido);            ///< whether nobody has sent the transfer yet; within a save() nobody can
    /// Whether the goods of an order have left another warehouse, or will: no supplier brings them, and called off they would be nowhere.
    bool f_viene_de_almacen(const ShopKey &pedido);
    /// Sends a transfer, or what another shop has ordered from this one (DE_TIENDA): the goods leave the stock.
    Mensaje f_restar_traspaso(const ShopKey &pedido, const Seen &visto = {});
    Mensaje f_retirar(const ShopKey &pedido, const Seen &visto = {});            ///< refuses another shop what it has ordered from this one

    // Delivery notes that a central warehouse hands over as a file: lines of dw_importar_albaranes, with prices with VAT
    /// Reads such a file. Notes that are orders already aren't ticked. False when no line has a note and a quantity.
    bool f_leer_albaranes(const QString &ps_archivo, DataStore &lineas);
    void f_revisar_albaran(Row linea);           ///< names the article, and says what is wrong with the line
    Mensaje f_importar(DataStore &lineas);       ///< makes orders to the first supplier of the ticked lines, one for each note

    QList<str_etiqueta> f_etiquetas(const ShopKey &pedido);      ///< the labels for what has come, as printLabels() takes them
    Mensaje f_imprimir(const ShopKey &pedido);   ///< prints an order on the printer of listings; 0, or the text that the user has to see
    bool f_archivar(const ShopKey &pedido, const QString &ps_archivo);           ///< writes an order as a text, for the supplier's program

    /// The colour in a supplier's reference, "CAMISA.045". A code that no colour has yet makes one called NUEVO COLOR. 0 and "" for a
    /// reference without a code.
    long f_color(const QString &pl_referencia, QString &pl_color_desc);
};
extern Service<nvo_pedidos> gnvo_pedidos;
