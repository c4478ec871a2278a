#include "classes/lists/sorted_rows.h"

#include "classes/lists/typed_beginning.h"

namespace classes {

tables::Value SortedRows::asTheyBegin(const tables::Value& typed) const {
    if (const QString* const text = std::get_if<QString>(&typed))
        for (const QString& way : waysToBegin(*this, sortedBy_, *text))
            if (find(way) >= 0) return way;
    return typed;
}

}  // namespace classes
