#include "datawindow/layout.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqprint/papel.h"
#include <map>

namespace {

/// Which rows are shown: all but those that are out of use and empty.
constexpr const char *MOSTRADAS = "(talla_activo_sn = 1 OR talla_stock <> 0)";

/// Builds the layout for the stock of an article in so many sizes: a block for each colour, in it a line for each warehouse and a column
/// for each size. The sizes' names are its arguments.
static QString formato(long tallas) {
    QString argumentos, cantidades, columnas;
    for (long n = 1; n <= tallas; ++n) {
        const QString numero = QString::number(n);
        const QString donde = QString("x=%1 y=4 width=170 height=68 alignment=right").arg(845 + 175 * n);
        argumentos += QString(R"srd(, ("pl_talla%1", string))srd").arg(numero);
        cantidades += QString(", sum(if(ifnull(tipta_desc, '') = :pl_talla%1, talla_stock, 0)) AS stock%1").arg(numero);
        columnas += QString(R"srd(
compute(name=talla%1 band=header.1 %2 font.weight=700 expression="pl_talla%1")
column(name=stock%1 %2 format="###,##0.###")
compute(name=total%1 band=trailer.1 %2 font.weight=700 format="###,##0.###" expression="sum(stock%1 for group 1)"))srd")
            .arg(numero, donde);
    }
    return QString(R"srd(datawindow(processing=0 color=16777215 font.face="Arial" font.height=-9 print.orientation=1)
table(update="" arguments=(("pl_articulo", string)%1)
 retrieve="SELECT art_desc, tallas.color_pk, color_desc, talla_alm, alm_nombre, sum(talla_stock) AS total%2
 FROM tallas JOIN articulos USING (art_pk) JOIN almacenes ON alm_pk = talla_alm LEFT JOIN color USING (color_pk)
  LEFT JOIN tipo_talla USING (tipta_pk)
 WHERE tallas.art_pk = :pl_articulo AND %5 GROUP BY tallas.color_pk, talla_alm ORDER BY tallas.color_pk, talla_alm")
group(level=1 by=("color_pk") header.height=84 trailer.height=100)
header(height=92)
detail(height=76)
column(name=art_desc band=header x=14 y=12 width=3600 height=68 font.weight=700)
compute(name=color band=header.1 x=14 y=12 width=760 height=64 font.weight=700 color="rgb(0, 0, 255)" expression="wordcap(color_desc)")
compute(name=almacen x=14 y=4 width=760 height=68 expression="wordcap(alm_nombre)")
column(name=total x=790 y=4 width=220 height=68 alignment=right font.weight=700 format="###,##0.###")
text(name=t_1_t band=trailer.1 text="Total:" tag="I:10038#" font.weight=700 x=14 y=4 width=760 height=68)
compute(name=total_color band=trailer.1 font.weight=700 x=790 y=4 width=220 height=68 alignment=right format="###,##0.###"
 expression="sum(total for group 1)")
line(name=l_1 band=trailer.1 x1=0 y1=84 x2=%3 y2=84)%4)srd")
        .arg(argumentos, cantidades, QString::number(std::max(3650L, 1025 + 175 * tallas)), columnas, MOSTRADAS);
}

/// Registers that layout and gives its name, under which it is found for paper, too.
static QString enlistado(long tallas) {
    static std::map<long, QByteArray> textos;
    const QString nombre = QString("dw_formato_tallas%1").arg(tallas);
    if (const auto [guardado, nuevo] = textos.try_emplace(tallas, formato(tallas).toUtf8()); nuevo)
        Layout::enlist(qPrintable(nombre), guardado->second.constData(), size_t(guardado->second.size()));
    return nombre;
}

/// The stock of an article in a grid: sizes across, colours and warehouses down.
class w_formato_tallas : public w_raiz {
public:
    w_formato_tallas() {
        change({.width = 3790, .height = 2060, .title = "Stock del artículo por tallas y colores", .tag = "I:11258#",
                .kind = Kind::Response});
        pb_1.clicked = [this] {
            f_imprimir_lista(dw_1, title(), [this](DataStore &hoja) {
                f_papel(hoja, dw_1, {.titulo = title()});
                hoja.child("dw_1").retrieve(valores);            // a retrieve, since copied rows wouldn't bring the names of the sizes
            });
        };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        const long articulo = parameter().number();
        valores = {articulo};
        DataStore tallas;
        tallas.createFromStatement("SELECT ifnull(tipta_desc, '') AS talla, min(tipta_pk) AS orden FROM tallas"
                                   " LEFT JOIN tipo_talla USING (tipta_pk) GROUP BY 1");
        tallas.retrieve({}, Where().add("art_pk = ?", articulo).add(MOSTRADAS).orderBy("orden"));
        for (const Row talla : tallas) valores << talla["talla"];
        dw_1.setLayout(enlistado(tallas.rowCount()));
        w_raiz::open();
        dw_1.retrieve(valores);
    }

    uvo_dw_padre dw_1 {*this, {.at = {14, 16, 3730, 1750}, .tab = 10, .hscroll = true, .vscroll = true}};
    Imprimir     pb_1 {*this, {.at = {2700, 1792, 500, 128}, .tab = 20}};
    Cancelar     pb_2 {*this, {.at = {3220, 1792, 500, 128}, .tab = 30}};
private:
    QList<Value> valores;                        // arguments of the layout: article and sizes
};

const Opens<w_formato_tallas> opens {"w_formato_tallas"};

}
