// How the user has arranged the File Listing: places and widths of its columns, and its sort order. It
// is kept in the table ZRV_FILES.SET. Nobody is bothered when that cannot be read or written.
#pragma once

#include <vector>

namespace clientfiles {

struct ListLayout {
    static constexpr int SortOrders = 8;
    struct Column {
        int FL_COL;   // its number in the grid, from 1
        int FL_CWID;  // in pixels
        int FL_ORD;   // its place from the left, from 1
        bool operator==(const Column&) const = default;
    };

    static ListLayout defaults();
    static ListLayout load();
    void save() const;
    bool operator==(const ListLayout&) const = default;

    std::vector<Column> columns;  // all, in the order of the table's rows
    int FL_SORT = 1;
};

}  // namespace clientfiles
