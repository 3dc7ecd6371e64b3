/*
 * Hashes passwords for later comparison and encrypts texts that must be read again, both with
 * libsodium. The public functions call prepare() before they use the library. sealed() and
 * unsealed() derive the same key through keyFrom(), because the random salt travels with the text.
 */
#include "system/password.h"
#include <sodium.h>
#include <stdexcept>

static void prepare() {
    // Runs once, at the first call. sodium_init() gives 1 when the library was ready before, which
    // is no failure.
    static const bool ready = sodium_init() >= 0;
    if (!ready) throw std::runtime_error("no random numbers for passwords");
}

QString hashPassword(const QString &password) {
    prepare();
    const QByteArray typed = password.toUtf8();
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, typed.constData(), size_t(typed.size()), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          crypto_pwhash_MEMLIMIT_INTERACTIVE))
        throw std::runtime_error("not enough memory to store a password");
    // The string holds the salt and the cost limits besides the hash, so passwordFits() needs
    // nothing else.
    return QString::fromLatin1(hash);
}

bool passwordFits(const QString &password, const QString &hash) {
    prepare();
    const QByteArray typed = password.toUtf8();
    return crypto_pwhash_str_verify(hash.toLatin1().constData(), typed.constData(), size_t(typed.size())) == 0;
}

// --- Sealed texts: the mark, then salt, nonce and cipher

static const QString seal = "$sealed$";

static QByteArray keyFrom(const QString &key, const QByteArray &salt) {
    QByteArray bytes(crypto_secretbox_KEYBYTES, 0);
    const QByteArray given = key.toUtf8();
    // The limits and the algorithm are not stored with a sealed text: whoever changes them here
    // can't open the existing ones any more.
    if (crypto_pwhash(reinterpret_cast<unsigned char *>(bytes.data()), size_t(bytes.size()), given.constData(), size_t(given.size()),
                      reinterpret_cast<const unsigned char *>(salt.constData()), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                      crypto_pwhash_MEMLIMIT_INTERACTIVE, crypto_pwhash_ALG_ARGON2ID13))
        throw std::runtime_error("not enough memory to encrypt a text");
    return bytes;
}

static const unsigned char *raw(const QByteArray &bytes) { return reinterpret_cast<const unsigned char *>(bytes.constData()); }

QString sealed(const QString &text, const QString &key) {
    prepare();
    QByteArray salt(crypto_pwhash_SALTBYTES, 0), nonce(crypto_secretbox_NONCEBYTES, 0);
    // Fresh for each call, so the same text and key give another result every time.
    randombytes_buf(salt.data(), size_t(salt.size()));
    randombytes_buf(nonce.data(), size_t(nonce.size()));
    const QByteArray plain = text.toUtf8();
    QByteArray cipher(plain.size() + crypto_secretbox_MACBYTES, 0);
    crypto_secretbox_easy(reinterpret_cast<unsigned char *>(cipher.data()), raw(plain), size_t(plain.size()), raw(nonce),
                          raw(keyFrom(key, salt)));
    // Salt, nonce and cipher are cut apart by length in unsealed(), so their order is fixed. A
    // text of 5 bytes gives 16 + 24 + 21 = 61 bytes, or 84 characters behind the mark.
    return seal + QString::fromLatin1((salt + nonce + cipher).toBase64());
}

QString unsealed(const QString &stored, const QString &key) {
    if (!stored.startsWith(seal)) return stored;
    prepare();
    const QByteArray all = QByteArray::fromBase64(stored.mid(seal.size()).toLatin1());
    const QByteArray salt = all.left(crypto_pwhash_SALTBYTES);
    const QByteArray nonce = all.mid(salt.size(), crypto_secretbox_NONCEBYTES);
    const QByteArray cipher = all.mid(salt.size() + nonce.size());
    // A text that was cut short ends here too: if salt or nonce are incomplete, nothing is left
    // for the cipher.
    if (cipher.size() < qsizetype(crypto_secretbox_MACBYTES)) return "";
    QByteArray plain(cipher.size() - crypto_secretbox_MACBYTES, 0);
    // Also fails when a byte was changed, since the code at the head of the cipher is checked. An
    // empty text that was sealed gives "" as well.
    if (crypto_secretbox_open_easy(reinterpret_cast<unsigned char *>(plain.data()), raw(cipher), size_t(cipher.size()), raw(nonce),
                                   raw(keyFrom(key, salt)))) return "";
    return QString::fromUtf8(plain);
}
