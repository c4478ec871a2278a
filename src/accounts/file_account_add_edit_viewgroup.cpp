#include "accounts/file_account_add_edit_viewgroup.h"

#include "accounts/behind_account.h"
#include "accounts/group_codes.h"
#include "classes/look.h"
#include "core/client/selected_client.h"

namespace accounts {

using namespace classes;
using tables::Money;
using tables::Record;

namespace {

constexpr int FirstAmount = 3;  // among the columns
const struct {
    QByteArray name;
    QString caption;
} Amounts[] = {{"BB", "Beginning Balance"}, {"TB", "Trial Balance"}, {"EB", "Adj Trial Balance"}};

}  // namespace

FILE_ACCOUNT_ADD_EDIT_VIEWGROUP::FILE_ACCOUNT_ADD_EDIT_VIEWGROUP(const Record& account,
                                                                 std::optional<int> lnTop)
    : AccountView("FILE_ACCOUNT_ADD_EDIT_VIEWGROUP",
                  "Accounts Grouped With " + textOf(account, "ACNO").trimmed(),
                  numberAndName(account), groupedWith(account, 1),
                  {{"ACNO", "Account Number", std::max(17, core::selectedClient().gnACLEN + 3)},
                   {"ACNA", "Account Name", 32},
                   {"ACTYPE", "Account Type", 27},
                   {"BB1", {}, 19},
                   {"TB1", {}, 19},
                   {"EB1", {}, 19}}),
      account_(account),
      lnTop_(lnTop),
      cboGroup(new a_combobox("cboGroup")),
      cboBook(makeBooks()) {
    for (int set = 1; set <= GroupSets; ++set)
        cboGroup->add(core::selectedClient().gcGPrompt[set].trimmed() + " - " +
                          textOf(account, groupOf(set)).trimmed(),
                      set);
    above->add("&Group", cboGroup);
    above->add("&Book", cboBook);
    addTotals();
    addButtons({new a_commandbutton("cmdClose", "&Close")});

    cboGroup->changed = [this] { showGroup(); };
    cboBook->changed = [this] { showBook(); };
    grid->goToRow(0);
    showBook();
}

void FILE_ACCOUNT_ADD_EDIT_VIEWGROUP::addTotals() {
    auto* table = new QGridLayout;
    table->setVerticalSpacing(look::SmallGap);
    table->addWidget(new a_label_right_justified(numberAndName(account_)), 1, 0);
    table->addWidget(new a_label_right_justified("Balance Totals"), 2, 0);
    for (int i = 0; i < 3; ++i) {
        const auto& [name, caption] = Amounts[i];
        table->addWidget(new a_label_right_justified(caption), 0, i + 1);
        table->addWidget(own_[i] = makeTotal(("txt" + name).constData()), 1, i + 1);
        table->addWidget(totals_[i] = makeTotal(("txt" + name + "Total").constData()), 2, i + 1);
    }
    below->addStretch();
    below->addLayout(table);
}

void FILE_ACCOUNT_ADD_EDIT_VIEWGROUP::shown() {
    if (lnTop_) parentWidget()->move(parentWidget()->x(), *lnTop_);
}

void FILE_ACCOUNT_ADD_EDIT_VIEWGROUP::showGroup() {
    tryTo([this] { choose(groupedWith(account_, cboGroup->id())); });
    showBook();
}

void FILE_ACCOUNT_ADD_EDIT_VIEWGROUP::showBook() {
    const QByteArray book = QByteArray::number(cboBook->id());
    const auto stored = [&](const char* name) {
        return account_.money(account_.layout().field(name + book));
    };
    // What the account screen shows; the stored ending balance may have been wrong until just now.
    const Money trial = stored("BB") + stored("TR");
    const Money own[] = {stored("BB"), trial, trial + stored("JE")};
    for (int i = 0; i < 3; ++i) {
        const QByteArray column = Amounts[i].name + book;
        model->setColumn(FirstAmount + i, {column, Amounts[i].caption + ' '});
        own_[i]->setMoney(own[i]);
        totals_[i]->setMoney(chosen.sum(column) + own[i]);
    }
}

}  // namespace accounts
