#include "classes/list_view.h"

#include <QHBoxLayout>

#include "classes/look.h"

namespace classes {

using tables::RecordNumber;

ListView::ListView(RecordList& records, int sortable)
    : a_container("listView"),
      txtSearch(new a_searchbox("txtSearch")),
      grdLookUp(new a_grid("grdLookUp")),
      records_(records),
      sortable_(sortable) {
    auto* top = new QHBoxLayout;
    auto* caption = new a_label("&Search", "lblSearch");
    caption->setBuddy(txtSearch);
    top->addWidget(caption);
    top->addWidget(txtSearch);
    if (sortable > 1) {
        QStringList captions;
        for (int column = 0; column < sortable; ++column)
            captions << records.headerData(column, Qt::Horizontal, Qt::DisplayRole).toString();
        opgSortBy_ = new a_optiongroup("opgSortBy", captions, {}, Qt::Horizontal);
        opgSortBy_->turn_on_off = false;
        opgSortBy_->changed = [this] { sortBy(opgSortBy_->chosen() - 1); };
        top->addSpacing(3 * look::Gap);
        top->addWidget(new a_label("Sort by", "lblSortBy"));
        top->addWidget(opgSortBy_);
    }
    top->addStretch();
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->addLayout(top);
    lines->addWidget(grdLookUp, 1);

    grdLookUp->setModel(&records);
    connect(grdLookUp, &a_grid::rowChanged, this, [this](int row) {
        if (row >= 0) emit moved(records_.numberAt(row));
    });
    connect(grdLookUp, &a_grid::rowChosen, this, &ListView::chosen);
    connect(grdLookUp, &a_grid::headerClicked, this, [this](int column) {
        if (column < sortable_ && column != records_.sortedBy()) sortBy(column);
    });
    connect(txtSearch, &a_searchbox::searched, this,
            [this](const QString& text) { grdLookUp->goToRow(records_.find(text)); });
    connect(txtSearch, &a_searchbox::entered, this, [this] {
        if (records_.begins(grdLookUp->currentRow(), txtSearch->search_value().trimmed()))
            emit found();
    });
    sortBy(0);
}

void ListView::sortBy(int column) {
    const RecordNumber current = currentrecord();
    records_.sortBy(column);
    if (opgSortBy_) opgSortBy_->choose(column + 1);
    grdLookUp->showSorted(column);
    txtSearch->setFieldLength(records_.field_length());
    txtSearch->empty();
    goTo(current);
}

bool ListView::goTo(RecordNumber number) {
    const int row = records_.rowOf(number);
    if (row < 0) return false;
    grdLookUp->goToRow(row);
    return true;
}

}  // namespace classes
