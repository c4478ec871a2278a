#include "shell/updates/updater_files.h"

#include <QDir>
#include <QFileInfo>

#include "core/asking.h"
#include "core/configuration/settings.h"
#include "platform/copy_file.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace shell {

using core::settings;

namespace {

QString own(const QString& name) { return tables::actualPath(settings().gcSysFiles + name); }
bool hasOwn(const QString& name) { return QFile::exists(own(name)); }

// What fails now, because the updater still runs perhaps, is tried again at the next start.
void copyUpdaterFiles() {
    const QDir shipped(platform::programFolder());
    for (const QFileInfo& file : shipped.entryInfoList({"UPDATER.*"}, QDir::Files))
        platform::copyFile(file.filePath(), own(file.fileName()));
}

bool isAnotherDelivered() {
    const QFileInfo delivered(tables::actualPath(platform::programFolder() + "UPDATER.NEW"));
    return delivered.exists() &&
           delivered.lastModified().date() != QFileInfo(own("UPDATER.EXE")).lastModified().date();
}

bool moveOldOneAside() {
    QFile::remove(own("UPDATER.OLD"));
    return QFile::rename(own("UPDATER.EXE"), own("UPDATER.OLD"));
}

}  // namespace

void provideUpdater() {
    if (!hasOwn("UPDATER.EXE") && !hasOwn("UPDATER.NEW")) copyUpdaterFiles();
}

void CHK_FOR_NEW_UPDATE_APP() {
    if (!hasOwn("UPDATER.EXE") || isAnotherDelivered()) copyUpdaterFiles();
    if (!hasOwn("UPDATER.NEW") || settings().glDevelopment) return;
    if (!hasOwn("UPDATER.EXE") || moveOldOneAside()) {
        QFile::rename(own("UPDATER.NEW"), own("UPDATER.EXE"));
        return;
    }
    core::asking().tell(
        "COULD NOT UPDATE AUTO-UPDATE PROGRAM!",
        "There is a new AUTO-UPDATE program on your computer, but the old one could not be "
        "removed!\n\nYou will receive this message each time the program is started until the OLD "
        "one is removed.  You should try to manually delete the file:  UPDATER.EXE in the folder " +
            settings().gcSysFiles);
}

}  // namespace shell
