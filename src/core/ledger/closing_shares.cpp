#include "core/ledger/closing_shares.h"

#include <algorithm>

#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "tables/cursor.h"

namespace core {

std::vector<ClosingAccount> closingAccountsOf(const QString& stem) {
    const tables::Table ACCLOSE = openMember(stem, Member::ACCLOSE),
                        COA = openMember(stem, Member::COA);
    std::vector<ClosingAccount> closing;
    for (tables::Cursor row(ACCLOSE); row.next();)
        closing.push_back({numberInChart(COA, row.text(ACCLOSE.field("ACNO"))),
                           row.record().number(ACCLOSE.field("PCT"))});
    if (!closing.empty()) return closing;
    const tables::Record COPRO = profileOf(stem);
    if (const QString older = COPRO.text(COPRO.layout().field("ACCLOSE")); !older.isEmpty())
        closing.push_back({numberInChart(COA, older), tables::Decimal(100, 0)});
    return closing;
}

ClosingShares::ClosingShares(const tables::Table& accounts,
                             const std::vector<ClosingAccount>& closing) {
    for (const ClosingAccount& one : closing) {
        const QString ACNO = numberInChart(accounts, one.ACNO);
        auto share = std::ranges::find_if(
            shares_, [&](const Share& known) { return isSameAccount(known.ACNO, ACNO); });
        if (share == shares_.end()) {
            const auto account = findAccount(accounts, ACNO);
            share = shares_.insert(share, {ACNO, account ? account->number() : 0, 0});
        }
        share->parts += one.PCT.rounded(4).value().units();
    }
    std::ranges::stable_sort(shares_, {}, &Share::account);
}

std::vector<ClosingShares::Share> ClosingShares::of(tables::Money amount) const {
    std::vector<Share> shares = shares_;
    if (shares.empty()) return shares;
    tables::Money left = amount;
    for (Share& share : shares)
        left -= share.AMT = amount.share(tables::Decimal(share.parts, 4));
    const auto [smallest, largest] = std::ranges::minmax_element(shares, {}, &Share::parts);
    (left > tables::Money() ? largest : smallest)->AMT += left;
    return shares;
}

}  // namespace core
