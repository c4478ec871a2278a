// What was received from somebody or paid to him before, in any journal.
#pragma once

#include "tables/row_list.h"

namespace transactions {

// A row for each stored line of the entries whose payee begins so, in whatever letter case: PAYEE, DATE,
// ACNO, ACNA, AMT and DESC. Lines on the cash account or on an unknown one are left out. The current row
// is the first in the order of the payees.
tables::RowList priorPayments(const QString& stem, const QString& payee,
                              const QString& cash_account);

}  // namespace transactions
