// Corrects number, name and type of the account in hand from a quick-entry screen. The dialog writes
// them itself, so that what was typed is still there when that fails.
#pragma once

#include "lookups/account_dialog.h"

namespace classification {

class FILE_QUICK_ENTRY_EDIT_ACCOUNT : public lookups::AccountDialog {
    Q_OBJECT

   public:
    explicit FILE_QUICK_ENTRY_EDIT_ACCOUNT(const tables::Record& account);

    bool llSaveChanges = false;  // they are in the chart

   private:
    void confirm() override;
    void showAccount();
    bool isNumberFree();
    bool mayRenumber();
    void keepNumber();
    bool hasType();
    void refuseNumber();
    void save();

    QString lcACNO_OLD() const { return account_.text(COA.field("ACNO")); }

    tables::Record account_;  // as it was before the edit
};

}  // namespace classification
