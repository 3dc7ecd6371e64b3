#pragma once
#include <QString>
#include <atomic>
#include <thread>
#include <vector>

/// The line between a client and the server's socket, which tears where a test wants it to.
class Wire {
public:
    enum Tear { BeforeItArrives, BeforeTheAnswer,
                Freeze };                        ///< the server stands still until two who connect anew have given up
    explicit Wire(const QByteArray &socketPath);
    ~Wire();
    QString path() const { return QString::fromUtf8(own); }
    /// Tears the line when the client next sends this text.
    void tearAt(const QByteArray &text, Tear when) { wanted = text; tear = when; armed = true; }
    bool torn() const { return !armed; }
    std::atomic<bool> silent = false;            ///< new connections get no answer
    std::atomic<int> callers = 0;                ///< who has connected so far

private:
    void carry(int client);
    QByteArray server, own, wanted;
    Tear tear = BeforeItArrives;
    std::atomic<bool> armed = false;
    std::atomic<int> frozen = 0;                 ///< for so many more
    int door;
    std::vector<std::thread> carriers;
    std::thread porter;
};
