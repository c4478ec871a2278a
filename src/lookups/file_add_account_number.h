// Adds one account to the chart while another screen is in the middle of an entry.
#pragma once

#include "classes/lists/lookup.h"
#include "lookups/account_dialog.h"

namespace lookups {

class FILE_ADD_ACCOUNT_NUMBER : public AccountDialog {
    Q_OBJECT

   public:
    FILE_ADD_ACCOUNT_NUMBER()
        : FILE_ADD_ACCOUNT_NUMBER("FILE_ADD_ACCOUNT_NUMBER", "cmdOK", "&OK") {}

    std::optional<tables::Record> added;  // as it is stored
    bool llAddAcct() const { return added.has_value(); }
    std::optional<classes::LOOKUP::Account> account() const;  // its number and name

   protected:
    // For dialogs that do the same under another name.
    FILE_ADD_ACCOUNT_NUMBER(const char* name, const char* button, const QString& buttonCaption)
        : AccountDialog(name, "Add Account Number", button, buttonCaption) {}

   private:
    void confirm() override;
    void refuseNumber();
};

}  // namespace lookups
