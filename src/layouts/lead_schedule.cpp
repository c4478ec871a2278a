// Accounts by their type or their group code, with last year's balance and this year's. The rows have
// ACNO, ACNA, MEMOBAL, ATB, WPREF, NOTES, and ACTYPE or GROUP_CODE; with adjustments also PK, TB, JE,
// REFNO and nCount.
#include "layouts/definitions.h"
#include "layouts/pieces.h"

namespace layouts {

namespace {

enum LeadOption { ByType = 0, ByGroup = 1, NoPageBreaks = 2, Detail = 4 };

Layout leadSchedules(int options, const Values&) {
    Layout layout;
    layout.shaded = true;
    layout.columns = {AccountNumber, AccountName, PriorYear, AdjustedBalance, WorkPaper};
    if (options & Detail)
        layout.columns.insert(layout.columns.begin() + 3,
                              {UnadjustedBalance, Adjustments, Reference});

    layout.groups = {options & ByGroup
                         ? namedGroup(layout, Style::Heading, "GROUP_CODE", "No Group Code")
                         : typeGroup(layout, Style::Heading)};
    layout.groups[0].newPage = !(options & NoPageBreaks);
    layout.foot = {totals(layout, Style::GrandTotal, text("Total All Schedules"))};

    layout.lines = {wholeRow(layout.columns)};
    if (options & Detail) addSpreadAccounts(layout);
    layout.lines.push_back({Style::Note,
                            {{"ACNA", field("NOTES"), int(layout.columns.size()) - 1}},
                            options & Detail ? When(isLastOfAccount) : When()});
    return layout;
}

}  // namespace

Names leadScheduleLayouts() {
    const auto with = [](int options) { return std::bind_front(leadSchedules, options); };
    return {
        {"lead_schedules", with(ByType)},
        {"lead_schedules_je", with(Detail)},
        {"lead_sch_1page", with(NoPageBreaks)},
        {"lead_sch_1page_je", with(NoPageBreaks | Detail)},
        {"lead_schedules_grp", with(ByGroup)},
        {"lead_schedules_grp_je", with(ByGroup | Detail)},
        {"lead_sch_grp_1page", with(ByGroup | NoPageBreaks)},
        {"lead_sch_grp_1page_je", with(ByGroup | NoPageBreaks | Detail)},
    };
}

}  // namespace layouts
