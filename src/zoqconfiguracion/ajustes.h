#pragma once

// What the configuration window offers. Loading, showing, translating and saving follow from these rows.

enum Pagina { General, Tickets, Ventas, Tactil, Impresion, Contaplus, Central };
enum Clase {
    Titulo,                                      // of the rows below it
    Casilla, Numero, Texto, Parrafo, Clave, Color, Carpeta, Fichero, Opcion, Lista, Tono,
    Impresora, Empresa,                          // of this terminal: they lie in its own files
    Cabecera, Subcuentas                         // buttons: the heading below is filled in, the accounting package gets its names
};

/// The rows of a table, one of which is chosen.
struct Filas { const char *layout = nullptr, *clave = nullptr, *nombre = nullptr; long ninguna = 0; };

struct Ajuste {
    Pagina pagina;
    Clase clase;
    long numero = 0;                             // the setting
    long texto = 0;                              // that names it; without one it stands beside the row above, which names both
    struct {
        const char *mascara = "";                // of a number
        long detras = 0;                         // text behind the box
        long con = 0;                            // counts only while that setting is on
        long si = 0;                             // offered only where that setting is on
        long opciones[4] {};                     // texts for 0, 1, 2...
        Filas filas {};
    } mas {};
};

enum { EMPRESA = 1000, IMPRESORA = 2000 };       // what lies in the terminal's files has numbers of its own: of printers, with their code

inline const struct { Pagina pagina; long texto; int cajas; } paginas_ajustes[] {        // and where its boxes begin
    {General, 274, 1830}, {Tickets, 10875, 1180}, {Ventas, 10782, 1840}, {Tactil, 10509, 1420}, {Impresion, 11628, 1000}, {Contaplus, 11627, 1000}, {Central, 11675, 900},
};

