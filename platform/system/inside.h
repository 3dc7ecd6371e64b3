#pragma once
#include <QByteArray>
#include <QStringList>
#include <QtEndian>

// Shared by the readers of spreadsheets.

using Table = QList<QStringList>;

void put(QStringList &row, int column, const QString &text);
/// How many digits a cell's format asks for at least: 5 for "00000". 0 for any other format.
inline int digitsOf(const QString &format) { return format.count('0') == format.size() && format.size() < 30 ? int(format.size()) : 0; }
/// A number as spreadsheets show it: 17.28, though the file says 17.280000000000001; and 00123 where there have to be five digits.
inline QString plain(double number, int digits = 0) {
    const QString text = QString::number(number, 'g', 15);
    return std::all_of(text.begin(), text.end(), [](QChar c) { return c.isDigit(); }) ? text.rightJustified(digits, '0') : text;
}

/// A number at some place of a file; 0 beyond its end.
template <class T> T number(const QByteArray &file, qint64 at) {
    return at >= 0 && at + qint64(sizeof(T)) <= file.size() ? qFromLittleEndian<T>(file.constData() + at) : T(0);
}

bool readXls(const QByteArray &file, Table &rows);
