#include "shell/updates/launcher.h"

#include <QCoreApplication>
#include <QDir>

#include "core/asking.h"
#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/transfer/update_lock.h"
#include "platform/copy_file.h"
#include "platform/desktop.h"
#include "platform/folders.h"
#include "platform/programs.h"
#include "shell/main_window.h"
#include "shell/updates/update_options.h"

namespace shell {

namespace {

constexpr int DaysBetweenUpdates = 30;

QString ourProgramName() {
    return platform::programFileName(core::Settings::gcVerPrefix.chopped(2));
}

bool isTrueCopy(const QString& original, const QString& copy) {
    QFile first(original), second(copy);
    return first.open(QFile::ReadOnly) && second.open(QFile::ReadOnly) &&
           first.size() == second.size() && first.readAll() == second.readAll() &&
           QFileInfo(original).isExecutable() == QFileInfo(copy).isExecutable();
}

bool provideCopy(const QString& original, const QString& copy) {
    return isTrueCopy(original, copy) ||
           (QDir().mkpath(QFileInfo(copy).path()) && platform::copyFile(original, copy));
}

// From this user's own system folder, also with ALL: nobody else can put anything beside it there.
bool startUpdater(const QStringList& arguments) {
    const QString shipped = platform::programFolder();
    const QString own = platform::systemFolder(core::Settings::gcVerPrefix, platform::For::User);
    const QString name = core::exists(shipped + "UPDATER.NEW") ? "UPDATER.NEW" : "UPDATER.EXE";
    const QString updater = tables::actualPath(own + "UPDATER.EXE");
    if (!provideCopy(tables::actualPath(shipped + name), updater)) return false;
    for (const QString& library : platform::librariesIn(shipped))
        if (!provideCopy(shipped + library, own + library)) return false;
    return platform::desktop().start(updater, arguments, shipped);
}

// A program file that is newer than the last update has come in another way. Invalid: it is not known.
QDateTime lastUpdate() {
    QDateTime& gtDL_Last = core::settings().gtDL_Last;
    const QFileInfo program(tables::actualPath(platform::programFolder() + ourProgramName()));
    if (!program.exists() || !gtDL_Last.isValid()) return {};
    const auto written = QDateTime::fromSecsSinceEpoch(program.lastModified().toSecsSinceEpoch());
    if (written > gtDL_Last) {
        gtDL_Last = written;
        core::putInConfiguration({{"DL_LAST", written}});
    }
    return gtDL_Last;
}

bool isRecommended(const QDateTime& last) {
    if (last.date().daysTo(core::today()) < DaysBetweenUpdates || isNotToPromptForUpdate())
        return false;
    core::asking().tell("UPDATE RECOMMENDED",
                        "Since your last update was over 30 days ago, you will prompted to "
                        "download an update.\n\nTo ensure that the included addresses are "
                        "up-to-date, it is recommended that you choose to run the update at this "
                        "time.",
                        core::Icon::Information);
    return true;
}

void tellUpdaterNotStarted(const QString& more = {}) {
    core::asking().tell(
        "UNABLE TO UPDATE!",
        "Update was unable to complete!  Make sure you have administrative rights." + more);
}

// Not every system, and no share, refuses to write a program that runs. The mark of an open file is seen
// everywhere.
void markProgramInUse() {
    static std::unique_ptr<tables::File> program;
    try {
        program =
            tables::File::open(QCoreApplication::applicationFilePath(), tables::File::Access::Read);
    } catch (const tables::TableError&) {
    }
}

}  // namespace

void update_app(bool llDoUpdate) {
    const QDateTime last = lastUpdate();
    if (!llDoUpdate && last.isValid() && !isRecommended(last)) return;
    UPDATE_APP options;
    options.run();
    if (!options.llContinue) return;

    MainWindow* const window = MainWindow::ifAny();
    if (window) window->hide();
    if (!startUpdater({core::settings().gcSysFiles})) tellUpdaterNotStarted();
    if (window) window->quitAtOnce();
}

bool isProgramFolderWhole(const QStringList& arguments) {
    const QString folder = platform::programFolder();
    markProgramInUse();  // first, so that of this program and an updater one always sees the other
    if (core::UpdateLock::isHeld(folder)) {
        core::asking().tell("UPDATE IN PROGRESS!",
                            core::Settings::gc_AppDesc +
                                " is being updated right now.  Start it again when the update has "
                                "finished.");
        return false;
    }
    if (!core::isUpdateCutShort(folder)) return true;
    if (!startUpdater(QStringList{core::FinishOnly, ourProgramName()} + arguments))
        tellUpdaterNotStarted(
            "\n\nAn update was interrupted.  The program can NOT be used until it has been "
            "completed.");
    return false;
}

}  // namespace shell
