// Offers the three reports about the chart of accounts, and opens the screens of those that are ticked,
// one after the other.
#pragma once

#include "classes/a_form.h"

namespace reports {

class FILE_ACCOUNT_REPORTS_LIST : public classes::a_form {
    Q_OBJECT

   public:
    FILE_ACCOUNT_REPORTS_LIST();

   private:
    void openTicked();
};

}  // namespace reports
