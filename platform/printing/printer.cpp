/*
 * Draws the pages of one or more stores into a PDF in memory and delivers it to a named file, to
 * the PDF folder or to a CUPS printer. The printer is settled first, because paperOf depends on it
 * and the paper in turn shapes the pages. RawJob and copyToPort go round the drawing and pass on
 * bytes as they are. The chosen printer, the last error and the last PDF are kept for the whole
 * program.
 */
#include "printing/printer.h"
#include "datawindow/datastore.h"
#include "printing/cups.h"
#include "system/files.h"
#include "values/fault.h"
#include <QBuffer>
#include <QDateTime>
#include <QDir>
#include <QPainter>
#include <QPdfWriter>
#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

static QString chosen, pdfFolder, written, error;
std::function<bool(int, int)> onPage;

QString lastPrintError() { return error; }
QString lastPdf() { return written; }
void setPdfFolder(const QString &folder) { pdfFolder = folder; }

QStringList printers() { return cupsPrinters().names + QStringList {pdfPrinter}; }

// The system is asked only until a name is found. From then on `chosen` holds it, and a later
// change of the system's default goes unnoticed.
QString currentPrinter() {
    if (chosen.isEmpty()) {
        const QString preset = cupsPrinters().preset;
        chosen = preset.isEmpty() ? pdfPrinter : preset;
    }
    return chosen;
}

/// The printer's name in a line of an ini file: "name TAB driver TAB port".
static QString nameIn(const QString &line) { return line.section('\t', 0, 0); }

bool choosePrinter(const QString &name) {
    const QString wanted = nameIn(name);
    // The PDF printer is tested first, so that choosing it needs no question to the print server.
    if (wanted != pdfPrinter && !printers().contains(wanted)) return false;
    chosen = wanted;
    return true;
}

// ------------------------------------------------------------------------------------------------------------------- paper

Paper paperOf(const QString &printer, const DataStore &store) {
    constexpr double receipt = 112, roll = 80;   // millimetres: the widest rolls of receipt printers, and the usual one
    const bool labels = store.layout().style == Layout::Label;
    Paper held = printer == pdfPrinter ? Paper {.millimetres = {}} : cupsPaper(printer);
    // A printer's paper counts as a roll up to 112 mm: 80 mm does, 210 mm doesn't. Labels can be
    // as narrow, but they never count as one.
    held.roll = held.millimetres.width() <= receipt && !labels;
    if (!held.millimetres.isEmpty()) return held;
    // Reached when no size is known. A layout 72 mm wide gets the roll of 80 by 297; a grid or
    // graph gets the default paper however narrow it is, and so do labels.
    const bool sheet = store.layout().style == Layout::Grid || store.layout().style == Layout::Graph;
    return !labels && !sheet && Pages::widthOf(store) <= roll ? Paper {{roll, 297}, true} : Paper {};
}

/// All pages as one PDF file; "" when it was stopped.
static QByteArray pdfOf(const std::vector<std::unique_ptr<Pages>> &documents, const QString &title) {
    QByteArray pdf;
    QBuffer buffer(&pdf);
    buffer.open(QIODevice::WriteOnly);
    QPdfWriter writer(&buffer);
    writer.setTitle(title);
    writer.setResolution(Pages::resolution);
    writer.setPageMargins({});
    QPainter painter;
    int all = 0, done = 0;
    // Pages are counted over all documents beforehand, so that onPage can tell the total from the
    // first page on.
    for (const auto &pages : documents) all += pages->count();
    for (const auto &pages : documents)
        for (int page = 1; page <= pages->count(); ++page) {
            // The size applies to the page that begins next, so it is set before newPage() and,
            // for the first page, before the painter begins. This way each document can have its
            // own size.
            writer.setPageSize(QPageSize(pages->size(), QPageSize::Millimeter, {}, QPageSize::ExactMatch));
            if (painter.isActive()) writer.newPage();
            else painter.begin(&writer);
            // Dots per inch divided by 25.4 gives dots per millimetre.
            pages->paint(painter, page, Pages::resolution / 25.4);
            // Asked after each page is drawn, with a number that runs on through all documents.
            // Stopping throws the whole PDF away, and print() takes the empty result as a stop.
            if (onPage && !onPage(++done, all)) {
                painter.end();
                return {};
            }
        }
    // Ending the painter completes the PDF in the buffer; before that, `pdf` lacks its closing
    // part.
    painter.end();
    return pdf;
}

/// Writes a new file with a telling name. One that is there already stays as it is.
static QString writeNew(const QByteArray &pdf, const QString &name) {
    const QDir folder(pdfFolder.isEmpty() ? QDir(installationFolder()).filePath("pdf") : pdfFolder);
    if (!folder.mkpath(".")) return "the folder can't be made: " + folder.path();
    QString stem = name.isEmpty() ? QStringLiteral("Documento") : name;
    // Replaces what file names can't hold on some systems: "a/b" becomes "a-b", so it can't lead
    // into another folder either.
    for (QChar &c : stem)
        if (QStringLiteral("/\\:*?\"<>|").contains(c) || c < ' ') c = '-';
    stem += QDateTime::currentDateTime().toString(" yyyy-MM-dd HH.mm.ss");
    QFile file;
    // NewOnly makes the system refuse a name that exists, so not even a file made at the same
    // moment is overwritten. After a refusal " (2)" is tried, then " (3)". If opening failed and
    // no such file exists, the cause is something else and another number wouldn't help.
    for (int number = 1; !file.isOpen(); ++number) {
        file.setFileName(folder.filePath(stem + (number > 1 ? QString(" (%1)").arg(number) : QString()) + ".pdf"));
        if (!file.open(QIODevice::NewOnly | QIODevice::WriteOnly) && !file.exists()) return file.errorString();
    }
    // Flushing is part of the test because a full disk may show only then. A file written in part
    // is removed, and its error is read before that.
    if (file.write(pdf) != pdf.size() || !file.flush()) {
        const QString why = file.errorString();
        file.remove();
        return why;
    }
    // Set only here, so lastPdf() doesn't tell of files written by writeOver().
    written = file.fileName();
    return {};
}

