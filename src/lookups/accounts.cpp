#include "lookups/accounts.h"

#include "core/accounts.h"
#include "core/client/selected_client.h"
#include "lookups/file_add_account_number.h"

namespace lookups {

using classes::LOOKUP;

std::vector<classes::RecordList::Column> numberAndName() {
    return {{"ACNO", "Account Number", {}, core::selectedClient().gnACLEN},
            {"ACNA", "Account Name"}};
}

void takeNumberOfChart(classes::a_textbox& box, const tables::Table& COA) {
    const QString number = core::numberInChart(COA, box.text());
    if (number != box.text()) box.setText(number);
}

std::optional<LOOKUP::Account> addAccount() {
    FILE_ADD_ACCOUNT_NUMBER dialog;
    dialog.run();
    return dialog.account();
}

std::optional<LOOKUP::Account> pickAccount(const tables::Table& COA, const QString& ACNO) {
    LOOKUP lookup(AccountsLookup, COA, numberAndName());
    lookup.offerNew(addAccount);
    lookup.startWith(ACNO);
    lookup.run();
    if (lookup.lcNewValue1.isEmpty()) return {};
    return LOOKUP::Account(lookup.lcNewValue1, lookup.lcNewValue2);
}

}  // namespace lookups
