/*
 * Runs small system commands and checks the arguments, output and exit codes that come back, then
 * checks the salted hashing of passwords and the sealing of texts that a key opens again.
 */
#include "system/password.h"
#include "system/programs.h"
#include <gtest/gtest.h>

TEST(Programs, GetTheirArgumentsUntouched) {
    // printf uses its format again for each argument left, so the three texts, with their blanks,
    // $ and quotes, must each arrive whole before a "|".
    const Ended echoed = runProgram("printf", {"%s|", "a b", "$HOME; ls", "\"'"});
    EXPECT_TRUE(echoed);
    EXPECT_EQ(echoed.output, "a b|$HOME; ls|\"'|");
}

TEST(Programs, TellHowTheyEnded) {
    const Ended failed = runProgram("sh", {"-c", "echo $PASSWORD >&2; exit 3"}, {{"PASSWORD", "secret"}});
    EXPECT_EQ(failed.code, 3);
    EXPECT_EQ(failed.errors, "secret\n");
    EXPECT_EQ(runProgram("no-such-program").code, -1);
    const Ended slow = runProgram("sleep", {"60"}, {}, 1);
    EXPECT_EQ(slow.code, -1);
    EXPECT_NE(slow.errors, "");
    EXPECT_FALSE(startProgram("no-such-program"));
}

TEST(Password, FitsOnlyItsHash) {
    const QString hash = hashPassword("contraseña");
    EXPECT_TRUE(passwordFits("contraseña", hash));
    EXPECT_FALSE(passwordFits("Contraseña", hash));
    EXPECT_FALSE(passwordFits("", ""));
    EXPECT_NE(hashPassword("contraseña"), hash) << "salted";
}

TEST(Password, ThatIsNeededAgainIsSealed) {
    const QString stored = sealed("contraseña", "key");
    EXPECT_FALSE(stored.contains("contra"));
    EXPECT_NE(sealed("contraseña", "key"), stored);
    EXPECT_EQ(unsealed(stored, "key"), "contraseña");
    EXPECT_EQ(unsealed(stored, "other"), "");
    EXPECT_EQ(unsealed(stored.left(20), "key"), "");
    // A text that sealed did not make comes back as it is.
    EXPECT_EQ(unsealed("typed before", "key"), "typed before");
}
