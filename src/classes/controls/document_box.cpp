#include "classes/controls/document_box.h"

#include "classes/controls/a_pathbox.h"
#include "classes/fields.h"
#include "core/asking.h"
#include "core/configuration/settings.h"
#include "core/documents.h"
#include "core/files.h"
#include "platform/folders.h"

namespace classes {

using core::asking;
using core::Button;
using core::Icon;

namespace {

constexpr int LongestNote = 130;

}  // namespace

DocumentBox::DocumentBox(Of owner)
    : a_container("cntDocument"),
      txtDocFile(new a_pathbox("txtDocFile")),
      edtDocNotes(new a_editbox("edtDocNotes", LongestNote)),
      owner_(owner),
      cmdDocFile(new a_dots_button("cmdDocFile")),
      cmdOpenDoc(new a_commandbutton("cmdOpenDoc", "Open Document")),
      cmdFileLocation(new a_commandbutton("cmdFileLocation", "Open Folder")),
      cmdClear(new a_commandbutton("cmdClear", "Clear")) {
    cmdOpenDoc->setToolTip("Open the document with the default program.");
    cmdFileLocation->setToolTip("Open the folder where the file is located.");
    if (owner == Of::Account)
        cmdClear->setToolTip(
            "Remove the attachment from this account. (The file will not be deleted)");

    auto* fields = new Fields(this);
    fields->setContentsMargins({});
    fields->add("Document File", {txtDocFile, cmdDocFile});
    fields->add("", {cmdOpenDoc, cmdFileLocation, cmdClear});
    edtDocNotes->setMaximumHeight(edtDocNotes->fontMetrics().lineSpacing() * 4 + 12);
    fields->add("Document Notes", edtDocNotes);

    connect(cmdDocFile, &QPushButton::clicked, this, &DocumentBox::choose);
    connect(cmdOpenDoc, &QPushButton::clicked, this, &DocumentBox::open);
    connect(cmdFileLocation, &QPushButton::clicked, this, [this] { core::showLocation(path()); });
    connect(cmdClear, &QPushButton::clicked, this, &DocumentBox::clear);
    doc_controls_on_off(false);
}

void DocumentBox::doc_controls_on_off(bool isEditing) {
    const bool isLinked = !path().isEmpty();
    txtDocFile->setEnabled(true);  // it can always be read and copied
    cmdDocFile->setEnabled(isEditing);
    edtDocNotes->setEnabled(isEditing && isLinked);
    cmdClear->setEnabled(isEditing && isLinked);
    cmdOpenDoc->setEnabled(isLinked);
    cmdFileLocation->setEnabled(isLinked);
}

void DocumentBox::choose() {
    const QString folder = !path().isEmpty()       ? core::folderOf(path())
                           : owner_ == Of::Account ? core::settings().gcDataDir
                                                   : platform::startOfDataFolder();
    asking().notice("Select the Supporting Document File", core::Asking::Notice::Staying);
    const QString chosen = asking().chooseFile({.title = "Select File",
                                                .prompt = "Filename",
                                                .button = "Select",
                                                .folder = core::folderToBeginIn(folder)});
    asking().clearNotice();

    if (chosen.isEmpty()) {
        if (path().isEmpty() ||
            asking().agree("REMOVE SUPPORTING DOCUMENT FILE?",
                           "Do you wish to remove the supporting document file?", Button::No))
            unlink();
    } else if (!core::acceptsDocumentPath(chosen)) {
        txtDocFile->setText({});
    } else {
        txtDocFile->setText(chosen);
        doc_controls_on_off(true);
        edtDocNotes->setFocus();
    }
}

void DocumentBox::open() {
    if (!path().isEmpty() && core::exists(path())) return core::openDocument(path());
    const QString advice = owner_ == Of::Account
                               ? "The Account Documents tools under Fix in the Housekeeping menu "
                                 "can be used to update "
                                 "the locations for files that have been moved."
                               : "You should search for the file in Windows, or restore a backup.";
    asking().tell("FILE NOT FOUND",
                  "The file could not be found.  It may have been moved or deleted.  " + advice,
                  Icon::None);
}

void DocumentBox::clear() {
    if (asking().show({"CONFIRM REMOVING DOCUMENT",
                       "Are you sure you want to remove the supporting document from this account? "
                       "(The file will NOT be deleted)",
                       Icon::None, core::Buttons::YesNo}) == Button::Yes)
        unlink();
}

void DocumentBox::unlink() {
    txtDocFile->setText({});
    edtDocNotes->setText({});
    cmdDocFile->setFocus();  // the others are about to be switched off
    doc_controls_on_off(true);
}

}  // namespace classes
