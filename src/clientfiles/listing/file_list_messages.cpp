#include "clientfiles/listing/file_list_messages.h"

#include "core/amount_text.h"
#include "core/asking.h"
#include "core/first_lines.h"
#include "core/stored_paths.h"

namespace clientfiles {

using core::asking;

namespace {

const QString HowToDelete =
    "it should be deleted by highlighting it and clicking the DELETE button.  When asked if you "
    "want to delete this file from the disk, you should click YES!";

void tellDamaged(const QString& text) {
    asking().tell("CHART OF ACCOUNTS FILE CORRUPT!",
                  text +
                      "\n\nIn the File Listing, files with a -1 for the number of accounts are "
                      "corrupt and could not be opened!");
}

void tellMissing(const QString& whoseExtension) {
    asking().tell(
        "CHART OF ACCOUNTS FILE MISSING!",
        "Some files included in the File Listing are missing the CHART OF ACCOUNTS file!  The file "
        "extension for " +
            whoseExtension +
            " is B2.\n\n"
            "The CHART OF ACCOUNTS file may have been deleted accidentally or intentionally; "
            "however, without this file, you will not be able to select this file.  If this file "
            "is no longer needed, " +
            HowToDelete +
            "\n\nIn the File Listing, files with a -2 for the number of accounts are missing the "
            "chart of accounts file!");
}

}  // namespace

QString countText(qint64 count) { return core::numberText(tables::Decimal(count, 0)); }

void tellAfterFilling(const ChartTroubles& met) {
    if (met.damaged)
        tellDamaged(
            "Some files included in the File Listing have a corrupt CHART OF ACCOUNTS file!  The "
            "file extension for this file is B2.\n\n"
            "If the chart of accounts file can not be open, you will not be able to select this "
            "file.");
    if (met.missing) tellMissing("this file");
}

void tellAfterRefresh(const ChartTroubles& met) {
    if (met.damaged)
        tellDamaged(
            "Some files included in the File Listing have corrupt CHART OF ACCOUNTS file!  The "
            "file extension for the active assets file is B2.\n\n"
            "If the CHART OF ACCOUNTS file can not be open, you will not be able to select this "
            "file.  If you have a backup of this file, you should copy it to your data folder "
            "before attempting to select this file.  If the file is no longer needed, " +
            HowToDelete);
    if (met.missing) tellMissing("the active assets file");
}

QString otherLettersIn(const QString& path) {
    if (core::storedPath(path) == path) return {};
    return "\n\nEach letter that is not in the Western European alphabet counts as six characters.";
}

void tellTooLong(const QStringList& stems) {
    asking().tell("FILE CAN NOT BE LISTED!",
                  "The following can NOT be added to the file listing:\n\n" +
                      core::firstLines(stems) +
                      "\n\nThe listing has room for file names of up to 40 characters, without a "
                      "space at either end, and for folders of up to 80 characters.  You can use "
                      "the SELECT button on the toolbar to select such a file." +
                      otherLettersIn(stems.join(QString())));
}

void tellUnreachable(const QString& folder) {
    asking().tell("DATA FOLDER NOT AVAILABLE!",
                  "The default data folder " + folder +
                      " can NOT be reached at this time.  Its files in the file listing are left "
                      "as they are.");
}

void tellNothingToClean() {
    asking().tell("CLEAN-UP COMPLETED!",
                  "There are no records in the file listing that need to be removed!");
}

void tellNotCleaned() {
    asking().tell("UNABLE TO CLEAN FILE!",
                  "Unable to CLEAN-UP file listing at this time.  Someone else may have the file "
                  "listing open at this time so the file can NOT be opened EXCLUSIVELY so that it "
                  "can be cleaned.  You may want to try and clean-up the file later.");
}

bool agreeToMakeAnew() {
    if (asking().agree("FILE LIST TABLE CORRUPTED!",
                       "It appears that the Zorvane file list table is corrupt!\n\n"
                       "OK TO RE-CREATE AND POPULATE FILE LIST TABLE?"))
        return true;
    asking().tell("ABORT RE-CREATE FILE LIST TABLE!",
                  "Since you did not elect to re-create the file list table, you will need to use "
                  "the SELECT button on the toolbar to select a file!");
    return false;
}

}  // namespace clientfiles
