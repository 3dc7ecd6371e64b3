#include "sql/waiting.h"
#include "sql/inside.h"
#include "sql/question.h"
#include <QThread>
#include <errmsg.h>
#include <poll.h>

using namespace std::chrono_literals;

std::function<void(bool)> onServerWait;
int serverPatience = 5000;

static thread_local struct { int depth = 0; bool told = false; QDeadlineTimer quiet; qint64 inVain = 0; int turn = 0; } waiting;

Waiting::Waiting() { if (!waiting.depth++) waiting.quiet = QDeadlineTimer(1s); }
Waiting::~Waiting() { if (!--waiting.depth && std::exchange(waiting.told, false)) onServerWait(false); }
int Waiting::quiet() { return int(waiting.quiet.remainingTime()); }

void Waiting::tell() {
    if (waiting.told || !waiting.quiet.hasExpired() || !onServerWait) return;
    waiting.told = true;
    onServerWait(true);
}

void Waiting::sleep(int milliseconds) {
    QThread::msleep(milliseconds);
    tell();
}

void newPatience() {
    waiting.inVain = 0;
    ++waiting.turn;
}

int Waiting::turn() { return waiting.turn; }
void Waiting::inVain(qint64 milliseconds) { waiting.inVain += milliseconds; }
int Waiting::silence() { return waiting.inVain < serverPatience ? serverPatience : serverPatience / 10; }
QDeadlineTimer Waiting::patience(int milliseconds) {
    return QDeadlineTimer(waiting.inVain < serverPatience ? std::max<qint64>(0, milliseconds - waiting.inVain) : 0);
}

/// Whether the server answers anybody. It is asked twice: a busy one may be late.
bool Connection::Inside::serverAnswers() const {
    Connection second;
    second.in->data = data;
    const auto answers = [&] { return second.in->open() || second.in->error.code < CR_MIN_ERROR; };  // a refusal is an answer, too
    return answers() || (Waiting::silence() == serverPatience && answers());
}

/// Waits in place of the client library: more than 0 when there is something to read, 0 gives up the connection. A slow statement is waited
/// for as long as it takes, a server that stands still isn't.
int Connection::Inside::awaitAnswer(int socket, char reads, int timeout) {
    pollfd line {socket, short(reads ? POLLIN : POLLOUT), 0};
    const auto wait = [&](int milliseconds) {
        int ready = 0;
        do ready = poll(&line, 1, milliseconds); while (ready < 0 && errno == EINTR);
        return ready;
    };
    const auto waitForLong = [&](int waited) {
        for (;; waited = 0) {
            if (const int ready = wait(Waiting::silence() - waited)) return ready;
            Inside *const connection = lines.value(socket);      // null while the connection is being opened
            if (connection && connection->serverAnswers()) {
                newPatience();
                continue;
            }
            if (connection) {                                    // it isn't asked again at once
                connection->away = connection->inVain = QDeadlineTimer(5s);
                connection->tried = Waiting::turn();
            }
            Waiting::inVain(serverPatience);
            return 0;
        }
    };
    if (!asking || !whileAsking) {
        const Waiting now;
        if (timeout > 0) timeout = std::min(timeout, Waiting::silence());
        const int quiet = std::min(Waiting::quiet(), timeout < 0 ? Waiting::silence() : timeout);
        const int soon = wait(quiet);
        Waiting::tell();                         // also where a long answer comes in without a break
        if (soon) return soon;
        return timeout < 0 ? waitForLong(quiet) : wait(timeout - quiet);
    }
    Inside *const me = std::exchange(asking, nullptr);           // statements of the dialog wait for themselves
    bool goesOn = wait(1000) != 0;
    if (!goesOn) try { goesOn = whileAsking([&] { return wait(0) != 0; }); } catch (...) {}      // no error may cross the client library
    if (!goesOn) me->giveUp();
    const int ready = timeout < 0 ? waitForLong(0) : wait(timeout);
    asking = me;
    return ready;
}
