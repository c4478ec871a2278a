// The second step of an import from another book: its balances become this one's beginning balances.
#pragma once

#include "classes/wizard.h"
#include "exchange/import/import_choices.h"

namespace exchange {

class FILE_ACCOUNTS_IMPORT_BOOK : public classes::WizardStep {
    Q_OBJECT
   public:
    FILE_ACCOUNTS_IMPORT_BOOK(classes::Wizard& wizard, ImportChoices& choices);

   protected:
    bool verify() override;
    void next() override;

   private:
    bool copyBalances() const;  // false: the person has thought better of it
    classes::a_combobox* addBook(classes::Fields* books, const QByteArray& name,
                                 const QString& caption, int& book);

    const ImportChoices& choices_;
    classes::a_combobox* cboInto;
};

}  // namespace exchange
