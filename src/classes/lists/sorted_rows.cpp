#include "classes/lists/sorted_rows.h"

#include "classes/lists/a_grid.h"
#include "core/accounts.h"

namespace classes {

tables::Value SortedRows::asTheyBegin(const tables::Value& typed) const {
    const QString* const text = std::get_if<QString>(&typed);
    const bool isOfAccount =
        headerData(sortedBy_, Qt::Horizontal, a_grid::NameRole).toByteArray() == "ACNO";
    if (!text || !isOfAccount || find(typed) >= 0) return typed;
    for (const QString& spelling : core::accountMask().spellings(*text, core::Mask::As::Beginning))
        if (find(spelling) >= 0) return spelling;
    return typed;
}

}  // namespace classes
