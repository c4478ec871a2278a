// A developer's tool: makes tables from the lists of their fields in a spreadsheet. It asks for all that it
// needs. A table is a block of rows:
//
//     ACCOUNTS                          its name; ".DBF" is added to one without an extension
//     (a row that is passed over)
//     ACNO      C    20                 name, type, width and default of each field
//     AMT       N    17,2   1.50        with any default, the table gets one record
//     (an empty row)
//     (a row that is passed over)
#pragma once

#include <QStringList>
#include <functional>
#include <vector>

namespace shell {

// The texts of a sheet's cells, row by row; empty rows are among them. Throws TableError.
using ReadSheet = std::function<std::vector<QStringList>(const QString& file)>;

void xls_to_dbf(const ReadSheet& readSheet);

}  // namespace shell
