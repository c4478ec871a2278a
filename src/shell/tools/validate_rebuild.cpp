#include "shell/tools/validate_rebuild.h"

#include <QDir>

#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/lists/a_entrygrid.h"
#include "core/client/exclusive.h"
#include "core/configuration/table_master.h"
#include "core/files.h"
#include "core/progress_note.h"
#include "platform/folders.h"
#include "tables/query.h"
#include "tables/structure.h"

namespace shell {

using namespace classes;
using core::asking;
using tables::RowList;

namespace {

void tellTableInUse(Rebuild what, const QString& description) {
    if (what == Rebuild::Structure)
        return asking().tell(
            "UNABLE TO PERFORM FILE STRUCTURE CHANGES!",
            "It appears that someone else is using data files that require necessary "
            "modifications.\nSince data files cannot be opened EXCLUSIVELY to perform the needed "
            "changes, the program will shutdown.\nAfter you ensure that no one else is in the "
            "program, you may restart the program.",
            core::Icon::Stop);
    asking().tell(
        "UNABLE TO OPEN FILE EXCLUSIVELY!",
        "The option you selected requires that no one else is using the " + description +
            ".  It appears that someone else may be using this data file because it can not "
            "be opened EXCLUSIVELY to perform the option you selected.  You should ensure "
            "that no one else is using this file and try selecting this option again.");
}

}  // namespace

RowList FILE_DBFS() {
    const tables::Table master(platform::programFolder() + "TABLE_MASTER.DBF", {.readOnly = true});
    const tables::Field &DESC = master.field("DESC"), &REBUILD = master.field("REBUILD");
    const auto isMarked = [&](const tables::Record& row) { return row.flag(REBUILD); };
    return tables::select(master, {"TNAME, DESC AS TITLE, UDF1", {"REBUILD L", isMarked}},
                          [&](const tables::Record& row) { return !row.text(DESC).isEmpty(); })
        .distinct("TNAME, TITLE, REBUILD, UDF1");
}

bool VAL_RB(const RowList& FILE_DBFS, Rebuild what, const QString& folder) {
    bool isDone = true;
    for (const RowList::Row& row : FILE_DBFS) {
        if (!row.flag("REBUILD")) continue;
        const QString path =
            QDir::toNativeSeparators(QDir(folder).filePath(row.text("TNAME").trimmed()));
        if (core::exists(path) && !core::OpenExcl(path, false)) {
            tellTableInUse(what, row.text("TITLE").trimmed());
            if (what == Rebuild::Structure) return false;
            isDone = false;
        } else if (what == Rebuild::Structure) {
            core::VALIDATE_FS(path, core::Validate::Repair);
        } else if (core::exists(path)) {
            const core::ProgressNote note(" REBUILDING INDEX FOR " + path);
            tables::packTable(path);
        }
    }
    return isDone;
}

void validate_rebuild(Rebuild what, const QString& folder) {
    RowList rows = FILE_DBFS();
    if (what == Rebuild::Indexes) return REBUILD_INDEXES(rows, folder).run();
    for (RowList::Row& row : rows)
        row.set("REBUILD", true);
    if (!VAL_RB(rows, what, folder)) std::_Exit(EXIT_FAILURE);  // a shutdown would write to them
}

REBUILD_INDEXES::REBUILD_INDEXES(RowList FILE_DBFS, const QString& folder)
    : a_form("REBUILD_INDEXES", "Rebuild Index Files"),
      rows_(std::move(FILE_DBFS)),
      folder_(folder) {
    auto* grid =
        new a_entrygrid("grdFiles", rows_, {{"TITLE", "Table/File"}, {"REBUILD", "Rebuild?"}});
    grid->tick("REBUILD");
    grid->setGrowingColumn(0);
    grid->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grid->colours = [this](int row) {
        return a_grid::Colours{rows_[std::size_t(row)].flag("REBUILD") ? QColor(255, 255, 166)
                                                                       : Qt::white};
    };
    const auto markAll = [=, this](bool mark) {
        for (RowList::Row& row : rows_)
            row.set("REBUILD", mark);
        grid->refresh();
        grid->goToRow(0);
    };
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(grid);
    lines->addLayout(
        dialogButtons({makeButton("cmdMarkAll", "&Mark All", [=] { markAll(true); }),
                       makeButton("cmdUnmarkAll", "&Unmark All", [=] { markAll(false); }),
                       makeButton("cmdRebuild", "&Rebuild", [this] { rebuild(); })}));
}

void REBUILD_INDEXES::rebuild() {
    if (std::ranges::none_of(rows_, [](const RowList::Row& row) { return row.flag("REBUILD"); })) {
        findChild<a_grid*>()->goToRow(0);
        return asking().tell(
            "NO FILES SELECTED",
            "NO FILES HAVE BEEN SELECTED FOR REBUILDING!\n\nTo mark records, check "
            "their respective checkboxes.");
    }
    const Hidden hidden(*this);
    if (!asking().agree(
            "READY TO REINDEX FILES?",
            "The selected files will have their index REBUILT.  Additionally, any records "
            "marked for deletion will be PURGED!  If the file can NOT be opened exclusively "
            "(required for purging and reindexing), you will be notified.\n\nOK TO REBUILD "
            "INDEX FILES?"))
        return;
    if (VAL_RB(rows_, Rebuild::Indexes, folder_))
        asking().tell("INDEXES REBUILT",
                      "All indexes for the selected files were rebuilt successfully.",
                      core::Icon::Information);
    release();
}

}  // namespace shell
