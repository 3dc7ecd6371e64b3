#pragma once
#include <QByteArray>
#include <QStringList>
#include <QtEndian>

// Shared by the readers of spreadsheets.

using Table = QList<QStringList>;

void put(QStringList &row, int column, const QString &text);
/// A number as spreadsheets show it: 17.28, though the file says 17.280000000000001.
inline QString plain(double number) { return QString::number(number, 'g', 15); }

/// A number at some place of a file; 0 beyond its end.
template <class T> T number(const QByteArray &file, qint64 at) {
    return at >= 0 && at + qint64(sizeof(T)) <= file.size() ? qFromLittleEndian<T>(file.constData() + at) : T(0);
}

bool readXls(const QByteArray &file, Table &rows);
