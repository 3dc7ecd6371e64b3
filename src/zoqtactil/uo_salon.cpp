#include "zoqtactil/uo_salon.h"
#include "sql/connection.h"
#include "sql/cursor.h"
#include "values/mask.h"
#include "values/text.h"

static const long mesas = 20, barras = 10;

Sitio::Sitio(Container &salon, long numero)
    : PictureButton(salon, {.at = {.width = 329, .height = 288}, .visible = false, .size = -10, .bold = true, .focusable = false}), mesa(numero) {
    f_importe(null);
}

void Sitio::f_importe(const Decimal &importe) {
    const QString nombre = QString(mesa > 0 ? "MESA %1" : "BARRA %1").arg(std::abs(mesa));
    setText(importe.isNull() ? nombre : nombre + "\n" + ::shown(importe, "###,##0.00") + " €");
    setBackground(!importe.isNull() ? rgb(255, 214, 153) : mesa > 0 ? rgb(214, 232, 250) : rgb(226, 240, 217));
}

uo_salon::uo_salon(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 3465, .height = 2260}, .border = Border::Box}) {
    change(face);
    for (long mesa = -barras; mesa <= mesas; ++mesa) if (mesa != 0) sitios.push_back(std::make_unique<Sitio>(*this, mesa));
}

void uo_salon::f_cargar() {
    for (const auto &sitio : sitios) {
        int x = 0, y = 0;
        const bool puesto = sqlca.select("SELECT x, y FROM salon WHERE salon_pk = ?", sitio->mesa).into(x, y) == SqlDone;
        sitio->setVisible(puesto);
        if (!puesto) continue;
        sitio->move(x, y);
        sitio->f_importe(sqlca.value("SELECT SUM(vente_importe) FROM ventas_temp WHERE vente_mesa = ? AND caja_pk IS NULL", sitio->mesa));
    }
}

void uo_salon::f_proponer(long cuantas_mesas, long cuantas_barras) {
    for (const auto &sitio : sitios) {
        const long numero = std::abs(sitio->mesa), lugar = numero - 1;
        const bool mesa = sitio->mesa > 0;
        sitio->setVisible(numero <= (mesa ? cuantas_mesas : cuantas_barras));
        if (mesa) sitio->move(int(880 + lugar % 5 * 510), int(60 + lugar / 5 * 540));
        else sitio->move(int(40 + lugar / 5 * 375), int(60 + lugar % 5 * 430));
    }
}

long uo_salon::f_guardar() {
    return sqlca.save([&] {
        sqlca.exec("DELETE FROM salon");
        for (const auto &sitio : sitios)
            if (sitio->visible()) sqlca.exec("INSERT INTO salon (salon_pk, x, y) VALUES (?, ?, ?)", sitio->mesa, sitio->x(), sitio->y());
    }) ? 1 : -1;
}
