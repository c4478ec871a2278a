// The rows of the general ledger.
#pragma once

#include "core/dates.h"
#include "lookups/account_range.h"
#include "tables/row_list.h"

namespace reports {

// For each account of the range its balance before the period (RECTYPE "A"), then what was posted to it in
// that book within it ("B"): by date and reference, cash first. ACNO, ACNA, AMT, DATE,
// JCODE, REFNO, PAYEE, DESC. An account that is missing from the chart has no name and no opening line.
tables::RowList generalLedgerRows(const QString& stem, int book, const lookups::AccountRange& range,
                                  const core::Period& period);

}  // namespace reports
