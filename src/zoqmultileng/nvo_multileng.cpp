/*
 * Looks up the program's numbered texts in one language and writes them over the controls, menus
 * and layouts whose tags name them. f_init() fills the `textos` hash and sets `gl_idioma`;
 * f_get_item() answers from that hash and reads from the table what it lacks. escrito() turns a
 * tag into its text, and the f_formatear() overloads use it, each going down into what its object
 * holds. The tags stay as they are, so calling f_formatear() again after another f_init() puts the
 * same window into the new language.
 */
#include "zoqmultileng/nvo_multileng.h"
#include "sql/cursor.h"
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/dialogs.h"
#include "windows/frame.h"
#include "windows/program.h"
#include "windows/waiting.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"

Service<nvo_multileng> idioma;
// Lets code that knows only `textOfItem` ask this service for a text. The bool serves just to run
// the assignment while static objects are set up.
static const bool layoutsAsk = (textOfItem = [](long item) { return idioma->getitem(item); }, true);

static QString unescaped(QString text) { return text.replace("~n", "\n").replace("~r", "\r").replace("~t", "\t"); }

long nvo_multileng::f_init(long pl_idioma) {
    // Collected apart from `textos`, so that a failed read or a language without texts leaves the
    // old texts and gl_idioma in place.
    QHash<long, QString> leidos;
    Cursor filas(sqlca, "SELECT multil_codigo, multil_desc FROM multileng WHERE idi_pk = ? AND multil_desc IS NOT NULL", {pl_idioma});
    while (filas.next()) leidos[long(filas[0].number)] = unescaped(filas.value(1).text());
    if (filas.failed()) return -1;
    if (leidos.isEmpty()) {
        showNotice({11330, "El idioma elegido no tiene textos."});
        return 0;
    }
    gl_idioma = pl_idioma;
    textos = leidos;
    Program::setLanguage(sqlca.value("SELECT idi_cod FROM idi_idioma WHERE idi_pk = ?", pl_idioma).text());
    // Fetched only now, because getitem() reads the `textos` and gl_idioma set just above.
    buttonTexts = {getitem({10118, "&Aceptar"}), getitem({10119, "&Cancelar"}), getitem({11901, "&Sí"}), getitem({11902, "&No"})};
    waitingText = getitem({14406, "Esperando al servidor..."});
    pageText = f_get_item({14410, "Página %1 de %2"}, {"%1", "%2"});   // each page fills in its numbers
    return textos.size();
}

QString nvo_multileng::f_get_item(Mensaje cual, const QStringList &ps_parametros) {
    const long pl_item = cual.numero;
    if (!textos.contains(pl_item)) {             // before the first f_init(), or a text added since
        const Selected fila = sqlca.select("SELECT multil_desc FROM multileng WHERE multil_codigo = ? AND idi_pk = ?", pl_item, gl_idioma);
        // Neither of these two answers is stored in `textos`, so the next call looks in the table
        // again.
        if (fila.status() != SqlDone) return QString("El item '%1' no existe en tabla de mensajes").arg(pl_item);
        if (fila[0].isNull()) return QString("El item '%1' no está definido").arg(pl_item);
        textos[pl_item] = unescaped(fila[0].text());
    }
    QString texto = textos[pl_item];
    if (ps_parametros.isEmpty()) return texto.replace("%1", " ").replace("%2", " ").replace("%3", " ");

    const QChar inValue(1);                      // keeps apart a "%1" within a value, which stays
    // Goes from the highest number down, or %1 would take the start of %10. With the values "a"
    // and "5%1", the text "%1 %2" becomes "a 5%1".
    for (qsizetype n = ps_parametros.size(); n > 0; --n)
        texto.replace("%" + QString::number(n), QString(ps_parametros[n - 1]).replace('%', QString("%") + inValue));
    return texto.remove(inValue);
}

QString nvo_multileng::escrito(const QString &tag, const QString &antes) {
    // "I:10058#" gives desde 2, hasta 7 and item 10058. Without "I:" desde is 1, and without a
    // closing # hasta is -1; both lead to item 0 and an empty text.
    const qsizetype desde = tag.indexOf("I:") + 2;
    const qsizetype hasta = tag.indexOf('#', desde);
    const long item = desde < 2 || hasta < 0 ? 0 : tag.mid(desde, hasta - desde).toLong();
    const QString texto = item ? f_get_item(item) : QString("");
    // A label "Nombre:" whose new text is "Name" becomes "Name:".
    const bool falta = antes.endsWith(':') && !texto.isEmpty() && !texto.endsWith(':');
    return falta ? texto + ':' : texto;
}

/// Whether a control shows a text of the program. What is typed into or chosen from shows none.
static bool isLabelled(Control &control) {
    return dynamic_cast<MultiLineEdit *>(&control) || (!dynamic_cast<TextBox *>(&control) && !dynamic_cast<ListControl *>(&control));
}

void nvo_multileng::f_formatear(Container &puo_objeto) {
    if (auto ventana = dynamic_cast<Window *>(&puo_objeto))
        if (const QString titulo = escrito(ventana->tag, ""); !titulo.isEmpty()) ventana->setTitle(QString(titulo).remove('&'));
    if (auto marco = dynamic_cast<Frame *>(&puo_objeto); marco && marco->menu()) f_formatear(*marco->menu());
    for (Control *control : puo_objeto.controls) {
        if (auto lista = dynamic_cast<DataStore *>(control)) f_formatear(*lista);
        else if (const QString texto = escrito(control->tag, control->text()); !texto.isEmpty() && isLabelled(*control))
            control->setText(texto);
        // Not an else of the tests above: a panel can have a text of its own and controls inside
        // it as well.
        if (auto panel = dynamic_cast<Container *>(control)) f_formatear(*panel);
    }
}

void nvo_multileng::f_formatear(MenuItem &pmm_menu) {
    for (MenuItem *orden : pmm_menu.items) {
        if (const QString texto = escrito(orden->tag, ""); !texto.isEmpty()) orden->setText(texto);
        f_formatear(*orden);
    }
}

void nvo_multileng::f_formatear(DataStore &pds_data) {
    for (const LayoutColumn &columna : pds_data.layout().columns) {
        // The tags stand in the order of the column's values: "I:1#I:2#" is split into "I:1" and
        // "I:2", and each gets its # back for escrito(). Values beyond the last tag keep the text
        // they had.
        QStringList tags = columna.tag.split('#', Qt::SkipEmptyParts);
        if (tags.isEmpty()) continue;
        QString codigos;
        for (const auto &[antes, valor] : columna.values) {
            const QString texto = tags.isEmpty() ? QString("") : escrito(tags.takeFirst() + '#', "");
            codigos += (texto.isEmpty() ? antes : texto) + '\t' + valor + '/';
        }
        pds_data.set(columna.name + ".values", codigos);
    }
    for (const LayoutObject &objeto : pds_data.layout().objects) {
        if (objeto.kind == LayoutObject::Report) f_formatear(pds_data.child(objeto.name));
        if (!objeto.name.endsWith("_t")) continue;
        const QString texto = escrito(pds_data.get(objeto.name + ".tag").text(), pds_data.get(objeto.name + ".text").text());
        if (!texto.isEmpty()) pds_data.set(objeto.name + ".text", texto);
    }
}
