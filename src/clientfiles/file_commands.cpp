#include "clientfiles/file_commands.h"

#include <QFileInfo>

#include "clientfiles/listing/file_list_messages.h"
#include "core/asking.h"
#include "core/client/client_files.h"
#include "core/client/create_files.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "core/files.h"
#include "core/trouble.h"
#include "platform/folders.h"

namespace clientfiles {

using core::asking;
using core::Button;
using core::Member;
using tables::Trouble;

namespace {

QString reasonFor(const tables::TableError& error) {
    if (error.trouble == Trouble::InUse)
        return "Someone else is using the following file:\n\n" + error.file +
               "\n\nPlease try again when they have finished.";
    if (error.trouble == Trouble::Outdated) return error.detail;
    if (error.trouble == Trouble::Denied)
        return "You do not have the necessary RIGHTS to the following file:\n\n" + error.file;
    return error.file + "\n\n" + error.detail;
}

// A colleague in the file is no error to write down, and no reason to close the list.
bool tryTo(const QString& done, const QString& stem, const std::function<void()>& work) {
    try {
        const tables::NoQuestions meanwhile;
        work();
        return true;
    } catch (const tables::TableError& error) {
        if (error.mayBeWritten()) {
            core::tellTrouble(error);
            return false;
        }
        asking().tell("FILE NOT " + done + '!',
                      "The file " + stem + " has NOT been " + done + "!\n\n" + reasonFor(error));
        return false;
    }
}

bool tryToErase(const ListedFile& file, const core::AskedClientFile& asked) {
    const bool isErased = tryTo("DELETED", file.stem(), [&] {
        asked.requireUnchanged();  // it may be gone, under another name
        if (!core::filesOf(file.stem()).isEmpty()) core::eraseClientFile(file.stem(), asked);
    });
    forgetDeletedSelection();
    return isErased;
}

// Finishes first what a crash has cut short.
bool hasProfile(const QString& stem) {
    try {
        return core::IS_DATA_FILE(memberPath(stem, Member::COPRO));
    } catch (const tables::TableError&) {
        return true;  // somebody is at work on it
    }
}

void offerToRemove(FileListTable& list, const ListedFile& file, const QString& notFound) {
    const QString note =
        QFileInfo(file.FOLDER).isDir() ? "" : "NOTE:  The folder does NOT exist!\n\n";
    if (asking().agree(
            "FILE NOT FOUND! - REMOVE?",
            notFound + "\n\n" + note + "DO YOU WISH TO REMOVE THIS FILE FROM THE FILE LISTING?"))
        list.remove(file.stem());
}

QString pathLine(const ListedFile& file) {
    return "\n\nPath and Filename:  " + file.stem() + "\n\n";
}

QString description(const ListedFile& file) {
    return pathLine(file) + "Company:  " + file.COMPANY +
           "\n\nYear-End:  " + core::SayDate(file.YR_END, 8) +
           "\n\nLast Modified:  " + core::SayDate(file.LAST_MODI, 6) + "\n\n";
}

// Empty when it is not to be copied.
QString folderToCopyTo(const ListedFile& file) {
    const QString folder = [] {
        const ProgressNote note("SELECT FOLDER TO COPY FILE TO");
        return asking().chooseFolder(
            {"Copy File to Folder", "Select Folder", core::settings().gcDataDir});
    }();
    if (folder.isEmpty())
        asking().tell("NO FOLDER SELECTED!",
                      "Since you did not select a FOLDER, the file will not be copied!");
    else if (core::isSameClientFile(file.stem(), folder + file.FILENAME))
        asking().tell("INVALID FOLDER SELECTED!",
                      "Since you selected the same FOLDER as the one the file already resides in, "
                      "the file can not be copied!");
    else
        return folder;
    return {};
}

}  // namespace

std::optional<core::AskedClientFile> clientThere(const QString& stem) {
    if (!hasProfile(stem) && !core::exists(memberPath(stem, Member::COA))) return {};
    return core::AskedClientFile(stem);
}

bool tryToCopy(const ListedFile& file, const QString& to,
               const std::optional<core::AskedClientFile>& replaced, const QString& progressNote) {
    const bool isCopied = tryTo("COPIED", file.stem(), [&] {
        const ProgressNote note(progressNote);
        if (!replaced) core::refuseClientFile(to);
        core::copyClientFile(file.stem(), to, replaced.value_or(core::AskedClientFile()));
    });
    if (isCopied) readAgain(to);
    return isCopied;
}

bool tryToRename(const ListedFile& file, const QString& newName) {
    return tryTo("RENAMED", file.stem(), [&] { core::renameClientFile(file.stem(), newName); });
}

bool CHECK_FILE_EXIST(FileListTable& list, const ListedFile& file, const QString& lcDoWhat) {
    if (hasProfile(file.stem())) return true;
    offerToRemove(list, file,
                  "The option you selected ( " + lcDoWhat +
                      " ) can not be performed because the file " + file.FILENAME +
                      " was not found in the folder " + file.FOLDER + '.');
    return false;
}

bool canBeSelected(FileListTable& list, const ListedFile& file) {
    if (hasProfile(file.stem()) && core::exists(memberPath(file.stem(), Member::COA))) return true;
    offerToRemove(list, file,
                  "The file you selected was NOT found!\n\nCOMPANY:  " + file.COMPANY +
                      "\n\nPATH and FILENAME:  " + file.stem());
    return false;
}

QString copyListedFile(FileListTable& list, const ListedFile& file) {
    const QString folder = folderToCopyTo(file);
    if (folder.isEmpty()) return {};
    const QString copy = folder + file.FILENAME, profile = memberPath(copy, Member::COPRO);
    const auto replaced = clientThere(copy);
    if (replaced && !asking().agree("OVERWRITE FILE?",
                                    "The file already exists in the " + folder +
                                        " folder!\n\nOK TO OVERWRITE FILE?",
                                    Button::No))
        return {};
    if (!core::Create_Files_OK(profile, file.stem()) ||
        !tryToCopy(file, copy, replaced, "COPYING FILE ..."))
        return {};
    asking().tell("FILE SUCCESSFULLY COPIED!",
                  "The file " + file.stem() + " has been copied to " + copy + '!');
    if (!asking().agree(
            "ADD FILE TO FILE LISTING?",
            "Do you wish to add the file to the file listing?\n\n" + platform::inCapitals(copy)))
        return {};
    list.ADD_FILE(profile);
    return copy;
}

bool deleteListedFile(FileListTable& list, const ListedFile& file) {
    const core::AskedClientFile asked(file.stem());
    if (!asking().agree(
            "DELETE FILE?",
            "Delete the following file?" + description(file) +
                "WARNING - The file will be ERASE from the DISK as if it never existed!",
            Button::No) ||
        !asking().agree("CONFIRM DELETION!", "CONFIRM:  OK to DELETE file?", Button::No) ||
        !tryToErase(file, asked))
        return false;
    list.remove(file.stem());
    return true;
}

bool removeListedFile(FileListTable& list, const ListedFile& file) {
    const core::AskedClientFile asked(file.stem());
    if (!asking().agree("REMOVE FILE?",
                        "OK to remove the following file from the file listing?" +
                            description(file) +
                            "NOTE - The file will be REMOVED from the file listing, but NOT "
                            "deleted from your computer."))
        return false;
    const auto agrees = [&](const QString& before, const QString& after) {
        return asking().agree("DELETE FILE FROM DISK?", before + pathLine(file) + after,
                              Button::No);
    };
    if (agrees("Do you also wish to DELETE the file from the DISK?",
               "WARNING - If you DELETE the file, it will be ERASED as if it never existed!!!") &&
        agrees("You are about to DELETE a file from the DISK!",
               "CONFIRM:  YES, I want to DELETE the file from the disk?") &&
        !tryToErase(file, asked))
        return false;
    list.remove(file.stem());
    return true;
}

void forgetDeletedSelection() {
    core::SelectedClient& client = core::selectedClient();
    if (client.gcFileSelected.isEmpty() || hasProfile(client.gcFileSelected)) return;
    client.glFileSelected = false;
    client.gcFileSelected.clear();
    asking().updateStatusPanel();
}

}  // namespace clientfiles
