#pragma once
#include "shop.h"
#include "testing/folder.h"
#include "zoqarticulos/labels/nvo_etiquetas.h"
#include "zoqlogin/w_seleccion.h"
#include <QDirIterator>
#include <QFile>
#include <QRegularExpression>

/// The names of all windows, as their sources give them.
inline QStringList windowNames() {
    static const QRegularExpression opens("Opens<\\w+> \\w+ ?\\{\"(\\w+)\"\\}");
    QStringList names;
    for (QDirIterator files(projectFolder() + "/src", {"*.cpp"}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        QFile file(files.next());
        if (!file.open(QFile::ReadOnly)) continue;
        for (const auto &found : opens.globalMatch(QString::fromUtf8(file.readAll()))) names << found.captured(1);
    }
    return names;
}

/// Opens one window after the other, whatever it asks meanwhile.
template <class Look> void forEveryWindow(Look look) {
    answerAll([](const QString &) { return Reply(); }, [](const QString &) { return 1; });
    const QStringList names = windowNames();
    EXPECT_GT(names.size(), 80);
    const QStringList need {"w_logueados", "w_emergente", "w_reasignar_tallas", "w_ventas_tallas", "w_pre_imprimir", "w_calendario",
                            "w_preview", "w_main"};              // they need more than this to open
    for (const QString &name : names) {
        if (need.contains(name)) continue;
        SCOPED_TRACE(name.toStdString());
        const Any parameter = name == "w_tipo_etiqueta" ? Any(str_etiquetas {.lista = {{.art_pk = 1, .cantidad = 2}}})
            : name == "w_seleccion" ? Any(long(w_seleccion::Articles)) : Any();
        Window *window = show(name, parameter);
        if (!window) continue;                   // a window that has nothing to show
        look(*window);
        if (opened(name)) window->leave();
    }
    faults();
    dataErrors();
}
