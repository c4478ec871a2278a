#include "housekeeping/new_year/housekeeping_unreset_prior_yr.h"

#include <QGroupBox>

#include "classes/messages/work_window.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/auto_archive.h"
#include "core/client/client_archives.h"
#include "core/client/follow_profile.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "housekeeping/backup/backup_ask.h"
#include "housekeeping/pieces.h"

namespace housekeeping {

using namespace classes;
using core::asking;

namespace {

const QString UnresetAborted = "UNRESET ABORTED!";
const QString NotUnreset = "UnReset to prior year or period was not performed.!";

void tellNotUnreset(const QString& why = {}) {
    asking().tell(UnresetAborted, NotUnreset + why, core::Icon::Stop);
}

}  // namespace

void unresetToPriorYear() {
    const QString stem = core::selectedClient().gcFileSelected;
    Wizard wizard(1);
    HOUSEKEEPING_UNRESET_PRIOR_YR screen(wizard);
    screen.run();
    if (!screen.isUnreset) return;
    // Which converts what an older release has written. Archive copies are never among the recent files.
    if (core::SELECT_FILE(stem, true, !core::isArchiveCopy(stem)).isEmpty()) selectNobody();
    clientfiles::readAgain(stem);
}

HOUSEKEEPING_UNRESET_PRIOR_YR::HOUSEKEEPING_UNRESET_PRIOR_YR(Wizard& wizard)
    : WizardStep(wizard, {.name = "HOUSEKEEPING_UNRESET_PRIOR_YR",
                          .caption = "UnReset Wizard",
                          .heading = "UnReset to Prior Year",
                          .description = "This option allows you to return to a prior year.  ",
                          .buttons = Buttons::Previous}),
      stem_(core::ownStem(core::selectedClient().gcFileSelected)),
      meant_(core::selectedClient().gdYr_End),
      archives_(unresetArchivesOf(stem_)),
      cboYear(new a_combobox("cboYear")) {
    for (const UnresetArchive& archive : archives_)
        cboYear->add(archive.date);
    cboYear->setCurrentIndex(closedLast(archives_, meant_));
    fields->addWide(framed(
        "  Select Year  ",
        {inOneLine({new a_label_right_justified("Select the &year you want to return to", cboYear),
                    cboYear})}));
    fields->addWide(framed(
        "  Important Note - Read Carefully  ",
        {makeParagraph(
             "The current data file will be OVERWRITTEN; however, you will be prompted to "
             "backup your current data file before it is overwritten."),
         makeParagraph("You will need to restore your current file from the backup that will be "
                       "created when you are finished with the prior year data file."),
         makeParagraph("Any changes made in the prior year file (after unresetting) will not be "
                       "carried over to any subsequent year.  You may need to edit and change the "
                       "beginning balances for any balance sheet accounts affected.")}));
    cmdNext->setText("&UnReset");

    if (!archives_.empty()) return;
    asking().tell("UNRESET FILE NOT FOUND!",
                  "An UNRESET file was NOT found; therefore, you will not be able to return to a "
                  "prior period!\n\nUnreset files have an extension of ZRX and will have the "
                  "year-end or period-end date included in the file name.  For example, an unreset "
                  "file for the file you have selected would be named:\n\n" +
                      stem_ + "_31-DEC-2007__.ZRX",
                  core::Icon::Stop);
    release();
}

void HOUSEKEEPING_UNRESET_PRIOR_YR::next() {
    const UnresetArchive& archive = archives_.at(std::size_t(cboYear->currentIndex()));
    std::optional<core::AskedClientFile> replaced;
    {
        const Hidden hidden(*this);
        replaced = goesOnAfterCaution(
            "UnReset to Prior Year",
            "This option will overwrite your existing file with a file from a prior year or "
            "period.  It is very important that you backup your file before proceed!");
    }
    if (!replaced) return moveTo(0);
    if (asking().agree("OK TO UNRESET?",
                       "OK TO PROCEED WITH UNRESETTING TO " + archive.date + " ?"))
        unreset_yr(archive, *replaced);
    else
        tellNotUnreset();
    moveTo(0);
}

void HOUSEKEEPING_UNRESET_PRIOR_YR::unreset_yr(const UnresetArchive& archive,
                                               const core::AskedClientFile& replaced) {
    core::followProfile();
    if (core::selectedClient().gdYr_End != meant_) return tellOtherYearEnd(meant_, "unreset");
    try {
        WorkWindow window("UnReset File Status", archive.path);
        const platform::ZipArchive closed(archive.path);
        isUnreset =
            core::putBackClientFile(closed, core::clientOfYear(closed), stem_,
                                    core::NewClientFile::Others::Stay, window.progress(), replaced);
    } catch (const tables::TableError& error) {
        return tellNotReplaced(stem_, UnresetAborted, NotUnreset, error);
    }
    if (!isUnreset) return tellNotUnreset("\n\nIt was cancelled, and nothing has been changed.");
    asking().tell("UNRESET TO PRIOR YEAR COMPLETED!",
                  "File has been successfully UNRESET to the year you selected!\n\nThe Client "
                  "Information Screen will be displayed next.  You should review the defaults to "
                  "ensure they are set correctly.");
}

}  // namespace housekeeping
