// Ed25519 signatures, over bytes that come in several pieces. Keys and signatures are texts in base64.
#pragma once

#include <QByteArrayList>
#include <QString>

namespace platform {

QString newSecretKey();
QString publicKeyOf(const QString& secretKey);  // empty when that is no secret key

// Empty when that is no secret key.
QString signatureOf(const QByteArrayList& pieces, const QString& secretKey);
bool isSigned(const QByteArrayList& pieces, const QString& signature, const QString& publicKey);

}  // namespace platform
