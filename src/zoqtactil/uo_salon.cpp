/*
 * Draws the places of the room and keeps their positions in the table salon. Positions are stored
 * in units of the plan, and Sitio converts them to the larger screen size when it is placed and
 * back when it is saved. A place without a row in salon is hidden, and hidden places are not
 * saved, so visibility decides which places exist.
 */
#include "zoqtactil/uo_salon.h"
#include "sql/connection.h"
#include "sql/cursor.h"
#include "system/files.h"
#include "values/mask.h"
#include "values/text.h"
#include "zoqmultileng/nvo_multileng.h"

static const long mesas = 20, barras = 10;
static const int ancho = 3465, alto = 2080;      // size of the plan. The screen shows it a quarter larger, for fingers
static int visto(int medida) { return medida * 5 / 4; }
static int medido(int visto) { return (visto * 4 + 2) / 5; }

QString f_lugar(long mesa) {
    // Bar places are negative, so the sign is dropped: -3 gives "BARRA 3". For 0 the number is
    // empty and the space left behind is trimmed.
    return idioma->getitem(mesa > 0 ? numeroDe(11532, "MESA %1") : numeroDe(11472, "BARRA %1"),
                           mesa ? QString::number(std::abs(mesa)) : QString("")).trimmed();
}

Sitio::Sitio(Container &salon, long numero)
    : PictureButton(salon, {.at = {.width = visto(329), .height = visto(288)}, .visible = false, .size = -13, .bold = true,
                            .focusable = false}),
      mesa(numero), debe(salon, {.at = {.width = visto(329), .height = 80}, .visible = false, .front = true, .size = -13, .bold = true,
                                 .color = 255, .background = 16777215, .align = Align::Centre}) {
    if (const QString propia = mesa > 0 ? "recursos\\mesa.gif" : "recursos\\barra.gif"; fileExists(propia)) setFile(propia);
    f_importe(null);
}

void Sitio::f_poner(int x, int y) {
    // The limits take off the size of the place: x goes up to 4331 - 411 = 3920.
    move(std::clamp(visto(x), 0, visto(ancho) - width()), std::clamp(visto(y), 0, visto(alto) - height()));
}
int Sitio::f_x() const { return medido(x()); }
int Sitio::f_y() const { return medido(y()); }

void Sitio::f_importe(const Decimal &importe) {
    const QString lugar = f_lugar(mesa);
    const QString euros = importe.isNull() ? QString("") : ::shown(importe, "###,##0.00") + " €";
    const bool con_foto = !file().isEmpty();
    setText(con_foto || euros.isEmpty() ? lugar : lugar + "\n" + euros);
    debe.setText(euros);
    debe.setVisible(con_foto && !euros.isEmpty());
    // The amount is a control of the room, not of the button, so it doesn't move along with it.
    // Call f_poner before f_importe.
    debe.move(x(), y() + 16);
    int color = mesa > 0 ? rgb(214, 232, 250) : rgb(226, 240, 217);
    if (!importe.isNull()) color = rgb(255, 214, 153);
    setBackground(color);
}

uo_salon::uo_salon(Container &donde, const Face &face)
    : uo_contenedor(donde, {.at = {.width = visto(ancho), .height = visto(alto)}, .border = Border::Box}) {
    change(face);
    // 0 is skipped because it stands for no place at all.
    for (long mesa = -barras; mesa <= mesas; ++mesa) if (mesa != 0) sitios.push_back(std::make_unique<Sitio>(*this, mesa));
}

void uo_salon::f_cargar() {
    for (const auto &sitio : sitios) {
        int x = 0, y = 0;
        const bool puesto = sqlca.select("SELECT x, y FROM salon WHERE salon_pk = ?", sitio->mesa).into(x, y) == SqlDone;
        sitio->setVisible(puesto);
        if (!puesto) continue;
        sitio->f_poner(x, y);
        // SUM over no rows is NULL, which marks the place as free. Open tickets that add up to 0
        // still mark it as taken.
        sitio->f_importe(sqlca.value("SELECT SUM(vente_importe) FROM ventas_temp WHERE vente_mesa = ? AND caja_pk IS NULL", sitio->mesa));
    }
}

void uo_salon::f_proponer(long cuantas_mesas, long cuantas_barras) {
    for (const auto &sitio : sitios) {
        const long numero = std::abs(sitio->mesa);
        const long lugar = numero - 1;
        const bool mesa = sitio->mesa > 0;
        sitio->setVisible(numero <= (mesa ? cuantas_mesas : cuantas_barras));
        // Tables fill rows of five: table 7 has lugar 6 and goes to 1390, 560. Bar places fill
        // columns of five to the left of them: place 7 goes to 415, 460.
        if (mesa) sitio->f_poner(int(880 + lugar % 5 * 510), int(60 + lugar / 5 * 500));
        else sitio->f_poner(int(40 + lugar / 5 * 375), int(60 + lugar % 5 * 400));
    }
}

bool uo_salon::f_guardar() {
    return bool(sqlca.save([&] {
        // The old rows go first, so places that are no longer shown disappear from the table.
        sqlca.exec("DELETE FROM salon");
        for (const auto &sitio : sitios)
            if (sitio->visible())
                sqlca.exec("INSERT INTO salon (salon_pk, x, y) VALUES (?, ?, ?)", sitio->mesa, sitio->f_x(), sitio->f_y());
    }));
}
