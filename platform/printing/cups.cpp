/*
 * Asks the local CUPS server for its printers and their paper, and sends jobs to it. Each function
 * opens a Server of its own, which fetches the list of printers and releases everything when the
 * function ends, so nothing is remembered between calls. Without a connection the list is empty:
 * cupsPrinters finds no names, cupsPaper gives no size and cupsSend returns a message.
 */
#include "printing/cups.h"
#include <cups/cups.h>
#include <memory>

namespace {

/// A connection to the machine's own print server. Others aren't asked: looking round the network takes a quarter of a second each time.
class Server {
public:
    // Waits at most 3000 ms for the connection. If it fails, `http` is null and the list stays
    // empty, so find() finds nothing.
    Server() : http(httpConnect2(cupsServer(), ippPort(), nullptr, AF_UNSPEC, cupsEncryption(), 1, 3000, nullptr)) {
        if (http) count = cupsGetDests2(http, &printers);
    }
    ~Server() {
        cupsFreeDests(count, printers);
        httpClose(http);
    }
    // A copy would free the list and close the connection a second time.
    Server(const Server &) = delete;
    // The result points into `printers`: it must not be freed and is valid only as long as this
    // Server.
    cups_dest_t *find(const QString &name) const { return cupsGetDest(name.toUtf8().constData(), nullptr, count, printers); }

    http_t *http;
    cups_dest_t *printers = nullptr;
    int count = 0;
};

class Options {
public:
    ~Options() { cupsFreeOptions(count, all); }
    // cupsAddOption may move the array and returns the new count, so both have to be taken over
    // each time.
    void add(const char *name, const QString &value) { count = cupsAddOption(name, value.toUtf8().constData(), count, &all); }
    int count = 0;
    cups_option_t *all = nullptr;
};

}

CupsPrinters cupsPrinters() {
    const Server server;
    CupsPrinters found;
    for (int i = 0; i < server.count; ++i) {
        const QString name = QString::fromUtf8(server.printers[i].name);
        // CUPS lists each saved instance of a printer as a destination with the same name, so a
        // name can turn up more than once.
        if (!found.names.contains(name)) found.names += name;
        if (server.printers[i].is_default) found.preset = name;
    }
    return found;
}

Paper cupsPaper(const QString &name) {
    const Server server;
    cups_dest_t *printer = server.find(name);
    // An empty size tells paperOf to choose the paper itself.
    if (!printer) return {.millimetres = {}};
    const std::unique_ptr<cups_dinfo_t, decltype(&cupsFreeDestInfo)> about(cupsCopyDestInfo(server.http, printer), cupsFreeDestInfo);
    // Each step of the lookup passes a null on, so a printer that leaves out an attribute ends up
    // with 0 for it.
    const auto within = [](ipp_t *collection, const char *what) {
        return collection ? ippFindAttribute(collection, what, IPP_TAG_ZERO) : nullptr;
    };
    ipp_attribute_t *media = about ? cupsFindDestDefault(server.http, printer, about.get(), "media-col") : nullptr;
    ipp_t *sheet = ippGetCollection(media, 0), *sides = ippGetCollection(within(sheet, "media-size"), 0);
    // IPP measures in hundredths of a millimetre: 21000 becomes 210.
    const auto millimetres = [&](ipp_t *collection, const char *what) { return ippGetInteger(within(collection, what), 0) / 100.; };
    return {.millimetres = {millimetres(sides, "x-dimension"), millimetres(sides, "y-dimension")},
            .edge = std::max(millimetres(sheet, "media-left-margin"), millimetres(sheet, "media-right-margin"))};
}

QString cupsSend(const CupsJob &job) {
    const Server server;
    if (!server.http) return QStringLiteral("no print server");
    if (!server.find(job.printer)) return QStringLiteral("no printer named ") + job.printer;

    Options options;
    if (job.copies > 1) options.add("copies", QString::number(job.copies));
    if (job.grey) options.add("print-color-mode", "monochrome");
    // The pages are drawn at their final size, and scaling them to fit would change their
    // measures.
    if (!job.raw) options.add("print-scaling", "none");
    // A size of 80 by 297 becomes "Custom.80.0x297.0mm". For other paper the size is empty and the
    // printer's own setting holds.
    if (!job.paper.isEmpty())
        options.add("media", QString("Custom.%1x%2mm").arg(job.paper.width(), 0, 'f', 1).arg(job.paper.height(), 0, 'f', 1));

    const QByteArray printer = job.printer.toUtf8();
    const QByteArray name = job.name.toUtf8();
    const auto failed = [] { return QString::fromUtf8(cupsLastErrorString()); };
    const int number = cupsCreateJob(server.http, printer, name, options.count, options.all);
    if (!number) return failed();
    const bool sent = cupsStartDocument(server.http, printer, number, name, job.raw ? CUPS_FORMAT_RAW : CUPS_FORMAT_PDF,
                                        1) == HTTP_STATUS_CONTINUE
        && cupsWriteRequestData(server.http, job.document.constData(), size_t(job.document.size())) == HTTP_STATUS_CONTINUE;
    // The document is finished even if sending it failed, since the request that was started must
    // be closed; therefore this call stands before `sent`.
    if (cupsFinishDocument(server.http, printer) <= IPP_STATUS_OK_EVENTS_COMPLETE && sent) return {};
    // Read the reason before cancelling, which is a request itself and replaces the last error.
    const QString why = failed();
    cupsCancelJob2(server.http, printer, number, 0);
    return why;
}
