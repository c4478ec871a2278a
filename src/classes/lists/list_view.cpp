#include "classes/lists/list_view.h"

#include <QCoreApplication>
#include <QHBoxLayout>
#include <QKeyEvent>

#include "classes/controls/typed_word.h"
#include "classes/look.h"

namespace classes {

using tables::RecordNumber;

ListView::ListView(SortedRows& records, int sortable)
    : a_container("listView"),
      clickable(sortable),
      lblSearch(new a_label("&Search", "lblSearch")),
      txtSearch(new a_searchbox("txtSearch")),
      cntDSearch(new a_datesearchbox("cntDSearch")),
      grdLookUp(new a_grid("grdLookUp")),
      records_(records),
      dateSearch_(new a_cntdatepicker("cntDate", cntDSearch)) {
    dateSearch_->turn_on_off = false;
    auto* top = new QHBoxLayout;
    top->addWidget(lblSearch);
    auto* boxes = new QGridLayout;
    boxes->addWidget(txtSearch, 0, 0);
    boxes->addWidget(dateSearch_, 0, 0);
    top->addLayout(boxes);
    if (sortable > 1) {
        QStringList captions;
        for (int column = 0; column < sortable; ++column)
            captions << records.headerData(column, Qt::Horizontal, Qt::DisplayRole).toString();
        opgSortBy_ = new a_optiongroup("opgSortBy", captions, {}, Qt::Horizontal);
        opgSortBy_->turn_on_off = false;
        opgSortBy_->changed = [this] { sortBy(opgSortBy_->chosen() - 1); };
        top->addSpacing(3 * look::Gap);
        top->addWidget(lblSortBy_ = new a_label("S&ort by", "lblSortBy"));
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
        if (column < clickable && column != records_.sortedBy()) sortBy(column);
    });
    const auto connectBox = [this](auto* box) {
        using Box = std::remove_pointer_t<decltype(box)>;
        connect(box, &Box::searched, this, [this](const tables::Value& typed) {
            const auto find = [&] { return records_.find(records_.asTheyBegin(typed)); };
            int row = find();
            if (row < 0 && catchUp()) row = find();
            grdLookUp->takeTo(row);
        });
        connect(box, &Box::entered, this, [this](const tables::Value& text) {
            if (isFound(text)) emit found();
        });
        connect(box, &Box::cancelled, this, &ListView::cancelled);
    };
    connectBox(txtSearch);
    connect(txtSearch, &a_searchbox::passedOn, this, [this](QKeyEvent* key) {
        emptySearch();  // Enter is for the row to which it leads, whatever was sought
        QCoreApplication::sendEvent(grdLookUp, key);
    });
    connectBox(cntDSearch);
    sortBy(0);
}

void ListView::sortBy(int column) {
    const RecordNumber current = currentrecord();
    records_.sortBy(column);
    if (opgSortBy_) {
        opgSortBy_->choose(column + 1);
        lblSortBy_->setBuddy(opgSortBy_->option(column + 1));
    }
    grdLookUp->showSorted(column);
    txtSearch->setFieldLength(records_.field_length());
    emptySearch();
    txtSearch->setVisible(searchBox() == txtSearch);
    dateSearch_->setVisible(searchBox() == cntDSearch);
    lblSearch->setBuddy(searchBox());
    if (!sortKeepsRecord || !goTo(current)) grdLookUp->goToRow(0);
}

bool ListView::catchUp() {
    const RecordNumber current = currentrecord();
    if (!records_.catchUp()) return false;
    goTo(current);
    return true;
}

void ListView::emptySearch() {
    txtSearch->empty();
    cntDSearch->setText({});
}

void ListView::setSearchEnabled(bool isOn) {
    for (QWidget* part : std::initializer_list<QWidget*>{txtSearch, dateSearch_, opgSortBy_})
        if (part) part->setEnabled(isOn);
}

QWidget* ListView::searchBox() const {
    if (records_.isDate(records_.sortedBy())) return cntDSearch;
    return txtSearch;
}

void ListView::keyPressEvent(QKeyEvent* event) {
    if (!seekIn(searchBox(), *event)) a_container::keyPressEvent(event);
}

bool ListView::goTo(RecordNumber number) {
    const int row = records_.rowOf(number);
    if (row < 0) return false;
    grdLookUp->goToRow(row);
    return true;
}

bool ListView::isFound(const tables::Value& sought) const {
    return records_.matches(grdLookUp->currentRow(), records_.asTheyBegin(sought));
}

}  // namespace classes
