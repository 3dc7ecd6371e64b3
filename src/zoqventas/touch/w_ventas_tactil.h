#pragma once
#include "values/text.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/nvo_log.h"
#include "zoqkernel/texto_numerado.h"
#include "zoqkernel/windows/st_uo_transparent.h"
#include "zoqkernel/windows/uo_webmail.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_numerico.h"
#include "zoqtactil/uo_salon.h"
#include "zoqventas/nvo_cobro.h"
#include "zoqventas/touch/uo_boton_tactil.h"
#include <QElapsedTimer>

/// What can be done with a ticket: a picture over its name, as large as a finger needs it.
class Mando : public PictureButton {
public:
    Mando(Container &ventana, const Face &face) : PictureButton(ventana, {.size = -9, .bold = true, .focusable = false}) { change(face); }
};

/// The touch screen of a bar or a shop: tickets for tables and for the bar, articles on buttons, paid with few touches. The ticket at hand
/// is `cabecera` with `lineas`. It is stored with every touch: all screens work on the same tickets.
class w_ventas_tactil : public w_raiz {
public:
    w_ventas_tactil();
    void open() override;
    bool closequery() override;
    void close() override;
    void timer() override;

    // Articles on their buttons (botonera.cpp)
    void f_botonera_familias();                  ///< a page of them
    void f_botonera_primera();                   ///< what sells best, in a row of its own
    void f_botonera_articulos(long pl_familia, long desde = 0);                  ///< a page of a family, after that many of its articles
    void f_cambia_tarifa();                      ///< takes the next price list for what is sold from now on

    // The ticket at hand (comanda.cpp)
    void f_poner_articulo(long pl_art_pk);       ///< adds an article, as many as the keypad says
    void f_cambiar_ultimo_articulo(long pl_art_pk); ///< puts an article in the place of the chosen line's, as many as there are
    void f_relacionado(long pl_art_pk, bool en_su_lugar);        ///< one or the other, as a row of related articles says
    void f_deshacer();                           ///< takes back what was added last
    void f_cantidad(int mas);                    ///< changes the quantity of the chosen line
    void f_cambiar_precio();                     ///< asks for another price on the keypad
    void f_precio(const Decimal &precio);
    void f_cliente();
    bool f_cocina();                             ///< tells the kitchen what it doesn't know yet. False when that couldn't be noted

    // Tickets that wait, and the last sales (tickets.cpp)
    enum class Lista { Abiertos, Ultimos };
    void f_muestra_tickets(Lista cuales);        ///< the open ones, or what was sold last
    void f_cargar_venta(long pl_ticket);         ///< an open ticket, or a stored sale to look at
    bool f_aparcar_ticket();                     ///< whether the ticket can be left: false when something of it couldn't be stored
    void f_mesa();
    void f_reabrir();
    void f_reimprimir();

    // Paying (cobro.cpp)
    enum class Papel { Ninguno, Ticket };
    void f_cobrar(Papel papel);                  ///< asks for what the customer hands over, where it has to
    void f_importe_entregado(const Decimal &entregado);
    void f_guardar_venta(const Decimal &entregado);
    void f_especiales();                         ///< asks for another end: cancelled, not paid, on account

    bool en_curso() const { return !ib_ultimas && lineas.rowCount() > 0; }

    str_venta cabecera;
    DataStore lineas {"dw_ventadetalle"};
    long elegida = 0;                            ///< the chosen line; 0 none
    bool ib_ultimas = false;                     ///< stored sales are looked at
    long il_tarifa_actual = 0;                   ///< price list for what is added now; 0 none

    // Shown over the articles when they are called for: the related ones, and the web
    uo_fila_tactil uo_2 {*this, {.at = {1490, 2184, 2724, 448}, .background = 536870912}};
    uo_webmail     uo_3 {*this, {.at = {1490, 8, 3182, 2624}, .visible = false}};

    // Where the ticket is served, and which ones are shown
    Mando p_8       {*this, {.at = {9, 8, 0, 248}, .picture = "recursos\\botontpvsalir.gif"}};
    Mando p_9       {*this, {.at = {9, 8, 0, 248}, .size = -10, .picture = "recursos\\lugarventa.gif"}};
    Mando p_ultimas {*this, {.at = {9, 8, 0, 248}, .text = "Últimas", .tag = "I:11480#", .picture = "recursos\\calendario.gif"}};
    Mando p_bloc    {*this, {.at = {9, 8, 0, 248}, .text = "Tickets", .tag = "I:10875#", .picture = "recursos\\bloc.gif"}};
    Mando p_tarifa  {*this, {.at = {9, 8, 0, 248}, .text = "Tarifas", .tag = "I:11479#", .picture = "recursos\\tarifa.gif"}};
    Mando p_web     {*this, {.at = {9, 8, 0, 248}, .text = "Web", .picture = "recursos\\internet.gif"}};

    // The ticket, and what there is to pay
    uvo_dw_padre dw_comanda {*this, {.at = {9, 268, 1458, 904}, .layout = "dw_comanda", .vscroll = true},
                             {.il_multiseleccion = Choose::One, .ib_ordenable = false}};
    st_uo_transparent st_total {*this, {.at = {30, 1270, 400, 100}, .size = -14, .bold = true, .color = 16777215, .align = Align::Left}};
    st_uo_transparent sle_1 {*this, {.at = {430, 1204, 1016, 228}, .size = -36, .bold = true, .color = 16777215, .align = Align::Right}};
    StaticText   st_fondo   {*this, {.at = {9, 1180, 1458, 276}}};
    uo_numerico  uo_1       {*this, {.at = {9, 1740, 1458, 1320}}};

