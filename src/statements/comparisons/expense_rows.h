// Expenses and sales of a year beside those of the year before. Year 0 is this one; prior year 10 is
// compared with itself.
#pragma once

#include <QStringList>

#include "tables/row_list.h"

namespace statements {

// Which accounts are the sales, or the expenses.
struct AnalysedAccounts {
    enum class By { Type, AnyCode, Code };
    By by = By::Type;
    int set = 1;  // of group codes
    QString CODE = {};
};

// The codes of a set, by type and then by code; one that is on several types comes once for each.
QStringList codesByType(const QString& stem, int set);

// Credits are positive. The percent has the sign of the change, and is 0.00 after a year without sales.
struct Sales {
    tables::Money lnSalesMB, lnSalesBal;

    tables::Money lnSalesDChg() const { return lnSalesBal - lnSalesMB; }
    tables::Decimal lnSalesPChg() const;
};
Sales salesOf(const QString& stem, const AnalysedAccounts& accounts, int book, int year);

// 0.00 unless both are debits.
tables::Decimal expensePercent(tables::Money balance, tables::Money before);

// With BALANCE, MEMOBAL, DOL_CHG, PCT_CHG, and GCODE of the set in any case; by that, and then by number.
tables::RowList expenseRows(const QString& stem, const AnalysedAccounts& accounts, int book,
                            int year);

}  // namespace statements
