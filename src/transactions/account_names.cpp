#include "transactions/account_names.h"

#include "core/accounts.h"

namespace transactions {

std::optional<QString> accountName(const tables::Table& COA, const QString& ACNO) {
    const auto account = core::findAccount(COA, ACNO);
    return account ? std::optional(account->text(COA.field("ACNA"))) : std::nullopt;
}

QString shownAccountName(const tables::Table& COA, const QString& ACNO) {
    if (ACNO.trimmed().isEmpty()) return {};
    return accountName(COA, ACNO).value_or("? Unknown Account");
}

const KnownAccounts::Account& KnownAccounts::operator[](const QString& ACNO) {
    if (const auto known = known_.constFind(ACNO); known != known_.constEnd()) return *known;
    const auto found = core::findAccount(COA, ACNO);
    if (!found) return *known_.insert(ACNO, {ACNO, shownAccountName(COA, ACNO), false});
    return *known_.insert(ACNO,
                          {found->text(COA.field("ACNO")), found->text(COA.field("ACNA")), true});
}

}  // namespace transactions
