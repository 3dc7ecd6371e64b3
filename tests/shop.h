#pragma once
#include "testing/database.h"
#include "testing/testing.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/session.h"
#include <gtest/gtest.h>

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
