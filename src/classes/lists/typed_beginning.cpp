#include "classes/lists/typed_beginning.h"

#include "classes/lists/a_grid.h"
#include "core/accounts.h"

namespace classes {

QStringList waysToBegin(const QAbstractItemModel& rows, int column, const QString& typed) {
    QStringList ways{typed};
    if (rows.headerData(column, Qt::Horizontal, a_grid::NameRole).toByteArray() == "ACNO")
        ways += core::accountMask().spellings(typed, core::Mask::As::Beginning);
    ways.removeDuplicates();
    return ways;
}

}  // namespace classes
