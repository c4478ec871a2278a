#include "accounts/trial_balance/file_account_add_edit_grid_adjmts.h"

#include "accounts/behind_account.h"
#include "accounts/trial_balance/grid_rows.h"
#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/lists/column_totals.h"
#include "classes/look.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"

namespace accounts {

using namespace classes;

FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS::FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS(const QString& lcACNO,
                                                                     int book)
    : a_form("FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS", "Adjusted Journal Entries"),
      grdAdjustments(new RowsGrid(
          "grdAdjustments",
          {{"REFNO", "Reference Number", 21}, {"DESC", "Description", 60}, {"AMT", "Amount", 19}},
          10)) {
    const QString& stem = core::selectedClient().gcFileSelected;
    const auto account = core::findAccount(core::openMember(stem, core::Member::COA), lcACNO);
    auto* lblAccount = new a_label(account ? numberAndName(*account) : lcACNO, "lblAccount");
    lblAccount->setFont(look::bold(lblAccount->font()));
    auto* total = new ColumnTotals(*grdAdjustments, "Total");
    auto* cmdEdit = makeButton("cmdEdit", "&Edit", [this] { choose(); });
    connect(grdAdjustments, &a_grid::rowChosen, this, [this] { choose(); });

    auto* parts = new QVBoxLayout(this);
    parts->addWidget(makeHeading("Adjusted Journal Entries"));
    parts->addWidget(lblAccount);
    parts->addWidget(grdAdjustments, 1);
    parts->addWidget(total);
    parts->addLayout(dialogButtons({cmdEdit}));

    grdAdjustments->setRows(adjustmentsOf(stem, lcACNO, book));
    total->add(2, "txtTotal")->setMoney(grdAdjustments->rows().sum("AMT"));
    if (grdAdjustments->rows().size() == 1) choose();
}

void FILE_ACCOUNT_ADD_EDIT_GRID_ADJMTS::choose() {
    if (const tables::RowList::Row* line = grdAdjustments->current())
        chosen = {line->text("REFNO"), line->text("JCODE"), line->text("HTNO")};
    release();
}

}  // namespace accounts
