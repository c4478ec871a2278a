#include "core/client/sample_client.h"

#include <QFileInfo>

#include "core/asking.h"
#include "core/client/client_files.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/cursor.h"
#include "tables/structure.h"

namespace core {

using tables::Table;

namespace {

void copySampleTables(const QString& stem) {
    std::vector<Table> shipped;  // all are there before anything is made
    for (const MemberTable& member : memberTables())
        shipped.emplace_back(
            platform::programFolder() + QString("_ABC.Z%1").arg(int(member.member)),
            tables::OpenOptions{.readOnly = true, .ask = false});
    NewClientFile made(stem);
    for (std::size_t i = 0; i < shipped.size(); ++i) {
        const MemberTable& member = memberTables()[i];
        tables::Cursor records(shipped[i]);
        tables::copyRecords(records, memberPath(made.stem(), member.member),
                            *tables::Layout::parse(member.fields));
    }
    made.putInPlace();
}

bool isListOfRecentFilesEmpty() {
    const Table configuration = openConfiguration();
    const QString latest = configurationIn(configuration).text(configuration.field("LASTFILE1"));
    return stemOfRecent(latest).isEmpty();
}

}  // namespace

void tellWhereTheSampleIs() {
    asking().tell(
        "SAMPLE FILES COPIED!",
        "Sample data files have been copied.  To select the sample data file ( ABC is the file "
        "name ), click on File and Open, then select the ABC Custom Wheels, Inc. ( company "
        "name ) from the File Listing.\n\nIf the sample data file does not appear in the File "
        "Listing, click the ADD button to add them to the File Listing.");
}

bool COPY_SAMPLE_DATA_FILES(bool llSilent, ExistingABC existing) {
    const QString folder = settings().gcDataDir, stem = folder + "ABC";
    if (!QFileInfo(folder).isDir()) return false;
    if (!llSilent &&
        !asking().agree("COPY SAMPLE DATA FILES?",
                        "Do you want the SAMPLE data files copied to your default data folder?\n\n"
                        "Sample data file is named:  ABC\n\nDefault data folder is:  " +
                            folder +
                            "\n\nWhy are you being asked if you want to copy the sample data "
                            "files?\n\nThe sample data files are used in the Zorvane Tutorial."))
        return false;

    // One that has lost its profile may still be somebody's.
    const bool isThere = !filesOf(stem).isEmpty();
    if (isThere && existing == ExistingABC::Ask &&
        !asking().agree("OVERWRITE FILES?",
                        "Sample data files already exist in the default data folder!  OK to "
                        "overwrite?",
                        Button::No))
        return false;

    const bool isWanted = !isThere || existing == ExistingABC::Ask;
    if (isWanted) {
        asking().notice(" COPYING ABC SAMPLE DATA FILES ... ", Asking::Notice::Staying);
        try {
            copySampleTables(stem);
            asking().clearNotice();
        } catch (const tables::TableError& error) {
            asking().clearNotice();
            // The program starts without the sample, too.
            const bool isMissing = error.trouble == tables::Trouble::NotFound;
            if (existing == ExistingABC::Keep && isMissing) return false;
            asking().tell("SAMPLE FILES NOT COPIED!",
                          "The sample data files could not be copied because of the following "
                          "file:\n\n" +
                              error.file + "\n( " + error.detail + " )",
                          Icon::Stop);
            return false;
        }
    }

    if (isListOfRecentFilesEmpty() && IS_DATA_FILE(memberPath(stem, Member::COPRO))) {
        settings().gcLastFile[1] = "1. " + stem;
        putInConfiguration({{"LASTFILE1", storedPath(settings().gcLastFile[1])}});
        if (!llSilent)
            asking().tell("SAMPLE FILES COPIED!",
                          "Sample data files have been copied and will be automatically selected!");
        return isWanted;
    }
    if (isWanted && loadProfileOf(stem)) asking().updateStatusPanel();
    if (!llSilent) tellWhereTheSampleIs();
    return isWanted;
}

}  // namespace core
