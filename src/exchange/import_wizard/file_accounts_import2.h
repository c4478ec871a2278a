// The second step of an import from a file: books, year, options, and the file with its layout.
#pragma once

#include "classes/controls/a_pathbox.h"
#include "classes/wizard.h"
#include "exchange/import/file_layouts.h"
#include "exchange/import/import_choices.h"

namespace exchange {

class FILE_ACCOUNTS_IMPORT2 : public classes::WizardStep {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_IMPORT2(classes::Wizard& wizard, ImportChoices& choices);

   protected:
    bool verify() override;
    void next() override;

   private:
    QWidget* books();
    QWidget* options();
    QWidget* file();
    void chooseFile();
    void defineLayout();
    void offerYearBefore();

    ImportChoices& choices_;
    classes::a_period* cboYear;
    classes::a_checkbox *chkDeleteAll, *chkAfterImport, *chkNoBalanceNew;
    classes::a_pathbox* txtImportFile;
    classes::a_commandbutton *cmdImportFile, *cmdDefineLayout;
};

}  // namespace exchange
