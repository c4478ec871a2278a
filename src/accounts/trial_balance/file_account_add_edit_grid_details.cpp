#include "accounts/trial_balance/file_account_add_edit_grid_details.h"

#include "accounts/behind_account.h"
#include "accounts/group_codes.h"
#include "classes/controls.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "core/account_rows.h"
#include "core/client/selected_client.h"
#include "core/configuration/settings.h"

namespace accounts {

using namespace classes;
using tables::Record;

namespace {

QString cashFlowSection(const QString& CASHFLOW) {
    static const QHash<QString, QString> sections = {{"", "Not Applicable"},
                                                     {"O", "Operating - Affects Cash"},
                                                     {"Z", "Operating - Zero Cash Affect"},
                                                     {"I", "Investing"},
                                                     {"F", "Financing"},
                                                     {"C", "Cash Account"}};
    return sections.value(CASHFLOW);
}

a_textbox* detailField(const Record& account, const QByteArray& field) {
    return makeDisplay(("txt" + field).constData(), textOf(account, field),
                       account.layout().field(field).width);
}

a_numberbox* detailAmount(const QByteArray& name, tables::Money amount) {
    auto* box = new a_numberbox(("txt" + name).constData(), a_numberbox::Total);
    box->setReadOnly(true);
    box->setMoney(amount);
    return box;
}

a_label* boldCaption(const QString& text) {
    auto* label = new a_label(text);
    label->setFont(look::bold(label->font()));
    return label;
}

QLayout* accountDetails(const Record& account, int book, tables::Money adjusted) {
    auto* fields = new Fields;
    fields->add("Account Number", detailField(account, "ACNO"));
    fields->add("Account Name", detailField(account, "ACNA"));
    fields->add("Type", detailField(account, "ACTYPE"));
    fields->add("Cash Flow Section",
                makeDisplay("txtCashFlow", cashFlowSection(textOf(account, "CASHFLOW")), 35));
    fields->nextColumn();
    a_label* lblBook = boldCaption(core::selectedClient().gcBTD[book].trimmed());
    lblBook->setMinimumHeight(look::fieldHeight(*lblBook));
    fields->add(lblBook);
    fields->add("WP Ref #'s", detailField(account, referenceOf(book)));
    fields->add("Adj. Trial Balance", detailAmount("EB", adjusted));
    return fields;
}

QLayout* groupsAndYears(const Record& account, int book) {
    enum { Prompt, Group, SubGroup, Between, Year, Balance };
    const core::SelectedClient& client = core::selectedClient();
    auto* grid = new QGridLayout;
    grid->setHorizontalSpacing(look::Gap);
    grid->setVerticalSpacing(look::SmallGap);
    grid->setColumnMinimumWidth(Between, look::Gap);
    grid->addWidget(boldCaption("Groups"), 0, Group);
    grid->addWidget(boldCaption("Sub-Groups"), 0, SubGroup);
    grid->addWidget(boldCaption("Prior Year Balances"), 0, Balance);
    for (int n = 1; n <= GroupSets; ++n) {
        grid->addWidget(new a_label_right_justified(client.gcGPrompt[n].trimmed()), n, Prompt);
        grid->addWidget(detailField(account, groupOf(n)), n, Group);
        grid->addWidget(detailField(account, subGroupOf(n)), n, SubGroup);

        const QByteArray field = core::balanceField(book, n);
        grid->addWidget(new a_label_right_justified(client.priorYear(n).trimmed()), n, Year);
        grid->addWidget(detailAmount(field, account.money(account.layout().field(field))), n,
                        Balance);
    }
    return grid;
}

}  // namespace

FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS::FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS(QWidget* screen,
                                                                       const Record& account,
                                                                       int book,
                                                                       tables::Money adjusted)
    : QDialog(screen) {
    setObjectName("FILE_ACCOUNT_ADD_EDIT_GRID_DETAILS");
    setWindowTitle(numberAndName(account));
    auto* cmdOK = makeButton("cmdOK", "&OK", [this] { accept(); });
    auto* parts = new QVBoxLayout(this);
    parts->addLayout(accountDetails(account, book, adjusted));
    parts->addWidget(new a_line);
    parts->addLayout(groupsAndYears(account, book));
    parts->addLayout(new Buttons({cmdOK}));
    cmdOK->setDefault(true);

    // As large as the person has his screens.
    resizer_.emplace(*this);
    setFixedSize(resizer_->sizeAt(core::settings().gnDefSS));
    resizer_->layOut();
    cmdOK->setFocus();
}

}  // namespace accounts
