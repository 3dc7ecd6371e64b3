/*
 * Builds a full keyboard and a small digit pad out of buttons, and fits the keyboard into a
 * dialog. Their buttons can't take the focus, so the box being filled in keeps it and receives
 * what window()->type sends. Each touch on the full keyboard goes through ue_tecla, whose first
 * handler does the typing and can be replaced by a window. Modifiers are bits in il_keyflags that
 * stay on between touches.
 */
#include "zoqtactil/uo_teclado.h"
#include "values/text.h"
#include "windows/window.h"
#include "zoqkernel/nvo_descriptor.h"

// Gives the nearest key code for a character. Codes are coarser than characters, ñ counting as N
// and unknown signs as Space, so the character itself is always passed beside the code.
static Key keyOf(QChar c) {
    if (c.unicode() < 128 && c.isLetterOrNumber()) return Key(c.toUpper().unicode());
    switch (c.unicode()) {
        case u'ñ': return Key::N;
        case u',': case u'<': return Key::Comma;
        case u'.': return Key::Period;
        case u'-': return Key::PadMinus;
        case u'?': return Key::Slash;
        default: return Key::Space;
    }
}

uo_teclado::uo_teclado(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 3104, .height = 832}}) {
    change(face);
    setBackground(536870912);

    // Steps are 228.6 wide. Multiplying before dividing keeps the fraction from being lost at each
    // key: the fourth stands 685 from the first, not 684.
    const struct { int x, y; const char *letras; } filas[] = {
        {247, 28, "1234567890?"}, {389, 188, "QWERTYUIOP"}, {480, 348, "ASDFGHJKLÑ"}, {393, 508, "<ZXCVBNM,.-"}};
    for (const auto &[x, y, letras] : filas) {
        int tecla = 0;
        for (QChar c : QString(letras))
            poner({x + 2286 * tecla++ / 10, y, 219, 144}, c, 22).clicked = [this, c] {
                // Bit 1 is tested at the touch, so the same button gives "q" or "Q" depending on
                // the state at that moment.
                ue_tecla(keyOf(c.toLower()), Modifiers(il_keyflags), il_keyflags & 1 ? c : c.toLower());
            };
    }
    poner({18, 28, 219, 144}, "º ª", 14).clicked = [this] { ue_tecla(Key::Space, Modifiers(il_keyflags), il_keyflags & 1 ? "ª" : "º"); };

    const struct { Place at; const char *texto; int puntos; Key key; const char *valor; int flag; const char *tag = ""; } especiales[] = {
        {{2761, 28, 315, 144}, "←", 22, Key::Backspace, "", 0},
        {{18, 188, 357, 144}, "Tab", 12, Key::Tab, "", 0},
        {{2766, 188, 311, 308}, "Enter", 16, Key::Enter, "", 0},
        {{18, 348, 453, 144}, "Bloq. Mayús", 12, Key::Shift, "", 1, "I:12460#"},
        {{18, 508, 366, 144}, "Mayús", 12, Key::Shift, "", 1, "I:12461#"},
        {{2907, 508, 169, 144}, "^", 22, Key::Shift, "", 1},
        {{18, 668, 270, 148}, "Ctrl", 12, Key::Ctrl, "", 2},
        {{297, 668, 219, 148}, "Alt", 12, Key::Alt, "", 0},
        {{526, 668, 1769, 148}, "", 12, Key::Space, " ", 0},
        {{2304, 668, 219, 148}, "Alt", 12, Key::Alt, "", 0},
        {{2533, 668, 261, 148}, "Ctrl", 12, Key::Ctrl, "", 2}};
    for (const auto &especial : especiales) {
        CommandButton &tecla = poner(especial.at, especial.texto, especial.puntos);
        tecla.change({.tag = especial.tag});
        if (especial.flag) modificadores.emplace_back(&tecla, especial.flag);
        tecla.clicked = [this, key = especial.key, valor = especial.valor, flag = especial.flag] {
            // Comes first so that the event already tells the new state. Flag 0 changes nothing,
            // which is why Alt doesn't stay on.
            modificar(flag);
            ue_tecla(key, Modifiers(il_keyflags), valor);
        };
    }

    ue_tecla = [this](Key key, Modifiers, const QString &valor) {
        // Shift, Ctrl and Alt carry no character and are dropped here. Enter, Tab and Backspace
        // carry none either, but must get through.
        if (!valor.isEmpty() || key == Key::Enter || key == Key::Tab || key == Key::Backspace) window()->type(key, valor);
    };
}

CommandButton &uo_teclado::poner(const Place &at, const QString &texto, int puntos) {
    teclas.push_back(std::make_unique<CommandButton>(*this, Face {.at = at, .size = -puntos, .bold = true, .focusable = false}));
    teclas.back()->setText(texto);
    return *teclas.back();
}

void uo_teclado::modificar(int flag) {
    il_keyflags ^= flag;
    // Keys that share a bit are painted together, so touching one of the three for capitals lights
    // them all.
    for (auto [tecla, bit] : modificadores) tecla->setBackground(il_keyflags & bit ? rgb(170, 205, 245) : 67108864);
}

CommandButton &uo_teclado::f_tecla(const QString &ps_texto) const {
    // The first match wins: "Ctrl" and "Alt" occur twice and give the left one. Letters have
    // capital captions, so "q" is not found and throws.
    for (const auto &tecla : teclas) if (tecla->text() == ps_texto) return *tecla;
    throw Fault("the keyboard has no key " + ps_texto.toStdString());
}

std::unique_ptr<uo_teclado> f_teclado(Window &dialogo) {
    if (!on(TACTIL)) return nullptr;
    // Copied before the keyboard is made, so that only the dialog's own controls are shifted and
    // measured.
    const std::vector<Control *> propios = dialogo.controls;
    auto teclado = std::make_unique<uo_teclado>(dialogo);
    // A dialog 2400 wide grows to 3184, its controls move 392 to the right and the keyboard starts
    // at 40.
    const int ancho = std::max(dialogo.width(), teclado->width() + 80);
    int abajo = 0;
    for (Control *control : propios) {
        control->move(control->x() + (ancho - dialogo.width()) / 2, control->y());
        abajo = std::max(abajo, control->y() + control->height());
    }
    teclado->move((ancho - teclado->width()) / 2, abajo + 30);
    dialogo.change({.width = ancho, .height = dialogo.height() + teclado->height() + 40});
    return teclado;
}

uo_cifras::uo_cifras(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 1120, .height = 1120}}) {
    // The face must be applied first, since the keys are sized from width() and height().
    change(face);
    const QString cifras = "123456789,0←";
    for (int n = 0; n < cifras.size(); ++n) {
        const QString cifra = cifras[n];
        const Key key = cifra == "←" ? Key::Backspace : keyOf(cifra[0]);
        // Three columns by four rows: "0" has n = 10, so it lands in column 1 of row 3, between
        // the comma and the backspace.
        teclas.push_back(std::make_unique<CommandButton>(*this, Face {.at = {n % 3 * width() / 3, n / 3 * height() / 4, width() / 3 - 16,
                                                                             height() / 4 - 16},
                                                                      .size = -22, .bold = true, .focusable = false}));
        teclas.back()->setText(cifra);
        teclas.back()->clicked = [this, key, valor = key == Key::Backspace ? QString("") : cifra] { window()->type(key, valor); };
    }
}
