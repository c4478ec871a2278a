#include "clientfiles/listing/list_layout.h"

#include "core/configuration/settings.h"
#include "tables/cursor.h"
#include "tables/file.h"
#include "tables/new_table.h"

namespace clientfiles {

using tables::Table;
using tables::TableError;

namespace {

constexpr struct {
    const char* name;
    int column, width;
} Rows[] = {
    {"COMPANY NAME", 1, 220}, {"LAST_MODIFIED", 7, 113}, {"YEAR_END", 2, 75}, {"NO_BOOKS", 3, 66},
    {"ENTITY", 4, 79},        {"VERSION", 5, 55},        {"ACCOUNTS", 6, 64}, {"FID", 8, 93},
    {"NOTES", 9, 355},        {"FILENAME", 10, 300},     {"FOLDER", 11, 355}};

QString path() { return tables::actualPath(core::settings().gcSysFiles + "ZRV_FILES.SET"); }

ListLayout read(const Table& table) {
    ListLayout layout = ListLayout::defaults();
    const tables::Field* width = table.findField("FL_CWID");  // older releases have none
    tables::Cursor row(table);
    if (!row.first()) return layout;
    if (const auto sort = row.integer(table.field("FL_SORT"));
        sort >= 1 && sort <= ListLayout::SortOrders)
        layout.FL_SORT = int(sort);
    do {
        const auto column = std::ranges::find(
            layout.columns, row.text(table.field("FL_COL")).toInt(), &ListLayout::Column::FL_COL);
        if (column == layout.columns.end()) continue;
        column->FL_ORD = int(row.integer(table.field("FL_ORD")));
        if (width && row.integer(*width) > 0) column->FL_CWID = int(row.integer(*width));
    } while (row.next());
    return layout;
}

// None when there is no table, or only a damaged one, which goes.
Table openToReplace() {
    try {
        return Table(path(), {.exclusive = true, .ask = false});
    } catch (const TableError& error) {
        if (error.trouble != tables::Trouble::NotFound && !isDamage(error.trouble)) throw;
        tables::removeFile(path());
        return {};
    }
}

}  // namespace

ListLayout ListLayout::defaults() {
    ListLayout layout;
    for (const auto& row : Rows)
        layout.columns.push_back({row.column, row.width, int(layout.columns.size()) + 1});
    return layout;
}

ListLayout ListLayout::load() {
    try {
        return read(Table(path(), {.readOnly = true, .ask = false}));
    } catch (const TableError&) {
        return defaults();
    }
}

void ListLayout::save() const {
    const auto fields = tables::Layout::parse(
        "FL_FIELD C(25), FL_COL C(2), FL_CWID N(4), FL_ORD N(2), FL_SORT N(1)");
    try {
        Table old = openToReplace();
        tables::NewTable table(path(), fields);
        for (std::size_t i = 0; i < columns.size(); ++i) {
            tables::Record row(fields);
            row.set(fields->field("FL_FIELD"), Rows[i].name);
            row.set(fields->field("FL_COL"), QString::number(columns[i].FL_COL));
            row.set(fields->field("FL_CWID"), std::min(columns[i].FL_CWID, 9999));
            row.set(fields->field("FL_ORD"), columns[i].FL_ORD);
            row.set(fields->field("FL_SORT"), i == 0 ? FL_SORT : 0);
            table.append(row);
        }
        table.putInPlace(std::move(old));
    } catch (const TableError&) {
        // The list opens as it did the last time.
    }
}

}  // namespace clientfiles
