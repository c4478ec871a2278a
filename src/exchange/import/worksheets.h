// Worksheets of an XLS workbook for other work than the import of accounts.
#pragma once

#include <functional>

#include "exchange/readers/sheet.h"
#include "tables/order.h"
#include "tables/table.h"

namespace exchange {

// The first columns of the first worksheet, row by row, the empty ones too. Throws TableError.
std::vector<QStringList> worksheetTexts(const QString& file, int columns);

// --- No screen calls this; it belongs to the system and stays.

struct WorksheetQuery {
    QString sheet = "Sheet1";       // with or without a "$" behind it
    std::vector<int> columns = {};  // none: all
    std::function<bool(const Sheet::Row&)> condition = {};
    QByteArrayList fields = {};  // none: all
    tables::Filter filter = {};  // on the record that a row would become
};

// Appends the rows below the first, which holds the headings: the first column into the first field, and
// so on. All or none; answers how many. A missing file throws NotFound; any other trouble gives 0.
int appendfromexcel(const QString& file, const tables::Table& target, WorksheetQuery query = {});

}  // namespace exchange
