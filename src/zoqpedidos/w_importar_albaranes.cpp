/*
 * Shows the delivery note lines read from a file, lets the user correct or unmark them, and
 * imports them. f_leer_albaranes fills dw_1, f_revisar_albaran looks at a line after an edit, and
 * wf_guardar has it go through all of them again before f_importar gets them.
 */
#include "zoqpedidos/w_importar_albaranes.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/progreso.h"
#include "zoqpedidos/nvo_pedidos.h"

static const Opens<w_importar_albaranes> opens {"w_importar_albaranes"};

w_importar_albaranes::w_importar_albaranes() {
    change({.width = 4280, .height = 2330, .title = "Importación de datos", .tag = "I:11324#", .kind = Kind::Response});
    dw_1.set("cantidad.editmask.mask", quantityMask());
    dw_1.itemchanged = [this](long fila, const QString &columna, const QString &) {
        // Posted, so that the check runs after the new value has gone into the row.
        if (columna != "marcado") post([this, fila] { gnvo_pedidos->f_revisar_albaran(dw_1.row(fila)); });
    };
    pb_1.clicked = [this] { if (wf_guardar()) leave(1); };
    pb_2.clicked = [this] { leave(); };
}

void w_importar_albaranes::open() {
    hourglass();
    if (!gnvo_pedidos->f_leer_albaranes(parameter().text(), dw_1)) {
        showWarning(falta({11351, "El archivo no contiene datos que importar."}));
        return leave();
    }
    w_raiz::open();
}

bool w_importar_albaranes::wf_guardar() {
    if (!dw_1.acceptText()) return false;
    {
        Progreso progreso {14402, dw_1.rowCount()};
        for (Row linea : dw_1) {
            gnvo_pedidos->f_revisar_albaran(linea);
            // Progress moves in steps of 100: 250 lines give two.
            if (linea.number() % 100 == 0) progreso.f_hechos(100);
        }
    }
    if (dw_1.value("errores") > 0) {
        showWarning(falta({12208, "Hay líneas marcadas que no se pueden importar. Corríjalas o quíteles la marca."}));
        // Leads the user to the first marked line with an error, once the loop above has checked
        // them all.
        const long fila = dw_1.find("marcado = 1 and error = 1");
        dw_1.setFocus();
        dw_1.scrollToRow(fila);
        return false;
    }
    const Mensaje aviso = gnvo_pedidos->f_importar(dw_1);
    if (aviso) showError(aviso);
    return !aviso;
}
