// The adjusted trial balance in its three formats, lead schedules, and the grouped trial balance.
#include "core/group_totals.h"
#include "printed_layout.h"
#include "report_writer/paging.h"
#include "support/answers.h"

namespace {

using tables::Money;
using tables::RowList;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;

// The totals that a screen puts into every row of a department, in whole units.
using Handed = std::map<QByteArray, int>;

RowList withTotals(const RowList& rows, const Handed& totals) {
    std::vector<RowList::Column> columns = rows.columns();
    for (const auto& [name, units] : totals)
        columns.push_back({name, 'N', 17, 2});
    RowList all(std::move(columns));
    for (const RowList::Row& row : rows) {
        RowList::Row& added = all.add();
        for (const RowList::Column& column : rows.columns())
            added.set(column.name, row.value(column.name));
        for (const auto& [name, units] : totals)
            added.set(name, units);
    }
    return all;
}

// A profit of 100 last year, and of 200 this year before the adjustments, which make it 230.
RowList spreadAccounts() {
    return rowsOf(
        "ACNO C(20), PK N(5), ACNA C(40), ACCOUNT_TYPE C(2), DEPARTMENT C(2), ACTYPE C(35), "
        "MEMOBAL N(17,2), TB N(17,2), JE N(17,2), REFNO C(15), ATB N(17,2), nCount N(4), WPREF "
        "C(10), "
        "NOTES C(240), GROUP_CODE C(25)",
        {"100|1|Cash   |BS|01|Assets     | 800|1000| 50|AJE1|   0|1|A-1|Counted|Cash",
         "100|1|Cash   |BS|01|Assets     |   0|   0|-20|AJE2|1030|2|A-1|Counted|Cash",
         "110|2|Unused |BS|01|Assets     |   0|   0|   |    |   0|1|   |       |Cash",
         "200|3|Loan   |BS|01|Liabilities|-200|-300|   |    |-300|1",
         "300|4|Capital|BS|01|Equity     |-500|-500|   |    |-500|1",
         "400|5|Sales  |IS|01|Income     |-600|-900|-50|AJE1|-950|1",
         "500|6|Rent   |IS|01|           | 500| 700| 20|AJE2| 720|1"});
}

const Handed Sections = {{"M_A", 800},  {"M_L", -200}, {"M_Q", -600}, {"M_R", -600}, {"M_E", 500},
                         {"U_A", 1000}, {"U_L", -300}, {"U_Q", -700}, {"U_R", -900}, {"U_E", 700},
                         {"A_A", 1030}, {"A_L", -300}, {"A_Q", -730}, {"A_R", -950}, {"A_E", 720}};

struct AdjustedBalance : PrintedLayout {};

TEST_F(AdjustedBalance, LeadsFromEachBalanceOverItsAdjustmentsToTheAdjustedOne) {
    values.set("llZeroBal", true);
    EXPECT_THAT(
        said("adjusted_trial_balance2", withTotals(spreadAccounts(), Sections)),
        ElementsAre(
            "Balance Sheet Accounts", "100 | Cash | 1,000.00 | 50.00 | AJE1 | -",
            "- | (20.00) | AJE2 | 1,030.00", "200 | Loan | (300.00) | - | (300.00)",
            "300 | Capital | (500.00) | - | (500.00)",
            "Total Balance Sheet Accounts | 200.00 | 30.00 | 230.00", "Income Statement Accounts",
            "400 | Sales | (900.00) | (50.00) | AJE1 | (950.00)",
            "500 | Rent | 700.00 | 20.00 | AJE2 | 720.00",
            "Total Income Statement Accounts | (200.00) | (30.00) | (230.00)",
            "Total | 0.00 | 0.00 | 0.00", "Summary", "Assets | 1,000.00 | 30.00 | 1,030.00",
            "Liabilities | (300.00) | 0.00 | (300.00)",
            "Equity (Assets less Liabilities) | (700.00) | (30.00) | (730.00)",
            "Revenues | (900.00) | (50.00) | (950.00)", "Expenses | 700.00 | 20.00 | 720.00",
            "Net (Income) Loss | (200.00) | (30.00) | (230.00)"));
}

TEST_F(AdjustedBalance, AddsLastYearAndTheTotalsOfTypesAndTellsWhatIsOutOfBalance) {
    RowList rows = withTotals(spreadAccounts(), Sections);
    rows[3].set("MEMOBAL", Money::fromUnits(-201));
    EXPECT_THAT(said("adjusted_trial_balance6", rows),
                IsSupersetOf({"100 | Cash | 800.00 | 1,000.00 | 50.00 | AJE1 | - | A-1",
                              "110 | Unused | 0.00 | 0.00 | - | 0.00",
                              "Total Assets | 800.00 | 1,000.00 | 30.00 | 1,030.00",
                              "Total No Account Type | 500.00 | 700.00 | 20.00 | 720.00",
                              "OUT OF BALANCE | (1.00) | - | - | -",
                              "Net (Income) Loss | (100.00) | (200.00) | (30.00) | (230.00)"}));
    values.set("llShowOutofBal", false);
    EXPECT_THAT(said("adjusted_trial_balance3", rows),
                testing::Each(Not(testing::AnyOf(HasSubstr("OUT OF"), HasSubstr("Total Assets")))));
}

TEST_F(AdjustedBalance, LeavesOutZeroBalancesOfAPriorYearThoughItsAdjustmentsAreNotMissing) {
    RowList rows = withTotals(spreadAccounts(), Sections);
    rows[2].set("JE", Money());
    values.set("llZeroBal", true);
    EXPECT_THAT(said("adjusted_trial_balance2", rows), Contains(HasSubstr("Unused")));
    values.set("llPriorYr", true);
    EXPECT_THAT(said("adjusted_trial_balance2", rows), Not(Contains(HasSubstr("Unused"))));
}

TEST_F(AdjustedBalance, HeadsAPriorYearByTheClientsCaptionInFewLines) {
    RowList rows = withTotals(spreadAccounts(), Sections);
    rows[0].set("ACNA", "Entertaining of important clients abroad");
    values.set("llPriorYr", true);
    values.set("lcPriorYear", "Year ended Feb. 29, 2020");
    const report_writer::Pages pages = pagesOf("adjusted_trial_balance3", rows);
    for (const report_writer::Caption& heading : pages.paging().frame.columnHeads)
        EXPECT_LE(heading.rows.size(), 3) << qPrintable(heading.rows.join(" / "));
}

TEST_F(AdjustedBalance, HasTheSummaryOfEachDepartmentOnItsOwnPage) {
    RowList rows = withTotals(spreadAccounts(), Sections);
    rows[6].set("DEPARTMENT", QString("02"));
    rows[6].set("A_A", Money::fromUnits(1007));
    values.set("llGrpByDept", true);
    EXPECT_EQ(pagesOf("adjusted_trial_balance5", rows).count(), 2);
    EXPECT_THAT(
        said("adjusted_trial_balance5", rows),
        IsSupersetOf({"Assets | 1,000.00 | 30.00 | 1,030.00", "Assets | 1,000.00 | 7.00 | 1,007.00",
                      "Total Department 02 | 700.00 | 20.00 | 720.00",
                      "Total All Departments | 0.00 | 0.00 | 0.00"}));
}

TEST_F(AdjustedBalance, AsAWorksheetPutsTheResultOnTheSmallerSideOfEachStatement) {
    const Handed totals = {{"BS_DEBITS", 1030}, {"BS_CREDITS", 800}, {"IS_DEBITS", 720},
                           {"IS_CREDITS", 950}, {"NI_MEMOBAL", 100}, {"NI_TB", 200},
                           {"NI_JE", 30},       {"NI_BS", 230},      {"NI_IS", 230}};
    values.set("llZeroBal", true);
    EXPECT_THAT(
        said("adjusted_trial_balance4_l", withTotals(spreadAccounts(), totals)),
        ElementsAre("100 | Cash | 800.00 | 1,000.00 | 50.00 | AJE1 | - | - | - | - | A-1",
                    "- | - | (20.00) | AJE2 | 1,030.00 | - | - | -",
                    "200 | Loan | (200.00) | (300.00) | - | - | 300.00 | - | -",
                    "300 | Capital | (500.00) | (500.00) | - | - | 500.00 | - | -",
                    "400 | Sales | (600.00) | (900.00) | (50.00) | AJE1 | - | - | - | 950.00",
                    "500 | Rent | 500.00 | 700.00 | 20.00 | AJE2 | - | - | 720.00 | -",
                    "Total Accounts | 0.00 | 0.00 | 0.00 | 1,030.00 | 800.00 | 720.00 | 950.00",
                    "Net Income (Loss) | 100.00 | 200.00 | 30.00 | - | 230.00 | 230.00 | -",
                    "Total | - | - | - | 1,030.00 | 1,030.00 | 950.00 | 950.00"));
}

TEST_F(AdjustedBalance, SummarizedHasDebitsAndCreditsThatTheResultMakesEqual) {
    const RowList accounts = rowsOf(
        "ACNO C(20), ACNA C(40), ACCOUNT_TYPE C(2), DEPARTMENT C(2), MEMOBAL N(17,2), DEBITS "
        "N(17,2), "
        "CREDITS N(17,2), WPREF C(10)",
        {"100|Cash|BS|01|9|1000|0|A-1", "110|Unused|BS|01|0|0|0", "200|Loan|BS|01|-9|0|-800",
         "400|Sales|IS|01|0|0|-900", "500|Rent|IS|01|0|700|0"});
    RowList rows = withTotals(
        accounts,
        {{"BS_DEBITS", 1000}, {"BS_CREDITS", 1000}, {"IS_DEBITS", 900}, {"IS_CREDITS", 900}});
    values.set("llZeroBal", true);
    EXPECT_THAT(said("adjusted_trial_balance", rows),
                ElementsAre("Balance Sheet Accounts", "100 | Cash | 9.00 | 1,000.00 | - | A-1",
                            "200 | Loan | (9.00) | - | 800.00",
                            "Total Balance Sheet Accounts | 0.00 | 1,000.00 | 800.00",
                            "Net Income | - | - | 200.00", "Total | - | 1,000.00 | 1,000.00",
                            "Income Statement Accounts", "400 | Sales | 0.00 | - | 900.00",
                            "500 | Rent | 0.00 | 700.00 | -",
                            "Total Income Statement Accounts | 0.00 | 700.00 | 900.00",
                            "Net Income | - | 200.00 | -", "Total | - | 900.00 | 900.00"));

    rows[0].set("DEBITS", Money::fromUnits(750));
    for (RowList::Row& row : rows)
        for (const char* total : {"BS_DEBITS", "BS_CREDITS"})
            row.set(total, Money::fromUnits(800));
    EXPECT_THAT(said("adjusted_trial_balance", rows),
                IsSupersetOf({"Net Loss | - | 50.00 | -", "OUT OF BALANCE | - | - | 250.00"}));
}

struct WorkingBalance : PrintedLayout {};

TEST_F(WorkingBalance, NeedsNoBeginningBalanceWhereThereIsNoChoiceOfTheYear) {
    EXPECT_THAT(said("working_trial_balance", spreadAccounts()),
                Contains("500 | Rent | 700.00 | 20.00 | 720.00"));
}

struct LeadSchedules : PrintedLayout {};

TEST_F(LeadSchedules, InDetailHaveAnAccountsNotesOnceBelowItsAdjustments) {
    const RowList rows = spreadAccounts().where(
        [](const RowList::Row& row) { return row.text("ACCOUNT_TYPE") == "BS"; });
    EXPECT_THAT(said("lead_sch_grp_1page_je", rows),
                ElementsAre("Cash", "100 | Cash | 800.00 | 1,000.00 | 50.00 | AJE1 | - | A-1",
                            "- | - | (20.00) | AJE2 | 1,030.00", "Counted",
                            "110 | Unused | 0.00 | 0.00 | - | 0.00",
                            "Total Cash | 800.00 | 1,000.00 | 30.00 | 1,030.00", "No Group Code",
                            "200 | Loan | (200.00) | (300.00) | - | (300.00)",
                            "300 | Capital | (500.00) | (500.00) | - | (500.00)",
                            "Total No Group Code | (700.00) | (800.00) | 0.00 | (800.00)",
                            "Total All Schedules | 100.00 | 200.00 | 30.00 | 230.00"));
}

TEST_F(LeadSchedules, TheNameSaysWhatBeginsAPageAndWhetherAdjustmentsAreShown) {
    const std::pair<QString, int> cases[] = {{"lead_schedules", 5},
                                             {"lead_schedules_grp", 2},
                                             {"lead_sch_1page", 1},
                                             {"lead_sch_grp_1page", 1}};
    for (const auto& [name, pages] : cases) {
        SCOPED_TRACE(name.toStdString());
        EXPECT_EQ(pagesOf(name, spreadAccounts()).count(), pages);
        EXPECT_EQ(pagesOf(name + "_je", spreadAccounts()).count(), pages);
        EXPECT_THAT(said(name, spreadAccounts()), Contains("500 | Rent | 500.00 | 720.00"));
        EXPECT_THAT(said(name + "_je", spreadAccounts()),
                    Contains("500 | Rent | 500.00 | 700.00 | 20.00 | AJE2 | 720.00"));
        EXPECT_EQ(said(name + "_je", spreadAccounts())[0],
                  name.contains("grp") ? "Cash" : "Assets");
    }
}

struct GroupedBalance : PrintedLayout {
    GroupedBalance() {
        values.set("lcBalDesc", "Current Year");
        core::Group_Round_Data(rows, true);
    }

