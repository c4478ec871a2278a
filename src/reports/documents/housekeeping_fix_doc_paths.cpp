#include "reports/documents/housekeeping_fix_doc_paths.h"

#include <QFileInfo>

#include "classes/fields.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/documents.h"
#include "core/files.h"
#include "core/progress_note.h"
#include "reports/documents/housekeeping_fix_doc_paths_batch.h"
#include "reports/documents/path_rules.h"

namespace reports {

using namespace classes;
using core::asking;
using core::Button;
using core::Icon;

namespace {

QString chooseDocumentFor(const QString& oldPath) {
    core::FileQuestion question{.title = "Select File",
                                .prompt = "Filename",
                                .button = "Select",
                                .folder = core::folderToBeginIn(folderOfDocument(oldPath))};
    if (const QString type = QFileInfo(nameOfDocument(oldPath)).suffix(); !type.isEmpty())
        question.filters = {{type.toUpper() + " files", "*." + type}, {"All files", "*"}};
    const core::ProgressNote choosing("Locate the Supporting Document File");
    return asking().chooseFile(question);
}

}  // namespace

HOUSEKEEPING_FIX_DOC_PATHS::HOUSEKEEPING_FIX_DOC_PATHS()
    : a_form("HOUSEKEEPING_FIX_DOC_PATHS", "Fix Document Locations"),
      COA(openMember(core::selectedClient().gcFileSelected, core::Member::COA)),
      BADFILES("BADPATH C(70), BADFNAME C(40), ACNO C(22)") {
    readMissing();
    grdBadfiles =
        new PathGrid("grdBadfiles", BADFILES,
                     {{"BADPATH", "Path"}, {"BADFNAME", "Filename"}, {"ACNO", "Account"}});
    auto* cmdLocate = new a_commandbutton("cmdLocate", "&Locate Selected File");
    auto* cmdBatch = new a_commandbutton("cmdBatch", "&Batch Fix Paths");
    auto* cmdQuit = new a_commandbutton("cmdQuit", "&Quit");
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(
        new a_label("The following documents could not be found in the locations specified.  "
                    "Choose a corrective action below:"));
    lines->addWidget(grdBadfiles);
    lines->addLayout(new Buttons({cmdLocate, cmdBatch, cmdQuit}));
    grdBadfiles->goToRow(0);

    connect(grdBadfiles, &a_grid::rowChosen, this, &HOUSEKEEPING_FIX_DOC_PATHS::locate);
    connect(cmdLocate, &QPushButton::clicked, this, &HOUSEKEEPING_FIX_DOC_PATHS::locate);
    connect(cmdBatch, &QPushButton::clicked, this, &HOUSEKEEPING_FIX_DOC_PATHS::fixInBatch);
    connect(cmdQuit, &QPushButton::clicked, this, &a_form::release);
    if (!missing_.empty()) return;
    asking().tell("NO INVALID DOCUMENTS",
                  "There are no accounts with missing supporting documents.", Icon::None);
    release();
}

void HOUSEKEEPING_FIX_DOC_PATHS::readMissing() {
    missing_ = missingDocuments(COA);
    BADFILES.clear();
    for (const DocumentLink& link : missing_)
        BADFILES.add(folderOfDocument(link.DOCPATH1), nameOfDocument(link.DOCPATH1), link.ACNO);
}

void HOUSEKEEPING_FIX_DOC_PATHS::refresh() {
    const int row = grdBadfiles->currentRow();
    readMissing();
    grdBadfiles->refresh();
    grdBadfiles->goToRow(std::min(row, int(missing_.size()) - 1));
    grdBadfiles->setFocus();
    if (!missing_.empty()) return;
    const Hidden hidden(*this);
    asking().tell("NO INVALID DOCUMENTS",
                  "There are no more accounts with invalid supporting documents.", Icon::None);
    release();
}

void HOUSEKEEPING_FIX_DOC_PATHS::locate() {
    const int row = grdBadfiles->currentRow();
    if (row < 0)
        return asking().tell("NO FILE SELECTED", "No file is selected to locate.", Icon::None);
    const DocumentLink selected = missing_[std::size_t(row)];
    const QString chosen = chooseDocumentFor(selected.DOCPATH1);
    if (!chosen.isEmpty() && core::acceptsDocumentPath(chosen)) relinkTo(selected, chosen);
}

void HOUSEKEEPING_FIX_DOC_PATHS::relinkTo(const DocumentLink& selected, const QString& chosen) {
    DocumentLinks BADCOUNT;
    QStringList paths;
    for (DocumentLink link : missing_) {
        if (folderOfDocument(link.DOCPATH1) != folderOfDocument(selected.DOCPATH1)) continue;
        link.NEWPATH = link.account == selected.account
                           ? chosen
                           : core::folderOf(chosen) + nameOfDocument(link.DOCPATH1);
        BADCOUNT.push_back(link);
        paths += link.DOCPATH1;
    }
    const Button answer =
        asking().show({"REPLACE FILE", relinkingText(selected.DOCPATH1, chosen, paths), Icon::None,
                       paths.size() > 1 ? core::Buttons::YesNoCancel : core::Buttons::Ok});
    if (answer == Button::Cancel) return;
    if (answer != Button::Yes)
        std::erase_if(BADCOUNT,
                      [&](const DocumentLink& link) { return link.account != selected.account; });

    const Relinked relinked = relink(COA, BADCOUNT);
    tellTooLong(relinked);
    const bool isOne = relinked.count == 1;
    asking().tell(
        isOne ? "ACCOUNT UPDATED" : "ACCOUNTS UPDATED",
        isOne ? QString("Updated 1 account. The list will be refreshed.")
              : QString("Updated %1 accounts. The list will be refreshed.").arg(relinked.count),
        Icon::None);
    refresh();
}

void HOUSEKEEPING_FIX_DOC_PATHS::fixInBatch() {
    HOUSEKEEPING_FIX_DOC_PATHS_BATCH().run();
    refresh();
}

}  // namespace reports
