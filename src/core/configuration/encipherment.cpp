#include "core/configuration/encipherment.h"

#include "core/configuration/installation.h"
#include "platform/secrets.h"

namespace core {

namespace {

QString installationKey() { return installationSetting("Secrets/Key"); }

}  // namespace

QString ENCRYPTIT(const QString& lcEncrypt) {
    return platform::encrypted(lcEncrypt.trimmed(), installationKey());
}

QString DECRYPTIT(const QString& lcDecrypt) {
    if (!platform::isEncrypted(lcDecrypt)) return {};
    return passwordFromStored(lcDecrypt).value_or(QString());
}

std::optional<QString> passwordFromStored(const QString& stored) {
    return platform::decrypted(stored, installationKey());
}

}  // namespace core
