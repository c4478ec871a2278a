// The chart of accounts as reports list it.
#pragma once

#include "tables/query.h"

namespace core {

// A row for each account with ACNO, ACNA, ACTNO, ACCOUNT_TYPE ("BS" or "IS"), DEPARTMENT and these
// columns, in the order that the selected client has for his reports.
tables::RowList accountRows(const QString& stem, std::vector<tables::Selected> columns = {});

// "Department 20", or "No Department" for accounts whose numbers are too short for one.
QString departmentName(const QString& DEPARTMENT);

// The field with the balance of a prior year (1 to 10) in a book. For year 0 that which begins with
// `thisYear`: "BB" or "EB".
QByteArray balanceField(int book, int year, const char* thisYear = "EB");

// The fields with the balance of a year, as above, and with that of the year before it. Prior year 10 has
// none before it, and is compared with itself.
struct YearColumns {
    QByteArray lcBalance, lcMemoBal;
};
YearColumns yearColumns(int book, int year, const char* thisYear = "EB");

}  // namespace core
