#include "updater/main_flow.h"

#include <QDir>

#include "core/clock.h"
#include "core/configuration/installation.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/transfer/update_lock.h"
#include "core/trouble.h"
#include "platform/desktop.h"
#include "platform/folders.h"
#include "platform/programs.h"
#include "tables/memory_file.h"
#include "updater/configuration_table.h"
#include "updater/download.h"
#include "updater/install.h"
#include "updater/messages.h"
#include "updater/windows/unzip.h"

namespace updater {

namespace {

QString askForFolder(const core::TextQuestion& question, const QString& title,
                     const QString& missing) {
    for (;;) {
        const QString folder = core::asking().askText(question).value_or(QString()).trimmed();
        if (folder.isEmpty()) {
            if (core::asking().agree("ABORT?", "Do you wish to abort?")) CLOSE_WIND();
        } else if (QFileInfo(folder).isDir()) {
            return platform::withSeparator(folder);
        } else {
            core::asking().tell(
                title,
                missing + " FOLDER you entered does NOT exist!  Please re-enter folder.\n\n" +
                    folder,
                core::Icon::Stop);
        }
    }
}

void askDeveloper(RunState& run) {
    run.gcSysFiles = askForFolder({"LOCATION OF CFG FILE", "Folder where CFG is located",
                                   platform::systemFolder({}, platform::For::User)},
                                  "FOLDER DOES NOT EXIST!", "CFG");
    run.lcappfolder = askForFolder(
        {"LOCATION OF APPLICATION", "Folder where APPLICATION is located", "C:\\APPS\\"},
        "APPLICATION FOLDER DOES NOT EXIST!", "The");
}

// False: it has said why the run cannot go on.
bool startUp(RunState& run, const QStringList& arguments) {
    run.gcSysFiles = platform::withSeparator(arguments.value(0));
    const QString version = arguments.value(1).startsWith("NONE") ? "" : arguments.value(1);
    run.llCheck4Update = arguments.value(2).startsWith("TRUE");
    run.llrestart = arguments.value(3).startsWith("TRUE");
    if (qEnvironmentVariableIntValue("ZRV_DEVELOPMENT") != 0) askDeveloper(run);
    core::settings().gcSysFiles = run.gcSysFiles;

    if (run.gcSysFiles.isEmpty() || (!version.isEmpty() && !isVersion(version))) {
        tell::invalidExecution();
    } else if (!platform::hasInternetLibrary()) {
        if (!run.llCheck4Update) tell::noInternetLibrary();
    } else if (!findConfiguration(run)) {
        tell::noConfiguration(run.lcappname);
    } else {
        if (!version.isEmpty()) run.lcVerNo = version;
        eraseUnfinishedDownloads(run);
        return true;
    }
    return false;
}

void Check4Update(const RunState& run) {
    QFile::remove(run.updateFoundFlag());
    if (!go_ftp_silently(run)) return;
    tables::MemoryFile variables;
    variables.set("llCheck4Update", true);
    variables.write(run.updateFoundFlag());
}

void RESTART_APP(const RunState& run) {
    const QString name = QFileInfo(run.lcprogram).completeBaseName().toUpper();
    const auto isFolderOf = [&](platform::For whom) {
        return platform::isSameFile(run.gcSysFiles, platform::systemFolder(name, whom));
    };
    const bool isForAll = isFolderOf(platform::For::AllUsers) && !isFolderOf(platform::For::User);
    platform::desktop().start(tables::actualPath(run.programFile()),
                              isForAll ? QStringList{"ALL"} : QStringList());
}

bool hasNeededFolder(const RunState& run) {
    if (run.gndl_option != DownloadAndShare && run.gndl_option != FromSharedFolder) return true;
    if (run.gcDL_SOURCE.isEmpty())
        tell::noFolderSelected();
    else if (QFileInfo(run.gcDL_SOURCE).isDir())
        return true;
    else if (run.gndl_option == DownloadAndShare)
        tell::downloadFolderMissing();
    else
        tell::networkFolderMissing();
    return false;
}

// Never the system folder's, which others may be able to write.
QString makersKey() { return core::installationSetting("Update/PublicKey", {}); }

std::optional<Package> takeLeftover(RunState& run) {
    const std::optional<Descriptor> descriptor = Descriptor::read(run.ownDescriptor());
    if (!descriptor || !core::exists(run.ownPackage())) return {};
    if (!descriptor->isNewerThan(run.programFile())) {
        QFile::remove(run.ownPackage());
        QFile::remove(run.ownDescriptor());
        return {};
    }
    try {
        std::optional<Package> package(std::in_place, run.gcSysFiles, run, makersKey());
        tell::leftoverFound(run.lcappname);
        run.gndl_option = Leftover;
        return package;
    } catch (const Refused&) {
        QFile::remove(run.ownPackage());
        return {};
    }
}

void share(const RunState& run, const Package& package) {
    const auto resolved = [](const QString& folder) {
        return platform::withSeparator(QDir::toNativeSeparators(QDir(folder).canonicalPath()));
    };
    if (resolved(run.gcSysFiles).startsWith(resolved(run.gcDL_SOURCE), Qt::CaseInsensitive)) return;
    try {
        package.copyInto(run.gcDL_SOURCE);
    } catch (const tables::TableError& error) {
        core::tellTrouble(error);  // this computer can be updated all the same
    }
}

std::optional<Package> takeFromServer(RunState& run) {
    run.window.showCentred();
    go_ftp(run);
    run.window.hide();
    if (!run.llContinueOn) return {};
    Package package(run.gcSysFiles, run, makersKey());
    if (run.gndl_option == DownloadAndShare) share(run, package);
    return package;
}

void needNoUpdate(RunState& run) {
    if (run.gndl_option == FromSharedFolder)
        tell::sameAsShared(run.lcappname, run.gcDL_SOURCE);
    else
        tell::mostCurrent(run.lcappname);
    stampNoUpdateNeeded(run);
    run.llupdaterequired = false;
}

std::optional<Package> takeFromSharedFolder(RunState& run) {
    const QString shared = tables::actualPath(run.gcDL_SOURCE + run.package());
    if (!QFile::exists(shared)) {
        tell::nothingShared(run.gcDL_SOURCE);
        CLOSE_WIND();
    }
    const auto ltDT = UNZIP(&run.window, run.programName()).ltDT(shared);
    if (ltDT && !Descriptor{*ltDT, {}}.isNewerThan(run.programFile())) {
        needNoUpdate(run);
        return {};
    }
    Package package(run.gcDL_SOURCE, run, makersKey());
    package.copyInto(run.gcSysFiles);
    return package;
}

std::optional<Package> fetchPackage(RunState& run) {
    if (std::optional<Package> leftover = takeLeftover(run)) return leftover;
    if (run.gndl_option == FromSharedFolder) return takeFromSharedFolder(run);
    if (run.gndl_option == Download || run.gndl_option == DownloadAndShare)
        return takeFromServer(run);
    return {};
}

void installAndTell(RunState& run, const Package& package) {
    QDateTime before = versionOf(run.programFile());
    if (!before.isValid()) before = core::today().addDays(-30).startOfDay();
    if (!install(run, package)) {
        QFile::remove(run.ownPackage());
        return needNoUpdate(run);
    }
    stampInstallation(run);
    QFile::remove(run.ownPackage());
    QFile::remove(run.updateFoundFlag());
    if (!run.llrestart) tell::successful(run.lcappname, before, versionOf(run.programFile()));
}

void update(RunState& run) {
    readOptions(run);
    if (!hasNeededFolder(run)) return;
    if (makersKey().isEmpty()) return tell::noKey(run.lcappname);
    try {
        if (const std::optional<Package> package = fetchPackage(run))
            installAndTell(run, *package);
        else if (run.llupdaterequired)
            return tell::unableToUpdate();
    } catch (const Refused& refused) {
        QFile::remove(run.ownPackage());
        return tell::unableToUpdate(refused.why);
    }
    if (run.llrestart) RESTART_APP(run);
}

// For the program, which has found the note at its start and ends meanwhile.
void finishOnly(const RunState& run, const QString& name, const QStringList& arguments) {
    if (platform::pathBelowFolder(name).isEmpty()) return tell::invalidExecution();
    const QString program = tables::actualPath(run.programFolder + name);
    try {
        becomesFree(program);
    } catch (const tables::TableError&) {  // the exchange will meet it too, and tell
    }
    mendProgramFolder(run.programFolder);
    platform::desktop().start(program, arguments);
}

}  // namespace

void runUpdater(const QStringList& arguments, xfrm& mainWindow) {
    RunState run(mainWindow);
    platform::setProgramFolder(QDir::toNativeSeparators(QDir::currentPath()));
    run.programFolder = run.lcappfolder = platform::programFolder();
    try {
        if (arguments.value(0) == core::FinishOnly)
            return finishOnly(run, arguments.value(1), arguments.mid(2));
        mendProgramFolder(run.programFolder);
        if (startUp(run, arguments)) run.llCheck4Update ? Check4Update(run) : update(run);
    } catch (const RunEnded&) {
    } catch (const tables::TableError& error) {
        if (!run.llCheck4Update) tell::unableToUpdate(error);
    } catch (const std::exception& error) {
        if (!run.llCheck4Update) tell::unableToUpdate(QString::fromUtf8(error.what()));
    }
    mainWindow.hide();
}

}  // namespace updater