static QString writeOver(const QByteArray &pdf, const QString &name) {
    const auto failed = replaceFiles({{name, pdf}});
    return failed ? failed->why : QString();
}

bool print(const QList<const DataStore *> &stores, const PrintJob &job) {
    if (Connection::anySaving()) throw Fault("printing inside a save");
    if (stores.isEmpty()) return false;
    // Name, copies and colour come from the first store and hold for the whole job.
    const auto wanted = [&](const char *what) { return stores[0]->general(QLatin1String("print.") + QLatin1String(what)).constant; };
    // With a file given, the printer stays the PDF one, so the paper is chosen without asking a
    // real printer.
    QString printer = pdfPrinter;
    if (job.file.isEmpty()) printer = job.printer.isEmpty() ? currentPrinter() : nameIn(job.printer);
    const QString named = job.name.isEmpty() ? wanted("documentname").text() : job.name;
    const QString name = named.isEmpty() ? stores[0]->layoutName() : named;

    std::vector<std::unique_ptr<Pages>> documents;
    Paper paper;
    // `paper` is left with that of the last store. Whether the job goes to a roll, and how long
    // that is, is therefore decided by the last document.
    for (const DataStore *store : stores) documents.push_back(std::make_unique<Pages>(*store, paper = paperOf(printer, *store)));
    const QByteArray pdf = pdfOf(documents, name);
    // Cleared before the empty PDF is noticed, so that a stopped job doesn't show the error of an
    // earlier one.
    error.clear();
    if (pdf.isEmpty()) return false;

    constexpr int monochrome = 2;
    if (!job.file.isEmpty()) error = writeOver(pdf, job.file);
    else if (printer == pdfPrinter) error = writeNew(pdf, name);
    else
        error = cupsSend({.printer = printer, .name = name, .document = pdf,
                          .copies = job.copies ? job.copies : int(wanted("copies").toLong()),
                          .grey = wanted("color").toLong() == monochrome, .paper = paper.roll ? documents.back()->size() : QSizeF()});
    return error.isEmpty();
}

bool print(const DataStore &store, const PrintJob &job) { return print(QList<const DataStore *> {&store}, job); }

// --------------------------------------------------------------------------------------------------------------- raw bytes

RawJob::RawJob(const QString &to, const QString &title) : printer(to.isEmpty() ? currentPrinter() : nameIn(to)), name(title) {
    // After a throw here the destructor doesn't run, so nothing is sent.
    if (Connection::anySaving()) throw Fault("printing inside a save");
}
// Nobody gets the result of this close(), but a failure can still be read with lastPrintError().
RawJob::~RawJob() { close(); }
// Only collects: nothing reaches the printer before close(), and all bytes must be added before
// it.
void RawJob::send(const QByteArray &bytes) { all += bytes; }

bool RawJob::close() {
    // A second call sends nothing and returns true. `open` is cleared before sending, so the
    // destructor doesn't repeat a job that failed.
    if (!open) return true;
    open = false;
    if (printer == pdfPrinter || all.isEmpty()) return true;
    error = cupsSend({.printer = printer, .name = name, .document = all, .raw = true});
    return error.isEmpty();
}

bool copyToPort(const QString &file, const QString &port) {
    if (port.isEmpty()) return true;
    QFile from(diskPath(file));
    if (!from.open(QIODevice::ReadOnly)) return false;
    const QByteArray bytes = from.readAll();

    const bool parallel = port.startsWith("LPT", Qt::CaseInsensitive) && port.endsWith(':');
    // Ports count from 1 and devices from 0: for "LPT1:" mid(3, 1) is "1", which gives /dev/lp0.
    const QString to = parallel ? QString("/dev/lp%1").arg(port.mid(3, port.size() - 4).toInt() - 1) : diskPath(port);
    // O_NONBLOCK keeps both opening and writing from hanging on a printer that doesn't answer. The
    // other flags create or empty a file that stands in for the port.
    const int device = ::open(QFile::encodeName(to).constData(), O_WRONLY | O_CREAT | O_TRUNC | O_NONBLOCK | O_CLOEXEC, 0644);
    if (device < 0) return false;
    qsizetype done = 0;
    while (done < bytes.size()) {
        pollfd ready {device, POLLOUT, 0};
        // Waits up to 3 seconds for each piece, not for the whole file, so a slow printer that
        // keeps taking bytes is not cut off.
        if (::poll(&ready, 1, 3000) != 1) break;
        const ssize_t taken = ::write(device, bytes.constData() + done, size_t(bytes.size() - done));
        // EAGAIN and EINTR only mean that nothing was taken this time. The next line then adds 0
        // instead of -1, and the loop tries again.
        if (taken < 0 && errno != EAGAIN && errno != EINTR) break;
        done += std::max<ssize_t>(taken, 0);
    }
    // close() stands first so that it runs even after an incomplete transfer.
    return ::close(device) == 0 && done == bytes.size();
}
