// The accounts of one set of financial statements, and the lines that balance sheet and income statement
// make of them. The accounts are read once for a run, and keep their stored signs: debit positive.
#pragma once

#include "statements/sections.h"

namespace statements {

// All accounts by number, with ACNO, ACNA, ACTNO, ACTYPE, DEPARTMENT, CASHFLOW, BALANCE of that year (0 is
// this one) and MEMOBAL of the year before. BB is what this year began with, which is not kept of others; they have
// MEMOBAL there, too. GCODE and SCODE are their codes in that set, or else their names; set 0 has no codes. A
// cash-flow code that is none of the five is left out.
RowList statementAccounts(const QString& stem, int book, int year, int set);

// As it is printed. GCODE says more, since one name may stand for several lines: the code of a branch in each section
// of the balance sheet, and without a code "Depreciation" for a cost of goods sold and an operating expense.
QString groupName(const Row& account);

class StatementRows {
   public:
    // Of these accounts. Groups are formed within each section of the balance sheet, and among income and expenses,
    // never across them; only groups are rounded.
    StatementRows(const RowList& accounts, bool llGrouped, bool llRound);

    const bool llGrouped, llRound;
    const RowList balanceSheet, income;  // grouped: with what core::Group_Round_Data makes of them

    // What a line of the statements shows: in a group the first account has all, and the others nothing.
    Money amount(const Row& account) const { return account.money(llGrouped ? "GAMT" : "BALANCE"); }
    Money amountBefore(const Row& account) const {
        return account.money(llGrouped ? "GAMT_M" : "MEMOBAL");
    }
    // A profit is negative.
    Money result() const { return income.sum(llGrouped ? "GAMT" : "BALANCE"); }

    RowList balanceSheetLines() const;

    // By the accounts' types, also where a group code does not keep to them.
    IncomeTotals incomeTotals() const;
    bool hasMoreThanTaxes() const;
    // Of schedules and detail statement. Other income is turned to positive there.
    RowList incomeLines() const;
};

}  // namespace statements
