#include "superseded/chart/file_account_add_edit_v3.h"

#include "accounts/account_list.h"
#include "classes/look.h"

namespace superseded {

using namespace classes;

file_account_add_edit_v3::file_account_add_edit_v3()
    : OlderAccountScreen({.shortenedHeading = WholeHeading}),
      lstAccounts(accounts::makeAccountList(records)) {
    lstAccounts->setFixedWidth(fontMetrics().horizontalAdvance('0') * 26);
    lstAccounts->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Ignored);
    follow(*lstAccounts);
    auto* caption = new a_label("C&hart of Account");
    caption->setBuddy(lstAccounts);
    auto* numbers = new QVBoxLayout;
    numbers->setSpacing(look::SmallGap);
    numbers->addWidget(caption);
    numbers->addWidget(lstAccounts, 1);

    addUsualPages();
    placeBeside(numbers);
    addButtons({Add, Edit, Next, Prior, Reports, Delete, Cancel});
    finish();
}

void file_account_add_edit_v3::shown() {
    OlderAccountScreen::shown();
    goToLastAccount();
    lstAccounts->setFocus();
}

void file_account_add_edit_v3::refreshed() {
    lstAccounts->setEnabled(de_status == Status::DEFAULT);
    OlderAccountScreen::refreshed();
}

}  // namespace superseded
