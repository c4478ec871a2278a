// The workpaper references of one account in all of the client's books. Only those that were changed are
// written, so what a colleague has typed into the others stays.
#pragma once

#include "accounts/listed_accounts.h"
#include "classes/entry_dialog.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT_WPREF : public classes::EntryDialog {
    Q_OBJECT

   public:
    FILE_ACCOUNT_ADD_EDIT_WPREF(const tables::Table& COA, const ListedAccount& account);

   protected:
    bool isTyped() const override { return !typed().empty(); }

   private:
    TypedReferences typed() const;
    void save();
    void showStored(const tables::Record& account, const TypedReferences& references);

    const tables::Table COA;
    const ListedAccount account_;
    QList<classes::a_textbox*> current_, changed_;  // from book 1 on
};

}  // namespace accounts
