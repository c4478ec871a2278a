#include "accounts/account_list.h"

#include <QHeaderView>

namespace accounts {

classes::a_grid* makeAccountList(classes::RecordList& accounts) {
    auto* list = new classes::a_grid("lstAccounts");
    list->setModel(&accounts);
    list->horizontalHeader()->hide();
    list->setRuled(false);
    list->setGrowingColumn(0);
    return list;
}

}  // namespace accounts
