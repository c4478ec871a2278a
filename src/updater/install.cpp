#include "updater/install.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QThread>

#include "core/transfer/update_lock.h"
#include "updater/messages.h"
#include "updater/package/installation.h"
#include "updater/windows/unzip.h"

namespace updater {

using tables::TableError;
using tables::Trouble;

namespace {

// The lock is given back before a failure is told, so that no message keeps others out. False: another
// updater has it.
bool whileLocked(const QString& programFolder, const std::function<void()>& work) {
    std::optional<core::UpdateLock> lock;
    try {
        lock.emplace(programFolder);
    } catch (const TableError& error) {
        if (error.trouble != Trouble::InUse) throw;
        return false;
    }
    finishOrUndo(programFolder);
    work();
    return true;
}

}  // namespace

bool becomesFree(const QString& programFile) {
    using tables::File;
    for (const QDeadlineTimer end(patienceWithProgram);; QThread::msleep(20)) {
        try {
            File::open(programFile, File::Access::ReadWrite, File::Sharing::Exclusive);
            return true;
        } catch (const TableError& error) {
            if (error.trouble == Trouble::NotFound) return true;
            if (error.trouble != Trouble::InUse) throw;
            if (end.hasExpired()) return false;
        }
    }
}

void mendProgramFolder(const QString& programFolder) {
    // Without a note, what a killed updater has left only takes room.
    if (!QFile::exists(programFolder + core::UpdateFolder)) return;
    try {
        if (whileLocked(programFolder, [] {}) || !core::isUpdateCutShort(programFolder)) return;
        tell::anotherUpdater();
    } catch (const TableError& error) {
        if (!core::isUpdateCutShort(programFolder)) return;
        tell::stillCutShort(error);
    }
    CLOSE_WIND();
}

bool install(RunState& run, const Package& package) {
    enum { Installed, NotNewer, InUse, Cancelled } outcome = NotNewer;
    const auto work = [&] {
        // Only now: another updater may have been here meanwhile.
        if (!package.descriptor().isNewerThan(run.programFile())) return;
        outcome = InUse;
        if (!becomesFree(run.programFile())) return;
        run.window.showCentred();
        UNZIP form(&run.window, run.programName());
        outcome = form.extract(package, run.programFolder) ? Installed : Cancelled;
    };
    try {
        if (!whileLocked(run.programFolder, work))
            tell::anotherUpdater();
        else if (outcome == InUse)
            tell::inUse(run.lcappname);
        else if (outcome == Cancelled)
            tell::unableToUpdate();
        else
            return outcome == Installed;
    } catch (const TableError& error) {
        if (core::isUpdateCutShort(run.programFolder))
            tell::stillCutShort(error);
        else if (error.trouble == Trouble::Denied && !run.window.isVisible())  // nothing was begun
            tell::noRights();
        else
            tell::unableToUpdate(error);
    }
    CLOSE_WIND();
}

}  // namespace updater
