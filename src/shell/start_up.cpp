#include "shell/start_up.h"

#include <QDir>
#include <QFile>

#include "core/client_tables.h"
#include "core/configuration.h"
#include "core/dates.h"
#include "core/selection.h"
#include "core/settings.h"
#include "platform/folders.h"
#include "platform/rights.h"
#include "shell/command.h"

namespace shell {

using core::settings;

void SYSTEM_SETUP(const QString& word) {
    static const core::ClientTableRules rules;
    tables::setTableRules(&rules);
    tables::setBusyQuestion(askToRetry);

    const bool forAll = word.startsWith("ALL");
    core::Settings& ours = settings();
    ours.gcAllUsers = forAll ? "ALL" : "";
    ours.gcSysAllUsers = platform::systemFolder(ours.gcVerPrefix, platform::For::AllUsers);
    ours.gcSysFiles =
        forAll ? ours.gcSysAllUsers : platform::systemFolder(ours.gcVerPrefix, platform::For::User);
    ours.gcTempDir = platform::withSeparator(ours.gcSysFiles + "TEMP");
    // Where that fails, making the configuration tells why.
    QDir().mkpath(ours.gcTempDir);
    QDir().mkpath(ours.gcSysAllUsers);
    core::DECLARE_PUBLICS();
}

void prepareConfiguration(const QString& word) {
    if (word.startsWith("NEWCFG")) QFile::remove(core::configurationPath());
    core::MAKE_CFG();
    shareSystemFolder();
    if (word.startsWith("ASK2UPDATE")) QFile::remove(settings().gcSysFiles + "NOASK2UPDATE.MEM");
}

void shareSystemFolder() {
    const core::Settings& ours = settings();
    // Where the computer has no folder for all users, it is this user's own.
    const QString own = platform::systemFolder(ours.gcVerPrefix, platform::For::User);
    if (!ours.gcAllUsers.isEmpty() && ours.gcSysFiles != own)
        platform::letEverybodyWrite(ours.gcSysFiles);
}

void openLastFile(const QString& word) {
    const QString stem = core::stemOfRecent(settings().gcLastFile[1]);
    // Nobody waits for a floppy disk at the start.
    if (stem.isEmpty() || core::isOnFloppyDisk(stem)) return;
    if (settings().glAutoSelect && !word.startsWith("NOSELECT")) core::QuikSelect("1", false);
}

QString programCaption() {
    const core::Settings& ours = settings();
    return ours.gc_AppDesc + " - Version " + ours.gc_VerNum + " - " +
           core::SayDate(ours.gc_VerDate, 1);
}

}  // namespace shell
