// Earlier payments of a payer or payee, from which a person takes description and account over.
#pragma once

#include "classes/a_form.h"
#include "classes/lists/list_rows.h"
#include "classes/lists/list_view.h"

namespace lookups {

class LOOKUP_PRIOR_PMTS : public classes::a_form {
    Q_OBJECT

   public:
    enum class For { Receipts, Disbursements };
    // One row for every distribution line, with PAYEE, DATE, ACNO, ACNA and AMT; it opens on the current
    // one.
    LOOKUP_PRIOR_PMTS(const tables::RowList& LU_DATA, For whom);

    bool llCancel = true;
    std::size_t row = 0;  // the chosen one, in LU_DATA

   private:
    void shown() override;
    void select();

    classes::ListRows rows_;
    classes::ListView* list_;
};

}  // namespace lookups
