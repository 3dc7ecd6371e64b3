#pragma once
#include "shop.h"
#include "system/files.h"
#include "zoqimportar/w_exportacion.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QFile>
#include <QTemporaryDir>

/// The books as the accountant's program reads them: lines of fixed width, in which it knows the fields by their places alone. A line that
/// no program could read, and an entry that doesn't balance, fail the test.
class Journal {
public:
    struct Line {
        QString entry, day, account, against, text, invoice;
        Decimal debit, credit, base, vat, surcharge;
    };
    QList<Line> lines;
    QMap<QString, QString> accounts;             ///< names by account number

    Journal(const QString &journal, const QString &listed) {
        for (const QByteArray &line : read(journal, on(DIARIO_2006) ? 348 : 297)) {
            const auto text = [&](int from, int width) { return fromCodePage(line.mid(from - 1, width)).trimmed(); };
            const auto amount = [&](int from, int width) { return Decimal(text(from, width).toUtf8().data()); };
            lines << Line {text(1, 6), text(7, 8), text(15, 12), text(27, 12), text(55, 25), text(96, 8),
                           amount(239, 16), amount(255, 16), amount(271, 16), amount(120, 5), amount(125, 5)};
        }
        for (const QByteArray &line : read(listed, 161)) {
            const QString number = fromCodePage(line.left(12)).trimmed();
            EXPECT_FALSE(accounts.contains(number)) << qPrintable(number) << " stands there twice";
            accounts[number] = fromCodePage(line.mid(12, 40)).trimmed();
        }
        QMap<QString, Decimal> entries;
        for (const Line &line : lines) {
            entries[line.entry] += line.debit - line.credit;
            EXPECT_TRUE(accounts.contains(line.account) && accounts.contains(line.against)) << qPrintable(line.text);
        }
        for (const auto &[entry, difference] : entries.asKeyValueRange()) EXPECT_EQ(difference, 0) << qPrintable(entry);
    }

    /// Debits less credits of the accounts whose numbers begin so.
    Decimal balance(const QString &account) const {
        Decimal sum;
        for (const Line &line : lines) if (line.account.startsWith(account)) sum += line.debit - line.credit;
        return sum;
    }
    /// The entry with this text, as "4300001 24.2, 7000000 -20, 4770021 -4.2".
    QString entry(const QString &text) const {
        QStringList found;
        for (const Line &line : lines) if (line.text == text) found << line.account + ' ' + (line.debit - line.credit).toString();
        return found.join(", ");
    }
private:
    static QList<QByteArray> read(const QString &name, int width) {
        QFile file(name);
        EXPECT_TRUE(file.open(QFile::ReadOnly)) << qPrintable(name);
        QByteArray bytes = file.readAll();
        EXPECT_TRUE(bytes.endsWith('\x1A') && bytes.count('\x1A') == 1) << qPrintable(name);
        bytes.chop(1);
        QList<QByteArray> lines;
        for (; !bytes.isEmpty(); bytes.remove(0, width + 2)) {
            EXPECT_EQ(bytes.mid(width, 2), "\r\n") << qPrintable(name) << " " << lines.size();
            lines << bytes.left(width);
        }
        return lines;
    }
};

/// The folder for a test's books.
struct Accountant {
    Accountant() {
        kernel->f_set_descriptor(FICHERO_DIARIO, file("diario.txt"));
        kernel->f_set_descriptor(FICHERO_SUBCUENTAS, file("cuentas.txt"));
        kernel->f_set_descriptor(FICHERO_COMENTARIOS, file("notas.txt"));
        kernel->f_set_descriptor(CONTABILIDAD, "1");
    }
    QString file(const char *name) const { return folder.filePath(name); }
    QByteArray content(const char *name) const {
        QFile read(file(name));
        return read.open(QFile::ReadOnly) ? read.readAll() : QByteArray("none");
    }
    Journal journal() const { return {file("diario.txt"), file("cuentas.txt")}; }
    const QTemporaryDir folder;
};

/// Searches everything on both pages, and exports what is ticked then.
inline void exportAll(w_exportacion &w) {
    for (const int page : {2, 1}) {
        choose(w.tab_1, page);
        w.em_fechad.setDate({});
        w.em_fechah.setDate({});
        press(Key::F2);
    }
    answer("w_seleccion", 1);
    click(w.pb_2);
}
