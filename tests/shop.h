#pragma once
#include "testing/database.h"
#include "testing/testing.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/session.h"
#include "zoqkernel/texto_numerado.h"
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

/// Each test begins in the small shop of shop.sql, as if its manager had just logged in at the register, which is open.
struct LoggedIn : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo &) override {
        gi_almacen = caja = gi_numcaja = gv_key = gl_idioma = 1;
        gla_usupk = {1};
        gb_tpv_central = true;
    }
    void OnTestEnd(const testing::TestInfo &) override { endServices(); }
};
inline const bool loggedIn = [] { testing::UnitTest::GetInstance()->listeners().Append(new LoggedIn); return true; }();

inline void PrintTo(Mensaje text, std::ostream *out) { *out << "text " << text.numero; }

/// Starts other tills: programs of their own, whose answer is that of the work.
template <class Work> QList<pid_t> openTills(int tills, Work work) {
    const ConnectionData shop = sqlca.data();
    sqlca.disconnect();                          // each till has its own connections
    endServices();
    QList<pid_t> programs;
    for (int till = 0; till < tills; ++till) {
        programs << fork();
        if (programs.last() != 0) continue;
        sqlca.connect(shop);
        _exit(work(till));
    }
    sqlca.connect(shop);
    return programs;
}

/// Waits for tills to end, and sums up their answers.
inline int answers(const QList<pid_t> &tills) {
    int sum = 0;
    for (const pid_t till : tills) {
        int status = -1;
        waitpid(till, &status, 0);
        EXPECT_TRUE(WIFEXITED(status));
        sum += WEXITSTATUS(status);
    }
    return sum;
}
