// What the targets for the readers of import files share.
#pragma once

#include <cstdlib>

#include "exchange/readers/sheet.h"
#include "exchange/readers/unreadable.h"

// Every cell takes at least a byte of the file, and can be read as a text and as an amount.
template <class Reader>
int lookAtCells(Reader read, const std::uint8_t* data, std::size_t size) {
    try {
        const exchange::Sheet sheet = read(QByteArrayView(data, qsizetype(size)));
        const std::vector<exchange::Sheet::Row> rows = sheet.filledRows();
        if (rows.size() > size) std::abort();
        for (const exchange::Sheet::Row& row : rows)
            for (const int column : {0, 1, 2, 3, sheet.columnCount() - 1})
                row[column].amount();
    } catch (const exchange::Unreadable&) {
    }
    return 0;
}
