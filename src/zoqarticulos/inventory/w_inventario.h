#pragma once
#include "zoqarticulos/inventory/nvo_inventario.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include <map>

/// Takes stock: what was counted is typed beside what there should be. A scan leads to its article wherever the focus is, so a whole shelf
/// needs only the scanner and the digits. Counts are kept, whatever the list shows meanwhile, until they are saved together.
class w_inventario : public w_raiz, public ConLector {
public:
    w_inventario();
    void open() override;
    long key(Key tecla, Modifiers) override;
    void f_leido(const QString &codigo) override;
    bool f_se_queda(const QString &) override { return false; }  ///< what is scanned into the box "Artículo" is counted, too
    bool wf_cambios_pendientes() override;
    bool wf_guardar() override;
    long wf_imprimir() override;
    void f_filtrar();                            ///< lists the articles that fit the boxes
    virtual bool f_limpiar();                    ///< empties boxes and list; false when the user stays with his counts

    StaticText    st_1         {*this, {.at = {50, 88, 280, 64}, .text = "Familia:", .tag = "I:10497#"}};
    uvo_dropdown  uo_1         {*this, {.at = {335, 76, 740, 900}, .tab = 20},
                                {"dw_listafamilias", "famart_pk", "famart_desc", idioma->getitem({11510, "Todas las familias"})}};
    StaticText    st_12        {*this, {.at = {1130, 88, 360, 64}, .text = "Temporada:", .tag = "I:10505#"}};
    uvo_dropdown  uo_12        {*this, {.at = {1495, 76, 730, 900}, .tab = 40},
                                {"ds_temporada", "tempo_pk", "tempo_desc", idioma->getitem({11506, "Todas las temporadas"})}};
    uo_buscaarticulo uo_articulo {*this, {.at = {50, 204, 2000}, .tab = 10}};
    Buscar        pb_aceptar   {*this, {.at = {2350, 196, 470, 116}, .tab = 50}};
    Limpiar       pb_2         {*this, {.at = {2835, 196, 470, 116}, .tab = 60}};
    GroupBox      gb_filtrar   {*this, {.at = {23, 0, 3310, 336}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true}};
    Guardar       pb_1         {*this, {.at = {3350, 20, 645, 100}, .text = "Actualizar &stock", .tag = "I:319#", .tab = 80}};
    Imprimir      pb_imprimir  {*this, {.at = {4010, 20, 645, 100}, .tab = 90}};
    Cancelar      pb_cerrar    {*this, {.at = {4010, 128, 645, 100}, .text = "Cerrar", .tag = "I:10496#", .tab = 100}};
    st_aviso      st_aviso2    {*this, {.at = {50, 344, 3283, 64}}};
    uvo_dw_padre  dw_inventario {*this, {.at = {23, 416, 4632, 2336}, .tab = 70, .layout = "dw_inventario", .hscroll = true,
                                         .vscroll = true}, {.ib_enter_as_tab = true}};
protected:
    virtual void f_leer(const Where &condiciones);
    using Clave = std::array<long, 3>;           // article, and both parts of its size row
    static Clave f_clave(const Row &linea);
    std::map<Clave, str_recuento> contados;      // counts that are not yet saved
private:
    void f_listar(const Where &condiciones);
    long f_contar(long fila, const Decimal &pd_cantidad);
    bool f_ir_a(const str_paso_ventana &articulo);               // leads to its count; false where there is none
};

void f_imprimir_recuento(const DataStore &lista);                ///< prints the rows as they stand on the screen
