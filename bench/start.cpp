#include "measure.h"
#include "system/programs.h"
#include <QCoreApplication>
#include <QTemporaryDir>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

/// Measures what `./run` does before the program opens, while somebody uses the shop.
static double opened(const QTemporaryDir &folder) {
    const int users = open(qPrintable(folder.filePath("users")), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    flock(users, LOCK_SH);                       // waits until the server of the last time has ended
    const double time = milliseconds([&] {
        const Ended ready = runProgram(QCoreApplication::applicationDirPath() + "/prepare", {folder.path(), "demo"});
        if (!ready) qFatal("%s", qPrintable(ready.errors));
    });
    close(users);
    sleep(1);                                    // the server takes the lock
    return time;
}

int main(int argc, char **argv) {
    QCoreApplication program(argc, argv);
    QTemporaryDir folder;
    report("create the demo shop", opened(folder), 5000, "ms");
    report("open it again", opened(folder), 2000, "ms");
    flock(open(qPrintable(folder.filePath("users")), O_RDWR | O_CLOEXEC), LOCK_SH);
}
