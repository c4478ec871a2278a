#include "reports/adjusted/adjusted_formats.h"

#include <QSet>
#include <map>

#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/type_sections.h"

namespace reports {

using tables::Money;
using tables::RowList;

namespace {

using Department = std::span<const RowList::Row>;
using Totals = std::map<QByteArray, Money>;  // by their columns

QByteArray amountColumns(const Totals& totals) {
    QByteArrayList columns;
    for (const auto& [name, amount] : totals)
        columns += name + " N(17,2)";
    return columns.join(", ");
}

RowList withTotals(RowList rows, Totals (*totalsOf)(Department)) {
    for (const std::span<RowList::Row> department : rows.groups("DEPARTMENT")) {
        std::vector<std::pair<int, Money>> totals;
        for (const auto& [name, amount] : totalsOf(department))
            totals.emplace_back(rows.column(name), amount);
        for (RowList::Row& row : department)
            for (const auto& [place, amount] : totals)
                row.set(place, amount);
    }
    return rows;
}

Totals sectionTotals(Department rows) {
    using enum core::Side;
    Totals totals;
    for (const auto& [prefix, column] : {std::pair{"M_", "MEMOBAL"}, {"U_", "TB"}, {"A_", "ATB"}}) {
        std::map<core::Side, Money> sums;
        for (const RowList::Row& row : rows)
            if (const Money amount = row.money(column); !amount.isZero())
                sums[core::sideOf(row.integer("ACTNO"))] += amount;
        sums[Equity] = -(sums[Assets] + sums[Liabilities]);
        for (const auto& [side, letter] : {std::pair{Assets, 'A'},
                                           {Liabilities, 'L'},
                                           {Equity, 'Q'},
                                           {Income, 'R'},
                                           {Expenses, 'E'}})
            totals[QByteArray(prefix) + letter] = sums[side];
    }
    return totals;
}

Totals sidesOfStatements(Department rows) {
    Totals totals = {{"BS_DEBITS", {}}, {"BS_CREDITS", {}}, {"IS_DEBITS", {}}, {"IS_CREDITS", {}}};
    for (const RowList::Row& row : rows)
        if (const Money ATB = row.money("ATB"); !ATB.isZero())
            totals[row.text("ACCOUNT_TYPE").toLatin1() +
                   (ATB > Money() ? "_DEBITS" : "_CREDITS")] += ATB.absolute();
    return totals;
}

// Of income and expenses alone: a department's balance sheet need not balance. A profit is positive.
Money resultOf(const Totals& sides) { return sides.at("IS_CREDITS") - sides.at("IS_DEBITS"); }

Totals worksheetTotals(Department rows) {
    Totals totals = sidesOfStatements(rows);
    totals["NI_BS"] = totals["NI_IS"] = resultOf(totals).absolute();
    for (const QByteArray column : {"MEMOBAL", "TB", "JE"}) {
        Money& result = totals["NI_" + column];
        for (const RowList::Row& row : rows)
            if (row.text("ACCOUNT_TYPE") == u"IS") result -= row.money(column);
    }
    return totals;
}

Totals balancedTotals(Department rows) {
    Totals totals = sidesOfStatements(rows);
    const Money profit = resultOf(totals);
    totals[profit > Money() ? "BS_CREDITS" : "BS_DEBITS"] += profit.absolute();
    totals[profit > Money() ? "IS_DEBITS" : "IS_CREDITS"] += profit.absolute();
    return totals;
}

}  // namespace

RowList enumeratedAdjustments(const AdjustedAccounts& year, const RowList& part) {
    return withTotals(year.spread(part, amountColumns(sectionTotals({}))), sectionTotals);
}

RowList adjustmentsWorksheet(const AdjustedAccounts& year, const RowList& part) {
    return withTotals(year.spread(part, amountColumns(worksheetTotals({}))), worksheetTotals);
}

RowList summarizedAdjustments(const RowList& part) {
    RowList rows(
        "ACNO C(20), ACNA C(40), ACCOUNT_TYPE C(2), DEPARTMENT C(20), MEMOBAL N(17,2), "
        "DEBITS N(17,2), CREDITS N(17,2), WPREF C(10), ATB N(17,2), " +
        amountColumns(balancedTotals({})));
    for (const RowList::Row& account : part) {
        const Money ATB = account.money("ATB");
        rows.add(account.text("ACNO"), account.text("ACNA"), account.text("ACCOUNT_TYPE"),
                 account.text("DEPARTMENT"), account.money("MEMOBAL"), std::max(ATB, Money()),
                 std::min(ATB, Money()), account.text("WPREF"), ATB);
    }
    return withTotals(std::move(rows), balancedTotals);
}

bool hasDuplicateNumbers(const QString& stem) {
    const RowList accounts = tables::select(openMember(stem, core::Member::COA), {"ACNO"});
    QSet<QString> numbers;
    for (const RowList::Row& account : accounts)
        numbers += core::accountKey(account.text(0));
    return std::size_t(numbers.size()) < accounts.size();
}

}  // namespace reports
