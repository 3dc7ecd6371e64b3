#pragma once
#include <QByteArray>
#include <QFile>
#include <QHash>
#include <QSet>
#include <QString>

/// A dBase table (.dbf), as accounting packages keep theirs. Fields of existing rows can be changed; rows count from 1.
class DbaseFile {
public:
    explicit DbaseFile(const QString &name);
    explicit operator bool() const { return rows >= 0; }         ///< false when the file is no such table, or can't be written
    long rowCount() const { return rows; }
    bool deleted(long row) const;
    QString text(long row, const QString &field) const;          ///< without the blanks that fill the field; "" for an unknown row or field
    void set(long row, const QString &field, const QString &text);               ///< a text that is too long is cut
    bool save();                                 ///< writes the changed rows only; they stay changed when it fails
private:
    struct Field { int at, length; };
    qint64 place(long row) const { return head + (row - 1) * qint64(width); }
    enum class To { Unicode, CodePage };
    QByteArray recode(const QByteArray &text, To letters) const;
    QFile file;
    QByteArray all;
    QHash<QString, Field> fields;
    QSet<long> changed;
    const char *codePage = "CP850";
    int head = 0, width = 0;
    long rows = -1;
};
