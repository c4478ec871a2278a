// What the two screens have in common on which a report's file is chosen: type, name, folder, opening
// and appending, and their checks.
#pragma once

#include "classes/a_form.h"
#include "classes/fields.h"
#include "printing/file_options.h"

namespace printing {

class FileOptionsScreen : public classes::a_form {
    Q_OBJECT

   public:
    FileOptions file;  // as chosen

   protected:
    // `belowFolder` is a control of the screen's own, or null.
    FileOptionsScreen(const char* name, const QString& caption, const FileOptions& proposed,
                      QWidget* belowFolder = nullptr);

    void addButtons(std::initializer_list<QWidget*> buttons);  // and Cancel
    void fixType(const QString& type);
    void takeFolder(const QString& folder);  // the cursor goes on to the first button
    // Takes the entries into `file`. False: something is wrong, which was told, or the person keeps the
    // file that is there.
    bool check_settings();
    void save(const QString& folder);

    classes::a_ptf_types* const cboPTFType;
    classes::a_checkbox* const chkPTF;

   private:
    void setFolder(const QString& folder);
    void typeChanged();
    void chooseFile();
    void chooseFolder();
    bool takeName();

    classes::a_textbox* const txtPTFFilename;
    classes::a_textbox* const txtPTFFolder;
    classes::a_checkbox* const chkAppendPDF;
    QWidget* firstButton_ = nullptr;
    QString bareName_;  // has lost its extension already: what looks like one belongs to the name
};

}  // namespace printing
