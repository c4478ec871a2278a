#include "lookups/file_add_account_number.h"

#include "core/asking.h"

namespace lookups {

std::optional<classes::LOOKUP::Account> FILE_ADD_ACCOUNT_NUMBER::account() const {
    if (!added) return {};
    return classes::LOOKUP::Account(added->text(COA.field("ACNO")), added->text(COA.field("ACNA")));
}

void FILE_ADD_ACCOUNT_NUMBER::confirm() {
    if (!isFilledIn()) return;
    const QString ACNO = txtACNO->text();
    if (core::findAccount(COA, ACNO)) return refuseNumber();
    if (core::asking().agree("ADD ACCOUNT?", "OK to add new account " + ACNO.trimmed() + "?")) {
        tables::Record account = core::newAccount(COA, type().value_or(core::AccountType()));
        account.set(COA.field("ACNO"), ACNO);
        account.set(COA.field("ACNA"), txtACName->text());
        // Another workstation may have taken the number while the question stood there.
        if (core::appendAccount(COA, account)) return refuseNumber();
        added = account;
    }
    release();
}

void FILE_ADD_ACCOUNT_NUMBER::refuseNumber() {
    offerToReenter(
        "ACCOUNT NUMBER EXISTS - RE-ENTER?",
        "The account number you entered has already been added to the Chart of Accounts!  "
        "Duplicate account numbers will result in cash transactions and/or journal entries being "
        "posted to the FIRST account number.  For this reason, duplicate account numbers are not "
        "permitted!\n\nDo you wish to re-enter the account number?");
}

}  // namespace lookups
