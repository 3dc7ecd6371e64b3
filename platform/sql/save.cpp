#include "sql/inside.h"
#include "sql/statement.h"
#include <QElapsedTimer>
#include <QThread>

static thread_local int open = 0;                ///< saves that run in this thread

bool Connection::saving() const { return in->saving; }
bool Connection::anySaving() { return open > 0; }

void Connection::afterSave(std::function<void(bool)> call) {
    if (in->saving) in->calls.append(std::move(call));
    else call(true);
}
Saved Connection::transact(const std::function<int()> &work) {
    if (in->saving) {
        const int why = work();
        if (why && in->fate) in->fate = {Saved::Refused, why, {}};
        return in->fate;
    }
    in->saving = true;
    in->fate = {};
    in->command("START TRANSACTION");
    const int why = work();
    in->saving = false;
    in->command(why || !in->fate ? "ROLLBACK" : "COMMIT");
    return in->fate;
}
