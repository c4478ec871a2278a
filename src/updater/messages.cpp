#include "updater/messages.h"

#include "core/asking.h"

namespace updater::tell {

using core::asking;
using core::Icon;

namespace {

void cannotComplete(const QString& reason) {
    asking().tell("UPDATE CAN NOT COMPLETE!",
                  "This APPLICATION UPDATER program can not continue for the following reason.\n\n"
                  "The Update Defaults selected in the Configuration indicates that you want to " +
                      reason +
                      "\n\nYou should run the Configuration in the application and change the "
                      "Update Defaults, then run the option Update from the Help Menu.",
                  Icon::Stop);
}

QString fileAndDetail(const tables::TableError& error) {
    return error.file + "\n( " + error.detail + " )";
}

}  // namespace

void invalidExecution() {
    asking().tell("INVALID EXECUTION!",
                  "This program can only be run from within a HALVIK application!");
}

void noInternetLibrary() {
    asking().tell("UPDATE CANNOT PROCEED!",
                  "A file ( WININET.DLL ) required for internet access in Windows was not found in "
                  "your Window's system folder!  Without this file, this program can not download "
                  "the update file from the FTP site.\n\nContact HALVIK Technical Support for "
                  "further instructions!",
                  Icon::Stop);
}

void noConfiguration(const QString& name) {
    asking().tell("CFG FILE NOT FOUND!",
                  "The configuration file ( extension is CFG ) for " + name +
                      " was not found! Without this file, the application can NOT be updated!\n\n"
                      "Try re-starting " +
                      name + " and run the update option again!",
                  Icon::Stop);
}

void noKey(const QString& name) {
    asking().tell("NO KEY FOR UPDATES!",
                  "This copy of " + name +
                      " does not have the key that is needed to verify that an update comes from "
                      "HALVIK.  Without it, no update can be installed.\n\nContact HALVIK "
                      "Technical Support for further instructions!",
                  Icon::Stop);
}

void noFolderSelected() {
    cannotComplete(
        "save the update file to a folder for others to download; however, a download folder was "
        "not selected.  ");
}

void downloadFolderMissing() {
    cannotComplete(
        "save the update file to a folder for others to download; however, the download folder "
        "selected no longer exists or is currently not accessible.");
}

void networkFolderMissing() {
    cannotComplete(
        "update from a file saved on the network; however, the network folder selected no longer "
        "exists or is currently not accessible.");
}

void leftoverFound(const QString& name) {
    asking().tell("UPDATE FILE FOUND!",
                  "An UPDATE file for " + name +
                      " was found that contains a more RECENT version than the one you are "
                      "running! It appears that this update was downloaded at an earlier time and "
                      "has not been installed on your computer.\n\nPress any key to continue!",
                  Icon::Information);
}

void mostCurrent(const QString& name) {
    asking().tell("YOU ARE USING THE MOST CURRENT VERSION!",
                  "There is no need to download and install the update file.  You are running the "
                  "most current version of " +
                      name + ".\n\nYou can now re-start " + name + '.');
}

void sameAsShared(const QString& name, const QString& folder) {
    asking().tell("UPDATE NOT REQUIRED!",
                  "The version of " + name +
                      " that you are running is the same as the one found here:\n\n" + folder +
                      "\n\nNOTE - There may be a more current version on the HALVIK FTP site!\n\n"
                      "You can now re-start " +
                      name + '.');
}

void nothingShared(const QString& folder) {
    asking().tell("UPDATE FILE NOT FOUND!",
                  "The Update Defaults set in the Configuration Wizard indicates that you want to "
                  "update the application using an update file that will be downloaded by someone "
                  "else to the following folder:\n\n" +
                      folder +
                      "\n\nHowever, an update file was NOT found in this folder.  This could mean "
                      "that there are no updates available or it could mean that someone else must "
                      "download the update before you can install it.\n\nIf you wish, you can run "
                      "the Configuration Wizard and change the Update Defaults so you can download "
                      "and install the update.");
}

void inUse(const QString& name) {
    asking().tell("UNABLE TO UPDATE - FILE IN USE!",
                  "Unable to update " + name +
                      "!\n\nIt appears that the program is being used by someone.  While the "
                      "program is in use, it can NOT be updated.  Verify that no one is using the "
                      "program and try updating again.");
}

void anotherUpdater() {
    asking().tell("UPDATE IN PROGRESS!",
                  "The program is being updated by someone else right now.  Wait until that update "
                  "has finished.");
}

void noRights() {
    asking().tell("UNABLE TO UPDATE!",
                  "Update was unable to complete!  Make sure you have administrative rights.");
}

void successful(const QString& name, const QDateTime& before, const QDateTime& after) {
    const auto text = [](const QDateTime& time) {
        return time.toLocalTime().toString("MM/dd/yyyy hh:mm:ss AP");
    };
    asking().tell("UPDATE SUCCESSFUL!",
                  "Congratulations!  Your program was successfully updated from\n\n" +
                      text(before) + "  to  " + text(after) +
                      "\n\nYou are now ready to restart the updated version of " + name + '.');
}

void unableToUpdate(const QString& why) {
    asking().tell("UNABLE TO UPDATE APPLICATION!",
                  "Something went wrong!  The UPDATE was not downloaded or the UPDATE could not be "
                  "saved to the download location!\n\nTry running the UPDATE option again or "
                  "contact HALVIK for assistance!" +
                      (why.isEmpty() ? why : "\n\n" + why),
                  Icon::Stop);
}

void unableToUpdate(const tables::TableError& error) { unableToUpdate(fileAndDetail(error)); }

void stillCutShort(const tables::TableError& error) {
    asking().tell("UPDATE WAS NOT COMPLETED!",
                  "An update was interrupted, and could neither be completed nor undone.  The "
                  "program can NOT be used until that has been done.\n\nMake sure you have "
                  "administrative rights and that no one is using the program, then start it "
                  "again.\n\n" +
                      fileAndDetail(error),
                  Icon::Stop);
}

}  // namespace updater::tell
