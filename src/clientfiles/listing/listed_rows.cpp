#include "clientfiles/listing/listed_rows.h"

#include "core/dates.h"

namespace clientfiles {

using tables::RowList;

std::vector<classes::ShownRows::Column> listColumns() {
    const auto date = [](const char* field, int format) {
        return [=](const RowList::Row& row) { return core::SayDate(row.date(field), format); };
    };
    return {{"COMPANY", "Company Name"},
            {"YR_END", "Year End", date("YR_END", 8)},
            {"NO_BOOKS", "No. Books"},
            {"ENTITY", "Entity"},
            {"VERSION", "Version"},
            {"ACCOUNTS", "Accounts"},
            {"LAST_MODI", "Last Modified", date("LAST_MODI", 6)},
            {"FID", "Tax ID"},
            {"NOTES", "Notes"},
            {"FILENAME", "File Name"},
            {"FOLDER", "Folder"}};
}

std::span<const SortOrder> SortOrder::all() {
    static constexpr SortOrder orders[] = {
        {"Company Name", "COMPANY", CompanyColumn, "Sorted by Company"},
        {"Year-End - Descending", "YR_END_D", YearEndColumn, "Sorted by Year-End (Descending)"},
        {"Year-End - Ascending", "YR_END_A", YearEndColumn, "Sorted by Year-End (Ascending)"},
        {"Last Modified - Descending", "LASTMODI_D", LastModifiedColumn,
         "Sorted by Last Modified (Descending)"},
        {"Last Modified - Ascending", "LASTMODI_A", LastModifiedColumn,
         "Sorted by Last Modified (Ascending)"},
        {"Entity", "ENTITY", EntityColumn, "Sorted by Entity"},
        {"File Name", "FILENAME", FileNameColumn, "Sorted by File Name"},
        {"Folder (located in)", "FOLDER", FolderColumn, "Sorted by Folder"}};
    return orders;
}

}  // namespace clientfiles
