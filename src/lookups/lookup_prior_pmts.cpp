#include "lookups/lookup_prior_pmts.h"

#include <QScrollBar>

#include "classes/fields.h"

namespace lookups {

using namespace classes;

namespace {

constexpr int SortKeys = 4;
constexpr int ClickableHeaders = 2;

// In characters. Few names are as long as their fields, and the amounts must be seen.
constexpr int Widths[] = {28, 11, 13, 28, 16};

void fitColumns(a_grid& grid) {
    int all = 0;
    for (int column = 0; column < int(std::size(Widths)); ++column) {
        const int width = Widths[column] * grid.fontMetrics().averageCharWidth();
        grid.setColumnWidth(column, width);
        all += width;
    }
    grid.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grid.setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
    grid.setMinimumWidth(all + grid.verticalScrollBar()->sizeHint().width() +
                         2 * grid.frameWidth());
}

}  // namespace

LOOKUP_PRIOR_PMTS::LOOKUP_PRIOR_PMTS(const tables::RowList& LU_DATA, For whom)
    : a_form("LOOKUP_PRIOR_PMTS", "Lookup Prior Payments"),
      rows_(LU_DATA, {{"PAYEE", whom == For::Receipts ? "Payer" : "Payee", 40},
                      {"DATE", "Date", 8},
                      {"ACNO", "Account No", 20},
                      {"ACNA", "Account Name", 40},
                      {"AMT", "Amount"}}) {
    allow_resize = false;
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(list_ = new ListView(rows_, SortKeys));
    list_->clickable = ClickableHeaders;
    list_->lblSearch->setText("Search");  // S selects
    fitColumns(*list_->grdLookUp);
    list_->goTo(tables::RecordNumber(LU_DATA.current() + 1));

    auto* cmdSelect = new a_commandbutton("cmdSelect", "&Select");
    lines->addLayout(dialogButtons({cmdSelect}));

    connect(list_, &ListView::found, this, &LOOKUP_PRIOR_PMTS::select);
    connect(list_, &ListView::chosen, this, &LOOKUP_PRIOR_PMTS::select);
    connect(list_, &ListView::cancelled, this, &LOOKUP_PRIOR_PMTS::release);
    connect(cmdSelect, &QPushButton::clicked, this, &LOOKUP_PRIOR_PMTS::select);
}

// They are all of the one who was typed already: the arrows choose.
void LOOKUP_PRIOR_PMTS::shown() { list_->grdLookUp->setFocus(); }

void LOOKUP_PRIOR_PMTS::select() {
    const tables::RecordNumber number = list_->currentrecord();
    if (!number) return;
    llCancel = false;
    row = number - 1;
    release();
}

}  // namespace lookups
