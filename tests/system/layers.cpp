#include "testing/folder.h"
#include <QDir>
#include <QDirIterator>
#include <QFile>
#include <QHash>
#include <QRegularExpression>
#include <gtest/gtest.h>

/// What the expression captures in a source, comments apart.
static QStringList captured(const QString &source, const QRegularExpression &expression) {
    static const QRegularExpression comment("//.*");
    QFile file(source);
    EXPECT_TRUE(file.open(QIODevice::ReadOnly)) << source.toStdString();
    QStringList all;
    for (const auto &found : expression.globalMatch(QString::fromUtf8(file.readAll()).remove(comment))) all << found.captured(1);
    all.removeDuplicates();
    return all;
}

/// The headers that a source includes, as "library/name.h".
static QStringList included(const QString &source) {
    static const QRegularExpression include("#include \"(\\w+/[^\"]+)\"");
    return captured(source, include);
}

/// The layouts that a source or another layout names, as "library/name.srd". `layouts` holds them by their names.
static QStringList shown(const QString &source, const QHash<QString, QString> &layouts) {
    static const QRegularExpression name("(?:dddw\\.name=|dataobject=|\")(\\w+)");
    QStringList files;
    for (const QString &found : captured(source, name)) if (layouts.contains(found)) files << layouts[found];
    return files;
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

/// So are the libraries of the shop, and their layouts with them. What two of them need of each other lies below both. These uses are still
/// against that: none is added, and one that has gone goes from the list.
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
        "zoqcaja/nvo_caja.cpp zoqventas/ds_venta.srd",
        "zoqcaja/w_resumen_caja.cpp zoqventas/nvo_ventas.h",
        "zoqcaja/w_resumen_caja.h zoqventas/dw_ventadetalle.srd",
        "zoqclientes/w_clientes.h zoqventas/billing/uo_deuda2.h",
        "zoqmenu/menu_main.cpp zoqmain/w_main.h",
        "zoqprint/dwc_listado_print.srd zoqarticulos/listings/dw_listado_bajas.srd",
        "zoqtactil/uo_numerico.cpp zoqcaja/nvo_caja.h",
        "zoqventas/counter/w_ventas.cpp zoqmain/w_main.h",
    };
    const auto layerOf = [&](const QString &file) {
        const QString library = file.section('/', 0, 0);
        return order.indexOf(library == "zoqmultileng" ? "zoqkernel" : library);                 // texts and kernel are one layer
    };
    const QDir shop(projectFolder() + "/src");
    QHash<QString, QString> layouts;
    for (QDirIterator files(shop.path(), {"*.srd"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QString layout = shop.relativeFilePath(files.next());
        layouts[files.fileInfo().baseName()] = layout;
    }
    QStringList against;
    for (QDirIterator sources(shop.path(), {"*.h", "*.cpp", "*.srd"}, QDir::Files, QDirIterator::Subdirectories); sources.hasNext();) {
        const QString source = shop.relativeFilePath(sources.next());
        EXPECT_GE(layerOf(source), 0) << source.toStdString() << " is in a library that has no place in the order";
        for (const QString &needed : included(shop.filePath(source)) + shown(shop.filePath(source), layouts))
            if (layerOf(needed) > layerOf(source)) against << source + ' ' + needed;
    }
    against.sort();
    EXPECT_EQ(against, allowed);
}
