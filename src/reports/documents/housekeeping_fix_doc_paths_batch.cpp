#include "reports/documents/housekeeping_fix_doc_paths_batch.h"

#include <QFileInfo>

#include "classes/fields.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/documents.h"
#include "core/progress_note.h"
#include "platform/desktop.h"
#include "reports/documents/housekeeping_fix_doc_paths_batch_confirm.h"
#include "reports/documents/path_rules.h"

namespace reports {

using namespace classes;
using core::asking;
using core::Icon;

HOUSEKEEPING_FIX_DOC_PATHS_BATCH::HOUSEKEEPING_FIX_DOC_PATHS_BATCH()
    : a_form("HOUSEKEEPING_FIX_DOC_PATHS_BATCH", "Fix Document Locations"),
      COA(openMember(core::selectedClient().gcFileSelected, core::Member::COA)),
      lstFolders(new a_listbox("lstFolders")),
      txtOldPath(new a_pathbox("txtOldPath")),
      txtNewPath(new a_pathbox("txtNewPath")) {
    auto* cmdOpen = new a_commandbutton("cmdOpen", "&Open");
    cmdNewPath = new a_commandbutton("cmdNewPath", "...");
    cmdReplace = new a_commandbutton("cmdReplace", "&Replace");
    auto* cmdIncrement = new a_commandbutton("cmdIncrement", "&Increment Years");
    auto* cmdQuit = new a_commandbutton("cmdQuit", "&Quit");
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(
        new a_label("Select a folder from the list and then choose a new folder that "
                    "contains the corresponding documents:"));
    auto* caption = new a_label("Document &Folders:");
    caption->setBuddy(lstFolders);
    lines->addWidget(caption);
    lines->addWidget(lstFolders, 1);
    lstFolders->setMinimumWidth(fontMetrics().averageCharWidth() * 120);
    auto* fields = new Fields;
    lines->addLayout(fields);
    fields->add("Old Path", {txtOldPath, cmdOpen});
    fields->add("New Path", {txtNewPath, cmdNewPath});
    lines->addLayout(new Buttons({cmdReplace, cmdIncrement, cmdQuit}));

    connect(lstFolders, &QListWidget::currentTextChanged, txtOldPath, &a_textbox::setText);
    connect(cmdOpen, &QPushButton::clicked, this, [this] { openOldFolder(); });
    connect(cmdNewPath, &QPushButton::clicked, this, [this] { chooseNewFolder(); });
    connect(cmdReplace, &QPushButton::clicked, this, [this] { replace(); });
    connect(cmdIncrement, &QPushButton::clicked, this, [this] { incrementYears(); });
    connect(cmdQuit, &QPushButton::clicked, this, &a_form::release);
    readFolders();
    if (lstFolders->count() > 0) return;
    asking().tell("NO DOCUMENTS TO UPDATE", "There are no documents associated with your accounts.",
                  Icon::None);
    release();
}

void HOUSEKEEPING_FIX_DOC_PATHS_BATCH::readFolders() {
    const QStringList FOLDERS = documentFolders(COA);
    lstFolders->setTexts(FOLDERS);
    lstFolders->setCurrentRow(0);
    txtOldPath->setText(FOLDERS.value(0));
}

void HOUSEKEEPING_FIX_DOC_PATHS_BATCH::chooseNewFolder() {
    const core::ProgressNote choosing("Select a new folder path");
    const QString chosen =
        asking().chooseFolder({.title = "Select Folder",
                               .prompt = "Select a new folder",
                               .folder = core::folderToBeginIn(txtOldPath->text())});
    if (chosen.isEmpty()) return;
    txtNewPath->setText(chosen);
    cmdReplace->setFocus();
}

void HOUSEKEEPING_FIX_DOC_PATHS_BATCH::openOldFolder() {
    if (QFileInfo(txtOldPath->text()).isDir())
        return platform::desktop().showFolder(txtOldPath->text());
    asking().tell("FILE NOT FOUND",
                  "The folder could not be found.  It may have been moved or deleted.", Icon::None);
}

void HOUSEKEEPING_FIX_DOC_PATHS_BATCH::replace() {
    const FolderReplacement replacement{txtOldPath->text().trimmed(), txtNewPath->text().trimmed()};
    const auto refuse = [this](const QString& why) {
        asking().tell("INVALID NEW PATH", why + "\n\nUse the ... button to select a valid path.",
                      Icon::None);
        cmdNewPath->setFocus();
    };
    if (!QFileInfo(replacement.newFolder).isDir())
        return refuse("The new path you specified does not exist. ");
    if (isSameFolder(replacement.newFolder, replacement.oldFolder))
        return refuse("The new path you specified is the same as the old path. ");

    DocumentLinks links = documentLinks(COA);
    std::erase_if(links, [&](const auto& link) { return !replacement.selects(link.DOCPATH1); });
    if (links.empty())
        return asking().tell("INVALID PATH",
                             "No documents match the path: \n\n" + replacement.oldFolder,
                             Icon::None);
    for (DocumentLink& link : links)
        link.NEWPATH = replacement.of(link.DOCPATH1);
    confirmAndApply(links);
}

void HOUSEKEEPING_FIX_DOC_PATHS_BATCH::incrementYears() {
    DocumentLinks links = documentLinks(COA);
    for (DocumentLink& link : links)
        link.NEWPATH = increment_year(link.DOCPATH1);
    confirmAndApply(links);
}

void HOUSEKEEPING_FIX_DOC_PATHS_BATCH::confirmAndApply(const DocumentLinks& CONFIRMPATHS) {
    HOUSEKEEPING_FIX_DOC_PATHS_BATCH_CONFIRM confirmation(CONFIRMPATHS);
    confirmation.run();
    if (!confirmation.llOk2Continue)
        return asking().tell("UPDATE CANCELLED", "No changes were applied.", Icon::None);
    const Relinked relinked = relink(COA, CONFIRMPATHS);
    tellTooLong(relinked);
    asking().tell("REPLACEMENT APPLIED",
                  QString("The document path was replaced for %1 account%2")
                      .arg(relinked.count)
                      .arg(relinked.count == 1 ? "" : "s"),
                  Icon::None);
    readFolders();
    lstFolders->setFocus();
}

}  // namespace reports
