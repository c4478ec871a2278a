#include "transactions/account_names.h"

#include "core/accounts.h"
#include "tables/cursor.h"

namespace transactions {

std::optional<QString> accountName(const tables::Table& COA, const QString& ACNO) {
    const auto account = core::findAccount(COA, ACNO);
    return account ? std::optional(account->text(COA.field("ACNA"))) : std::nullopt;
}

QString shownAccountName(const tables::Table& COA, const QString& ACNO) {
    if (ACNO.trimmed().isEmpty()) return {};
    return accountName(COA, ACNO).value_or("? Unknown Account");
}

std::optional<tables::Record> firstAccountNamed(const tables::Table& COA, const QString& beginning,
                                                const QString& except) {
    constexpr int SoughtOfName = 15;  // characters, by which the chart is in the order of its names
    const QString sought = core::accountKey(beginning.trimmed().left(SoughtOfName));
    const tables::Field &ACNO = COA.field("ACNO"), &ACNA = COA.field("ACNA");
    tables::Cursor named(COA, "ACNA");
    for (bool more = named.seek(sought); more; more = named.next()) {
        if (!core::accountKey(named.text(ACNA)).startsWith(sought)) break;
        if (!core::isSameAccount(named.text(ACNO), except)) return named.record();
    }
    return {};
}

const KnownAccounts::Account& KnownAccounts::operator[](const QString& ACNO) {
    if (const auto known = known_.constFind(ACNO); known != known_.constEnd()) return *known;
    const auto found = core::findAccount(COA, ACNO);
    if (!found) return *known_.insert(ACNO, {ACNO, shownAccountName(COA, ACNO), false});
    return *known_.insert(ACNO,
                          {found->text(COA.field("ACNO")), found->text(COA.field("ACNA")), true});
}

}  // namespace transactions
