#include "housekeeping/backup/backup.h"

#include "core/client/client_archives.h"
#include "core/client/selected_client.h"
#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace housekeeping {

namespace {

void stampProfile(const QString& path) {
    const tables::Table COPRO(path);
    const tables::Field* LAST_BU = COPRO.findField("LAST_BU");  // older releases have none
    tables::Cursor company(COPRO);
    if (!LAST_BU || !company.first()) return;
    tables::Unit::run(COPRO, [&](tables::Unit& unit) {
        unit.put(COPRO, company.number(), *LAST_BU, core::today());
    });
}

}  // namespace

bool isBackupName(const QString& name) {
    return core::FNAME_OK(QString(name).replace('.', '_')) &&
           !platform::isDeviceName(name.trimmed() + ".ZIP");
}

QString backupPath(const BackupChoices& choices) {
    return platform::withSeparator(choices.lcBackTo) + choices.lcZipFile.trimmed() + ".ZIP";
}

QStringList filesToBackUp(const BackupChoices& choices) {
    if (choices.lnBFiles == BackupChoices::OfSelectedClient)
        return core::filesNamed(core::selectedClient().gcFileSelected);
    QStringList files = core::filesIn(choices.lcDir1);
    if (choices.llExcludeZips)
        files.removeIf(
            [](const QString& file) { return file.endsWith(".ZIP", Qt::CaseInsensitive); });
    return files;
}

QStringList stampBackupDate(const QStringList& files, core::AskedClientFile& selected) {
    const tables::NoQuestions meanwhile;
    QStringList reasons;
    for (const QString& file : files) {
        if (!file.endsWith(".B1", Qt::CaseInsensitive)) continue;
        try {
            const bool isKnown = core::isSelected(core::stemOf(file)) && selected.isUnchanged();
            stampProfile(file);
            if (isKnown) selected = selectedAsHeIs();
            core::loadProfileOf(core::stemOf(file));
        } catch (const tables::TableError& error) {
            // Another table may be the reason.
            const bool isHere = tables::actualPath(file) == tables::actualPath(error.file);
            const QString where = isHere ? "" : QFileInfo(error.file).fileName() + ":  ";
            reasons += file + "\n( " + where + error.detail + " )";
        }
    }
    return reasons;
}

bool rememberBackupFolder(const QString& folder) {
    const QString before =
        std::exchange(core::settings().gcBU_Dest, platform::withSeparator(folder));
    try {
        const tables::NoQuestions meanwhile;
        core::putInConfiguration({{"BU_DEST", core::storedPath(core::settings().gcBU_Dest)}});
        return !platform::isSamePath(before, core::settings().gcBU_Dest);
    } catch (const tables::TableError&) {
        return false;  // it is proposed until the program ends; the backup is made all the same
    }
}

}  // namespace housekeeping
