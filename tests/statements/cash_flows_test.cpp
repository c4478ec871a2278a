#include "at_statements.h"
#include "statements/cash_flow/rpt_financial_statements_cash_flow.h"
#include "statements/cash_flow/rpt_financial_statements_cash_flow_add_edit.h"
#include "statements/financial/rpt_financial_statements.h"

namespace {

using namespace testing;
using core::Button;
using statements::CashFlows;
using tables::Money;
using Review = statements::rpt_financial_statements_cash_flow;
using ItemForm = statements::RPT_FINANCIAL_STATEMENTS_CASH_FLOW_ADD_EDIT;

const QString Edit = "EDIT CASH FLOW AMOUNTS?";

struct CashFlowStatement : AtStatements {
    ReportLines cashFlows(const std::function<void()>& steps = {}) {
        const Parts parts = partsOf<statements::RPT_FINANCIAL_STATEMENTS>([&] {
            press("chkBalanceSheet"), press("chkIncomeStatement");
            if (steps) steps();
        });
        return parts.empty() ? ReportLines() : parts.back();
    }
    void addChart(const QStringList& accounts) { addAccounts("CASHFLOW G1 EB2 PY12", accounts); }
    CashFlows flowsOf(int set, bool llRound, const QString& DEPARTMENT = {}) {
        const tables::RowList accounts = statements::statementAccounts(stem, 2, 0, set);
        const auto isShown = [&](const auto& account) {
            return DEPARTMENT.isEmpty() || account.text("DEPARTMENT") == DEPARTMENT;
        };
        return {{accounts.where(isShown), set != 0, llRound},
                statements::closedResults(accounts, {openMember(stem, core::Member::COA),
                                                     core::closingAccountsOf(stem)})};
    }
    static ReportLines itemsOf(const CashFlows& flows) {
        ReportLines items;
        for (const auto& item : flows.items())
            items.push_back((item.text("SORTCODE") + ' ' + item.text("DESC") + ' ' +
                             (item.money("SOURCES") - item.money("USES")).toString())
                                .toStdString());
        return items;
    }
    void inItemForm(const char* button, const std::function<void()>& steps) {
        then([=, this](classes::a_form&) { steps(), press("cmdOK"); });
        press(button);
    }
};

TEST_F(CashFlowStatement, NeedsACodeOnEveryAccount) {
    addClosingAccount("3");
    addChart({"1 | Bank | 10 | C | | 5 | 0", "2 | Blank | 10 | | | 0 | 0",
              "3 | Odd | 50 | X | | 0 | 0", "4 | Sales | 130 | | | -5 | 0"});
    const QString question = "SOME ACCCOUNTS DO NOT HAVE CASH FLOW SECTION ASSIGNED TO THEM!";
    answers.expect(question, Button::No);
    EXPECT_THAT(cashFlows(), IsEmpty());
    answers.expect(question, Button::Yes);
    ReportLines list;
    thenPreviewed(list);
    EXPECT_THAT(cashFlows(), IsEmpty());
    EXPECT_THAT(list, ElementsAre("CASH FLOW PROFORMA", "MILLER & SONS", StartsWith("Book:  "),
                                  "STATEMENTS OF CASH FLOWS", "YEAR ENDED DECEMBER 31, 2025", _,
                                  "2 | Blank", "3 | Odd"));
}

TEST_F(CashFlowStatement, CountsTheWholeGroupOfEveryCashAccount) {
    addClosingAccount("MISSING");
    addChart({"1 | Petty | 10 | O | A | 1 | 0", "2 | Bank | 10 | C | A | 20 | 10",
              "3 | Stamps | 10 | O | B | 300 | 0", "4 | Savings | 10 | C | B | 4000 | 0",
              "5 | Loan | 60 | F | | -4328 | -10", "6 | Deposit | 40 | O | A | 7 | 0"});
    answers.expect("ACCOUNT NOT MARKED AS CASH ACCOUNT!");
    answers.expect("ACCOUNT NOT MARKED AS CASH ACCOUNT!");
    answers.expect(Edit, Button::No);
    EXPECT_THAT(cashFlows(),
                ElementsAre(_, "Net Income | 0", _, "A | (7)", _, _, "Loan | 4,318", _,
                            "Net Increase in Cash | 4,311", _, "Cash at End of Year | 4,321"));
    EXPECT_THAT(answers.messages[1].text.toStdString(),
                AllOf(HasSubstr("(  4 - Savings  )"), HasSubstr("(  B  )"),
                      HasSubstr("\n\n3 - Stamps\n\n")));
}

// Balances of this year and of the one before, and what moved on the closing accounts besides last year's result.
struct ClosedYear {
    const char* name;
    QStringList closing, accounts;
    ReportLines withCents, groupedAndRounded;
};
struct ClosingAccounts : CashFlowStatement, WithParamInterface<ClosedYear> {};

TEST_P(ClosingAccounts, FlowBesideLastYearsResult) {
    add(core::Member::ACCLOSE, "ACNO PCT", GetParam().closing);
    addChart(GetParam().accounts);
    EXPECT_EQ(itemsOf(flowsOf(0, false)), GetParam().withCents);
    EXPECT_EQ(itemsOf(flowsOf(1, true)), GetParam().groupedAndRounded);
}

INSTANTIATE_TEST_SUITE_P(
    Cases, ClosingAccounts,
    Values(
        // Of 1,000.01 Ann has got a cent less than the others. She has drawn 200, and Bob has paid in 50.
        ClosedYear{
            "ThreePartners",
            {"3a | 33.3334", "3B | 33.3333", "3C | 33.3333"},
            {"1 | Bank | 10 | C | | 1350.01 | 1000.01", "3A | Ann | 110 | F | OWN | -133.33 | 0",
             "3B | Bob | 110 | F | OWN | -383.34 | 0", "3C | Cy | 110 | F | OWN | -333.34 | 0",
             "4 | Sales | 130 | | | -500 | -1000.01"},
            {"5 Ann -200.00", "5 Bob 50.00"},
            {"5 OWN -150.00"}},
        // 1,500 of last year's 4,000.50 were paid out, and this year brings a loss.
        ClosedYear{"ADividend",
                   {"3 | 100"},
                   {"1 | Bank | 10 | C | | 11700.50 | 14000.50",
                    "3 | Earned | 110 | F | | -12500.50 | -10000",
                    "4 | Sales | 130 | | | 0 | -4000.50", "6 | Rent | 170 | | | 800 | 0"},
                   {"5 Earned -1500.00"},
                   {"5 Earned -1500.00"}},
        ClosedYear{"AllOfTheProfitPaidOut",
                   {"3 | 100"},
                   {"1 | Bank | 10 | C | | 1000 | 1300", "3 | Earned | 110 | F | | -1000 | -1000",
                    "4 | Sales | 130 | | | 0 | -300"},
                   {"5 Earned -300.00"},
                   {"5 Earned -300.00"}},
        // Ann has made up for her half of last year's loss.
        ClosedYear{"ALoss",
                   {"3A | 50", "3B | 50"},
                   {"1 | Bank | 10 | C | | 799.75 | 599.50", "3A | Ann | 110 | F | | -500 | -500",
                    "3B | Bob | 110 | F | | -299.75 | -500", "6 | Rent | 170 | | | 0 | 400.50"},
                   {"5 Ann 200.25"},
                   {"3 Rounding Difference 1.00", "5 Ann 200.00"}},
        // Last year was typed as it stood after its closing.
        ClosedYear{"AYearWithoutResult",
                   {"3 | 100"},
                   {"1 | Bank | 10 | C | | 900 | 1300", "3 | Earned | 110 | F | | -900 | -1300",
                    "4 | Sales | 130 | | | 0 | 0"},
                   {"5 Earned -400.00"},
                   {"5 Earned -400.00"}},
        // A group's line stands with its first account, but a partner's drawings stay where he belongs.
        ClosedYear{"AGroupWithDebts",
                   {"3 | 100"},
                   {"1 | Bank | 10 | C | | 60 | 90", "2 | Payable | 50 | O | SHOP | -30 | -20",
                    "3 | Ann | 110 | F | SHOP | -30 | -50", "4 | Sales | 130 | | | 0 | -20"},
                   {"3 Payable 10.00", "5 Ann -40.00"},
                   {"3 SHOP 10.00", "5 SHOP -40.00"}}),
    [](const auto& year) { return year.param.name; });

TEST_F(CashFlowStatement, KnowsTheSharesOfPartnersWhoHaveLeftSinceTheReset) {
    addClosingAccount("3B");
    addAccounts(
        "CASHFLOW G1 EB2 PY12 BB2",
        {"1 | Bank | 10 | C | | 900 | 1000 | 1000", "3A | Ann | 110 | F | | -700 | 0 | -800",
         "3B | Bob | 110 | F | | -200 | 0 | -200", "4 | Sales | 130 | | | 0 | -1000 | 0"});
    EXPECT_THAT(itemsOf(flowsOf(0, false)), ElementsAre("5 Ann -100.00"));
}

TEST_F(CashFlowStatement, OfAGroupStandsInEachSectionOfItsAccounts) {
    addClosingAccount("MISSING");
    addChart({"1 | Bank | 10 | C | | 9529 | 10020", "2 | Car | 30 | I | FIXED | 7000.40 | 5000",
              "3 | Van | 30 | I | FIXED | 0 | 500.40", "4 | Wear | 30 | Z | FIXED | -1000.50 | 0",
              "5 | Payable | 50 | O | DEBTS | -20 | -30", "6 | Owner | 50 | F | DEBTS | -45 | -40",
              "7 | Bill | 50 | O | DEBTS | 0 | -7", "8 | Sales | 130 | | | -15433.90 | -15423.40",
              "9 | Loan | 60 | F | DEBTS | -30 | -20"});
    EXPECT_THAT(itemsOf(flowsOf(1, false)), IsSupersetOf({"1 FIXED 1000.50", "3 DEBTS -17.00",
                                                          "4 FIXED -1500.00", "5 DEBTS 15.00"}));
    EXPECT_THAT(itemsOf(flowsOf(1, true)), IsSupersetOf({"1 FIXED 1001.00", "3 DEBTS -17.00",
                                                         "4 FIXED -1500.00", "5 DEBTS 15.00"}));
}

// Both partners are in department A, and have got B's profit, too. A has paid B's rent of 50.
TEST_F(CashFlowStatement, OfADepartmentKnowsWhatItsPartnersHaveDrawn) {
    core::selectedClient().gnDeptStart = 2, core::selectedClient().gnDeptLen = 1;
    add(core::Member::ACCLOSE, "ACNO PCT", {"3A | 50", "4A | 50"});
    addAccounts(
        "CASHFLOW G1 EB2 PY12 BB2",
        {"1A | Bank | 10 | C | | 850 | 700 | 700", "2B | Web bank | 10 | C | | 340 | 300 | 300",
         "3A | Ann | 110 | F | OWN | -400 | 0 | -500", "4A | Bob | 110 | F | OWN | -500 | 0 | -500",
         "5A | Sales | 130 | | | -300 | -700 | 0", "6B | Web sales | 130 | | | -40 | -300 | 0",
         "7B | Rent | 170 | | | 50 | 0 | 0"});
    const auto expectItems = [&] {
        EXPECT_THAT(itemsOf(flowsOf(0, false)), ElementsAre("5 Ann -100.00"));
        EXPECT_THAT(itemsOf(flowsOf(1, true, "A")),
                    ElementsAre("3 Unexplained Difference -50.00", "5 OWN -100.00"));
        EXPECT_THAT(itemsOf(flowsOf(1, true, "B")), ElementsAre("3 Unexplained Difference 50.00"));
    };
    expectItems();
    // Without beginning balances their shares tell it.
    for (tables::RecordNumber account = 1; account <= 7; ++account)
        setField(stem, core::Member::COA, account, "BB2", Money());
    expectItems();
}

TEST_F(CashFlowStatement, SaysThatTheYearBeforeIsEmpty) {
    addClosingAccount("3");
    addChart({"1 | Bank | 10 | C | | 5 | 0", "3 | Earned | 110 | F | | -5 | 0"});
    answers.expect(Edit, Button::No);
    EXPECT_THAT(cashFlows(), Contains("Earned | 5"));
    EXPECT_THAT(answers.messages.back().text.toStdString(), StartsWith("There are NO balances"));
}

TEST_F(CashFlowStatement, MissesCashOnlyWhereThereIsNone) {
    core::selectedClient().gnDeptStart = 2, core::selectedClient().gnDeptLen = 1;
    addClosingAccount("3A");
    addChart({"1A | Bank | 10 | C | | 5 | 4", "2B | Stock | 20 | O | | 1 | 1",
              "3A | Earned | 110 | F | | -6 | -5", "4 | Prepaid | 20 | O | | 0 | 0"});
    answers.expect(Edit, Button::No);          // of the client
    answers.expect("NO CASH ACCOUNT FOUND!");  // without a department
    answers.expect(Edit, Button::No);          // of department A
    answers.expect("NO CASH ACCOUNT FOUND!");
    cashFlows([&] { press("chkGrpbyDept"); });
    EXPECT_THAT(answers.messages[0].text.toStdString(), StartsWith("Do you wish to edit"));
    EXPECT_THAT(answers.messages[1].text.toStdString(), StartsWith("None of the accounts without"));
    EXPECT_THAT(answers.messages[3].text.toStdString(), StartsWith("Department B has no account"));
}

TEST_F(CashFlowStatement, KnowsTheClosingAccountOfOlderFiles) {
    setField(stem, core::Member::COPRO, 1, "ACCLOSE", QString("3"));
    addChart({"1 | Bank | 10 | C | | 5 | 4", "3 | Earned | 110 | F | | -4 | 0",
              "4 | Sales | 130 | | | -1 | -4"});
    answers.expect(Edit, Button::No);
    EXPECT_THAT(cashFlows(), ElementsAre(_, "Net Income | 1", _, "Net Increase in Cash | 1", _, _));
}

TEST_F(CashFlowStatement, CallsWhatRoundingLeavesOfTheClosedResultByItsName) {
    // Last year's 10,000.50 are all that was booked on 3; its rounded balances differ by 10,000.
    addClosingAccount("3");
    addChart({"1 | Bank | 10 | C | | 22000.25 | 21000.25",
              "3 | Earned | 110 | F | | -21000.25 | -10999.75",
              "4 | Sales | 130 | | | -1000 | -10000.50"});
    EXPECT_THAT(itemsOf(flowsOf(0, false)), IsEmpty());
    EXPECT_THAT(itemsOf(flowsOf(1, true)), ElementsAre("3 Rounding Difference -1.00"));
}

TEST_F(CashFlowStatement, CallsNoClientWhoIsOutOfBalanceRounded) {
    addClosingAccount("3");
    addChart({"1 | Bank | 10 | C | | 1300.29 | 1000.40", "2 | Stock | 20 | O | | 0 | 0.30",
              "3 | Earned | 110 | F | | -1000.70 | -1000.70", "4 | Sales | 130 | | | -199.70 | 0"});
    EXPECT_THAT(itemsOf(flowsOf(0, false)),
                ElementsAre("2 Stock 0.30", "3 Unexplained Difference 99.89"));
    EXPECT_THAT(itemsOf(flowsOf(1, true)), ElementsAre("3 Unexplained Difference 100.00"));
}

TEST_F(CashFlowStatement, OfTheWorkedYearIsReviewed) {
    takeWorkedYear();
    answers.expect(Edit, Button::Yes);
    answers.expect("INVALID CHANGE IN CASH");
    const auto review = [&](classes::a_form& screen) {
        EXPECT_THAT((std::array{text("txtNetIncome"), text("txtSources"), text("txtUses2"),
                                text("txtCalcCIC"), text("txtCIC"), text("txtDiff")}),
                    ElementsAre("6,120", "11,421", "3,000", "14,541", "14,541", "0"));
        control<classes::a_grid>("grdCashFlow")->goToRow(0);
        inItemForm("cmdEdit", [&] { pick("cboType", 2), type("txtSources", "4100.00"); });
        EXPECT_EQ(control<classes::a_grid>("grdCashFlow")->currentRow(), 3);
        EXPECT_EQ(text("txtDiff"), "100");
        press("cmdOK");
        EXPECT_FALSE(screen.isReleased());
        inItemForm("cmdEdit", [&] { type("txtSources", "4000"); });
        screen.close();
    };
    EXPECT_THAT(cashFlows([&] { then(review); }),
                AllOf(IsSupersetOf({"Cash Flows from Investing Activities", "FIXED | 4,000",
                                    "Net Cash Provided by Operating Activities | 13,541"}),
                      Not(Contains("Items not affecting cash:"))));

    // Nothing of it was kept; and Esc is Cancel.
    answers.expect(Edit, Button::Yes);
    answers.expect("CANCEL REPORT?", Button::No);
    answers.expect("CANCEL REPORT?", Button::Yes);
    EXPECT_THAT(cashFlows([&] {
                    then([&](classes::a_form& screen) {
                        EXPECT_EQ(dynamic_cast<Review&>(screen).flows.item(0).TYPE,
                                  "Non-Cash Item");
                        press("cmdCancel");
                        key(Qt::Key_Escape);
                    });
                }),
                IsEmpty());
    expectRoomForAll([&] { return std::make_unique<Review>(flowsOf(0, false)); });
    expectRoomForAll([] { return std::make_unique<ItemForm>(std::nullopt, false); });
}

TEST_F(CashFlowStatement, IsPrintedAsItWasEditedInView) {
    takeWorkedYear();
    statements::RPT_FINANCIAL_STATEMENTS screen;
    const auto view = [&](Button edits) {
        answers.expect(Edit, edits);
        ReportLines seen;
        thenPreviewed(seen);
        press("cmdPreview");
        return seen;
    };
    const auto lastQuestion = [&] { return answers.messages.back().text.toStdString(); };
    in(screen, [&] {
        press("chkBalanceSheet"), press("chkIncomeStatement");
        then([&](classes::a_form&) {
            control<classes::a_grid>("grdCashFlow")->goToRow(0);
            inItemForm("cmdEdit", [&] { type("txtDesc", "Wear"); });
            press("cmdOK");
        });
        EXPECT_THAT(view(Button::Yes), Contains("WEAR | 4,000"));

        // Neither another book nor other amounts have them, and only the latter were edited.
        pick("cboBook", 0);
        EXPECT_THAT(view(Button::No), Not(Contains("WEAR | 4,000")));
        EXPECT_THAT(lastQuestion(), StartsWith("Do you wish to edit"));
        pick("cboBook", 1), press("chkRound");
        EXPECT_THAT(view(Button::No), Contains("FIXED | 4,000.00"));
        EXPECT_THAT(lastQuestion(), HasSubstr("changes are therefore NOT in"));

        press("chkRound"), press("chkToFile");
        answers.expect(Edit, Button::No);
        then([&](classes::a_form&) {
            pick("cboPTFType", control<QComboBox>("cboPTFType")->findData("PLAIN"));
            press("cmdPTF");
        });
        press("cmdPrint");
        EXPECT_THAT(lastQuestion(), StartsWith("The changes that you have made are still in"));
    });
    EXPECT_TRUE(readFile(stem + "_Proforma_Financial_Statements.txt").contains("WEAR  "));
}

TEST_F(CashFlowStatement, GetsItemsThatAreEitherSourceOrUse) {
    Review review{CashFlows(false)};
    answers.expect("UNABLE TO EDIT");
    answers.expect("UNABLE TO PROCEED");
    in(review, [&] {
        press("cmdEdit");
        inItemForm("cmdAdd", [&] {
            pick("cboType", 1), press("cmdOK");
            answers.expect("INVALID ENTRY!");
            type("paid\t\t-50.25\t50.25\t");  // no source; and a use has no minus
            EXPECT_FALSE(isEnabled("txtSources"));
            EXPECT_EQ(control("txtUses")->toolTip(), "Enter zero to enable the source field");
        });
        inItemForm("cmdAdd", [&] {
            pick("cboType", 1), type("txtDesc", "got\t50.25\t");
            EXPECT_FALSE(isEnabled("txtUses"));
        });
        EXPECT_THAT(itemsOf(review.flows), ElementsAre("2 GOT 50.25", "3 PAID -50.25"));
        then([&](classes::a_form&) { type("txtSources", "7\t"), key(Qt::Key_Escape); });
        press("cmdEdit");
        inItemForm("cmdEdit", [&] {
            EXPECT_EQ(text("txtSources"), "50.25");
            type("txtSources", "0\t");
        });
    });
    EXPECT_THAT(itemsOf(review.flows), ElementsAre("3 PAID -50.25", "3 GOT 0.00"));
}

}  // namespace
