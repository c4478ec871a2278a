// The outside file that is linked to a client or an account: its path and a note on it, with the
// buttons that choose, open and unlink it. The file itself is never touched.
//
//     auto* document = new DocumentBox(DocumentBox::Of::Account);
//     shows("DOCPATH1", document->txtDocFile);  // stores what the buttons have put there, too
//     shows("DOCNOTES1", document->edtDocNotes);
//     ...
//     document->doc_controls_on_off(de_status != Status::DEFAULT);  // in refreshed()
#pragma once

#include "classes/controls.h"

namespace classes {

class DocumentBox : public a_container {
    Q_OBJECT

   public:
    enum class Of { Client, Account };
    explicit DocumentBox(Of owner);

    // The entries of these two are the values of DOCPATH1 and DOCNOTES1.
    a_textbox* const txtDocFile;
    a_editbox* const edtDocNotes;

    // After they have got other values, and when editing begins or ends. Whoever only looks can still
    // open the document and its folder.
    void doc_controls_on_off(bool isEditing);

   private:
    QString path() const { return txtDocFile->text().trimmed(); }
    void choose();
    void open();
    void clear();
    void unlink();

    const Of owner_;
    a_commandbutton* const cmdDocFile;
    a_commandbutton* const cmdOpenDoc;
    a_commandbutton* const cmdFileLocation;
    a_commandbutton* const cmdClear;
};

}  // namespace classes
