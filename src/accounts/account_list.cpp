#include "accounts/account_list.h"

#include <QHeaderView>

namespace accounts {

namespace {

constexpr int Pause = 1000;  // milliseconds, after which typing begins anew

}  // namespace

AccountList::AccountList(classes::RecordList& accounts)
    : a_grid("lstAccounts"), accounts_(accounts) {
    setModel(&accounts);
    horizontalHeader()->hide();
    setShowGrid(false);
    setGrowingColumn(0);
}

void AccountList::keyboardSearch(const QString& typed) {
    if (!sinceLastKey_.isValid() || sinceLastKey_.hasExpired(Pause)) sought_.clear();
    sinceLastKey_.start();
    sought_ += typed.toUpper();
    goToRow(accounts_.find(sought_));
}

}  // namespace accounts
