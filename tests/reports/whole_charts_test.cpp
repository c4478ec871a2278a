// Every report, upright and across, of the sample client and of one who fills all fields. With ZRV_SHOTS
// these are the pages to look at.
#include "chart.h"
#include "classes/screens.h"
#include "core/accounts.h"
#include "core/client/client_files.h"
#include "core/configuration/configuration.h"
#include "reports/screens.h"

namespace {

using namespace testing;
using core::Member;

struct Asked {
    const char* screen;
    std::vector<const char*> ticked;
};
const Asked AccountReports[] = {
    {"RPT_WORKING_TRIAL_BALANCE", {"chkGrpbyDept"}},
    {"RPT_WORKING_TRIAL_BALANCE", {"chkExtraLine"}},
    {"RPT_CHART_OF_ACCOUNTS", {"opgInclBalances_2"}},
    {"RPT_CHART_OF_ACCOUNTS", {"opgInclBalances_3"}},
    {"RPT_DOCUMENTS", {"chkExclude", "chkNotes"}},
    {"RPT_BEGINNING_PRIOR_YEAR_BALANCES", {}},
    {"RPT_GROUPED_ACCOUNTS_LISTING", {}},
    {"RPT_GROUPED_ACCOUNTS_LISTING", {"chkSortByGroup", "chkAcctTypes"}},
};

struct WholeChart : WithChart {
    void print(const Asked& asked, bool across) {
        then([&](classes::a_form& screen) {
            for (const char* box : asked.ticked)
                press(box);
            if (across) press("chkLandscape");
            if (screen.findChild<QWidget*>("chkInclCY")) pick("cboPeriod", 1);
            control<classes::a_textbox>("txtRptMemo")->put(memo);
            press("cmdPrint");
        });
        classes::runNamed(asked.screen, {"Report"});
        EXPECT_EQ(printers.jobs.back().job.pages.report().landscape, across);
    }

    void expectEveryAccountOnceAndInBalance() {
        reports::nameScreens();
        const auto accounts =
            int(core::openMember(core::selectedClient().gcFileSelected, Member::COA).recordCount());
        for (const bool across : {false, true}) {
            for (const Asked& asked : AccountReports) {
                SCOPED_TRACE(asked.screen);
                print(asked, across);
                const ReportLines& lines = printers.jobs.back().lines;
                const auto isAccount = [](const std::string& line) {
                    return std::isdigit(line[0]);
                };
                EXPECT_EQ(std::ranges::count_if(lines, isAccount), accounts);
                EXPECT_THAT(lines.back(), Not(StartsWith("OUT OF BALANCE")));
            }
            print({"RPT_GROUPS_LISTING", {}}, across);
            print({"RPT_JOURNALS_LISTING", {}}, across);
        }
    }

    QString memo;
};

TEST_F(WholeChart, OfTheSampleClient) {
    core::eraseClientFile(stem);
    core::MAKE_CFG();  // which brings him along
    selectClient(core::settings().gcDataDir + "ABC");
    expectEveryAccountOnceAndInBalance();
}

TEST_F(WholeChart, OfFiveThousandAccountsWithTheLongestNamesAndLargestAmounts) {
    core::SelectedClient& client = core::selectedClient();
    client.gcCompany = filled("Worldwide Warehousing & Management Company", 50);
    client.gcGPrompt[1] = filled("Workpaper Lead Codes", 20);
    client.gcPYPrompt[1] = filled("Year ended December 2024", 25);
    client.gnDeptStart = 19, client.gnDeptLen = 2;
    memo = filled("Preliminary figures, subject to review by the partner.", 120);

    const std::vector<core::AccountType> types = core::accountTypes();
    const auto code = [](int n) { return filled(QString("GROUP %1 OF WAREHOUSES").arg(n), 25); };
    QStringList accounts, codes;
    for (int i = 0; i < 5000; ++i) {
        const core::AccountType& type = types[i * types.size() / 5000];
        const int k = i % 2500;  // the second half balances the first
        const bool isFull = k % 5 == 0;
        const QString amount =
            (i == k ? "" : "-") + (isFull ? "99999999999.99" : QString("%1.25").arg(k * 37));
        accounts +=
            QStringList{QString("%1-000000-00000-0%2").arg(1000 + i).arg(k % 3 + 1),
                        isFull ? filled("ACCUMULATED AMORTIZATION WAREHOUSE", 40) : "Supplies",
                        QString::number(type.ACTNO),
                        type.ACTYPE,
                        amount,
                        amount,
                        amount,
                        amount,
                        isFull ? "WP-10-A/22" : "",
                        i % 7 ? code(i / 40) : "",
                        i % 7 && isFull ? code(1) : "",
                        isFull ? filled("/clients/worldwide/2025/schedules", 120) : "",
                        isFull ? filled("Agreed to the schedule.", 254) : ""}
                .join('|');
        if (i % 40 == 0) codes << "G1|" + code(i / 40) << "G1S|" + code(i / 40) + '|' + code(1);
    }
    addAccounts("ACTYPE BB1 JE1 EB1 PY11 WPREF1 G1 G1S DOCPATH1 DOCNOTES1", accounts);
    add(Member::LUPS, "FTYPE CODE SCODE", codes);
    add(Member::JRLS, "JCODE TYPE DESC ACNO",
        {"99|2|" + filled("MANAGEMENT PAYROLL WAREHOUSE", 40) + "|1000-000000-00000-01"});
    expectEveryAccountOnceAndInBalance();
}

}  // namespace
