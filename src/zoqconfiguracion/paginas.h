#pragma once
#include "zoqkernel/ajustes.h"

// The rows of the configuration window, a setting in each: loading, showing, translating and saving follow from them. A shop sells on a
// touch screen or with a keyboard, and sees the page "Táctil" or "Ventas": settings that hold for both stand on each.

enum Pagina { General, Tickets, Ventas, Tactil, Impresion, Contaplus, Central };
enum Clase {
    Titulo,                                      // heading of the rows below it
    Casilla, Numero, Texto, Parrafo, Clave, Color, Carpeta, Fichero, Opcion, Lista, Tono,
    Impresora, Empresa,                          // settings of this terminal: they lie in its own files
    Cabecera, Subcuentas                         // buttons: fill in the heading below, give the accounting package its names
};

/// A table from whose rows one is chosen.
struct Filas { const char *layout = nullptr, *clave = nullptr, *nombre = nullptr; long ninguna = 0; };

struct Ajuste {
    Pagina pagina;
    Clase clase;
    long numero = 0;                             // the setting
    long texto = 0;                              // its name; without one it stands beside the row above, whose name is for both
    struct {
        const char *mascara = "";                // how a number is typed
        long detras = 0;                         // number of the text behind the box
        long con = 0;                            // another setting: this one can only be changed while that is on
        long si = 0;                             // another setting: this one is only shown where that is on
        long opciones[4] {};                     // texts of the choices 0, 1, 2...
        Filas filas {};
        long dialogo = 0;                        // title of the dialog that chooses a file
    } mas {};
};

enum { EMPRESA = 1000, IMPRESORA = 2000 };       // numbers for settings in the terminal's own files; printers add their code

inline const struct { Pagina pagina; long texto; int cajas; } paginas_ajustes[] {        // pages, with the x at which their boxes begin
    {General, 274, 1830}, {Tickets, 10875, 1180}, {Ventas, 10782, 1840}, {Tactil, 10509, 1420},
    {Impresion, 11628, 1000}, {Contaplus, 11627, 1000}, {Central, 11675, 900},
};

