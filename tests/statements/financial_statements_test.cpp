#include "at_statements.h"
#include "report_writer/paging.h"
#include "statements/financial/rpt_financial_statements.h"
#include "support/every_write.h"
#include "support/other_programs.h"

namespace {

using namespace testing;
using core::Button;
using core::Member;
using Screen = statements::RPT_FINANCIAL_STATEMENTS;

const QString EditAmounts = "EDIT CASH FLOW AMOUNTS?", NoData = "NO DATA TO PRINT!";

struct FinancialStatements : AtStatements {
    Parts parts(const std::function<void()>& steps = {}) { return partsOf<Screen>(steps); }
    Parts withoutCashFlows(const std::function<void()>& steps = {}) {
        return parts([&] {
            press("chkCashFlowStmt");
            if (steps) steps();
        });
    }
    void addChart(const QStringList& accounts) {
        addClosingAccount("3");
        addAccounts("CASHFLOW G1 EB2 PY12", accounts);
    }
    std::string stored(const char* field) {
        const tables::Record COPRO = core::profileOf(stem);
        return COPRO.text(COPRO.layout().field(field)).trimmed().toStdString();
    }
};

TEST_F(FinancialStatements, OfTheWorkedYearGroupedAndRounded) {
    takeWorkedYear();
    answers.expect(EditAmounts, Button::No);
    EXPECT_THAT(
        parts(),
        ElementsAre(
            IsSupersetOf({"CASH | 26,541", "Accounts Receivable | 2,000", "Inventory | 15,000",
                          "FIXED | 26,000", "Total Assets | 69,541", "Total Liabilities | 27,421",
                          "Net Income | 6,120", "Total Stockholder's Equity | 42,120",
                          "Total Liabilities and Stockholder's Equity | 69,541"}),
            ElementsAre("Revenues | 51,200", "Cost of Goods Sold | 18,000", _,
                        "Operating Expenses | 26,631", _, "Other Income (Expenses) | 51", _,
                        "Income Taxes | 500", "Net Income | 6,120"),
            ElementsAre("Revenues", "Sales | 51,201", "Rounding Difference | (1)",
                        "Total Revenues | 51,200", _, "Purchases | 18,000", _, "Operating Expenses",
                        "Salaries and Wages | 15,000", "Rent | 6,000",
                        "Depreciation Expense | 4,000", "Professional Fees | 800",
                        "Utilities | 431", "Interest Expense | 400",
                        "Total Operating Expenses | 26,631", _, "Interest Income | 51", _, _,
                        "Federal Income Tax | 500", _),
            ElementsAre(_, "Net Income | 6,120", _, "FIXED | 4,000", _,
                        "Accounts Receivable | 6,000", "Accounts Payable | 921",
                        "Deferred Income Taxes | 500",
                        "Net Cash Provided by Operating Activities | 17,541", _,
                        "Notes Payable - Long-term | (3,000)", _, "Net Increase in Cash | 14,541",
                        "Cash at Beginning of Year | 12,000", "Cash at End of Year | 26,541")));
    QStringList firstPages, names;
    for (const NotedPrinters::Noted& part : printers.jobs) {
        firstPages += part.job.pages.paging().numberOf(0);
        names += part.job.pages.report().name;
    }
    EXPECT_THAT(firstPages, ElementsAre("Page 3", "Page 4", "Page 6", "Page 5"));
    EXPECT_THAT(names, ElementsAre("BALANCE SHEET", "STATEMENT OF INCOME", "SUPPORTING SCHEDULES",
                                   "STATEMENT OF CASH FLOWS"));
    EXPECT_THAT(lastHead(), ElementsAre(core::selectedClient().gcCompany.toUpper().toStdString(),
                                        "STATEMENT OF CASH FLOWS", "YEAR ENDED DECEMBER 31, 2024"));
    expectRoomForAll([] { return std::make_unique<Screen>("Proforma Financial Statements"); });
}

TEST_F(FinancialStatements, OfTheWorkedYearWithCents) {
    takeWorkedYear();
    answers.expect(EditAmounts, Button::No);
    EXPECT_THAT(
        parts(
            [&] { press("chkGroup"), press("opgBalanceSheet_2"), press("opgIncomeStatement_2"); }),
        ElementsAre(IsSupersetOf({"Petty Cash | 0.00", "Total Assets | 69,540.45",
                                  "Total Liabilities and Stockholder's Equity | 69,540.45"}),
                    IsSupersetOf({"Sales | 51,200.65", "Net Income | 6,119.90"}),
                    IsSupersetOf({"Net Cash Provided by Operating Activities | 17,540.45",
                                  "Net Increase in Cash | 14,540.45"})));
    EXPECT_EQ(printers.jobs[0].job.pages.count(), 2);

    EXPECT_THAT(
        withoutCashFlows([&] { pick("cboPeriod", 1); }),
        ElementsAre(Contains("Total Assets | 65,000.00"), Contains("Net Income | 10,000.00")));
    EXPECT_EQ(lastHead()[2], "YEAR ENDED " + core::selectedClient().gcPYPrompt[1].toStdString());
}

TEST_F(FinancialStatements, RememberTheirChoices) {
    takeWorkedYear();
    const auto at = [&](const std::function<void()>& steps) {
        Screen screen;
        in(screen, steps);
    };
    at([&] {
        pick("cboPeriod", 10);  // by way of the ninth, the last that has room
        pick("cboGroups", 9);
        for (const char* box :
             {"opgBalanceSheet_2", "chkRound", "chkJustification", "chkGrpbyDept"})
            press(box);
        spin("spnBalanceSheet", 11), spin("spnIncomeStatement", 12);
        spin("spnSupportingSchedules", 13), spin("spnCashFlow", 14);
        press("chkSupportingSchedules");
        EXPECT_FALSE(isEnabled("spnSupportingSchedules"));
        for (const char* box : {"opgIncomeStatement_2", "chkBalanceSheet", "chkIncomeStatement",
                                "chkCashFlowStmt", "chkGroup"})
            press(box);
        for (const char* off : {"opgBalanceSheet_1", "spnBalanceSheet", "opgIncomeStatement_1",
                                "spnIncomeStatement", "chkSupportingSchedules", "spnCashFlow"})
            EXPECT_FALSE(isEnabled(off)) << off;
        type("txtRptMemo", "Unaudited");
        press("cmdCancel");
    });
    for (const char* field : {"FS_BS", "FS_IS", "FS_IS_SS", "FS_CF", "FS_ROUND"})
        EXPECT_EQ(stored(field), "F") << field;
    at([&] {
        EXPECT_EQ(control<QComboBox>("cboBook")->currentIndex(), 1);
        EXPECT_EQ(control<QComboBox>("cboPeriod")->currentIndex(), 8);
        EXPECT_EQ(control<QComboBox>("cboGroups")->currentIndex(), 9);
        EXPECT_EQ(text("txtRptMemo"), "Unaudited");
        for (const char* box : {"chkBalanceSheet", "chkIncomeStatement", "chkSupportingSchedules",
                                "chkCashFlowStmt", "opgBalanceSheet_2", "opgIncomeStatement_2",
                                "chkGroup", "chkJustification", "chkGrpbyDept"})
            EXPECT_TRUE(isTicked(box)) << box;
        for (const char* off : {"chkSupportingSchedules", "cboGroups", "chkRound"})
            EXPECT_FALSE(isEnabled(off)) << off;
        EXPECT_THAT((std::array{numberIn("spnBalanceSheet"), numberIn("spnIncomeStatement"),
                                numberIn("spnSupportingSchedules"), numberIn("spnCashFlow")}),
                    ElementsAre(11, 12, 13, 14));
        press("chkGroup");
        EXPECT_TRUE(isTicked("chkRound"));
        type("txtRptMemo", "\b\t");
    });
    EXPECT_EQ(stored("FS_ROUND"), "F");
    setField(stem, Member::COPRO, 1, "FS_BS_FMT", 7);
    at([&] {
        EXPECT_THAT(text("txtRptMemo").toStdString(), StartsWith("See accompanying notes"));
        EXPECT_TRUE(isTicked("opgBalanceSheet_1"));
    });
}

TEST_F(FinancialStatements, PrintThoughTheirChoicesCannotBeWritten) {
    takeWorkedYear();
    EXPECT_THAT(parts([&] {
                    const FailingWrites full(0);
                    press("chkCashFlowStmt"), press("chkGroup");
                }),
                ElementsAre(Contains("Total Assets | 69,540.45"), _, _));
    EXPECT_EQ(stored("FS_GRPSMRY"), "F");
}

TEST_F(FinancialStatements, NeedTheClosingAccountsOnlyForCashFlows) {
    addChart({"1 | Bank | 10 | C | | 5 | 0", "4 | Sales | 130 | | | -5 | 0"});
    const auto hold = [&] { return openMember(stem, Member::ACCLOSE, {.exclusive = true}); };
    EXPECT_THAT(withoutCashFlows([&] { EXPECT_NO_THROW(hold()); }), SizeIs(3));
    const tables::Table ofAColleague = hold();
    EXPECT_THROW(openMember(stem, Member::ACCLOSE), tables::TableError);
    EXPECT_THAT(withoutCashFlows(), SizeIs(3));
}

TEST_F(FinancialStatements, OfChartsThatLackSomething) {
    answers.expect("NO CLOSING ACCOUNT ENTERED IN CLIENT INFORMATION SCREEN!");
    answers.expect(NoData);
    EXPECT_THAT(
        parts([&] { EXPECT_FALSE(isEnabled("chkCashFlowStmt") || isTicked("chkCashFlowStmt")); }),
        IsEmpty());

    addChart({"9 | Tax | 190 | | | 10 | 0"});
    answers.expect("NO CASH ACCOUNT FOUND!");
    EXPECT_THAT(parts(), ElementsAre(Contains("Net Loss | (10)"),
                                     ElementsAre(_, _, "Income Taxes | 10", "Net Loss | (10)")));
    answers.expect(NoData);
    EXPECT_THAT(withoutCashFlows([&] { press("opgIncomeStatement_2"); }), SizeIs(1));
    EXPECT_THAT(answers.messages.back().text.toStdString(),
                StartsWith("Income Statement will not"));
}

TEST_F(FinancialStatements, OutOfBalanceAreNotMadeToAgree) {
    addChart({"1 | | 0 | C | | 107 | 0", "2 | Stock | 90 | F | | -100 | 0"});
    answers.expect(NoData);
    answers.expect(EditAmounts, Button::No);
    EXPECT_THAT(
        parts(),
        ElementsAre(IsSupersetOf({"1 | 107", "Total Assets | 107",
                                  "Total Liabilities and Stockholder's Equity | 100"}),
                    IsSupersetOf({"Unexplained Difference | 7", "Cash at End of Year | 107"})));
}

TEST_F(FinancialStatements, PlaceOddTypesAndKeepGroupsWithinTheirStatement) {
    addChart({"0 | Worn | 30 | | | -5 | 0", "1 | Odd Asset | 35 | | X | 95 | 0",
              "2 | Income Taxes | 75 | | | -20 | 0", "4 | Odd Income | 135 | | X | -100 | 0",
              "5 | Income Taxes | 190 | | | 20 | 0", "6 | Odd Cost | 210 | | | 10 | 0"});
    EXPECT_THAT(
        withoutCashFlows(),
        ElementsAre(
            ElementsAre(_, "Plant, Property & Equipment", "X | 95", "Worn | (5)", _,
                        "Total Assets | 90", _, "Other Liabilities", "Income Taxes | 20", _,
                        "Total Liabilities | 20", _, "Net Income | 70", _, EndsWith("| 90")),
            IsSupersetOf({"Other Income (Expenses) | 90", "Income Taxes | 20", "Net Income | 70"}),
            ElementsAre(_, "Odd Income | 100", "Odd Cost | (10)", _, _, "Income Taxes | 20", _)));
}

TEST_F(FinancialStatements, KeepExpensesOfOneNameWithTheirTypes) {
    addChart({"4 | Sales | 130 | | | -100 | 0", "5 | Wages | 150 | | | 20 | 0",
              "5a | Wages | 160 | | | 5 | 0", "6 | Wages | 170 | | | 10 | 0",
              "7 | Interest | 140 | | | -4 | 0", "8 | Interest | 180 | | | 1 | 0"});
    const Parts printed = withoutCashFlows();  // and no warning, for there are no codes
    EXPECT_THAT(printed.at(1), IsSupersetOf({"Cost of Goods Sold | 25", "Operating Expenses | 10",
                                             "Other Income (Expenses) | 3", "Net Income | 68"}));
    EXPECT_THAT(printed.at(2),
                IsSupersetOf({"Wages | 25", "Wages | 10", "Interest | 4", "Interest | (1)"}));
}

TEST_F(FinancialStatements, KeepGroupsAndAccountsOfOneNameInTheirSections) {
    addChart({"1 | Bank | 10 | C | | 60 | 0", "2 | Interest | 10 | O | | 10 | 0",
              "2a | Interest | 20 | O | | 5 | 0", "4 | Interest | 50 | O | | -40 | 0",
              "5 | Interest | 50 | O | | -1 | 0", "6 | Tax | 40 | O | SHOP | 8 | 0",
              "7 | Tax | 70 | O | SHOP | -2 | 0", "8 | Stock | 90 | F | | -40 | 0"});
    answers.expect(NoData);
    answers.expect(EditAmounts, Button::No);
    EXPECT_THAT(
        parts(),
        ElementsAre(ElementsAre(_, _, "Bank | 60", "Interest | 15", _, "Other Assets", "SHOP | 8",
                                _, "Total Assets | 83", _, "Current Liabilities", "Interest | 41",
                                _, "Other Liabilities", "SHOP | 2", _, "Total Liabilities | 43", _,
                                "Stock | 40", _, EndsWith("| 83")),
                    IsSupersetOf({"Interest | (15)", "SHOP | (8)", "Interest | 41", "SHOP | 2"})));
}

TEST_F(FinancialStatements, ShowAGroupInEachSectionOfItsAccounts) {
    addChart({"1 | Bank | 10 | C | NORTH | 60.40 | 0", "2 | Van | 30 | I | NORTH | 30.40 | 0",
              "2a | Deposit | 40 | I | NORTH | 10.40 | 0", "4 | Bill | 50 | O | NORTH | -20.30 | 0",
              "5 | Loan | 60 | F | NORTH | -30.30 | 0", "6 | Lease | 60 | F | NORTH | -10.30 | 0",
              "7 | Tax | 70 | O | NORTH | -2.10 | 0", "8 | Stock | 90 | F | NORTH | -38.20 | 0"});
    const auto totals = [&](const std::function<void()>& steps) {
        const Parts printed = withoutCashFlows([&] { press("chkIncomeStatement"), steps(); });
        std::string totals;  // of each section and part
        for (const std::string& line : printed.at(0))
            if (line.starts_with("Total")) totals += line.substr(line.find('|') + 1);
        return totals;
    };
    EXPECT_EQ(totals([] {}), " 61 30 10 101 20 41 2 63 38 101");
    EXPECT_EQ(totals([&] { press("chkRound"); }),
              " 60.40 30.40 10.40 101.20 20.30 40.60 2.10 63.00 38.20 101.20");
}

TEST_F(FinancialStatements, OrderSchedulesToTheCent) {
    addChart({"1 | Small | 170 | | | 5 | 0", "2 | Refund | 170 | | | -1.02 | 0",
              "4 | Rebate | 170 | | | -1.01 | 0", "5 | Large | 170 | | | 9 | 0",
              "6 | Same | 170 | | | 5 | 0", "7 | Unused | 170 | | | 0 | 0"});
    EXPECT_THAT(withoutCashFlows([&] { press("chkGroup"); }).back(),
                ElementsAre(_, "Rebate | (1.01)", "Refund | (1.02)", "Large | 9.00", "Small | 5.00",
                            "Same | 5.00", _));
}

TEST_F(FinancialStatements, ShowTheRoundingOfAPartWithoutLines) {
    addChart({"4 | Sales | 130 | | INCOME | -0.40 | 0", "5 | Fees | 130 | | INCOME | -0.40 | 0",
              "6 | Wages | 170 | | | 20 | 0"});
    EXPECT_THAT(withoutCashFlows([&] { press("opgIncomeStatement_2"); }).back(),
                ElementsAre("Revenues", "Rounding Difference | 1", "Total Revenues | 1", _,
                            "Wages | 20", _, "Net Loss | (19)"));
}

TEST_F(FinancialStatements, HaveNoRoundingWhereNothingWasBooked) {
    addChart({"4 | Sales | 130 | | | 0 | 0", "5 | Rent | 170 | | | 10.50 | 0",
              "6 | Wages | 170 | | | 20.50 | 0"});
    EXPECT_THAT(withoutCashFlows().at(1),
                ElementsAre("Revenues | 0", "Operating Expenses | 31", "Net Loss | (31)"));
}

struct MixedStatements : FinancialStatements {
    MixedStatements() {
        addChart({"1 | Bank | 10 | C | | 60 | 0", "4 | Sales | 130 | | MIX | -100 | 0",
                  "5 | Rent | 170 | | MIX | 30 | 0", "6 | Wages | 170 | | | 10 | 0"});
    }
    void expectWarning(Button goOn) {
        answers.expect("CONSISTENCY ISSUE NOTED!");
        thenPreviewed(list);
        answers.expect("CONTINUE PRINTING REPORT?", goOn);
    }
    static std::string plain(const QByteArray& page) { return page.toStdString(); }
    ReportLines list;
};

TEST_F(MixedStatements, EndAtTheWarningWithNo) {
    expectWarning(Button::No);
    EXPECT_THAT(parts(), ElementsAre(Contains("Total Assets | 60")));
    EXPECT_THAT(list, ElementsAre("INCOME STATEMENT PROFORMA - GROUP CODE CONSISTENCY ISSUES",
                                  "MILLER & SONS", "4 | Sales | MIX", "5 | Rent | MIX"));
}

TEST_F(MixedStatements, AreSummarizedByTypes) {
    expectWarning(Button::Yes);
    EXPECT_THAT(withoutCashFlows().at(1),
                ElementsAre("Revenues | 100", "Operating Expenses | 40", "Net Income | 60"));
}

TEST_F(MixedStatements, GoIntoOneFileWithoutTheList) {
    Screen older, screen;
    const QString file = written(
        older, [&] { press("chkIncomeStatement"), press("chkCashFlowStmt"); }, "PDF");
    desktop.asked.clear();
    answers.expect("OVERWRITE FILE?", Button::Yes);
    expectWarning(Button::Yes);
    answers.expect(EditAmounts, Button::No);
    in(screen, [&] {
        press("chkBalanceSheet");  // so that the list comes before any part of the file
        press("chkToFile");
        then([&](classes::a_form&) {
            if (!isTicked("chkPTF")) press("chkPTF");
            press("cmdPTF");
        });
        press("cmdPrint");
    });
    EXPECT_THAT(list, SizeIs(4));
    EXPECT_THAT(other_programs::run("pdftotext", {file, "-"}).output.split('\f'),
                ElementsAre(ResultOf(plain, HasSubstr("STATEMENT OF INCOME\n")),
                            ResultOf(plain, HasSubstr("SUPPORTING SCHEDULES")),
                            ResultOf(plain, HasSubstr("STATEMENT OF CASH FLOWS")), ""));
    EXPECT_THAT(desktop.asked, ElementsAre("open " + file));
}

TEST_F(FinancialStatements, ForEachDepartment) {
    core::selectedClient().gnDeptStart = 2, core::selectedClient().gnDeptLen = 1;
    addChart({"1B | Bank | 10 | C | | 1 | 0", "1A | Bank | 10 | C | | 2 | 0",
              "1C | Bank | 10 | C | | 4 | 0"});
    const auto balanceSheets = [&] { press("chkIncomeStatement"), press("chkCashFlowStmt"); };
    EXPECT_THAT(parts([&] { balanceSheets(), press("chkGrpbyDept"); }),
                ElementsAre(Contains("Bank | 7"), Contains("Bank | 2"), Contains("Bank | 1"),
                            Contains("Bank | 4")));
    EXPECT_EQ(lastHead()[0], "MILLER & SONS - Department C");
    EXPECT_EQ(printers.jobs.back().job.pages.report().name, "BALANCE SHEET C");

    QStringList previewed;
    std::function<void(printing::Preview&)> note = [&](printing::Preview& preview) {
        previewed += preview.job.pages.report().title;
        if (previewed.size() < 3) thenInPreview(note);
    };
    thenInPreview(note);
    answers.expect("CONTINUE?", Button::Yes);
    answers.expect("CONTINUE?", Button::No);
    Screen viewed;
    in(viewed, [&] { balanceSheets(), press("cmdPreview"); });
    EXPECT_THAT(previewed, ElementsAre("MILLER & SONS", "MILLER & SONS - Department A",
                                       "MILLER & SONS - Department B"));

    // Cancelled for all accounts together, the file is asked for again with the first department.
    Screen filed;
    in(filed, [&] {
        balanceSheets(), press("chkToFile");
        then([&](classes::a_form&) { press("cmdCancel"); });
        then([&](classes::a_form&) {
            pick("cboPTFType", control<QComboBox>("cboPTFType")->findData("PLAIN"));
            press("cmdPTF");
        });
        press("cmdPrint");
    });
    const QByteArray text = readFile(stem + "_Proforma_Financial_Statements.txt");
    EXPECT_EQ(text.count("BALANCE SHEET"), 3);
    EXPECT_EQ(text.count("- Department"), 3);
}

TEST_F(FinancialStatements, NameAccountsWithoutADepartmentAndYearsWithoutACaption) {
    addChart({"1 | Bank | 10 | C | | 1 | 2", "2A | Loan | 50 | C | | -1 | -2"});
    setField(stem, core::Member::COPRO, 1, "PY1PROMPT", " ");
    core::loadProfileOf(stem);
    core::selectedClient().gnDeptStart = 2, core::selectedClient().gnDeptLen = 1;
    withoutCashFlows(
        [&] { press("chkIncomeStatement"), press("chkGrpbyDept"), pick("cboPeriod", 1); });
    ASSERT_EQ(printers.jobs.size(), 3u);
    EXPECT_THAT(printers.jobs[1].lines, Contains("MILLER & SONS - No Department"));
    EXPECT_EQ(printers.jobs[1].job.pages.report().name, "BALANCE SHEET No Dept");
    EXPECT_EQ(lastHead()[2], "Prior Year #1");
}

}  // namespace
