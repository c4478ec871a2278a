// The Export Chart of Accounts Wizard: the kind and name of the file first, then what goes into it.
#pragma once

#include "classes/controls/a_pathbox.h"
#include "classes/wizard.h"
#include "exchange/export/export_choices.h"

namespace exchange {

void file_accounts_export(int lnFormNo = 1);

class FILE_ACCOUNTS_EXPORT1 : public classes::WizardStep {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_EXPORT1(classes::Wizard& wizard, ExportChoices& choices);

   protected:
    bool verify() override;

   private:
    void chooseFolder();

    ExportChoices& choices_;
    classes::a_pathbox* txtExportFolder;
    classes::a_commandbutton* cmdExportFolder;
    classes::a_textbox* txtFilename;
};

class FILE_ACCOUNTS_EXPORT2 : public classes::WizardStep {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_EXPORT2(classes::Wizard& wizard, ExportChoices& choices);

   protected:
    bool verify() override;
    void next() override;

   private:
    void addFieldsPage();
    void addProSeriesPage();
    void addBound(classes::Fields* range, const QByteArray& name, ExportChoices::Bound& bound);

    ExportChoices& choices_;
};

}  // namespace exchange
