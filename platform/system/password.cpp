#include "system/password.h"
#include <sodium.h>
#include <stdexcept>

static void prepare() {
    static const bool ready = sodium_init() >= 0;
    if (!ready) throw std::runtime_error("no random numbers for passwords");
}

QString hashPassword(const QString &password) {
    prepare();
    const QByteArray typed = password.toUtf8();
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, typed.constData(), size_t(typed.size()), crypto_pwhash_OPSLIMIT_INTERACTIVE, crypto_pwhash_MEMLIMIT_INTERACTIVE))
        throw std::runtime_error("not enough memory to store a password");
    return QString::fromLatin1(hash);
}

bool passwordFits(const QString &password, const QString &hash) {
    prepare();
    const QByteArray typed = password.toUtf8();
    return crypto_pwhash_str_verify(hash.toLatin1().constData(), typed.constData(), size_t(typed.size())) == 0;
}
