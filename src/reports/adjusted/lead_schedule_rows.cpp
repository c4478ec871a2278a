#include "reports/adjusted/lead_schedule_rows.h"

#include "reports/adjusted/spread_accounts.h"

namespace reports {

using tables::RowList;

namespace {

bool isIncluded(const RowList::Row& account, const LeadSchedules& wanted) {
    if (wanted.include == LeadSchedules::Include::BalanceSheet)
        return account.text("ACCOUNT_TYPE") == "BS";
    if (wanted.include == LeadSchedules::Include::All) return true;
    const QString code = account.text("GROUP_CODE");
    return !code.isEmpty() && wanted.firstCode <= code && code <= wanted.lastCode;
}

}  // namespace

RowList leadScheduleRows(const QString& stem, const LeadSchedules& wanted) {
    using enum AdjustedAccounts::Adjustments;
    AdjustedAccounts year(stem, wanted.book, 0, wanted.inDetail ? Enumerated : Summarized,
                          {"NOTES, G" + QByteArray::number(wanted.group) + " AS GROUP_CODE"});
    RowList& accounts = year.accounts;
    accounts.removeIf([&](const RowList::Row& account) { return !isIncluded(account, wanted); });
    if (wanted.byGroupCode)
        accounts.sort("GROUP_CODE, ACNO, PK");
    else
        accounts.sort(wanted.inDetail ? "ACTNO, GROUP_CODE, ACNO, PK" : "ACTNO, ACNO, PK");
    return wanted.inDetail ? year.spread(accounts) : std::move(accounts);
}

}  // namespace reports
