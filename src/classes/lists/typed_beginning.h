// What a person types in a list to get to a row.
#pragma once

#include <QAbstractItemModel>
#include <QStringList>

namespace classes {

// The ways in which a cell of this column can begin with what was typed, that itself first. An account number
// may have the separators of the client's format there, or not.
QStringList waysToBegin(const QAbstractItemModel& rows, int column, const QString& typed);

}  // namespace classes
