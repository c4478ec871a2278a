#include "classes/lists/column_totals.h"

#include <QHeaderView>

#include "classes/look.h"

namespace classes {

ColumnTotals::ColumnTotals(a_grid& grid, const QString& caption)
    : grid_(grid), caption_(new a_label_right_justified(caption)) {
    caption_->setParent(this);
    caption_->setObjectName("lblTotals");
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    connect(grid.horizontalHeader(), &QHeaderView::sectionResized, this, &ColumnTotals::placeBoxes);
}

a_numberbox* ColumnTotals::add(int column, const char* name, const char* mask) {
    auto* box = boxes_[column] = new a_numberbox(name, mask);
    box->setParent(this);
    box->setReadOnly(true);
    return box;
}

QSize ColumnTotals::sizeHint() const { return {0, look::fieldHeight(*this)}; }

void ColumnTotals::placeBoxes() {
    if (boxes_.empty()) return;
    const int start = grid_.x() + grid_.frameWidth() - x();
    for (const auto& [column, box] : boxes_)
        box->setGeometry(start + grid_.columnViewportPosition(column), 0,
                         grid_.columnWidth(column) - 1, height());
    caption_->setGeometry(0, 0, boxes_.begin()->second->x() - look::Gap, height());
}

}  // namespace classes
