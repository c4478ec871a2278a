// The list of accounts on the account screen. Typing in it leads to the account that begins so, in what
// the list is sorted by.
#pragma once

#include <QElapsedTimer>

#include "classes/lists/a_grid.h"
#include "classes/lists/record_list.h"

namespace accounts {

class AccountList : public classes::a_grid {
    Q_OBJECT

   public:
    explicit AccountList(classes::RecordList& accounts);

    // Qt's own would read account after account.
    void keyboardSearch(const QString& typed) override;

   private:
    const classes::RecordList& accounts_;
    QString sought_;
    QElapsedTimer sinceLastKey_;
};

}  // namespace accounts
