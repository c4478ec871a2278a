#include "platform/folders.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QUuid>

namespace platform {

namespace {

QString programFolderInTest;

QString fromEnvironment(const char* name) {
    return QDir::toNativeSeparators(qEnvironmentVariable(name));
}

}  // namespace

QString programFolder() {
    if (!programFolderInTest.isEmpty()) return programFolderInTest;
    return withSeparator(QDir::toNativeSeparators(QCoreApplication::applicationDirPath()));
}

void setProgramFolder(const QString& folder) { programFolderInTest = withSeparator(folder); }

QString userFolder() {
    const QString profile = fromEnvironment("USERPROFILE");
    return withSeparator(profile.isEmpty() ? QDir::toNativeSeparators(QDir::homePath()) : profile);
}

QString withSeparator(const QString& folder) {
    const QChar separator = QDir::separator();
    if (folder.isEmpty() || folder.endsWith(separator) || folder.endsWith('/')) return folder;
    return folder + separator;
}

QString temporaryPath(const QString& folder, const QString& extension) {
    return QString("%1ZRV06_%2_%3%4")
        .arg(withSeparator(folder))
        .arg(QCoreApplication::applicationPid())
        .arg(QUuid::createUuid().toString(QUuid::Id128).left(12), extension);
}

}  // namespace platform
