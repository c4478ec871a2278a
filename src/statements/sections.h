// The lines of the statements, which stand by the types of their accounts (core/type_sections.h).
#pragma once

#include "core/type_sections.h"
#include "tables/row_list.h"

namespace statements {

using core::balanceSheetSection, core::isAsset, core::isLiability;
using core::IncomePart, core::incomePartOf;
using tables::Money;
using tables::RowList;
using Row = RowList::Row;

// What ACNA says; an account without a name goes by its number.
QString captionOf(const Row& account);

// The lines of a balance sheet, as its layouts read them. Amounts are given debit positive.
RowList noBalanceSheetLines();
Row& addBalanceSheetLine(RowList& lines, std::int64_t ACTNO, const QString& caption, Money amount);
// It closes the equity. `lnNetIncome` is the exact result, of which `amount` may be the rounded one.
void addNetIncomeLine(RowList& lines, Money lnNetIncome, Money amount);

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
