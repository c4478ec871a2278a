#include "updater/package/release.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QSaveFile>

#include "platform/copy_file.h"
#include "platform/folders.h"
#include "platform/programs.h"
#include "platform/transfer/signatures.h"
#include "tables/error.h"
#include "updater/package/package.h"

namespace updater {

namespace {

[[noreturn]] void cannotRelease(const QString& file, const QString& why) {
    throw tables::TableError(tables::Trouble::Failed, file, why);
}

QByteArray allOf(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) cannotRelease(path, file.errorString());
    return file.readAll();
}

// As a text, since QSettings would drop the comments.
void putKeyInto(const QString& settingsFile, const QString& publicKey) {
    QString text = QString::fromUtf8(allOf(settingsFile));
    const QRegularExpression line("^PublicKey=[^\r\n]*", QRegularExpression::MultilineOption);
    if (!text.contains(line)) text += "\n[Update]\nPublicKey=\n";
    text.replace(line, "PublicKey=\"" + publicKey + '"');
    QSaveFile file(settingsFile);
    if (!file.open(QFile::WriteOnly) || file.write(text.toUtf8()) < 0 || !file.commit())
        cannotRelease(settingsFile, file.errorString());
}

bool liesBelow(const QString& path, const QString& folder) {
    return (QFileInfo(path).canonicalFilePath() + '/')
        .startsWith(QFileInfo(folder).canonicalFilePath() + '/');
}

QStringList filesBelow(const QString& folder) {
    QStringList paths;
    QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext())
        paths += QDir(folder).relativeFilePath(files.next());
    paths.sort();
    return paths;
}

}  // namespace

QString makeKeyPair(const QString& secretKeyFile) {
    const QString secretKey = platform::newSecretKey();
    QFile file(secretKeyFile);
    if (!file.open(QFile::WriteOnly | QFile::NewOnly, QFile::ReadOwner | QFile::WriteOwner) ||
        file.write(secretKey.toLatin1() + '\n') < 0 || !file.flush())
        cannotRelease(secretKeyFile, file.errorString());
    return platform::publicKeyOf(secretKey);
}

void makeRelease(const QString& programFolder, const QString& secretKeyFile,
                 const UpdateNames& names, const QString& into) {
    const QString from = platform::withSeparator(QDir(programFolder).absolutePath()),
                  to = platform::withSeparator(QDir(into).absolutePath());
    const QString secretKey = QString::fromLatin1(allOf(secretKeyFile)).trimmed();
    const QString publicKey = platform::publicKeyOf(secretKey);
    const QString programName = platform::programFileName(names.lcProgPrefix);
    if (publicKey.isEmpty()) cannotRelease(secretKeyFile, "this is no secret key");
    if (!versionOf(from + programName).isValid())
        cannotRelease(from + programName, "it is missing");
    QDir().mkpath(to);
    for (const QString& apart : {secretKeyFile, to})
        if (liesBelow(apart, from)) cannotRelease(apart, "it must not lie in the program folder");

    putKeyInto(tables::actualPath(from + "ZRV_SETTINGS.INI"), publicKey);
    if (!platform::copyFile(tables::actualPath(from + "UPDATER.EXE"), from + "UPDATER.NEW"))
        cannotRelease(from + "UPDATER.EXE", "it could not be copied");
    const QString package = to + names.package();
    platform::writeZipOfFolder(package, from, filesBelow(from));

    const QByteArray bytes = allOf(package);
    const platform::ZipArchive archive(package, bytes);
    const auto* program = memberNamed(archive, programName);
    if (!program) cannotRelease(from + programName, "it is no file");
    Descriptor descriptor{readAsUniversal(program->time), {}};
    descriptor.lcSignature =
        platform::signatureOf(descriptor.whatIsSigned(names, bytes), secretKey);
    descriptor.write(to + names.descriptor());
    try {
        const Package asTheUpdaterTakesIt(to, names, publicKey);
    } catch (const Refused& refused) {
        QFile::remove(to + names.descriptor());
        cannotRelease(package, refused.why);
    }
}

}  // namespace updater
