#include "platform/folders.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>
#include <QStandardPaths>
#include <QStorageInfo>
#include <QUuid>

#include "platform/processes.h"
#include "tables/error.h"
#include "tables/file.h"

namespace platform {

namespace {

constexpr char TemporaryPrefix[] = "ZRV06_";

QString programFolderInTest;

QString fromEnvironment(const char* name) {
    return QDir::toNativeSeparators(qEnvironmentVariable(name));
}

// A folder that is still to be made lies where its nearest one does.
QStorageInfo storageOf(const QString& path) {
    if (!isReachable(path)) return {};
    QFileInfo nearest(path);
    while (!nearest.exists() && !nearest.isRoot())
        nearest.setFile(nearest.absolutePath());
    return QStorageInfo(nearest.absoluteFilePath());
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

QString systemFolder(const QString& name, For whom) {
    const QString profile =
        fromEnvironment(whom == For::AllUsers ? "ALLUSERSPROFILE" : "USERPROFILE");
    if (profile.isEmpty()) {
#ifdef Q_OS_WIN
        return withSeparator(QDir::toNativeSeparators(QDir::currentPath()));
#else
        return withSeparator(QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) +
                             '/' + name);
#endif
    }
    QString folder = withSeparator(profile);
    // Profiles lie in C:\Documents and Settings on the oldest systems.
    if (profile.mid(1, 11).compare(":\\Documents", Qt::CaseInsensitive) == 0)
        folder += QDir::toNativeSeparators("Application Data/");
    else if (whom == For::User)
        folder += QDir::toNativeSeparators("AppData/Local/");
    return withSeparator(folder + name);
}

QString startOfDataFolder() {
    const QString root = rootOf(QDir::currentPath());
    return root == "/" || qEnvironmentVariableIsSet("ZRV_DATA_IN_PROFILE") ? userFolder() : root;
}

QString inCapitals(const QString& path) {
#ifdef Q_OS_WIN
    // Letter by letter, as Windows compares them: STRASSE would be another folder than Straße.
    QString capitals = path;
    for (QChar& letter : capitals)
        if (letter.toUpper().toLower() == letter) letter = letter.toUpper();
    return capitals;
#else
    return path;
#endif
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

bool isSameFile(const QString& a, const QString& b) {
    using tables::File;
    const auto first = File::identify(a), second = File::identify(b);
    if (first || second) return first == second;
    const QFileInfo missing(QDir::cleanPath(a)), alsoMissing(QDir::cleanPath(b));
    if (missing.fileName().compare(alsoMissing.fileName(), Qt::CaseInsensitive) != 0) return false;
    const auto folder = File::identify(missing.absolutePath()),
               otherFolder = File::identify(alsoMissing.absolutePath());
    if (folder || otherFolder) return folder == otherFolder;
    return missing.absoluteFilePath().compare(alsoMissing.absoluteFilePath(),
                                              Qt::CaseInsensitive) == 0;
}

qint64 driveSize(const QString& path) { return qMax(0, storageOf(path).bytesTotal()); }
qint64 freeSpace(const QString& path) { return qMax(0, storageOf(path).bytesAvailable()); }

bool isDeviceName(const QString& fileName) {
    static const QRegularExpression devices(
        R"(^ *(CON|PRN|AUX|NUL|CONIN\$|CONOUT\$|(COM|LPT)[0-9¹²³]) *(\.|$))",
        QRegularExpression::CaseInsensitiveOption);
    return fileName.contains(devices);
}

QString temporaryPath(const QString& folder, const QString& extension) {
    return withSeparator(folder) + TemporaryPrefix +
           QString::number(QCoreApplication::applicationPid()) + '_' +
           QUuid::createUuid().toString(QUuid::Id128).left(12) + extension;
}

void eraseTemporaryFiles(const QString& folder) {
    QDir files(folder);
    const auto kinds = QDir::Files | QDir::Hidden | QDir::System;
    for (const QString& name : files.entryList({TemporaryPrefix + QString('*')}, kinds)) {
        // Older releases wrote no number.
        const qint64 process = name.section('_', 1, 1).toLongLong();
        const bool isOwn = process == QCoreApplication::applicationPid();
        if (process <= 0 || isOwn || !isRunning(process)) files.remove(name);
    }
}

bool isTemporaryName(const QString& fileName) {
    static const QRegularExpression form(QString("\\A%1\\d+_[0-9a-f]{12}").arg(TemporaryPrefix));
    return fileName.contains(form);
}

void eraseAbandonedFiles(const QString& folder) {
    constexpr int AnHour = 3600;
    const auto kinds = QDir::Files | QDir::Hidden | QDir::System;
    const QString all = TemporaryPrefix + QString('*');
    for (const QFileInfo& file : QDir(folder).entryInfoList({all}, kinds)) {
        if (!isTemporaryName(file.fileName()) || file.isSymLink() ||
            file.lastModified().secsTo(QDateTime::currentDateTime()) < AnHour)
            continue;
        try {
            using tables::File;
            File::open(file.filePath(), File::Access::ReadWrite, File::Sharing::Exclusive);
            QFile::remove(file.filePath());
        } catch (const tables::TableError&) {  // it is somebody's after all
        }
    }
}

}  // namespace platform
