/*
 * Keeps a named list in an ini file: a counter and numbered names in the section `indice`, and the
 * value of each name in a section called after it. The object holds no list itself; each call
 * reads the file.
 */
#include "zoqgenerainformes/guardados.h"
#include "system/ini.h"
#include "values/text.h"
#include <algorithm>

static const QString contador = "Contador";

QStringList Guardados::f_nombres() const {
    QStringList nombres;
    // The upper bound keeps a damaged counter from causing an endless run of reads.
    const long cuantos = std::min(toLong(iniRead(fichero, indice, contador)), 10000L);
    for (long numero = 1; numero <= cuantos; ++numero) nombres += iniRead(fichero, indice, QString::number(numero));
    // Numbers without a name drop out, so a position in this list needn't be the number in the
    // file.
    nombres.removeAll("");
    return nombres;
}

QString Guardados::f_leer(const QString &nombre) const { return iniRead(fichero, nombre, clave); }

bool Guardados::f_puede_llamarse(const QString &nombre) const {
    const QString limpio = nombre.trimmed();
    return !limpio.isEmpty() && limpio.compare("General", Qt::CaseInsensitive) != 0 && limpio.compare("DW", Qt::CaseInsensitive) != 0;
}

bool Guardados::f_guardar(const QString &nombre, const QString &valor) const {
    // A known name, in capitals or not, keeps its number, and only its value is written.
    if (f_nombres().contains(nombre, Qt::CaseInsensitive)) return iniWrite(fichero, nombre, clave, valor);
    const QString numero = QString::number(std::max(toLong(iniRead(fichero, indice, contador)), 0L) + 1);
    // The counter is written last, so that a list never names what isn't there.
    return iniWrite(fichero, nombre, clave, valor) && iniWrite(fichero, indice, numero, nombre)
        && iniWrite(fichero, indice, contador, numero);
}
