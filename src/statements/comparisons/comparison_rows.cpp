#include "statements/comparisons/comparison_rows.h"

#include "core/account_rows.h"
#include "core/client/at_one_moment.h"
#include "core/client/selected_client.h"
#include "core/percent.h"

namespace statements {

using tables::Decimal;
using tables::Money;
using tables::RowList;

RowList twoTrialBalances(const QString& stem, TrialBalance first, TrialBalance second,
                         bool llGrpByAcType) {
    const QByteArray balances = core::balanceField(first.book, first.year) + " AS BB1, " +
                                core::balanceField(second.book, second.year) + " AS BB2";
    RowList accounts = core::accountRows(stem, {"ACTYPE", balances});
    accounts.sort(llGrpByAcType ? "ACTNO, ACNO" : "ACCOUNT_TYPE, ACNO");
    return accounts;
}

QString calendarYear(int year) {
    return QString::number(core::selectedClient().gdYr_End.year() - year);
}

Decimal percentForProfit(std::int64_t, Money change, Money before) {
    return core::percentOf(-change, before.absolute()).value_or(Decimal(0, 2));
}

RowList multiYearRows(const QString& stem, const core::AccountChoice& choice, ComparedYears years,
                      PercentRule rule, report_writer::Values& values) {
    std::vector<tables::Selected> balances;
    QStringList labels;
    for (int n = 0; n < years.count; ++n) {
        balances.emplace_back(core::balanceField(years.book, years.first + n));
        labels += calendarYear(years.first + n);
        values.set("lcYear" + QByteArray::number(n + 1), labels.back());
    }
    const RowList accounts =
        core::atOneMoment(stem, [&] { return core::chosenAccounts(stem, choice, balances); });
    const int newest = int(accounts.columns().size()) - years.count;

    RowList rows(
        "YEAR C(4), BALANCE N(17,2), DOL_CHG N(17,2), PCT_CHG N(17,2), ACNO C(20), ACNA C(40), "
        "ACTNO N(3), ACTYPE C(35), GCODE C(25)");
    rows.reserve(accounts.size() * std::size_t(years.count));
    for (const RowList::Row& account : accounts) {
        const QString ACNO = account.text("ACNO"), ACNA = account.text("ACNA"),
                      ACTYPE = account.text("ACTYPE"), GCODE = account.text("GCODE");
        const std::int64_t ACTNO = account.integer("ACTNO");
        for (int n = 0; n < years.count; ++n) {
            const Money balance = account.money(newest + n),
                        before = account.money(newest + std::min(n + 1, years.count - 1));
            rows.add(labels[n], balance, balance - before, rule(ACTNO, balance - before, before),
                     ACNO, ACNA, ACTNO, ACTYPE, GCODE);
        }
    }
    return rows;
}

}  // namespace statements
