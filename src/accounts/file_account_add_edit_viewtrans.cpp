#include "accounts/file_account_add_edit_viewtrans.h"

#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/ledger/entry.h"
#include "tables/cursor.h"

namespace accounts {

using namespace classes;
using tables::RowList;

FILE_ACCOUNT_ADD_EDIT_VIEWTRANS::FILE_ACCOUNT_ADD_EDIT_VIEWTRANS(const QString& lcAcctInfo,
                                                                 RowList TRANS)
    : AccountView("FILE_ACCOUNT_ADD_EDIT_VIEWTRANS", "View Cash Transactions", lcAcctInfo,
                  RowList(TRANS.columns()),
                  {{"DATE", "Date", 12},
                   {"REFNO", "Ref #", 17},
                   {"JCODE", "Journal", 9},
                   {"PAYEE", "Payee", 32},
                   {"AMT", "Amount", 19},
                   {"DESC", "Description", 36}}),
      lines_(std::move(TRANS)),
      JRLS(core::openMember(core::selectedClient().gcFileSelected, core::Member::JRLS)),
      cboBook(makeBooks()),
      txtJournalDesc(new a_textbox("txtJournalDesc", 40)),
      txtTotal(makeTotal("txtTotal")) {
    above->add("View transactions for the following &book", cboBook);
    txtJournalDesc->setReadOnly(true);
    below->addWidget(new a_label("Journal Desc"));
    below->addWidget(txtJournalDesc);
    below->addStretch();
    below->addWidget(new a_label("Total for all transactions"));
    below->addWidget(txtTotal);
    addButtons({new a_commandbutton("cmdClose", "&Close")});

    cboBook->changed = [this] { showBook(); };
    connect(grid, &a_grid::rowChanged, this, [this] { showJournal(); });
    showBook();
}

void FILE_ACCOUNT_ADD_EDIT_VIEWTRANS::showBook() {
    for (std::size_t row = 0; row < places_.size(); ++row)
        lines_[places_[row]] = std::move(chosen[row]);
    places_.clear();
    RowList posted(lines_.columns());
    const int POST2BOOK = lines_.column("POST2BOOK");
    for (std::size_t place = 0; place < lines_.size(); ++place) {
        if (!core::isPostedTo(lines_[place].text(POST2BOOK), cboBook->id())) continue;
        posted.add() = std::move(lines_[place]);
        places_.push_back(place);
    }
    choose(std::move(posted));
    txtTotal->setMoney(chosen.sum("AMT"));
    showJournal();
}

void FILE_ACCOUNT_ADD_EDIT_VIEWTRANS::showJournal() {
    const auto row = std::size_t(grid->currentRow());
    tables::Cursor journal(JRLS, "JCODE");
    const bool isKnown = row < chosen.size() && journal.seekWhole(chosen[row].text("JCODE"));
    txtJournalDesc->setText(isKnown ? journal.text(JRLS.field("DESC")) : QString());
}

}  // namespace accounts
