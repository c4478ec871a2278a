#include "housekeeping/archives/file_arclist_maintenance.h"

#include "classes/fields.h"
#include "core/clock.h"
#include "core/dates.h"
#include "core/first_lines.h"
#include "core/progress_note.h"
#include "housekeeping/pieces.h"

namespace housekeeping {

using namespace classes;
using core::asking;
using core::Icon;

namespace {
constexpr int DaysKept = 14;
}

FILE_ARCLIST_MAINTENANCE::FILE_ARCLIST_MAINTENANCE(ArchiveCopies& copies)
    : a_form("FILE_ARCLIST_MAINTENANCE", "Archive Maintenance"),
      copies_(copies),
      cntDate(new a_cntdatepicker("cntDate")) {
    cntDate->setDate(core::today().addDays(-DaysKept));
    auto* fields = new Fields;
    fields->add("Delete archive fIles prior to this date:", cntDate);
    auto* cmdDelete = new a_commandbutton("cmdDelete", "&Delete");
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(fields);
    lines->addLayout(dialogButtons({cmdDelete}));
    connect(cmdDelete, &QPushButton::clicked, this, &FILE_ARCLIST_MAINTENANCE::erase);
}

void FILE_ARCLIST_MAINTENANCE::erase() {
    if (!cntDate->date().isValid()) {
        refuseAt(cntDate->txtDate, "UNABLE TO DELETE",
                 "Unable to delete! A valid date must be selected.", Icon::Exclamation);
        return;
    }
    const QString date = core::SayDate(cntDate->date(), 1);
    if (!asking().agree("DELETE ARCHIVE FILES?",
                        "CONFIRM: Delete archive files prior to " + date + "?"))
        return;
    ArchiveCopies::Erased erased;
    {
        const core::ProgressNote note(" DELETING ARCHIVE FILES ... PLEASE WAIT ");
        erased = copies_.eraseBefore(cntDate->date());
    }
    if (erased.count > 0)
        asking().tell(
            "ARCHVIE FILES DELETED",
            QString("There were %1 archive FILE(s) successfully deleted!").arg(erased.count),
            Icon::Information);
    else if (erased.refusals.isEmpty())
        asking().tell("NOTHING TO DELETE",
                      "There were no archive files prior to " + date + " found to delete.",
                      Icon::Information);
    tellNotErased(erased);
    release();
}

void tellNotErased(const ArchiveCopies::Erased& erased) {
    if (erased.refusals.isEmpty()) return;
    asking().tell("SOME ARCHIVE FILES WERE NOT DELETED!",
                  "The following archive files could NOT be deleted:\n\n" +
                      core::firstLines(erased.refusals));
}

}  // namespace housekeeping
