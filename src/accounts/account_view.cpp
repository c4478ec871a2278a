#include "accounts/account_view.h"

#include <QScrollBar>

#include "classes/look.h"
#include "core/client/selected_client.h"

namespace accounts {

using namespace classes;
using tables::RowList;

AccountView::AccountView(const char* name, const QString& caption, const QString& lcAcctInfo,
                         RowList rows, const std::vector<Column>& columns)
    : a_form(name, caption),
      above(new Fields),
      grid(new a_grid("grdRows")),
      below(new QHBoxLayout),
      chosen(std::move(rows)) {
    std::vector<ShownRows::Column> shown;
    for (const Column& column : columns)
        shown.push_back({column.name, column.caption, column.text});
    grid->setModel(model = new ShownRows(chosen, std::move(shown), this));
    int whole = grid->verticalScrollBar()->sizeHint().width() + 2 * grid->frameWidth();
    for (int place = 0; const Column& column : columns) {
        const int width = column.characters * grid->fontMetrics().horizontalAdvance('0');
        grid->setColumnWidth(place++, width);
        whole += width;
    }
    grid->setMinimumWidth(whole);
    grid->setGrowingColumn(
        int(std::ranges::max_element(columns, {}, &Column::characters) - columns.begin()));

    auto* lblAccount = new a_label(lcAcctInfo, "lblAccount");
    lblAccount->setFont(look::bold(lblAccount->font()));
    auto* lines = new QVBoxLayout(this);
    lines->setSpacing(look::Gap);
    lines->addWidget(lblAccount);
    lines->addLayout(above);
    lines->addWidget(grid, 1);
    lines->addLayout(below);
}

a_books* AccountView::makeBooks() {
    auto* books = new a_books("cboBook");
    books->setId(core::selectedClient().gnDefBook);
    return books;
}

a_numberbox* AccountView::makeTotal(const char* name) {
    auto* box = new a_numberbox(name, a_numberbox::Total);
    box->setReadOnly(true);
    return box;
}

void AccountView::addButtons(std::initializer_list<QWidget*> buttons) {
    static_cast<QBoxLayout*>(layout())->addLayout(new Buttons(buttons));
    connect(static_cast<QPushButton*>(*std::rbegin(buttons)), &QPushButton::clicked, this,
            &a_form::release);
}

void AccountView::choose(RowList rows) {
    chosen = std::move(rows);
    model->refresh();
    grid->viewport()->update();
    grid->goToRow(0);
}

}  // namespace accounts
