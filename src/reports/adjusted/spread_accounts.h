// Accounts with a row for each of their adjustments, as the adjusted trial balance and the lead schedules
// print them.
#pragma once

#include <QHash>

#include "tables/query.h"

namespace reports {

// The balances of one book and year, and the journal-entry lines that lead from the unadjusted ones to the
// adjusted ones, as they all were at one moment. Year 0 is this one; a prior year has no adjustments.
class AdjustedAccounts {
   public:
    enum class Adjustments { Summarized, Enumerated };  // the first needs no entries
    AdjustedAccounts(const QString& stem, int book, int year, Adjustments adjustments,
                     std::vector<tables::Selected> more = {});

    // Those of core::accountRows() with PK, ACTYPE, MEMOBAL, TB, ATB, WPREF and `more`.
    tables::RowList accounts;

    // `chosen` are any of those rows, in any order. Each gets a row for each adjustment, with JE, REFNO and
    // nCount from 1: MEMOBAL and TB stay in the first one, ATB in the last. An account without any has one
    // row, in which JE and REFNO are missing, or in a prior year 0 and blank. `totals` are further columns.
    tables::RowList spread(const tables::RowList& chosen, const QByteArray& totals = {}) const;

   private:
    struct Adjustment {
        QString REFNO;
        tables::Money JE;
    };

    const bool isPriorYear_;
    QHash<std::int64_t, std::vector<Adjustment>> adjustments_;  // by the account's record
};

}  // namespace reports
