#include "chart.h"
#include "classes/screens.h"
#include "reports/file_account_reports_list.h"
#include "reports/rpt_beginning_prior_year_balances.h"
#include "reports/rpt_chart_of_accounts.h"
#include "reports/rpt_documents.h"
#include "reports/rpt_grouped_accounts_listing.h"
#include "reports/rpt_groups_listing.h"
#include "reports/rpt_journals_listing.h"
#include "reports/rpt_working_trial_balance.h"
#include "reports/screens.h"
#include "support/files.h"
#include "support/sizes.h"

namespace {

using namespace testing;
using namespace reports;
using core::Member;

struct Listing : WithChart {
    template <class Screen>
    ReportLines print(const std::function<void()>& steps = {}) {
        Screen screen;
        return printed(screen, steps);
    }
};

TEST_F(Listing, OfTheChartHasTheBalancesThatWereChosen) {
    addAccounts("ACTYPE BB2 EB2", {"1000 | Cash | 10 | Assets | 5 | 7"});
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"opgInclBalances_1", " - WITH BEGINNING TRIAL BALANCE", " | 5.00"},
        {"opgInclBalances_2", " - WITH ADJUSTED TRIAL BALANCE", " | 7.00"},
        {"opgInclBalances_3", "", ""}};
    for (const auto& [option, title, balance] : cases) {
        const char* const chosen = option;
        const auto lines = print<RPT_CHART_OF_ACCOUNTS>([&] { pick("cboBook", 1), press(chosen); });
        EXPECT_EQ(lines.at(0), std::string("CHART OF ACCOUNTS") + title);
        EXPECT_EQ(lines.at(4), std::string("1000 | Cash | Assets") + balance);
    }
    EXPECT_EQ(core::selectedClient().gcDefaultBook, 2);
}

TEST_F(Listing, OfDocumentsHasTheAccountsWithOneOrAll) {
    addAccounts("", {"1000 | Cash | 10"});
    answers.expect("NO DATA TO PRINT!");
    print<RPT_DOCUMENTS>();

    addAccounts("DOCPATH1 DOCNOTES1", {"2000 | Loan | 50 | /docs/%u0141oan.pdf | Signed copy"});
    const auto loan = "2000 | Loan | /docs/Łoan.pdf";
    EXPECT_THAT(print<RPT_DOCUMENTS>(), ElementsAre(_, _, _, _, loan));
    EXPECT_THAT(print<RPT_DOCUMENTS>([&] { press("chkExclude"), press("chkNotes"); }),
                ElementsAre(_, _, _, _, "1000 | Cash", loan, "Signed copy"));
}

TEST_F(Listing, OfAPriorYearIsComparedWithThisOnesBeginning) {
    addAccounts("BB1 PY21", {"1000 | Cash | 10 | 5 | 3"});
    const auto cash = [&](const std::function<void()>& steps) {
        const ReportLines lines = print<RPT_BEGINNING_PRIOR_YEAR_BALANCES>(steps);
        EXPECT_EQ(lines.at(1), "Miller & Sons - Dec. 31, 2025");
        return lines.at(4);
    };
    EXPECT_EQ(cash([&] { pick("cboPeriod", 2); }), "1000 | Cash | 3.00 | 5.00");
    EXPECT_EQ(printers.jobs.back().job.pages.report().columns.back().heading,
              "Beginning Balance\nYear Ending 12/31/2025");
    EXPECT_EQ(cash([&] { pick("cboPeriod", 2), press("chkInclCY"); }), "1000 | Cash | 3.00");
    EXPECT_EQ(cash([&] {
                  pick("cboPeriod", 2), pick("cboPeriod", 0);
                  EXPECT_FALSE(control("chkInclCY")->isVisible());
              }),
              "1000 | Cash | 5.00");
}

TEST_F(Listing, ByGroupCodeKeepsAGroupTogetherInEachSection) {
    addAccounts("G2 G2S", {"1000 | a | 20 | TAX | X", "1100 | b | 10 | |", "1200 | c | 10 | 1150 |",
                           "1300 | d | 10 | TAX |", "1400 | e | 10 | |", "4000 | f | 130 | TAX |"});
    QByteArray COA =
        readFile(stem + ".B2");  // an older release has kept the letters as they were typed
    writeFile(stem + ".B2", COA.replace(COA.indexOf("TAX"), 3, "Tax"));
    core::selectedClient().gcGPrompt[2] = "Tax Lines";
    EXPECT_THAT(
        print<RPT_GROUPED_ACCOUNTS_LISTING>([&] { pick("cboGroups", 1), press("chkSortByGroup"); }),
        ElementsAre("GROUPED ACCOUNTS LISTING", _, "Group:  Tax Lines", "Balance Sheet Accounts",
                    "No Group Code", "1100 | b", "1150", "1200 | c", "No Group Code", "1400 | e",
                    "TAX", "1300 | d", "1000 | a | X", "Income Statement Accounts", "TAX",
                    "4000 | f"));
    EXPECT_THAT(print<RPT_GROUPED_ACCOUNTS_LISTING>([&] { pick("cboGroups", 1); }),
                Contains("1000 | a | TAX | X"));
}

