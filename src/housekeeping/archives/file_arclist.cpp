#include "housekeeping/archives/file_arclist.h"

#include "classes/fields.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/auto_archive.h"
#include "core/client/client_files.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/progress_note.h"
#include "housekeeping/archives/file_arclist_maintenance.h"
#include "housekeeping/pieces.h"

namespace housekeeping {

using namespace classes;
using core::asking;
using core::Button;
using core::selectedClient;

namespace {

void tellOfUnreadableCopies(const ArchiveCopies& copies) {
    if (copies.has(ArchiveCopies::Corrupt))
        asking().tell("CHART OF ACCOUNTS FILE CORRUPT!",
                      "Some files included in the Archive Listing have a corrupt CHART OF ACCOUNTS "
                      "file!  The file extension for this file is B2.\n\nIf the chart of accounts "
                      "file can not be open, you will not be able to select this file.\n\nIn the "
                      "Archive Listing, files with a -1 for the number of accounts are corrupt and "
                      "could not be opened!");
    if (copies.has(ArchiveCopies::WithoutChart))
        asking().tell(
            "CHART OF ACCOUNTS MISSING!",
            "Some files included in the Archive Listing are missing the CHART OF ACCOUNTS file!  "
            "The file extension for this file is B2.\n\nThe chart of accounts file may have been "
            "deleted accidentally or intentionally; however, without this file, you will not be "
            "able to select this file.  If this file is no longer needed, it should be deleted by "
            "highlighting it and clicking the DELETE button.  When asked if you want to delete "
            "this file from the disk, you should click YES!\n\nIn the Archive Listing, files with "
            "a -2 for the number of accounts are missing the chart of accounts file!");
}

// Whoever was looking at a copy goes on in the client file itself.
void workOnIn(const QString& original) {
    const core::SelectedClient& client = selectedClient();
    if (!core::isArchiveCopy(client.gcFileSelected))
        return takeNoteOfReplaced(original, QString(client.gcFileSelected));
    selectNobody();
    core::SELECT_FILE(original, false);
    clientfiles::readAgain(original);
}

}  // namespace

void file_arclist() {
    const WithoutStatusPanel meanwhile;
    ArchiveCopies copies;
    tellOfUnreadableCopies(copies);
    if (!copies.ARCLIST.isEmpty()) return FILE_ARCLIST(copies).run();
    asking().tell("NO ARCHIVED FILES FOUND!",
                  "There are no archived files found for the selected file (" +
                      selectedClient().gcFileSelected + ")!");
}

FILE_ARCLIST::FILE_ARCLIST(ArchiveCopies& copies)
    : a_form("FILE_ARCLIST", "Archived Files"),
      copies_(copies),
      shown_(new ShownRows(copies.ARCLIST,
                           {{"FILENAME", "File Name"},
                            {"LAST_MODI", "Last Modified"},
                            {"NO_BOOKS", "No. Books"},
                            {"ACCOUNTS", "Accounts"}},
                           this)),
      grdArchives(new a_grid("grdArchives")) {
    grdArchives->setModel(shown_);
    grdArchives->setGrowingColumn(0);
    const auto selected = std::ranges::find_if(copies.ARCLIST, [](const auto& row) {
        return core::isSelected(ArchiveCopies::stemOf(row.text("FILENAME")));
    });
    grdArchives->goToRow(selected == copies.ARCLIST.end() ? 0
                                                          : int(selected - copies.ARCLIST.begin()));

    auto* cmdSelect = new a_commandbutton("cmdSelect", "&Select");
    auto* cmdUnArchive = new a_commandbutton("cmdUnArchive", "&UnArchive");
    auto* cmdMaintenance = new a_commandbutton("cmdMaintenance", "&Maintenance");
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(grdArchives, 1);
    lines->addLayout(dialogButtons({cmdSelect, cmdUnArchive, cmdMaintenance}));
    connect(grdArchives, &a_grid::rowChosen, this, &FILE_ARCLIST::select);
    connect(cmdSelect, &QPushButton::clicked, this, &FILE_ARCLIST::select);
    connect(cmdUnArchive, &QPushButton::clicked, this, &FILE_ARCLIST::unarchive);
    connect(cmdMaintenance, &QPushButton::clicked, this, &FILE_ARCLIST::maintain);
}

QString FILE_ARCLIST::current() const {
    const auto row = std::size_t(grdArchives->currentRow());
    return row < copies_.ARCLIST.size() ? copies_.ARCLIST[row].text("FILENAME") : QString();
}

bool FILE_ARCLIST::hasCurrent() const {
    if (current().isEmpty()) asking().tell("NO ARCHIVE SELECTED!", "No archive file is selected.");
    return !current().isEmpty();
}

void FILE_ARCLIST::select() {
    if (copies_.ARCLIST.isEmpty()) return release();
    if (!hasCurrent()) return;
    const QString copy = ArchiveCopies::stemOf(current());
    if (!core::IS_BA(copy)) return;
    const Hidden hidden(*this);
    core::SELECT_FILE(copy, true, false);
    release();
}

bool FILE_ARCLIST::agreesToUnarchive(const QString& original) const {
    const bool hasMoved = !core::isSameClientFile(original, copies_.client());
    const QString caution =
        "CAUTION:  This archive file was made from a data file that is no longer there:\n" +
        original + "\n\nThe data file of the same name will be overwritten:\n" + copies_.client() +
        "\n\n";
    return asking().show({.title = "UNARCHIVE FILE?",
                          .text = "IMPORTANT NOTES REGARDING UNARCHIVING:\n\n1. Your original data "
                                  "file will be overwritten, so any changes made since you "
                                  "archived the file will be lost.  \n\n2. Archived files more "
                                  "current than the selected archive file will be deleted.\n\n" +
                                  (hasMoved ? caution : QString()) +
                                  "Are you sure you want to unarchive this file?",
                          .icon = core::Icon::Question,
                          .buttons = core::Buttons::YesNo,
                          .preferred = hasMoved ? Button::No : Button::Yes,
                          .sound = core::Sound::Warning}) == Button::Yes;
}

void FILE_ARCLIST::unarchive() {
    if (!hasCurrent()) return;
    const QString copy = current(), target = copies_.client();
    try {
        const core::AskedClientFile replaced(target);
        if (!agreesToUnarchive(copies_.originalOf(copy))) return;
        const core::ProgressNote note(" UNARCHIVING FILE ... PLEASE WAIT ");
        copies_.unarchive(copy, replaced);
    } catch (const tables::TableError& error) {
        return tellNotReplaced(target, "FILE NOT UNARCHIVED!", "The file was NOT unarchived!",
                               error);
    }
    workOnIn(target);
    const ArchiveCopies::Erased erased = copies_.eraseNewerThan(copy);
    shown_->refresh();
    asking().updateStatusPanel();
    asking().tell("FILE UNARCHIVED", "File successfully unarchived!", core::Icon::Information);
    tellNotErased(erased);
    release();
}

void FILE_ARCLIST::maintain() {
    const Hidden hidden(*this);
    const QString marked = current();
    FILE_ARCLIST_MAINTENANCE(copies_).run();
    shown_->refresh();
    const auto kept = std::ranges::find(copies_.ARCLIST, marked,
                                        [](const auto& row) { return row.text("FILENAME"); });
    // Another copy in its place would be the one that UnArchive puts over the client file.
    if (kept == copies_.ARCLIST.end())
        grdArchives->markNone();
    else
        grdArchives->goToRow(int(kept - copies_.ARCLIST.begin()));
}

}  // namespace housekeeping
