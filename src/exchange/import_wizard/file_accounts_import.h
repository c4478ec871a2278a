// The Import Chart of Accounts Wizard: the type of import first, then its file or its books.
#pragma once

#include "classes/wizard.h"
#include "exchange/import/import_choices.h"

namespace exchange {

constexpr char ImportCaption[] = "Import Chart of Accounts Wizard";
constexpr QSize ImportStepSize(880, 534);

// It may begin with other choices than the usual ones, and at its second step.
void file_accounts_import(ImportChoices choices = {lastImportType()}, int lnFormNo = 1);

class FILE_ACCOUNTS_IMPORT1 : public classes::WizardStep {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_IMPORT1(classes::Wizard& wizard, ImportChoices& choices);
};

}  // namespace exchange
