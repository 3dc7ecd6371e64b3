/*
 * Carries bytes between clients and the server's Unix socket, and breaks or holds the line at a
 * chosen text. The porter thread accepts clients and gives each a carrier thread that runs carry()
 * until one side hangs up or the line tears. The carriers share the armed text and the count of
 * the freeze, so a freeze stops all of them.
 */
#include "wire.h"
#include <QDir>
#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

static sockaddr_un address(const QByteArray &path) {
    sockaddr_un where{AF_UNIX, {}};
    qstrncpy(where.sun_path, path, sizeof where.sun_path);
    return where;
}

Wire::Wire(const QByteArray &socketPath) : server(socketPath), own(QDir::tempPath().toUtf8() + "/wire-" + QByteArray::number(getpid())) {
    unlink(own);
    const sockaddr_un here = address(own);
    door = socket(AF_UNIX, SOCK_STREAM, 0);
    if (bind(door, reinterpret_cast<const sockaddr *>(&here), sizeof here) || listen(door, 8)) qFatal("no socket at %s", own.constData());
    porter = std::thread([this] {
        for (int client; (client = accept(door, nullptr, nullptr)) >= 0; ++callers)
            carriers.emplace_back([this, client] { carry(client); });
    });
}

/// Ends the line. Clients have to have left before.
Wire::~Wire() {
    // Wakes the porter from accept(). Only when it has been joined does the list of carriers stop
    // growing, so that it can be walked.
    shutdown(door, SHUT_RDWR);
    porter.join();
    for (auto &carrier : carriers) carrier.join();
    close(door);
    unlink(own);
}

void Wire::carry(int client) {
    const sockaddr_un there = address(server);
    const int far = socket(AF_UNIX, SOCK_STREAM, 0);
    bool whole = connect(far, reinterpret_cast<const sockaddr *>(&there), sizeof there) == 0;
    bool answerIsLost = false;
    // The MySQL server speaks first, so a client that gets no greeting sends nothing, and this
    // read returns when it hangs up. During a freeze that takes one off the count.
    if (char hungUp; silent || frozen) {
        whole = read(client, &hungUp, 1) > 0;
        if (frozen) --frozen;
    }
    while (whole) {
        pollfd ends[] = {{client, POLLIN, 0}, {far, POLLIN, 0}};
        poll(ends, 2, -1);
        const bool asks = ends[0].revents;
        char text[65536];
        const ssize_t length = read(asks ? client : far, text, sizeof text);
        const bool here = asks && armed && QByteArray::fromRawData(text, int(std::max<ssize_t>(length, 0))).contains(wanted);
        whole = length > 0 && !(here && tear == BeforeItArrives) && !(!asks && answerIsLost);
        if (here && tear == Freeze) frozen = 2;
        while (frozen) usleep(1000);
        if (whole) whole = send(asks ? far : client, text, size_t(length), MSG_NOSIGNAL) == length;
        // The request itself has gone through, and the next bytes from the server end the loop
        // instead of reaching the client.
        answerIsLost = answerIsLost || (here && tear == BeforeTheAnswer);
        if (here) armed = false;
    }
    close(client);
    close(far);
}
