// Lets a person choose between the two listings of a disbursement journal, or take both.
#pragma once

#include "classes/a_form.h"

namespace transactions {

class TRANSACTIONS_CASH_DISB_REPORTS : public classes::a_form {
    Q_OBJECT

   public:
    TRANSACTIONS_CASH_DISB_REPORTS(const QString& stem, const QString& JCODE);

   private:
    void runListings();

    const QString stem_, JCODE_;
    classes::a_checkbox *const chkCashDisbListing, *const chkPayeeListing;
};

}  // namespace transactions
