#include "housekeeping/backup/backup_choices.h"

#include <QFileInfo>

#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/clock.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "core/files.h"
#include "platform/folders.h"
#include "tables/error.h"

namespace housekeeping {

using core::selectedClient;
using core::settings;

namespace {

// A share or a floppy disk can be chosen, but is not proposed.
bool isUsableBackupFolder(const QString& folder) {
    const QString root = platform::rootOf(folder).toUpper();
    return !root.startsWith("\\\\") && !core::isOnFloppyDisk(root) && QFileInfo(folder).isDir();
}

// From the disk, where a colleague's backup shows too. A damaged profile must not keep from restoring it.
QDate lastBackupOf(const QString& stem) {
    try {
        const tables::NoQuestions meanwhile;
        const tables::Record profile = core::profileOf(stem);
        const tables::Field* LAST_BU = profile.layout().find("LAST_BU");
        return LAST_BU ? profile.date(*LAST_BU) : QDate();
    } catch (const tables::TableError&) {
        return {};
    }
}

}  // namespace

core::AskedClientFile selectedAsHeIs() {
    if (!selectedClient().glFileSelected) return {};
    return core::AskedClientFile(core::ownStem(selectedClient().gcFileSelected));
}

BackupChoices::BackupChoices()
    : lcDir1(settings().gcDataDir),
      lcBackTo(isUsableBackupFolder(settings().gcBU_Dest) ? settings().gcBU_Dest
                                                          : settings().gcDataDir),
      lcDestination(lcBackTo) {
    lcZipFile = proposedName(lnBFiles);
    if (!selectedClient().glFileSelected) return;
    lcDir1 = core::folderOf(selectedClient().gcFileSelected);
    if (const QDate last = lastBackupOf(selectedClient().gcFileSelected); last.isValid())
        lcLastBkup = "Last Backup: " + core::SayDate(last, 2);
}

QString BackupChoices::proposedName(int lnBFiles) {
    const QString name =
        lnBFiles == OfFolder ? "ZRV" : QFileInfo(selectedClient().gcFileSelected).fileName();
    return name + "_BACKUP_" + core::today().toString("MM_dd_yyyy");
}

QString whereBackupsLie() {
    const QString& folder = settings().gcBU_Dest;
    return QFileInfo(folder).isDir() ? platform::withSeparator(folder) : settings().gcDataDir;
}

}  // namespace housekeeping
