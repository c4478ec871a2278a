#include "housekeeping/backup/restore_messages.h"

#include <QDir>

#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/first_lines.h"
#include "housekeeping/pieces.h"
#include "platform/folders.h"

namespace housekeeping {

using core::asking;

namespace {

// A backup of another program may have brought the name of its folder along.
QString whereTheyAre(const QStringList& restored, const QString& folder) {
    QStringList below;
    for (const QString& client : restored)
        if (client.contains('/')) below += QDir::toNativeSeparators(folder + client);
    if (below.isEmpty()) return {};
    return "\n\nIMPORTANT:  The backup has folders of its own, so these client files are NOT in " +
           folder + " itself, but here:\n\n" + core::firstLines(below);
}

// The proposed folder is the one of the backups. Who restores a client to it goes on with the one that he wanted to
// replace.
QString whatStays(const QStringList& restored, const QString& folder) {
    QStringList same;
    for (const QString& client : restored) {
        const QString inUse = core::settings().gcDataDir + client + ".B1";
        if (core::exists(inUse) && !platform::isSameFile(inUse, folder + client + ".B1"))
            same += client;
    }
    if (same.isEmpty()) return {};
    return "\n\nIMPORTANT:  They were restored to " + folder +
           ".  The following client files in your data folder were NOT changed:\n\n" +
           same.join(", ");
}

}  // namespace

void tellNothingRestored(const QString& why) {
    asking().tell("NOTHING WAS RESTORED!", "Nothing was restored!\n\n" + why, core::Icon::Stop);
}

bool agreesToOverwrite(const QStringList& clients, const QString& folder) {
    return asking().agree("OVERWRITE CLIENT FILES?",
                          "The following client files already exist in " + folder + ":\n\n" +
                              clients.join(", ") +
                              "\n\nAll changes made to them since the backup will be lost.  Do you "
                              "wish to overwrite these client files?",
                          core::Button::No);
}

void tellOutcome(const Restore::Outcome& outcome, const QString& folder) {
    if (outcome.othersLeft > 0 && !outcome.isStopped)
        asking().tell("EXISTING FILES WERE KEPT",
                      QString("%1 file(s) of the backup that are not part of a client file exist "
                              "in the folder already, and were left as they are.")
                          .arg(outcome.othersLeft),
                      core::Icon::Information);
    if (outcome.isComplete())
        return asking().tell("RESTORE COMPLETED!", "The file(s) you selected have been restored!" +
                                                       whereTheyAre(outcome.restored, folder) +
                                                       whatStays(outcome.restored, folder));

    QStringList parts;
    if (outcome.isStopped) parts += "The restore was cancelled.";
    parts += outcome.restored.isEmpty()
                 ? "No client file was restored."
                 : "These client files were restored:  " + outcome.restored.join(", ");
    if (!outcome.notReached.isEmpty())
        parts += "These client files were NOT restored:  " + outcome.notReached.join(", ");
    for (const auto& [client, error] : outcome.refused)
        parts += (client.isEmpty() ? "The files that are not part of a client file were"
                                   : "The client file " + client + " was") +
                 (error.mayBeWritten() ? " POSSIBLY restored:\n" : " NOT restored:\n") +
                 reasonOf(error);
    if (!outcome.unsafe.isEmpty())
        parts += "These files were NOT written, because their names are not safe:\n" +
                 core::firstLines(outcome.unsafe);
    asking().tell("RESTORE NOT COMPLETED!", parts.join("\n\n"), core::Icon::Stop);
}

bool agreesToList(const QString& folder) {
    return asking().agree(
        "ADD FILES TO FILE LISTING?",
        "Do you wish to REFRESH the file listing so that any files restored will be included in "
        "the file listing the next time it is opened?\n\nNOTE:  This may result in files that have "
        "been removed from the file listing that are located in the " +
            folder +
            " folder being added BACK to the file listing.  You may alternatively add files by "
            "using the ADD button at the bottom of the file listing screen");
}

}  // namespace housekeeping