TEST_F(Listing, OfGroupsCountsTheAccountsWithExactlyThatCode) {
    add(Member::LUPS, "FTYPE CODE SCODE",
        {"G1S | 1 | X", "G1 | 10", "G1 | 1", "G10 | OTHER", "G1S | 1 | XY", "G10S | OTHER | Y"});
    addAccounts("G1 G1S G10",
                {"1 | a | 10 | 1 | X | OTHER", "2 | b | 10 | 1", "3 | c | 10 | 10 | X"});
    core::selectedClient().gcGPrompt[1] = "Lead";
    EXPECT_THAT(print<RPT_GROUPS_LISTING>(),
                ElementsAre("GROUPS LISTING FOR ACCOUNT GROUP:  Lead", _, "1 | 2 | 1", "X | 1",
                            "XY | 0", "10 | 1 | 1"));

    nameScreens();
    then([&](classes::a_form&) { press("cmdPrint"); });
    classes::runNamed("RPT_GROUPS_LISTING", {"Groups Listing", "false", "true", "10"});
    EXPECT_THAT(printers.jobs.back().lines, ElementsAre(_, _, "OTHER | 1 | 0", "Y | 0"));
}

TEST_F(Listing, OfJournalsNamesTheirAccounts) {
    addAccounts("", {"A100 | Checking | 10"});
    add(Member::JRLS, "JCODE TYPE DESC ACNO",
        {"05 | 2 | Old bank | 999", "04 | 1 | Deposits | a100"});
    EXPECT_THAT(print<RPT_JOURNALS_LISTING>(),
                ElementsAre("JOURNALS LISTING", _, "01 | Journal Entries | JOURNAL ENTRIES", _, _,
                            "04 | Cash Receipts | Deposits | a100 | Checking",
                            "05 | Cash Disbursements | Old bank | 999"));
    core::selectedClient().gcACPIC = "9999-99", core::selectedClient().gnACLEN = 7;
    addAccounts("", {"200010 | Savings | 10"});
    add(Member::JRLS, "JCODE TYPE DESC ACNO", {"06 | 1 | Interest | 2000-10"});
    EXPECT_EQ(print<RPT_JOURNALS_LISTING>().back(),
              "06 | Cash Receipts | Interest | 200010 | Savings");
}

TEST_F(Listing, ChooserOpensThoseThatAreTickedAndComesBack) {
    nameScreens();
    FILE_ACCOUNT_REPORTS_LIST chooser;
    QStringList opened;
    in(chooser, [&] {
        answers.expect("NO REPORT SELECTED!");
        press("cmdOK");
        press("chkReport3"), press("chkReport1");
        const auto note = [&](classes::a_form& screen) {
            EXPECT_FALSE(chooser.isVisible());
            opened += screen.windowTitle();
            screen.release();
        };
        then([&](classes::a_form& first) {
            note(first);
            QMetaObject::invokeMethod(
                desk, [&] { note(*desk->top()); }, Qt::QueuedConnection);
        });
        press("cmdOK");
        EXPECT_TRUE(chooser.isVisible() && control<QCheckBox>("chkReport3")->isChecked());
    });
    EXPECT_EQ(opened, (QStringList{"Chart of Acounts Listing", "Grouped Accounts Listing"}));
}

TEST_F(Listing, IsOpenedByTheModelsOfEntryScreens) {
    addAccounts("", {"1000 | Cash | 10"});
    nameScreens();
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"blank_form_data_entry_w_grid", "cmdPrint", "RPT_JOURNALS_LISTING"},
        {"blank_form_data_entry_add_edit", "cmdReports", "FILE_ACCOUNT_REPORTS_LIST"},
    };
    for (const auto& each : cases) {
        QString opened;
        then([&](classes::a_form& model) {
            then([&](classes::a_form& report) {
                EXPECT_FALSE(model.isVisible());
                opened = report.objectName();
                report.release();
            });
            press(std::get<1>(each));
            EXPECT_TRUE(model.isVisible());
            model.release();
        });
        classes::runNamed(std::get<0>(each));
        EXPECT_EQ(opened, std::get<2>(each));
    }
}

template <class... Screens>
void expectRoom() {
    (expectRoomForAll([] { return std::make_unique<Screens>(); }), ...);
}

TEST_F(Listing, ScreensHaveRoomForAll) {
    core::SelectedClient& client = core::selectedClient();
    client.gcGPrompt[1] = "Workpaper Lead Codes";
    client.gcPYPrompt[1] = "Year ended June 30, 2024";
    expectRoom<RPT_WORKING_TRIAL_BALANCE, RPT_CHART_OF_ACCOUNTS, RPT_DOCUMENTS,
               RPT_BEGINNING_PRIOR_YEAR_BALANCES, RPT_GROUPED_ACCOUNTS_LISTING, RPT_GROUPS_LISTING,
               RPT_JOURNALS_LISTING, FILE_ACCOUNT_REPORTS_LIST>();
}

}  // namespace
