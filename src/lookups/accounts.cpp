#include "lookups/accounts.h"

#include "classes/screens.h"
#include "core/selected_client.h"

namespace lookups {

using classes::LOOKUP;

std::vector<classes::RecordList::Column> numberAndName() {
    return {{"ACNO", "Account Number", {}, core::selectedClient().gnACLEN},
            {"ACNA", "Account Name"}};
}

std::optional<LOOKUP::Account> addAccount() {
    const QVariant added = classes::runScreen("FILE_ADD_ACCOUNT_NUMBER");
    return added.isValid() ? std::optional(added.value<LOOKUP::Account>()) : std::nullopt;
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
