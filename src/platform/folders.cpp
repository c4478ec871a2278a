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

QString startOfDataFolder() {
    const QString root = rootOf(QDir::currentPath());
    return root == "/" ? userFolder() : root;
}

QString withSeparator(const QString& folder) {
    const QChar separator = QDir::separator();
    if (folder.isEmpty() || folder.endsWith(separator) || folder.endsWith('/')) return folder;
    return folder + separator;
}

QString rootOf(const QString& path) {
    const QString native = QDir::toNativeSeparators(path);
    if (native.startsWith("\\\\")) {
        const QStringList parts = native.mid(2).split('\\');  // server, share, folders
        return "\\\\" + parts.mid(0, 2).join('\\') + '\\';
    }
    if (native.size() > 1 && native[1] == ':') return native.left(2) + '\\';
    if (native.isEmpty() || native.startsWith('/')) return native.left(1);
    return rootOf(QDir::currentPath());
}

bool isReachable(const QString& path) { return QFileInfo::exists(rootOf(path)); }

QString temporaryPath(const QString& folder, const QString& extension) {
    return QString("%1ZRV06_%2_%3%4")
        .arg(withSeparator(folder))
        .arg(QCoreApplication::applicationPid())
        .arg(QUuid::createUuid().toString(QUuid::Id128).left(12), extension);
}

}  // namespace platform
