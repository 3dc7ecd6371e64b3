#include "system/files.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

namespace {

/// Sends an order to its supplier, on paper, as a file, or both. Opened with a str_pedido_visto; answers 1 once it is sent.
class w_emitirpedido : public w_raiz {
public:
    w_emitirpedido() {
        change({.width = 1650, .height = 640, .title = "Emitir pedido", .tag = "I:377#", .kind = Kind::Response});
        if (const auto *abierto = parameter().as<str_pedido_visto>()) elegido = *abierto;
        f_carpeta(carpeta);
        cbx_2.clicked = [this] { if (cbx_2.checked() && !f_carpeta(carpeta)) f_elegir(); };
        pb_3.clicked = [this] { f_elegir(); };
        pb_1.clicked = [this] { f_aceptar(); };
        pb_2.clicked = [this] { leave(0); };
    }

    CheckBox      cbx_1 {*this, {.at = {50, 40, 1500, 80}, .text = "Imprimir el pedido.", .tag = "I:11129#", .tab = 10, .checked = true}};
    CheckBox      cbx_2 {*this, {.at = {50, 160, 1200, 80}, .text = "Guardar el pedido en un archivo.", .tag = "I:408#", .tab = 20}};
    PictureButton pb_3  {*this, {.at = {1400, 144, 180, 112}, .text = "...", .tab = 30}};
    Aceptar       pb_1  {*this, {.at = {580, 340, 490, 128}, .tab = 40}};
    Cancelar      pb_2  {*this, {.at = {1090, 340, 490, 128}, .tab = 50}};
private:
    void f_elegir() {
        QString elegida = carpeta;
        f_carpeta(chooseFolder(idioma->getitem({435, "Elija la carpeta donde guardar el pedido"}), elegida) == 1 ? elegida : carpeta);
    }
    bool f_carpeta(const QString &ps_carpeta) {                  // without a folder there is no file
        carpeta = ps_carpeta;
        cbx_2.setChecked(!carpeta.isEmpty() && folderExists(carpeta));
        return cbx_2.checked();
    }
    void f_aceptar() {
        // What has been sent can't be written here again, so its file comes first. The supplier gets none of an order that is refused.
        const QString archivo = QString("%1\\PEDIDO_%2.txt").arg(carpeta).arg(elegido.pedido.pk);
        const bool emitible = gnvo_pedidos->f_emitible(elegido.pedido, elegido.visto);
        if (cbx_2.checked() && emitible && !gnvo_pedidos->f_archivar(elegido.pedido, archivo))
            return showError({11360, "No se ha podido abrir el archivo %1"}, {archivo});
        if (const Mensaje aviso = gnvo_pedidos->f_emitir(elegido.pedido, elegido.visto)) {
            showError(aviso);
            return leave(0);
        }
        if (cbx_1.checked()) if (const Mensaje aviso = gnvo_pedidos->f_imprimir(elegido.pedido)) showWarning(aviso);
        leave(1);
    }
    QString carpeta = kernel->f_get_descriptor(CARPETA_PEDIDOS);
    str_pedido_visto elegido;
};

const Opens<w_emitirpedido> opens {"w_emitirpedido"};

}