    Answers answers;
    RowList rows = rowsOf(
        "ACNO C(20), ACNA C(40), ACCOUNT_TYPE C(2), GCODE C(25), SCODE C(25), BALANCE N(17,2), "
        "MEMOBAL N(17,2), GAMT N(17,2), GAMT_M N(17,2), SAMT N(17,2), SAMT_M N(17,2), SCODEPRINT L",
        {"100|Checking|BS|CASH|Banks|10.20|1", "105|Deposit|BS|||5.40|2",
         "110|Savings|BS|CASH|Banks|20.20|3", "120|Till|BS|CASH||1.00|4",
         "130|Safe|BS|CASH||2.00|5", "400|Sales|IS|SALES||-38.80|-15"});
};

// 33.40 and 5.40 are rounded to 38, their sum to 39: the group gets the difference.
TEST_F(GroupedBalance, HasAGroupsRoundedTotalBesideItsFirstAccount) {
    EXPECT_THAT(
        said("grouped_trial_balance_primary", rows, true),
        ElementsAre("Balance Sheet Accounts", "100 | Checking | CASH | 10.20 | 34",
                    "105 | Deposit | 5.40 | 5", "110 | Savings | CASH | 20.20 | -",
                    "120 | Till | CASH | 1.00 | -", "130 | Safe | CASH | 2.00 | -",
                    "Total Balance Sheet Accounts | 38.80 | 39", "Income Statement Accounts",
                    "400 | Sales | SALES | (38.80) | (39)",
                    "Total Income Statement Accounts | (38.80) | (39)", "Total | 0.00 | 0"));
}

TEST_F(GroupedBalance, ByGroupHasItBelowItsAccounts) {
    ReportLines lines =
        said("grouped_trial_balance_primary_by_group", rows.sort("ACCOUNT_TYPE, GCODE"), true);
    lines.resize(9);
    EXPECT_THAT(
        lines, ElementsAre("Balance Sheet Accounts", "105 | Deposit | 5.40 | 5", "CASH",
                           "100 | Checking | 10.20 | -", "110 | Savings | 20.20 | -",
                           "120 | Till | 1.00 | -", "130 | Safe | 2.00 | -",
                           "Total CASH | 33.40 | 34", "Total Balance Sheet Accounts | 38.80 | 39"));
}

TEST_F(GroupedBalance, ComparativeHasAnAccountInThePlaceOfAMissingCode) {
    rows.removeIf([](const RowList::Row& row) { return row.money("GAMT").isZero(); });
    EXPECT_THAT(said("grouped_trial_balance_comparative", rows, true),
                ElementsAre("Balance Sheet Accounts", "CASH | 34 | 13", "105  Deposit | 5 | 2",
                            "Total Balance Sheet Accounts | 39 | 15", "Income Statement Accounts",
                            "SALES | (39) | (15)", "Total Income Statement Accounts | (39) | (15)",
                            "Total | 0 | 0"));
}

TEST_F(GroupedBalance, SecondaryHasALineForEachSubGroupAndEachAccountWithoutOne) {
    rows.removeIf([](const RowList::Row& row) { return !row.flag("SCODEPRINT"); });
    rows.sort("SCODE");
    EXPECT_THAT(said("grouped_trial_balance_secondary", rows, true), Contains("Banks | 30"));
    values.set("llPriorYear", true);
    EXPECT_THAT(said("grouped_trial_balance_secondary", rows, true),
                ElementsAre("Balance Sheet Accounts", "CASH", "120  Till | 1 | 4",
                            "130  Safe | 2 | 5", "Banks | 30 | 4", "Total CASH | 33 | 13"));
}

}  // namespace
