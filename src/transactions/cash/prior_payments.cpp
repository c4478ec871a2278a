#include "transactions/cash/prior_payments.h"

#include "core/accounts.h"
#include "core/ledger/stored_entries.h"
#include "transactions/account_names.h"

namespace transactions {

tables::RowList priorPayments(const QString& stem, const QString& payee,
                              const QString& cash_account) {
    tables::RowList LU_DATA("PAYEE C(40), DATE D, ACNO C(20), ACNA C(40), AMT N(17,2), DESC C(40)");
    const core::StoredEntries stored(stem, core::EntryKind::Receipt);
    KnownAccounts chart(core::openMember(stem, core::Member::COA));
    const QString beginning = payee.trimmed();
    for (const core::Entry& entry : stored.entries()) {
        if (!entry.PAYEE.trimmed().startsWith(beginning, Qt::CaseInsensitive)) continue;
        for (const core::EntryLine& line : entry.lines)
            if (const auto& account = chart[line.ACNO];
                account.isInChart && !core::isSameAccount(line.ACNO, cash_account))
                LU_DATA.add(entry.PAYEE, entry.DATE, account.ACNO, account.ACNA, line.AMT,
                            line.DESC);
    }
    const auto first = std::ranges::min_element(LU_DATA, {}, [](const tables::RowList::Row& row) {
        return row.text("PAYEE").trimmed().toUpper();
    });
    LU_DATA.setCurrent(std::size_t(first - LU_DATA.begin()));
    return LU_DATA;
}

}  // namespace transactions
