// Balances beside those of the year before, for the account summary and the comparisons: which accounts
// are taken, their rows, and which way a change counts.
#pragma once

#include <QStringList>

#include "tables/query.h"

namespace core {

struct AccountChoice {
    // Numbered as the screens offer them.
    enum class Include { BalanceSheet = 1, IncomeStatement, Type, GroupCode };
    static QStringList captions();  // in that order

    Include include = Include::BalanceSheet;
    QString ACTYPE = {};
    bool typeMayBeLonger = false;  // an account's type only has to begin with ACTYPE
    int set = 1;                   // of group codes; rows have their GCODE from it in any case
    QString CODE = {};             // empty: no account

    tables::Filter filter(const tables::Table& COA) const;
};

// The codes that accounts carry in a set, each once, ascending.
QStringList codesInUse(const QString& stem, int set);

// A row for each chosen account with ACNO, ACNA, ACTNO, ACTYPE, GCODE and these columns: by GCODE when
// they are chosen by it, else by ACTNO, and then by ACNO.
tables::RowList chosenAccounts(const QString& stem, const AccountChoice& choice,
                               std::vector<tables::Selected> columns);

// With the sign of the change; for liabilities with the opposite one, so that a growing debt is a plus.
// A change from nothing is 0.00.
tables::Decimal percentChange(std::int64_t ACTNO, tables::Money change, tables::Money before);

// The chosen accounts with CURR_BAL, PRIOR_BAL, DOL_CHG and PCT_CHG of a book. Year 0 is this one, 1 to 10
// are the prior years; the chart has no year before the tenth.
enum class BeforeTenthYear { Zero, Itself };
tables::RowList twoYearRows(const QString& stem, const AccountChoice& choice, int book, int year,
                            BeforeTenthYear beforeTenth);

}  // namespace core
