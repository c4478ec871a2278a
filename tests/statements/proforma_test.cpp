#include "at_statements.h"
#include "report_writer/paging.h"
#include "statements/consistency.h"
#include "statements/proforma/rpt_balance_sheet_proforma.h"
#include "statements/proforma/rpt_income_statement_proforma.h"

namespace {

using namespace testing;
using core::Button;
using BalanceSheet = statements::RPT_BALANCE_SHEET_PROFORMA;
using Income = statements::RPT_INCOME_STATEMENT_PROFORMA;

struct Proforma : AtStatements {};

TEST(Consistency, HasOneRuleForCodesAndOneForParts) {
    const struct {
        std::vector<std::pair<int, QString>> accounts;  // numbered from 0
        const char *ofMixedCodes, *ofMixedParts;
    } cases[] = {
        {{{150, "A"}, {160, "A"}, {170, "B"}}, "", ""},
        {{{150, "A"}, {160, "B"}, {170, "C"}}, "", "01"},
        {{{140, "A"}, {180, "A"}}, "01", ""},
        {{{190, "A"}, {200, "A"}}, "01", ""},
        {{{170, "A"}, {170, "B"}, {130, "A"}}, "20", "01"},
        {{{160, "A"}, {170, "A"}, {150, "A"}}, "201", ""},
        {{{170, "A"}, {170, "A"}, {170, ""}, {130, "S"}}, "", "012"},
        {{{170, "A"}, {130, "AB"}, {130, "A B"}}, "", "12"},
        {{{140, "A"}, {135, "B"}}, "", "01"},
    };
    const auto numbersOf = [](const tables::RowList& rows) {
        std::string numbers;
        for (const auto& row : rows)
            numbers += row.text("ACNO").toStdString();
        return numbers;
    };
    for (const auto& [accounts, ofMixedCodes, ofMixedParts] : cases) {
        SCOPED_TRACE(std::string(ofMixedCodes) + "/" + ofMixedParts);
        tables::RowList rows("ACNO C(20), ACTNO N(3), GCODE C(25)");
        for (const auto& [ACTNO, GCODE] : accounts)
            rows.add(QString::number(rows.size()), ACTNO, GCODE);
        EXPECT_EQ(numbersOf(statements::accountsOfMixedCodes(rows)), ofMixedCodes);
        EXPECT_EQ(numbersOf(statements::accountsOfMixedParts(rows)), ofMixedParts);
    }
}

TEST_F(Proforma, CompilationsOfTheWorkedYear) {
    takeWorkedYear();
    const auto compiled = [&](const char* format, int year) {
        return [=, this] { pick("cboBook", 1), press(format), pick("cboPeriod", year); };
    };
    EXPECT_THAT(
        partsOf<BalanceSheet>(compiled("opgFormat_2", 0)),
        ElementsAre(IsSupersetOf({"Total Assets | 69,540.45", "Net Income | 6,119.90",
                                  "Total Liabilities and Stockholder's Equity | 69,540.45"})));
    EXPECT_THAT(lastHead(), ElementsAre(core::selectedClient().gcCompany.toStdString(),
                                        "BALANCE SHEET", "December 31, 2024"));
    EXPECT_EQ(printers.jobs.back().job.pages.count(), 1);
    EXPECT_THAT(partsOf<BalanceSheet>(compiled("opgFormat_3", 1)),
                ElementsAre(IsSupersetOf({"Total Assets | 65,000.00", "Net Income | 10,000.00"})));
    EXPECT_THAT(partsOf<Income>(compiled("opgFormat_2", 1)),
                ElementsAre(Contains("Net Income | 10,000.00"), _));
    EXPECT_THAT(partsOf<Income>(compiled("opgFormat_2", 0)),
                ElementsAre(Contains("Net Income | 6,119.90"),
                            IsSupersetOf({"Freight In | 0.00", "Interest Income | 50.50",
                                          "Total Operating Expenses | 26,631.25"})));
    EXPECT_EQ(printers.jobs.back().job.pages.paging().numberOf(0), "Page 6");
    expectRoomForAll([] { return std::make_unique<BalanceSheet>(); });
    expectRoomForAll([] { return std::make_unique<Income>(); });
}

TEST_F(Proforma, YearsOfTheWorkedYear) {
    takeWorkedYear();
    const auto bookTwo = [&] { pick("cboBook", 1); };
    EXPECT_THAT(partsOf<BalanceSheet>(bookTwo),
                ElementsAre(IsSupersetOf(
                    {"Total Assets | 69,540.45 | 65,000.00 | 0.00",
                     "Total Liabilities and Equity | (69,540.45) | (65,000.00) | 0.00"})));
    EXPECT_THAT(partsOf<Income>(bookTwo),
                ElementsAre(IsSupersetOf({"4001 | Sales | 51,200.65 | 40,000.00 | 0.00",
                                          "Net Income | 6,119.90 | 10,000.00 | 0.00"})));
    EXPECT_THAT(partsOf<Income>([&] { pick("cboPeriod", 1), spin("spnYears", 2); }),
                ElementsAre(Contains("Net Income | 10,000.00 | 0.00")));
}

TEST_F(Proforma, YearsWithoutACaptionHaveANumber) {
    addAccounts("EB1 PY11", {"1 | Asset | 35 | 1 | 1", "4 | Income | 130 | -1 | -1"});
    setField(stem, core::Member::COPRO, 1, "PY1PROMPT", "");
    core::loadProfileOf(stem);
    const auto headings = [&] {
        QStringList headings;
        for (const auto& column : printers.jobs.back().job.pages.report().columns)
            headings += column.heading;
        return headings.join(" | ").toStdString();
    };
    const auto years = "Account | Account Name | 12/31/2025 | Prior Year #1 | Prior Year #2";
    partsOf<BalanceSheet>();
    EXPECT_EQ(headings(), years);
    partsOf<Income>();
    EXPECT_EQ(headings(), years);
    partsOf<Income>([&] { pick("cboPeriod", 1), press("opgFormat_2"); });
    EXPECT_EQ(lastHead()[2], "YEAR ENDED Prior Year #1");
}

TEST_F(Proforma, PlaceOddTypesAndShowWhatIsOutOfBalance) {
    answers.expect("NO DATA TO PRINT!");
    EXPECT_THAT(partsOf<BalanceSheet>(), IsEmpty());
    answers.expect("NO DATA TO PRINT!");
    EXPECT_THAT(partsOf<Income>([&] { press("opgFormat_2"); }), IsEmpty());

    addAccounts("EB1", {"1 | Asset | 35 | 117", "2 | Debt | 75 | -20", "4 | Income | 135 | -100",
                        "5 | Cost | 210 | 10"});
    const auto oneYear = [&] { spin("spnYears", 1); };
    EXPECT_THAT(
        partsOf<BalanceSheet>(oneYear)[0],
        IsSupersetOf({"Total Assets | 117.00", "Total Liabilities | (20.00)",
                      "Total Liabilities and Equity | (110.00)", "OUT OF BALANCE | (7.00)"}));
    EXPECT_THAT(partsOf<BalanceSheet>([&] { press("opgFormat_2"); })[0],
                IsSupersetOf({"Total Plant, Property & Equipment | 117.00",
                              "Total Other Liabilities | 20.00",
                              "Total Liabilities and Stockholder's Equity | 110.00"}));
    EXPECT_THAT(partsOf<Income>(oneYear)[0],
                IsSupersetOf({"Total Other Income (Expenses) | 90.00", "Net Income | 90.00"}));
    EXPECT_THAT(partsOf<Income>([&] { press("opgFormat_2"); }),
                ElementsAre(Contains("Net Income | 90.00"),
                            ElementsAre(_, "Income | 100.00", "Cost | (10.00)", _)));
}

TEST_F(Proforma, YearsFormatAndLandscapeGoTogether) {
    Income screen;
    answers.expect("Landscape Format Must Be Selected!");
    answers.expect("Choose Portrait Format?", Button::No);
    answers.expect("Choose Portrait Format?", Button::Yes);
    answers.expect("Landscape Format Must Be Selected!");
    in(screen, [&] {
        spin("spnYears", 4), spin("spnYears", 5);
        EXPECT_TRUE(isTicked("chkLandscape") && !isEnabled("chkLandscape"));
        spin("spnYears", 3);
        EXPECT_TRUE(isTicked("chkLandscape") && isEnabled("chkLandscape"));
        spin("spnYears", 2);
        EXPECT_FALSE(isTicked("chkLandscape"));
        spin("spnYears", 6), pick("cboPeriod", 9);
        EXPECT_EQ(numberIn("spnYears"), 2);
        EXPECT_TRUE(isEnabled("chkLandscape"));

        pick("cboPeriod", 0), press("opgFormat_2"), press("chkGroup");
        EXPECT_EQ(numberIn("spnYears"), 1);
        EXPECT_FALSE(isTicked("chkLandscape") || isEnabled("chkLandscape") ||
                     isEnabled("spnYears"));
        EXPECT_TRUE(isEnabled("spnPageNoSchs") && isEnabled("cboGroups"));
        EXPECT_TRUE(isTicked("chkPrimaryAsGroupCode"));
        EXPECT_EQ(text("lblReportMemo").remove('&'), "Page Footer");
        press("opgFormat_1");
        EXPECT_EQ(numberIn("spnYears"), 3);
        EXPECT_FALSE(isTicked("chkGroup") || isTicked("chkPrimaryAsGroupCode"));
        EXPECT_EQ(text("txtRptMemo"), "");
    });
}

TEST_F(Proforma, ATypedFooterStaysOnTwoPages) {
    BalanceSheet screen;
    in(screen, [&] {
        press("opgFormat_2");
        EXPECT_THAT(text("txtRptMemo").toStdString(), StartsWith("See accompanying notes"));
        type("txtRptMemo", "Unaudited"), press("opgFormat_3");
        EXPECT_EQ(text("txtRptMemo"), "Unaudited");
        press("opgFormat_1");
        EXPECT_EQ(text("txtRptMemo"), "");
    });
}

TEST_F(Proforma, SchedulesGoBySubGroupOrByPrimaryCode) {
    addAccounts("G1 G2 G2S EB1",
                {"1 | Sales | 130 | | S | | -900", "2 | Rent | 170 | X | E | ROOMS | 100",
                 "3 | Heat | 170 | | E | ROOMS | 50", "4 | Sublet | 170 | X | E | ROOMS | -20",
                 "5 | Wages | 170 | X | E | | 500", "6 | Unused | 170 | X | E | | 0"});
    const auto bySetTwo = [&] { press("opgFormat_2"), press("chkGroup"), pick("cboGroups", 1); };
    EXPECT_THAT(partsOf<Income>(bySetTwo).back(), ElementsAre(_, "E | 630.00", _));
    EXPECT_THAT(partsOf<Income>([&] { bySetTwo(), press("chkPrimaryAsGroupCode"); }).back(),
                ElementsAre(_, "Wages | 500.00", "ROOMS | 130.00", _));

    Income cancelled;  // and not asked again for the schedules
    EXPECT_THAT(printed(cancelled,
                        [&] {
                            bySetTwo(), press("chkToFile");
                            then([&](classes::a_form&) { press("cmdCancel"); });
                        }),
                IsEmpty());

    // Account by account the schedules agree with the summary, whatever the codes are.
    EXPECT_THAT(partsOf<Income>([&] { press("opgFormat_2"); }), SizeIs(2));

    ReportLines list;
    thenPreviewed(list);
    answers.expect("CONSISTENCY ISSUE NOTED!");
    answers.expect("CONTINUE PRINTING REPORT?", Button::No);
    Income stopped;
    in(stopped, [&] {
        press("opgFormat_2"), press("chkGroup"), press("chkPrimaryAsGroupCode");
        press("cmdPrint");
        EXPECT_FALSE(stopped.isReleased());
    });
    EXPECT_THAT(list, ElementsAre("INCOME STATEMENT PROFORMA - CONSISTENCY ISSUES", _,
                                  "2 | Rent | X", "3 | Heat", _, _, _));
    EXPECT_THAT(printers.jobs, SizeIs(6));
}

TEST_F(Proforma, HasNoSchedulesWhenTheirPartsComeToNothing) {
    addAccounts("EB1", {"1 | Earned | 140 | -300", "2 | Paid | 180 | 300"});
    EXPECT_THAT(partsOf<Income>([&] { press("opgFormat_2"); }), SizeIs(1));
}

}  // namespace
