/*
 * Builds ten rows of a label and a box, and empties or reads them together. The index in st and
 * sle is the only link between a label and its box.
 */
#include "zoqgenerainformes/uo_valores.h"

uo_valores::uo_valores(Container &donde, const Face &face)
    : uo_contenedor(donde, {.at = {.width = 1440, .height = 1596}, .background = 16777215}) {
    change(face);
    for (int i = 0; i < 10; ++i) {
        // For i = 2 the box stands at 418, its label reads "Argumento 3" with the tag I:11276#,
        // and its tab order is 30.
        const int y = 188 + 115 * i;
        const QByteArray texto = QString("Argumento %1").arg(i + 1).toUtf8();
        const QByteArray traduccion = QString("I:%1#").arg(11274 + i).toUtf8();
        st.emplace_back(*this, Face {.at = {37, y + 4, 570, 80}, .text = texto.data(), .tag = traduccion.data()});
        sle.emplace_back(*this, Face {.at = {617, y, 777, 88}, .tab = 10 * (i + 1)});
    }
    pb_2.clicked = [this] {
        f_limpia_arg();
        sle[0].setFocus();
    };
}

void uo_valores::f_limpia_arg() {
    for (SingleLineEdit &valor : sle) valor.setText("");
}

QStringList uo_valores::f_textos() const {
    QStringList textos;
    for (const SingleLineEdit &valor : sle) textos += valor.text();
    return textos;
}
