// The rows of the lead schedules: this year's accounts, gathered by their type or by a group code.
#pragma once

#include "tables/row_list.h"

namespace reports {

struct LeadSchedules {
    // Numbered as the screen offers them.
    enum class Include { BalanceSheet = 1, All, RangeOfCodes };

    int book = 1;
    bool byGroupCode = false;
    int group = 1;  // the set of codes
    Include include = Include::BalanceSheet;
    QString firstCode = {}, lastCode = {};  // of the range; without them it holds no account
    bool inDetail = false;
};

// Those of AdjustedAccounts with GROUP_CODE and NOTES; in detail spread over their adjustments.
tables::RowList leadScheduleRows(const QString& stem, const LeadSchedules& wanted);

}  // namespace reports