inline const Ajuste ajustes[] {
    {General, Casilla, 31, 11990},
    {General, Casilla, 112, 10824},
    {General, Casilla, 10, 10820},
    {General, Casilla, 3, 10821},
    {General, Casilla, 5, 10822},
    {General, Casilla, 84, 10823},
    {General, Casilla, 144, 11893},
    {General, Empresa, EMPRESA, 10828, {.filas = {"dddw_empresa", "emp_pk", "emp_desc"}}},
    {General, Lista, 106, 10829, {.filas = {"dddw_forma_pago", "forpa_pk", "forpa_desc", 11493}}},
    {General, Lista, 107, 10830, {.filas = {"dddw_terminos_pago", "pag_term_pk", "pag_term_desc", 11493}}},
    {General, Numero, 64, 10827, {.mascara = "#####0", .detras = 10155}},
    {General, Numero, 65, 0, {.mascara = "#####0"}},
    {General, Numero, 90, 10831, {.mascara = "0000000", .detras = 11991}},
    {General, Color, 39, 10826},
    {General, Carpeta, 16, 10825},

    {Tickets, Cabecera, 0, 11822},
    {Tickets, Texto, 133, 10027},
    {Tickets, Texto, 134, 10178},
    {Tickets, Texto, 138, 10264},
    {Tickets, Texto, 135, 10193},
    {Tickets, Texto, 136, 10194},
    {Tickets, Texto, 137, 10179},
    {Tickets, Casilla, 139, 11773},
    {Tickets, Casilla, 55, 11289},
    {Tickets, Casilla, 54, 10833},
    {Tickets, Casilla, 81, 10835},
    {Tickets, Casilla, 82, 10836},
    {Tickets, Casilla, 83, 10837},
    {Tickets, Casilla, 11, 10832},
    {Tickets, Parrafo, 61, 10834},

    {Ventas, Casilla, 14, 10843},
    {Ventas, Casilla, 12, 10842},
    {Ventas, Numero, 43, 0, {.mascara = "##0", .con = 12}},
    {Ventas, Casilla, 2, 10845},
    {Ventas, Casilla, 111, 10844},
    {Ventas, Casilla, 20, 11993},
    {Ventas, Casilla, 85, 10850},
    {Ventas, Clave, 86, 0, {.con = 85}},
    {Ventas, Casilla, 4, 10840},
    {Ventas, Numero, 1, 0, {.mascara = "########0", .con = 4}},
    {Ventas, Numero, 8, 10838, {.mascara = "########0", .si = 46}},
    {Ventas, Casilla, 15, 10839, {.si = 46}},
    {Ventas, Casilla, 6, 10847, {.si = 22}},
    {Ventas, Lista, 7, 0, {.con = 6, .si = 22, .filas = {"dddw_banco", "banco_pk", "banco_desc", 11498}}},
    {Ventas, Numero, 36, 10848, {.mascara = "###,##0.00", .si = 102}},
    {Ventas, Casilla, 37, 10849, {.si = 102}},
    {Ventas, Numero, 38, 0, {.mascara = "##0", .con = 37, .si = 102}},
    {Ventas, Opcion, 103, 11889, {.opciones = {11888, 10851, 11890, 11891}}},

    {Tactil, Casilla, 60, 10852},
    {Tactil, Casilla, 72, 10853},
    {Tactil, Casilla, 78, 10854},
    {Tactil, Casilla, 52, 11619},
    {Tactil, Casilla, 53, 10855},
    {Tactil, Casilla, 76, 10856},
    {Tactil, Casilla, 73, 10857},
    {Tactil, Casilla, 77, 10858},
    {Tactil, Tono, 57, 10859},
    {Tactil, Color, 119, 10860},
    {Tactil, Color, 124, 11649},
    {Tactil, Texto, 79, 10861},
    {Tactil, Lista, 87, 10862, {.filas = {"dddw_tipo_tarifa", "titar_pk", "titar_desc", 11499}}},

    {Impresion, Impresora, IMPRESORA + 18, 11635},
    {Impresion, Impresora, IMPRESORA + 20, 11637},
    {Impresion, Impresora, IMPRESORA + 21, 11638},
    {Impresion, Impresora, IMPRESORA + 19, 11636},
    {Impresion, Titulo, 0, 10875},
    {Impresion, Casilla, 40, 10879, {.con = 12}},
    {Impresion, Casilla, 114, 10880},
    {Impresion, Titulo, 0, 10882},
    {Impresion, Casilla, 122, 10881},
    {Impresion, Casilla, 141, 11837},
    {Impresion, Casilla, 142, 11838},
    {Impresion, Titulo, 0, 10509, {.si = 31}},
    {Impresion, Casilla, 89, 11992, {.si = 31}},
    {Impresion, Impresora, IMPRESORA + 90, 11639, {.con = 89, .si = 31}},
    {Impresion, Casilla, 121, 10884, {.si = 31}},
    {Impresion, Impresora, IMPRESORA + 121, 11640, {.con = 121, .si = 31}},

    {Contaplus, Fichero, 94, 10865},
    {Contaplus, Fichero, 95, 10866},
    {Contaplus, Fichero, 96, 10867},
    {Contaplus, Carpeta, 140, 11801},
    {Contaplus, Numero, 104, 10868, {.mascara = "#########0", .detras = 10871}},
    {Contaplus, Numero, 110, 10869, {.mascara = "#########0", .detras = 10872}},
    {Contaplus, Numero, 105, 10870, {.mascara = "#########0", .detras = 10873}},
    {Contaplus, Casilla, 97, 10863},
    {Contaplus, Subcuentas, 0, 11803},

    {Central, Texto, 125, 11677},
    {Central, Texto, 129, 11678},
    {Central, Texto, 126, 11679},
    {Central, Clave, 127, 11680},
    {Central, Numero, 128, 11681, {.mascara = "####0"}},
    {Central, Numero, 132, 11754, {.mascara = "######0", .detras = 11755}},
};
