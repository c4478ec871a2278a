// Buttons such as Delete act on a list's current row, so that row must never lose its highlight, as it
// would by a click below the last row or a click with Ctrl.
#pragma once

class QAbstractItemView;

namespace classes {

void keepCurrentRowMarked(QAbstractItemView& list);  // once it has its model

}  // namespace classes
