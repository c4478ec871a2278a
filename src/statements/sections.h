// Where an account stands on the statements, by the number of its type: the sections of the balance sheet,
// the parts of the income statement, and the order within a schedule.
#pragma once

#include "layouts/income_part.h"
#include "tables/row_list.h"

namespace statements {

using layouts::IncomePart;
using tables::Money;
using tables::RowList;
using Row = RowList::Row;

// What ACNA says; an account without a name goes by its number.
QString captionOf(const Row& account);

// A number that is none of the twenty types goes with the next lower ten on the balance sheet, and with
// the other expenses on the income statement.
constexpr int FixedAssets = 30, OtherExpenses = 180;
int statementType(std::int64_t ACTNO);
const char* balanceSheetSection(std::int64_t ACTNO);  // its name
bool isAsset(std::int64_t ACTNO);
bool isLiability(std::int64_t ACTNO);

// The lines of a balance sheet, as its layouts read them. Amounts are given debit positive.
RowList noBalanceSheetLines();
Row& addBalanceSheetLine(RowList& lines, std::int64_t ACTNO, const QString& caption, Money amount);
// It closes the equity. `lnNetIncome` is the exact result, of which `amount` may be the rounded one.
void addNetIncomeLine(RowList& lines, Money lnNetIncome, Money amount);

IncomePart incomePartOf(std::int64_t ACTNO);
QString codeOf(IncomePart part);  // for IS_PART

// Revenues, other income and a tax benefit are positive, and so are costs and operating expenses.
struct IncomeTotals {
    Money lnREVENUES, lnCOGS, lnEXPENSES, lnOTHER, lnTAXES;

    IncomeTotals(const RowList& accounts, const char* amounts);
    Money& of(IncomePart part);
};

// The lines of schedules, as their layouts read them: ACNO, ACNA, SCODE, IS_PART, and the amount in both
// BALANCE and SAMT.
RowList noScheduleLines();
void addScheduleLine(RowList& lines, const Row& account, const QString& caption, Money amount);
// Within each part the credits come first, from the smallest, and then the debits from the largest.
void sortByAmounts(RowList& lines);

}  // namespace statements
