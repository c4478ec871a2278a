#include "exchange/import/worksheets.h"

#include <numeric>

#include "core/dates.h"
#include "core/files.h"
#include "exchange/readers/unreadable.h"
#include "exchange/readers/xls_reader.h"
#include "tables/text.h"
#include "tables/unit.h"

namespace exchange {

namespace {

void setFromCell(tables::Record& record, const tables::Field& field, const Cell& cell) {
    const QString text = cell.text();
    const tables::CodePage& page = record.layout().codePage();
    const QString known = page.toText(page.toBytes(text).toStdString());
    if (field.isText() || field.isMemo())
        record.set(field, field.isText() ? known.left(field.width) : known);
    else if (field.type == 'L')
        record.set(field, text == "TRUE" || !cell.amount().isZero());
    else if (field.type == 'D')
        record.set(field, cell.isNumber() ? QDate(1899, 12, 30).addDays(cell.amount().cents() / 100)
                                          : core::typedDate(text));
    else
        record.set(field, tables::Decimal::parse(text).value_or(cell.amount().toDecimal()));
}

int appendRows(const Sheet& sheet, const tables::Table& target, WorksheetQuery& query) {
    if (query.columns.empty()) {
        query.columns.resize(std::size_t(sheet.columnCount()));
        std::iota(query.columns.begin(), query.columns.end(), 0);
    }
    if (query.fields.isEmpty())
        for (const tables::Field& field : target.layout().fields())
            query.fields += field.name;

    int count = 0;
    tables::Unit::run(target, [&](tables::Unit& unit) {
        count = 0;
        for (const Sheet::Row& row : sheet.filledRows(1)) {
            if (query.condition && !query.condition(row)) continue;
            tables::Record record = target.newRecord();
            for (int i = 0; i < std::ssize(query.columns) && i < query.fields.size(); ++i)
                setFromCell(record, target.field(query.fields[i]), row[query.columns[i]]);
            if (query.filter && !query.filter(record)) continue;
            unit.append(target, record);
            ++count;
        }
    });
    return count;
}

}  // namespace

std::vector<QStringList> worksheetTexts(const QString& file, int columns) {
    try {
        const Sheet sheet = readWorkbook(bytesOfFile(file));
        std::vector<QStringList> rows(std::size_t(sheet.rowCount()), QStringList(columns));
        for (const Sheet::Row& row : sheet.filledRows())
            for (int column = 0; column < columns; ++column)
                rows[std::size_t(row.place())][column] = row[column].text();
        return rows;
    } catch (const Unreadable& why) {
        throw tables::TableError(tables::Trouble::Failed, file, why.reason);
    }
}

int appendfromexcel(const QString& file, const tables::Table& target, WorksheetQuery query) {
    if (!core::exists(file))
        throw tables::TableError(tables::Trouble::NotFound, file, "there is no such file");
    if (query.sheet.endsWith('$')) query.sheet.chop(1);
    try {
        return appendRows(readWorkbook(bytesOfFile(file), query.sheet), target, query);
    } catch (const Unreadable&) {
    } catch (const tables::TableError&) {
    }
    return 0;
}

}  // namespace exchange
