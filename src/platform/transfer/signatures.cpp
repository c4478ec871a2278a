#include "platform/transfer/signatures.h"

#include <sodium.h>

#include <array>
#include <cstring>
#include <optional>
#include <stdexcept>

namespace platform {

namespace {

template <std::size_t Size>
using KeyBytes = std::array<unsigned char, Size>;

template <std::size_t Size>
std::optional<KeyBytes<Size>> fromKeyText(const QString& text) {
    const QByteArray given = QByteArray::fromBase64(text.toLatin1());
    if (given.size() != qsizetype(Size)) return {};
    KeyBytes<Size> bytes;
    std::memcpy(bytes.data(), given.constData(), Size);
    return bytes;
}

template <std::size_t Size>
QString toKeyText(const KeyBytes<Size>& bytes) {
    return QString::fromLatin1(QByteArrayView(bytes).toByteArray().toBase64());
}

void prepareSigning() {
    if (sodium_init() < 0) throw std::runtime_error("The system has no random numbers to give.");
}

crypto_sign_state digestOf(const QByteArrayList& pieces) {
    prepareSigning();
    crypto_sign_state state;
    crypto_sign_init(&state);
    for (const QByteArray& piece : pieces)
        crypto_sign_update(&state, reinterpret_cast<const unsigned char*>(piece.constData()),
                           std::size_t(piece.size()));
    return state;
}

}  // namespace

QString newSecretKey() {
    prepareSigning();
    KeyBytes<crypto_sign_PUBLICKEYBYTES> publicKey;
    KeyBytes<crypto_sign_SECRETKEYBYTES> secretKey;
    crypto_sign_keypair(publicKey.data(), secretKey.data());
    return toKeyText(secretKey);
}

QString publicKeyOf(const QString& secretKey) {
    const auto secret = fromKeyText<crypto_sign_SECRETKEYBYTES>(secretKey);
    if (!secret) return {};
    KeyBytes<crypto_sign_PUBLICKEYBYTES> publicKey;
    crypto_sign_ed25519_sk_to_pk(publicKey.data(), secret->data());
    return toKeyText(publicKey);
}

QString signatureOf(const QByteArrayList& pieces, const QString& secretKey) {
    const auto secret = fromKeyText<crypto_sign_SECRETKEYBYTES>(secretKey);
    if (!secret) return {};
    crypto_sign_state state = digestOf(pieces);
    KeyBytes<crypto_sign_BYTES> signature;
    crypto_sign_final_create(&state, signature.data(), nullptr, secret->data());
    return toKeyText(signature);
}

bool isSigned(const QByteArrayList& pieces, const QString& signature, const QString& publicKey) {
    const auto given = fromKeyText<crypto_sign_BYTES>(signature);
    const auto key = fromKeyText<crypto_sign_PUBLICKEYBYTES>(publicKey);
    if (!given || !key) return false;
    crypto_sign_state state = digestOf(pieces);
    return crypto_sign_final_verify(&state, given->data(), key->data()) == 0;
}

}  // namespace platform
