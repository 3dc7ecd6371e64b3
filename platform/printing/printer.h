#pragma once
#include "datawindow/pages.h"
#include <QByteArray>
#include <QStringList>
#include <functional>

/// The printer that writes PDF files into the shop's folder: the default where no other is installed.
inline const QString pdfPrinter = QStringLiteral("PDF");

struct PrintJob {
    QString printer = {};                        ///< "": the current one
    QString name = {};                           ///< name of the job and of its PDF file; "": the layout's
    int copies = 0;                              ///< 0: as the layout says
    QString file = {};                           ///< a PDF file to write instead of printing
};

/// Prints all pages in one job. False when nothing was printed; lastPrintError() says why. Within a save() it is a fault: a print can't be
/// undone.
bool print(const DataStore &store, const PrintJob &job = {});
/// Prints several stores in one job, each beginning on a page of its own.
bool print(const QList<const DataStore *> &stores, const PrintJob &job = {});
QString lastPrintError();                        ///< "" also when the user stopped the job
extern std::function<bool(int page, int pages)> onPage;          ///< called for each page; false stops the job before anything is printed
QString lastPdf();                               ///< the file that the PDF printer wrote last

/// The paper of a printer. The PDF printer, or one that doesn't tell, has a roll for a layout as narrow as a receipt, and otherwise A4.
Paper paperOf(const QString &printer, const DataStore &store);

QStringList printers();                          ///< names of the printers, the PDF printer last
QString currentPrinter();                        ///< the system's default until one is chosen
bool choosePrinter(const QString &name);         ///< by name, or by "name TAB driver TAB port"; an unknown name changes nothing
void setPdfFolder(const QString &folder);

/// A job of bytes in the printer's own language, which go there untouched: drawer codes, logos. The PDF printer drops them.
class RawJob {
public:
    explicit RawJob(const QString &to, const QString &title = {});
    ~RawJob();                                   ///< sends what close() has not sent
    void send(const QByteArray &bytes);
    bool close();                                ///< false when the printer did not take it
private:
    QString printer, name;
    QByteArray all;
    bool open = true;
};

/// Sends a file, byte by byte, to a port: a device, or a file in the place of "LPT1:". "" does nothing. A printer that is switched off
/// doesn't hold up the till.
bool copyToPort(const QString &file, const QString &port);
