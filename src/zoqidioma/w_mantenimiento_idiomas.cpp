/*
 * Edits the list of languages and gives texts to those that have none. Saving first drops the
 * empty rows, then hands saveList the check for an active language and the statement that copies
 * texts. The picture button of a row only puts a path into the list, which is stored with the
 * rest.
 */
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultileng/nvo_multileng.h"

/// The languages of the program. A new one begins with the texts of the one in use, to be translated in w_multileng.
class w_mantenimiento_idiomas : public w_mantenimiento_simple {
public:
    w_mantenimiento_idiomas();
    int wf_controla_blancos() override;
    bool wf_validar_datos() override;
    bool wf_guardar() override;
    void wf_imagen(long pl_row);
};

static const Opens<w_mantenimiento_idiomas> opens {"w_mantenimiento_idiomas"};

w_mantenimiento_idiomas::w_mantenimiento_idiomas() {
    change({.title = "Mantenimiento de idiomas", .tag = "I:10265#"});
    dw_1.change({.layout = "dw_lista_idiomas"});
    dw_1.setRowMarker("recursos\\icono_derecha.jpg");
    dw_1.buttonclicked = [this](long fila, const QString &, const QString &boton) { if (boton == "b_image") wf_imagen(fila); };
    f_preguntar_al_salir();
}

/// A language without a code is a row that the user has just begun.
int w_mantenimiento_idiomas::wf_controla_blancos() { return !dw_1.acceptText() || dw_1.find("isnull(idi_cod)") > 0; }

bool w_mantenimiento_idiomas::wf_validar_datos() {
    // One row with idi_activo = 1 is enough, whichever language it is.
    const bool hayActivo = dw_1.find("idi_activo = 1") > 0;
    if (!hayActivo) showError({10427, "Debe haber al menos un idioma activo."});
    return hayActivo;
}

bool w_mantenimiento_idiomas::wf_guardar() {
    const auto textos = [] {
        // Copies the texts of the language in use to each language without a single row in
        // multileng. With 1 in use and texts for 1 and 2, a new 3 gets all those of 1, while 2
        // keeps its own. Running it again adds nothing for 3, because it has rows by then.
        sqlca.exec("INSERT INTO multileng (idi_pk, multil_codigo, multil_desc) SELECT nuevo.idi_pk, texto.multil_codigo, texto.multil_desc "
                   "FROM idi_idioma nuevo JOIN multileng texto ON texto.idi_pk = ? WHERE nuevo.idi_pk NOT IN (SELECT idi_pk"
                   " FROM multileng)", gl_idioma);
    };
    // If the empty rows can't be removed, saveList is not called and nothing is copied.
    return f_quitar_vacias() && saveList(dw_1, [this] { return wf_validar_datos(); }, textos);
}

void w_mantenimiento_idiomas::wf_imagen(long pl_row) {
    QString ruta, nombre;
    // The filter alternates a translated description with its patterns, and semicolons part the
    // patterns of one entry.
    const QString tipos = QString("%1,*.bmp;*.jpg;*.gif;*.png,%2,*.*")
        .arg(idioma->getitem({11193, "Imagen"}), idioma->getitem({10246, "Todos los archivos"}));
    // Any result but 1 leaves the picture of the row as it was.
    if (chooseFileToOpen(idioma->getitem({10245, "Elija la imagen del idioma"}), ruta, nombre, {}, tipos) != 1) return;
    if (!dw_1.setItem(pl_row, "idi_imagen", ruta))
        showWarning({11903, "La ruta de la imagen es demasiado larga. Elija una carpeta con una ruta más corta."});
}
