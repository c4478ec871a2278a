// What the screens that duplicate or rename a client file have in common: they show where it lies, and
// ask for another name.
#pragma once

#include <QVBoxLayout>

#include "classes/a_form.h"
#include "classes/controls/a_pathbox.h"
#include "classes/fields.h"
#include "clientfiles/listing/file_list_table.h"

namespace clientfiles {

class NewNameScreen : public classes::a_form {
   protected:
    NewNameScreen(const char* name, const QString& caption, const ListedFile& file);

    // Placing the controls, from above.
    void addListedFile();  // company, year end, folder and name, as the File Listing has them
    void addFile(const QString& heading, const QString& folderCaption, const QString& folder);
    void addNewName(const QString& caption, int width);
    void addNewFolder(const QString& folder);
    void addButtons();

    ListedFile target() const;  // as typed and chosen
    virtual bool ok() = 0;      // false: the screen stays, for another name

    // These say what is wrong.
    bool isValidName() const;
    bool isValidDuplicate() const;
    bool agreesToDuplicate() const;
    QString alreadyThere() const;

    const ListedFile file;
    QVBoxLayout* const lines;

   private:
    void chooseFolder();

    classes::Fields* const fields_;
    classes::a_textbox* txtNewName = nullptr;
    classes::a_pathbox* txtNewFolder = nullptr;
};

}  // namespace clientfiles