inline const Ajuste ajustes[] {
    {General, Casilla, ABRIR_VENTA, 10824},
    {General, Casilla, AVISO_PEDIDOS, 10820},
    {General, Casilla, CIERRE_CON_ENCARGADO, 10821},
    {General, Casilla, VARIOS_CAJEROS, 10822},
    {General, Casilla, CAMBIO_OBLIGATORIO, 10823},
    {General, Casilla, CAJON_EN_GASTO, 11893},
    {General, Empresa, EMPRESA, 10828, {.filas = {"dddw_empresa", "emp_pk", "emp_desc"}}},
    {General, Lista, FORMA_DE_PAGO, 10829, {.filas = {"dddw_forma_pago", "forpa_pk", "forpa_desc", 11493}}},
    {General, Lista, TERMINO_DE_PAGO, 10830, {.filas = {"dddw_terminos_pago", "pag_term_pk", "pag_term_desc", 11493}}},
    {General, Numero, SIN_DESCUENTO_DESDE, 10827, {.mascara = "#####0", .detras = 10155}},
    {General, Numero, SIN_DESCUENTO_HASTA, 0, {.mascara = "#####0"}},
    {General, Numero, PREFIJO_CODIGOS, 10831, {.mascara = "0000000", .detras = 11991}},
    {General, Color, COLOR_DEL_FOCO, 10826},
    {General, Carpeta, CARPETA_PEDIDOS, 10825},

    {Tickets, Cabecera, 0, 11822},
    {Tickets, Texto, TIENDA_NOMBRE, 10027},
    {Tickets, Texto, TIENDA_CALLE, 10178},
    {Tickets, Texto, TIENDA_POBLACION, 10264},
    {Tickets, Texto, TIENDA_TELEFONO, 10193},
    {Tickets, Texto, TIENDA_FAX, 10194},
    {Tickets, Texto, TIENDA_CIF, 10179},
    {Tickets, Casilla, LOGOTIPO, 11773},
    {Tickets, Casilla, CLIENTE_EN_TICKET, 11289},
    {Tickets, Casilla, VENDEDOR_EN_TICKET, 10833},
    {Tickets, Casilla, EFECTIVO_EN_TICKET, 10835},
    {Tickets, Casilla, TARJETA_EN_TICKET, 10836},
    {Tickets, Casilla, CAMBIO_EN_TICKET, 10837},
    {Tickets, Casilla, DESGLOSE_EN_TICKET, 10832},
    {Tickets, Parrafo, DESPEDIDA_TICKET, 10834},

    {Ventas, Casilla, DEVOLUCIONES, 10843},
    {Ventas, Casilla, VALES, 10842},
    {Ventas, Numero, DIAS_DEL_VALE, 0, {.mascara = "##0", .con = VALES}},
    {Ventas, Casilla, REGALO_CON_ENCARGADO, 10845},
    {Ventas, Casilla, OCULTAR_BAJAS, 10844},
    {Ventas, Casilla, REGLAS_DE_MARGEN, 11993},
    {Ventas, Casilla, PRECIOS_LIBRES, 10850},
    {Ventas, Clave, CLAVE_PRECIOS, 0},
    {Ventas, Casilla, VIGILAR_EFECTIVO, 10840},
    {Ventas, Numero, EFECTIVO_MAXIMO, 0, {.mascara = "###,###,##0.00", .con = VIGILAR_EFECTIVO}},
    {Ventas, Numero, DEUDA_MAXIMA, 10838, {.mascara = "###,###,##0.00", .si = VIGILAR_DEUDA}},
    {Ventas, Casilla, DEUDA_SIN_LIMITE, 10839, {.si = VIGILAR_DEUDA}},
    {Ventas, Casilla, CON_BANCO_HABITUAL, 10847, {.si = ELEGIR_BANCO}},
    {Ventas, Lista, BANCO_HABITUAL, 0,
     {.con = CON_BANCO_HABITUAL, .si = ELEGIR_BANCO, .filas = {"dddw_banco", "banco_pk", "banco_desc", 11498}}},
    {Ventas, Numero, TOTAL_PARA_APARTAR, 10848, {.mascara = "###,##0.00", .si = VENTAS_APARTADAS}},
    {Ventas, Casilla, AVISO_APARTADAS, 10849, {.si = VENTAS_APARTADAS}},
    {Ventas, Numero, DIAS_APARTADA, 0, {.mascara = "##0", .con = AVISO_APARTADAS, .si = VENTAS_APARTADAS}},
    {Ventas, Opcion, DOCUMENTO_TRAS_VENTA, 11889, {.opciones = {11888, 10851, 11890, 11891}}},

    {Tactil, Casilla, IMAGEN_EN_BOTON, 10852},
    {Tactil, Casilla, NOMBRE_EN_BOTON, 10853},
    {Tactil, Casilla, PRECIO_EN_BOTON, 10854},
    {Tactil, Casilla, AVISO_TICKETS, 11619},
    {Tactil, Casilla, MAS_VENDIDOS, 10855},
    {Tactil, Casilla, AGRUPAR_LINEAS, 10856},
    {Tactil, Casilla, COBRO_RAPIDO, 10857},
    {Tactil, Casilla, ARTICULOS_POR_SITIO, 10858},
    {Tactil, Tono, TONO_TECLAS, 10859},
    {Tactil, Color, COLOR_DE_FONDO, 10860},
    {Tactil, Color, COLOR_DE_LETRA, 11649},
    {Tactil, Texto, PAGINA_WEB, 10861},
    {Tactil, Lista, TARIFA_TACTIL, 10862, {.si = VARIAS_TARIFAS, .filas = {"dddw_tipo_tarifa", "titar_pk", "titar_desc", 11499}}},
    {Tactil, Numero, DEUDA_MAXIMA, 10838, {.mascara = "###,###,##0.00", .si = VIGILAR_DEUDA}},
    {Tactil, Casilla, DEUDA_SIN_LIMITE, 10839, {.si = VIGILAR_DEUDA}},
    {Tactil, Opcion, DOCUMENTO_TRAS_VENTA, 11889, {.opciones = {11888, 10851, 11890, 11891}}},

    {Impresion, Impresora, IMPRESORA + 18, 11635},
    {Impresion, Impresora, IMPRESORA + 20, 11637},
    {Impresion, Impresora, IMPRESORA + 21, 11638},
    {Impresion, Impresora, IMPRESORA + 19, 11636},
    {Impresion, Titulo, 0, 10875},
    {Impresion, Casilla, VALE_SIN_PREGUNTAR, 10879, {.con = VALES}},
    {Impresion, Casilla, FACTURA_SIN_TICKET, 10880},
    {Impresion, Titulo, 0, 10882},
    {Impresion, Casilla, IMPRIMIR_FACTURAS, 10881},
    {Impresion, Casilla, DESGLOSE_EN_ALBARAN, 11837},
    {Impresion, Casilla, DESGLOSE_EN_FACTURA, 11838},
    {Impresion, Titulo, 0, 10509, {.si = TACTIL}},
    {Impresion, Casilla, IMPRESORA_COCINA, 11992, {.si = TACTIL}},
    {Impresion, Impresora, IMPRESORA + 90, 11639, {.con = IMPRESORA_COCINA, .si = TACTIL}},
    {Impresion, Casilla, REGISTRO_EN_PAPEL, 10884, {.si = TACTIL}},
    {Impresion, Impresora, IMPRESORA + 121, 11640, {.con = REGISTRO_EN_PAPEL, .si = TACTIL}},

    {Contaplus, Fichero, FICHERO_DIARIO, 10865, {.dialogo = 11814}},
    {Contaplus, Fichero, FICHERO_SUBCUENTAS, 10866, {.dialogo = 11816}},
    {Contaplus, Fichero, FICHERO_COMENTARIOS, 10867, {.dialogo = 11817}},
    {Contaplus, Carpeta, CARPETA_CONTABILIDAD, 11801},
    {Contaplus, Numero, SUBCUENTA_CLIENTE, 10868, {.mascara = "#########0", .detras = 10871}},
    {Contaplus, Numero, SUBCUENTA_PROVEEDOR, 10869, {.mascara = "#########0", .detras = 10872}},
    {Contaplus, Numero, SUBCUENTA_BANCO, 10870, {.mascara = "#########0", .detras = 10873}},
    {Contaplus, Casilla, DIARIO_2006, 10863},
    {Contaplus, Subcuentas, 0, 11803},

    {Central, Texto, CENTRAL_SERVIDOR, 11677},
    {Central, Texto, CENTRAL_BASE, 11678},
    {Central, Texto, CENTRAL_USUARIO, 11679},
    {Central, Clave, CENTRAL_CLAVE, 11680},
    {Central, Numero, CENTRAL_PUERTO, 11681, {.mascara = "####0"}},
    {Central, Numero, CENTRAL_PACIENCIA, 11754, {.mascara = "######0", .detras = 11755}},
};
