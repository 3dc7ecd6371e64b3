/*
 * Turns touches and real keys into a number, and runs the sums. The digits gather as text in
 * ll_pulsado, s1 carries the total and ll_operacion the pending operation, which is applied when
 * the next operator or INTRO arrives. The window can set ll_operacion itself, and then INTRO hands
 * it the number through an event instead of showing it.
 */
#include "zoqtactil/uo_numerico.h"
#include "windows/dialogs.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqmultileng/nvo_multileng.h"

Tecla::Tecla(uo_numerico &teclado, int fila, int columna, const QString &nombre)
    : Picture(teclado, {.at = {columna * 366, 176 + fila * 268, 361, 264}}) {
    const auto ver = [this, nombre](const char *estado) { setFile("recursos\\botontpv" + nombre + estado + ".gif"); };
    getfocus = [ver] { ver("n"); };
    losefocus = [ver] { ver(""); };
    ver("");
}

uo_numerico::uo_numerico(Container &donde, const Face &face) : Panel(donde, {.at = {.width = 1499, .height = 1320}}) {
    change(face);
    // The key for 0 is p_10, so it leads the list to make each index equal its digit.
    Tecla *const digitos[] = {&p_10, &p_1, &p_2, &p_3, &p_4, &p_5, &p_6, &p_7, &p_8, &p_9};
    for (int n = 0; n < 10; ++n) digitos[n]->clicked = [this, n] { f_digito(QString::number(n)); };
    p_14.clicked = [this] { f_coma(); };
    p_11.clicked = [this] { f_calcular(Sumar); };
    p_12.clicked = [this] { f_calcular(Restar); };
    p_15.clicked = [this] { f_intro(); };
    p_13.clicked = [this] {
        f_set_cero();
        ll_operacion = Ninguna;
        f_beep();
    };
    p_16.clicked = [this] {
        gnvo_caja->f_abrir_cajon();
        f_beep();
        ue_abrir_cajon.post();
    };
}

bool uo_numerico::f_tecla(Key tecla) {
    // Digits of the number pad and of the main row have separate codes, so the base is chosen
    // first. Anything else falls outside 0 to 9.
    const int de = int(tecla) >= int(Key::Pad0) && int(tecla) <= int(Key::Pad9) ? int(Key::Pad0) : int(Key::D0);
    const int digito = int(tecla) - de;
    if (digito >= 0 && digito <= 9) f_digito(QString::number(digito));
    else if (tecla == Key::Comma || tecla == Key::Period || tecla == Key::PadDecimal) f_coma();
    else if (tecla == Key::Backspace || tecla == Key::Delete) p_13.clicked();
    else if (tecla == Key::Enter) f_intro();
    else return false;
    return true;
}

static Decimal numero(QString texto) { return Value(texto.replace(',', '.')).orZero(); }

Decimal uo_numerico::f_visible() const { return numero(sle_1.text()); }

// Leaves ll_operacion as it is; whoever wants the pending operation dropped too must reset it, as
// CE does.
void uo_numerico::f_set_cero() {
    ll_pulsado = "";
    sle_1.setText("");
    s1 = 0;
}

long uo_numerico::f_set_modo(long pl_modo) {
    f_set_cero();
    return il_modo = pl_modo;
}

void uo_numerico::f_beep() { if (il_frecuencia_beep > 0) beep(int(il_frecuencia_beep), 80); }

void uo_numerico::f_digito(const QString &digito) {
    ll_pulsado += digito;
    sle_1.setText(ll_pulsado);
    f_beep();
}

void uo_numerico::f_coma() {
    if (ll_pulsado.contains(',')) return;
    ll_pulsado += ',';
    f_beep();
}

Decimal uo_numerico::f_resultado() const {
    const Decimal valor = numero(ll_pulsado);
    if (ll_operacion == Sumar) return s1 + valor;
    return ll_operacion == Restar ? s1 - valor : valor;
}

void uo_numerico::f_calcular(Operacion operacion) {
    if (il_modo != 0) {
        ll_operacion = operacion;
        ue_actualiza();
    } else if (ll_pulsado.isEmpty() || ll_pulsado == ",") {
        f_set_cero();
        ll_operacion = Ninguna;
        sle_1.setText(idioma->getitem({10077, "ERROR"}));
    } else {
        // 12 + 3 - 2 INTRO: plus stores 12 and empties the display, minus applies the pending plus
        // and shows 15, INTRO gives 13. The old operation must be used before the new one replaces
        // it.
        const bool sigue = ll_operacion == Sumar || ll_operacion == Restar;
        s1 = f_resultado();
        ll_operacion = operacion;
        ll_pulsado = "";
        sle_1.setText(sigue ? shown(s1) : QString(""));
    }
    f_beep();
}

void uo_numerico::f_intro() {
    // Worked out before anything is cleared. For a price or an amount handed over, s1 is ignored
    // and the typed number counts alone.
    id_resultado = f_resultado();
    if (ll_operacion == CambioPrecio) ue_cambio_precio.post();
    else if (ll_operacion == ImporteEntregado) ue_importe_entregado.post();
    else {
        f_set_cero();
        sle_1.setText(shown(id_resultado));
    }
    ll_operacion = Ninguna;
    f_beep();
}
