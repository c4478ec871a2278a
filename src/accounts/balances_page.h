// The first page of the account screen: an account's amounts in each of the client's books, its
// workpaper references and its prior years.
#pragma once

#include "accounts/account_amounts.h"

namespace accounts {

struct BalancesPage {
    BalancesPage(QWidget& page, AccountAmounts& amounts);

    classes::a_commandbutton* const cmdViewTrans;
    classes::a_commandbutton* const cmdViewJournal;
};

}  // namespace accounts
