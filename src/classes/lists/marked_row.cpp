#include "classes/lists/marked_row.h"

#include <QAbstractItemView>

namespace classes {

void keepCurrentRowMarked(QAbstractItemView& list) {
    QItemSelectionModel* const marks = list.selectionModel();
    QObject::connect(marks, &QItemSelectionModel::selectionChanged, &list, [&list, marks] {
        if (list.selectionMode() != QAbstractItemView::SingleSelection) return;
        if (!marks->hasSelection() && marks->currentIndex().isValid())
            marks->select(marks->currentIndex(),
                          QItemSelectionModel::Select | QItemSelectionModel::Rows);
    });
}

}  // namespace classes
