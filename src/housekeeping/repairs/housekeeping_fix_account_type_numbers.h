// Gives the selected client's accounts the numbers of their types again. The screen itself opens only
// to list the accounts whose type is unknown.
#pragma once

#include "classes/a_form.h"
#include "tables/row_list.h"

namespace housekeeping {

class HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS : public classes::a_form {
   public:
    HOUSEKEEPING_FIX_ACCOUNT_TYPE_NUMBERS();

   private:
    void renumber();
    void print();

    tables::RowList BAD_ATYPES;
};

}  // namespace housekeeping
