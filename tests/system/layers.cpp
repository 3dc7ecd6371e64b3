#include "testing/folder.h"
#include <QDir>
#include <QDirIterator>
#include <QFile>
#include <QRegularExpression>
#include <gtest/gtest.h>

/// The headers that a source includes, as "library/name.h".
static QStringList included(const QString &source) {
    static const QRegularExpression include("#include \"(\\w+/[^\"]+)\"");
    QFile file(source);
    EXPECT_TRUE(file.open(QIODevice::ReadOnly)) << source.toStdString();
    QStringList headers;
    for (const auto &found : include.globalMatch(QString::fromUtf8(file.readAll()))) headers << found.captured(1);
    return headers;
}

/// A folder of the platform includes only those before it.
TEST(Platform, LowerLayersKnowNothingOfUpperOnes) {
    const QStringList layers {"values", "system", "sql", "datawindow", "printing", "windows", "testing"};
    for (const QString &layer : layers) {
        const QFileInfoList sources = QDir(projectFolder() + "/platform/" + layer).entryInfoList({"*.h", "*.cpp"});
        EXPECT_FALSE(sources.isEmpty()) << layer.toStdString();
        for (const QFileInfo &source : sources)
            for (const QString &header : included(source.filePath()))
                EXPECT_LE(layers.indexOf(header.section('/', 0, 0)), layers.indexOf(layer)) << source.filePath().toStdString();
    }
}

/// So are the libraries of the shop. What two of them need of each other lies below both. These includes are still against that: none is
/// added, and one that has gone goes from the list.
TEST(Shop, LibrariesStandOnThoseBelow) {
    const QStringList order = QString("zoqkernel zoqprint zoqtactil zoqlogin zoqidioma zoqabout zoqbancos zoqgenerainformes zoqrendimiento"
                                      " zoqusers zoqarticulos zoqfamilia zoqpedidos zoqclientes zoqcaja zoq_dudiravir zoqfacturas"
                                      " zoq_empresa zoqmultialmacen zoqventas zoqimportar zoqproveedores zoqperfiles zoqconfiguracion"
                                      " zoqmenu zoqmain zoqtpv").split(' ');
    const QStringList allowed {
        "zoqarticulos/file/uo_pedidos_articulo.cpp zoqpedidos/nvo_pedidos.h",
        "zoqarticulos/file/w_addprovider.cpp zoqpedidos/nvo_pedidos.h",
        "zoqarticulos/file/w_nuevoarticulo.cpp zoqpedidos/nvo_pedidos.h",
        "zoqarticulos/labels/nvo_etiquetas.cpp zoqventas/nvo_calclinea.h",
        "zoqarticulos/nvo_articulos.cpp zoqpedidos/nvo_pedidos.h",
        "zoqarticulos/transfers/uo_traspaso_almacenes.cpp zoqpedidos/nvo_pedidos.h",
        "zoqarticulos/w_buscaarticulo2.cpp zoqmultialmacen/nvo_multialmacen.h",
        "zoqcaja/w_resumen_caja.cpp zoqventas/nvo_ventas.h",
        "zoqclientes/w_clientes.h zoqventas/billing/uo_deuda2.h",
        "zoqmenu/menu_main.cpp zoqmain/w_main.h",
        "zoqtactil/uo_numerico.cpp zoqcaja/nvo_caja.h",
        "zoqventas/counter/w_ventas.cpp zoqmain/w_main.h",
    };
    const auto layerOf = [&](const QString &file) {
        const QString library = file.section('/', 0, 0);
        return order.indexOf(library == "zoqmultileng" ? "zoqkernel" : library);                 // texts and kernel are one layer
    };
    const QDir shop(projectFolder() + "/src");
    QStringList against;
    for (QDirIterator sources(shop.path(), {"*.h", "*.cpp"}, QDir::Files, QDirIterator::Subdirectories); sources.hasNext();) {
        const QString source = shop.relativeFilePath(sources.next());
        EXPECT_GE(layerOf(source), 0) << source.toStdString() << " is in a library that has no place in the order";
        for (const QString &header : included(shop.filePath(source)))
            if (layerOf(header) > layerOf(source)) against << source + ' ' + header;
    }
    against.sort();
    EXPECT_EQ(against, allowed);
}
