#include "shell/configuration/settings_files.h"

#include <QDir>
#include <QRegularExpression>
#include <QSaveFile>

#include "core/configuration/configuration.h"
#include "core/configuration/encipherment.h"
#include "core/configuration/installation.h"
#include "core/configuration/settings.h"
#include "platform/folders.h"
#include "platform/secrets.h"
#include "tables/cursor.h"
#include "tables/file.h"

namespace shell {

using tables::Field;
using tables::Record;

namespace {

constexpr const char* PasswordFields[] = {"SMTP_W1", "SMTP_W2"};
constexpr char KeySetting[] = "Secrets/Key";

// Encrypted, also one that an older release has left in plain; blank when it can't be read.
QString protectedPassword(const QString& stored) {
    if (!platform::isEncrypted(stored)) return core::ENCRYPTIT(stored);
    return core::passwordFromStored(stored) ? stored : QString();
}

enum class Passwords { Protected, Blank };

QByteArray tableWith(Record record, Passwords passwords) {
    for (const char* name : PasswordFields)
        if (const Field* field = record.layout().find(name))
            record.set(*field, passwords == Passwords::Blank
                                   ? QString()
                                   : protectedPassword(record.text(*field)));
    record.markDeleted(false);
    return record.layout().headerBytes(1, false) + QByteArray::fromStdString(record.bytes()) +
           '\x1A';
}

// The folders from the profile down to the system folder.
std::optional<QStringList> wayToSystemFolder() {
    const QString way = QDir(platform::userFolder()).relativeFilePath(core::settings().gcSysFiles);
    QStringList steps = way.split('/', Qt::SkipEmptyParts);
    steps.removeAll(".");
    if (QDir::isAbsolutePath(way) || steps.contains("..")) return {};
    return steps;
}

bool hasOurKey(const platform::OtherUser& user) {
    const QString folder = systemFolderOf(user);
    const QFileInfo own(tables::actualPath(folder + "ZRV_SETTINGS.INI"));
    const QString withoutLinks = QDir(QDir(user.folder).canonicalPath())
                                     .filePath(QDir(user.folder).relativeFilePath(own.filePath()));
    // His settings are not read through a link; then nobody knows his key.
    if (own.exists() && (!own.isFile() || own.canonicalFilePath() != withoutLinks)) return false;
    return core::installationSetting(KeySetting, folder) == core::installationSetting(KeySetting);
}

}  // namespace

void restore_defaults(core::PendingConfiguration& pending) {
    static const QRegularExpression kept(
        R"(^(LAST(FILE|COMP)\d|R\d+_(CODE|TIPS)|RSHADING|ATB_RPT|WTOOLBAR|DL_SOURCE|DL_LAST)$)");
    const Record defaults = core::newConfiguration(core::openConfiguration());
    for (const Field& field : defaults.layout().fields())
        if (!kept.match(QString::fromLatin1(field.name)).hasMatch())
            pending.set(field.name, defaults.value(field));
}

std::optional<SavedSettings> readSavedSettings(const QString& file, const tables::Layout& ours) {
    if (!file.endsWith("CFG", Qt::CaseInsensitive) || !QFileInfo(file).isFile()) return {};
    try {
        const tables::Table SAVEDCFG(file, {.readOnly = true, .ask = false, .withIndex = false});
        const auto isSame = [](const Field& a, const Field& b) {
            return a.name == b.name && a.type == b.type && a.width == b.width;
        };
        tables::Cursor rows(SAVEDCFG);
        if (!std::ranges::equal(SAVEDCFG.layout().fields(), ours.fields(), isSame) || !rows.next())
            return {};
        SavedSettings saved;
        for (const Field& field : SAVEDCFG.layout().fields()) {
            if (!rows.record().isReadable(field)) return {};
            saved[field.name] = rows.record().value(field);
        }
        for (const char* name : PasswordFields)
            if (const Field* field = SAVEDCFG.findField(name))
                saved[name] = protectedPassword(rows.text(*field));
        return saved;
    } catch (const tables::TableError&) {
        return {};
    }
}

QString withExtensionCFG(const QString& file) {
    if (file.endsWith("CFG", Qt::CaseInsensitive)) return file;
    return file + (file.endsWith('.') ? "CFG" : ".CFG");
}

QString saveSettings(const Record& configuration, const QString& file) {
    const QByteArray bytes = tableWith(configuration, Passwords::Protected);
    QSaveFile saved(file);
    const bool isWritten = saved.open(QFile::WriteOnly) && saved.write(bytes) == bytes.size() &&
                           saved.flush() && saved.commit();
    return isWritten ? QString() : saved.errorString();
}

std::vector<platform::OtherUser> usersToCopyTo() {
    if (!core::settings().gcAllUsers.isEmpty() || !wayToSystemFolder()) return {};
    return platform::otherUsers();
}

QString systemFolderOf(const platform::OtherUser& user) {
    return platform::withSeparator(user.folder +
                                   wayToSystemFolder().value().join(QDir::separator()));
}

bool copySettings(const Record& configuration, const platform::OtherUser& user) {
    return platform::putIntoProfile(
        user.folder, wayToSystemFolder().value() << QFileInfo(core::configurationPath()).fileName(),
        tableWith(configuration, hasOurKey(user) ? Passwords::Protected : Passwords::Blank));
}

}  // namespace shell