    static constexpr int Columnas = 7, Filas = 5, Tickets = 4;
    static constexpr int Azul = rgb(45, 85, 135);                // of the families, and of what else has a light caption
    std::vector<std::unique_ptr<Mando>> familias;
    std::vector<std::unique_ptr<uo_boton_tactil>> articulos;     ///< row by row
    std::vector<std::unique_ptr<Mando>> tickets;                 ///< the last of them leads to the next tickets

    // What can be done with the ticket
    Mando p_cambiar    {*this, {.at = {1490, 2644, 446, 416}, .text = "CAMBIAR PRECIO", .tag = "I:11475#",
                                .picture = "recursos\\botontpvprecio.gif"}};
    Mando p_reabrir    {*this, {.at = {1490, 2644, 446, 416}, .text = "REABRIR TICKET", .tag = "I:11526#",
                                .picture = "recursos\\botontpvreabrir.gif"}};
    Mando p_aparcar    {*this, {.at = {1944, 2644, 446, 416}, .text = "APARCAR TICKET", .tag = "I:11527#",
                                .picture = "recursos\\botontpvaparcar.gif"}};
    Mando p_reimprimir {*this, {.at = {1944, 2644, 446, 416}, .text = "REIMPRIMIR TICKET", .tag = "I:11878#",
                                .once = true, .picture = "recursos\\botontpvimprimir.gif"}};
    Mando p_6          {*this, {.at = {2398, 2644, 446, 416}, .text = "DESHACER", .tag = "I:11477#",
                                .picture = "recursos\\botontpvdeshacer.gif"}};
    Mando p_7          {*this, {.at = {2852, 2644, 446, 416}, .text = "ESPECIALES", .tag = "I:11478#",
                                .picture = "recursos\\botontpvespeciales.gif"}};
    Mando p_3          {*this, {.at = {3306, 2644, 446, 416}, .text = "ASIGNAR CLIENTE", .tag = "I:11618#",
                                .picture = "recursos\\botontpvcliente.gif"}};
    Mando p_2          {*this, {.at = {3760, 2644, 446, 416}, .text = "COBRO CON TICKET", .tag = "I:11473#",
                                .picture = "recursos\\botontpvcobroticket.gif"}};
    Mando p_1          {*this, {.at = {4214, 2644, 446, 416}, .text = "COBRO RÁPIDO", .tag = "I:11474#",
                                .picture = "recursos\\botontpvcobrorapido.gif"}};

private:
    struct Anadido {                             // what was put on the ticket last
        long art_pk = 0;
        Decimal cantidad, precio;
        long en_lugar_de = 0;                    // the article that it has replaced; 0 none
        Decimal su_precio;                       // and what that one cost
    };

    void f_repartir();
    void f_marcar(Mando &mando);
    void f_mostrar();
    enum class Total { Pendiente, Cobrado };
    void f_total(Mensaje rotulo, const Decimal &importe, Total como);
    void f_devolver(const Decimal &cobrado);
    void f_aviso(Mensaje texto, const QString &valor = {});         // on the keypad, until the next key

    void f_familia(int boton);
    void f_marcar_familia();
    void f_tocar_articulo(long pl_art_pk);
    void f_poner_botones(int primero, QList<long> pagina);
    QList<long> f_pagina_por_sitio(long pl_familia, long desde);
    void f_tarifa(long pl_tarifa);

    bool f_anotar(const std::function<void()> &cambio);          // false: it isn't stored, or the ticket was closed elsewhere
    void f_anotar_en(long ticket, const std::function<void()> &cambio);          // and in no other, should that one be closed by then
    void f_en_linea(const std::function<void(long)> &cambio);
    Mensaje f_guardar_comanda();
    Mensaje f_cargar_comanda(long pl_ticket);
    long f_linea(long art_pk, const Decimal &precio, long hasta = LONG_MAX) const;
    bool f_es(long fila, long art_pk, const Decimal &precio) const;
    void f_sumar(long fila, const Decimal &cantidad);
    void f_anadir(long art_pk, const Decimal &cantidad, const Decimal &precio = null);
    void f_quitar(long fila);
    void f_pedir();
    bool f_imprimir_pedido();

    void f_nuevo(long mesa = 0);
    void f_refrescar();
    void f_listar();
    void f_repartir_tickets();
    void f_botones_tickets();
    void f_ticket(int boton);
    static long f_ticket_de(long mesa);
    Decimal f_por_cobrar() const;
    bool f_se_anula();
    void f_anular();
    void f_impagado();
    void f_apuntar(const ShopKey &cliente, const Decimal &entrega);
    long f_cerrar(const str_venta &ticket, const QString &final, Cierre como = Cierre::Vender);

    DataStore ds_familias {"dw_fichafamilia"}, ids_tickets {"dw_resumen_apartadas"};
    long il_familias = 0, il_tickets = 0;        // how many families and tickets stand before those on the buttons
    QList<long> en_botones = QList<long>(Tickets);               // the open ticket of each button
    int il_turno = 0;                            // whose turn it is to give its button to a ticket that has none
    long il_familia_actual = 0;
    long il_siguiente = 0;                       // after how many of its articles the next page begins
    int il_boton_siguiente = -1;                 // the button that leads there; -1 none
    long il_tarifa_inicial = 0;                  // the price list with which each ticket begins
    bool ib_mas_vendidos = false;                // what sells best has the first row, whatever another till sets meanwhile

    Mando *marcado = nullptr;                    // the function touched last, and its first picture
    QString is_sin_marcar;

    Anadido ultimo;
    DataStore pedido {"dw_ticket_cocina"};       // what the kitchen will be told
    QElapsedTimer refrescado;                    // since another screen's change of the ticket came into view
    bool ib_con_ticket = false;                  // a receipt is printed
    bool ib_insuficiente = false;                // the customer has handed over too little
    nvo_log invo_log;
};
