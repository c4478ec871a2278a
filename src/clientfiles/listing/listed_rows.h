// The File Listing's rows as its grid shows them: those of the list at one moment, in one of its orders.
#pragma once

#include <span>

#include "classes/lists/shown_rows.h"
#include "clientfiles/listing/file_list_table.h"

namespace clientfiles {

// Of the grid, whatever their places.
enum ListColumn {
    CompanyColumn,
    YearEndColumn,
    BooksColumn,
    EntityColumn,
    VersionColumn,
    AccountsColumn,
    LastModifiedColumn,
    TaxIdColumn,
    NotesColumn,
    FileNameColumn,
    FolderColumn
};
std::vector<classes::ShownRows::Column> listColumns();

struct SortOrder {
    static std::span<const SortOrder> all();
    static const SortOrder& numbered(int sortby) { return all()[std::size_t(sortby - 1)]; }

    const char* text;
    const char* tag;
    ListColumn column;
    const char* lcSortby;  // in the report
};

}  // namespace clientfiles
