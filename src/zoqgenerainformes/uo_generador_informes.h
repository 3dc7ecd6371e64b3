#pragma once
#include "values/text.h"
#include "zoqgenerainformes/consulta.h"
#include "zoqgenerainformes/guardados.h"
#include "zoqgenerainformes/nvo_informe.h"
#include "zoqgenerainformes/uo_arg.h"
#include "zoqkernel/lists/uvo_dw_padre.h"

/// The report generator: a query, written with the mouse or by hand, becomes a report on pages, which is printed or goes into a
/// spreadsheet. Queries are kept by their names, and so are reports that somebody has designed in a file.
class uo_generador_informes : public Panel {
public:
    uo_generador_informes(Container &donde, const Face &face = {});
    void ue_open();                              ///< called once its window is open: shows what `il_modo` offers

    void f_elegir_tabla(long fila);
    void f_elegir_campo(const QString &campo);   ///< puts a field into the query, with its table
    void f_ejecutar();
    void f_elegir_consulta();
    void f_elegir_informe();                     ///< shows a report; one with arguments waits for them
    void f_importar();
    long f_imprimir();                           ///< 1, 0 without rows, or -1
    long f_exportar();                           ///< 1, 0 without rows, or -1

    long il_modo = 0;                            // 1: everything; 0: only saved queries and reports
    QString is_informe;                          // name of the query chosen last
    const Guardados consultas {"informes.ini", "General", "SQL"}, informes {"informes.ini", "DW", "PATH"};
private:
    std::unique_ptr<nvo_informe> informe;        // the report that dw_1 shows
public:
    PictureButton pb_1  {*this, {.at = {1463, 16, 494, 196}, .tab = 10, .picture = "recursos\\guardar.gif", .textBeside = true}};
    PictureButton pb_2  {*this, {.at = {1970, 16, 494, 196}, .tab = 20, .picture = "recursos\\sql.gif", .textBeside = true}};
    PictureButton pb_15 {*this, {.at = {2482, 16, 494, 196}, .tab = 30, .picture = "recursos\\listado.gif", .textBeside = true}};
    PictureButton pb_16 {*this, {.at = {2985, 16, 494, 196}, .tab = 40, .picture = "recursos\\informes.gif", .textBeside = true}};
    PictureButton pb_3  {*this, {.at = {3488, 16, 183, 196}, .tab = 60, .once = true, .picture = "recursos\\imprimir2.gif"}};
    PictureButton pb_4  {*this, {.at = {3680, 16, 494, 196}, .tab = 70, .picture = "recursos\\excel.gif", .textBeside = true}};
    PictureButton pb_10 {*this, {.at = {4233, 16, 279, 196}, .tab = 80, .isCancel = true, .picture = "recursos\\salir.gif"}};

    StaticText    st_3  {*this, {.at = {9, 0, 1430, 68}, .text = "Consultas guardadas:", .tag = "I:10926#", .bold = true}};
    ListBox       lb_1  {*this, {.at = {0, 72, 1440, 424}, .size = -9, .background = rgb(192, 220, 192)}};
    StaticText    st_2  {*this, {.at = {9, 512, 1430, 68}, .text = "Informes guardados:", .tag = "I:10928#", .bold = true}};
    ListBox       lb_2  {*this, {.at = {0, 584, 1440, 424}, .size = -9, .background = rgb(192, 220, 192)}};
    uo_arg        uo_argumentos {*this, {.at = {0, 1104}, .visible = false, .tab = 50}};         // takes the place of dw_4 and dw_3
    uvo_dw_padre  dw_4  {*this, {.at = {0, 1036, 700, 1660}, .layout = "dw_tablas", .vscroll = true},
                         {.il_multiseleccion = Choose::One, .ib_ordenable = false}};
    StaticText    st_1  {*this, {.at = {719, 1036, 720, 68}, .text = "Campos:", .tag = "I:10927#", .bold = true}};
    uvo_dw_padre  dw_3  {*this, {.at = {710, 1108, 730, 1588}, .layout = "dw_campos", .vscroll = true},
                         {.il_multiseleccion = Choose::One, .ib_ordenable = false}};

    MultiLineEdit mle_1 {*this, {.at = {1463, 236, 2853, 348}, .bold = true, .wrap = true, .tab = 90}};
    PictureButton pb_9  {*this, {.at = {4334, 316, 183, 176}, .tab = 100, .picture = "recursos\\borrar.gif"}};
    SingleLineEdit sle_1 {*this, {.at = {1463, 608, 1042, 92}, .visible = false, .background = rgb(255, 251, 240), .tab = 170}};
    PictureButton pb_7  {*this, {.at = {2519, 604, 140, 100}, .visible = false, .tab = 180, .isDefault = true, .picture = "Custom038!"}};
    PictureButton pb_8  {*this, {.at = {2673, 604, 140, 100}, .visible = false, .tab = 190, .picture = "NotFound!"}};

    CommandButton pb_13 {*this, {.at = {3560, 588, 300, 92}, .text = "Página +", .tag = "I:10930#", .tab = 110}};
    CommandButton pb_14 {*this, {.at = {3560, 684, 300, 92}, .text = "Página -", .tag = "I:10932#", .tab = 120}};
    CommandButton pb_11 {*this, {.at = {3870, 588, 376, 92}, .text = "Apaisado", .tag = "I:10931#", .tab = 130}};
    CommandButton pb_12 {*this, {.at = {3870, 684, 376, 92}, .text = "Normal", .tag = "I:10933#", .tab = 140}};
    CommandButton pb_5  {*this, {.at = {4256, 588, 265, 92}, .text = "Zoom +", .tag = "I:10935#", .tab = 150}};
    CommandButton pb_6  {*this, {.at = {4256, 684, 265, 92}, .text = "Zoom -", .tag = "I:10934#", .tab = 160}};
    StaticText    st_4  {*this, {.at = {1463, 704, 2080, 76}, .text = "Informe generado:", .tag = "I:10929#", .bold = true}};
    DataWindow    dw_1  {*this, {.at = {1463, 784, 3058, 1912}, .hscroll = true, .vscroll = true}};
private:
    void f_solo_informes();
    void f_mostrar(std::unique_ptr<nvo_informe> nuevo);
    void f_argumentos(bool si);                  // shows the arguments, or the tables and fields that they cover
    void f_nombrar(bool si);                     // shows the row in which a query gets its name
    void f_guardar();
    void f_zoom(const Decimal &factor);
    void f_orientar(int orientacion);
    std::unique_ptr<nvo_informe> f_disenado(const QString &fichero);
    QStringList f_informes() const;              // names of the reports whose files are there
    QStringList f_consultas() const;             // names of the queries, as the user sees them
    QString f_guardada(const QString &titulo) const;             // name of a query in the file

    QString tabla;                               // table whose fields dw_3 shows
    Tablas tablas;
};
