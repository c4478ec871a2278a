// Every layout of the working reports, upright and across, of the worked year and of a client who fills
// all fields; with ZRV_SHOTS these are the pages to look at. And what holds for all of these reports.
#include <QDeadlineTimer>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>

#include "chart.h"
#include "classes/screens.h"
#include "core/ledger/ledger.h"
#include "folders.h"
#include "reports/adjusted/rpt_adjusted_trial_balance.h"
#include "reports/adjusted/spread_accounts.h"
#include "reports/general_ledger/ledger_rows.h"
#include "reports/screens.h"
#include "support/other_programs.h"
#include "support/processes.h"
#include "tables/set_lock.h"

namespace {

using namespace testing;
using core::Member;
using tables::Money;

struct Paper {
    const char* screen;
    std::vector<const char*> pressed;
};
constexpr char Adjusted[] = "RPT_ADJUSTED_TRIAL_BALANCE", Lead[] = "RPT_LEAD_SCHEDULES",
               Grouped[] = "RPT_GROUPED_TRIAL_BALANCE";
const Paper Papers[] = {
    {Adjusted, {}},
    {Adjusted, {"chkWPRef"}},
    {Adjusted, {"chkAccountTypes"}},
    {Adjusted, {"chkWPRef", "chkAccountTypes"}},
    {Adjusted, {"optiongrp_format_2"}},
    {Adjusted, {"optiongrp_format_3"}},
    {Lead, {}},
    {Lead, {"opgFormat_2"}},
    {Lead, {"chkNoPgBreaks"}},
    {Lead, {"chkNoPgBreaks", "opgFormat_2"}},
    {Lead, {"opgGroupBy_2"}},
    {Lead, {"opgGroupBy_2", "opgFormat_2"}},
    {Lead, {"opgGroupBy_2", "chkNoPgBreaks"}},
    {Lead, {"opgGroupBy_2", "chkNoPgBreaks", "opgFormat_2"}},
    {"RPT_GENERAL_LEDGER", {}},
    {Grouped, {}},
    {Grouped, {"chkSortByGroup", "chkPriorYear"}},
    {"RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE", {}},
    {"RPT_JOURNAL_ENTRIES", {"chkSummary", "chkUnposted"}},
};

struct WorkingPapers : WithChart {
    WorkingPapers() {
        reports::nameScreens();
        takeWorkedYear();
    }
    void run(const Paper& paper, const std::function<void()>& more) {
        then([&](classes::a_form&) {
            pick("cboBook", 1);
            for (const char* control : paper.pressed)
                press(control);
            more();
            press("cmdPrint");
        });
        classes::runNamed(paper.screen, {"Report"});
    }
    void expectAllBothWaysUp(const QString& memo = {}) {
        for (const bool across : {false, true})
            for (const Paper& paper : Papers) {
                SCOPED_TRACE(&paper - Papers);
                const std::size_t before = printers.jobs.size();
                bool isAcross = false;
                run(paper, [&] {
                    if (across) press("chkLandscape");
                    isAcross = control<QCheckBox>("chkLandscape")->isChecked();
                    control<classes::a_textbox>("txtRptMemo")->put(memo);
                });
                ASSERT_GT(printers.jobs.size(), before);
                for (const NotedPrinters::Noted& part : std::span(printers.jobs).subspan(before)) {
                    EXPECT_EQ(part.job.pages.report().landscape, isAcross);
                    EXPECT_THAT(part.lines, Not(Contains(StartsWith("OUT OF BALANCE"))));
                }
            }
    }
};

TEST_F(WorkingPapers, OfTheWorkedYearBalance) { expectAllBothWaysUp(); }

TEST_F(WorkingPapers, OfFullFieldsBalance) {
    core::selectedClient().gcCompany = filled("Worldwide Warehousing & Management Company", 50);
    core::selectedClient().gcGPrompt[1] = filled("Workpaper Lead Codes", 20);
    const QString most = "99999999999.99", name = filled("ACCUMULATED AMORTIZATION WAREHOUSE", 40),
                  code = filled("GROUP OF WAREHOUSES", 25), REFNO = filled("AJE-2024-WAREH", 15),
                  words = filled("Agreed to the schedule of the warehouse.", 250);
    const QString debit = "1000-000000-00000-01", credit = "4000-000000-00000-01";
    for (const auto& [ACNO, type, sign] :
         {std::tuple{debit, "10|Assets - Current", ""}, {credit, "130|Income - Sales", "-"}}) {
        const QString part = sign + QString("33333333333.33");
        addAccounts("ACTYPE BB2 TR2 JE2 EB2 PY12 WPREF2 G1 G1S NOTES",
                    {QStringList{ACNO, name, type, part, part, part, sign + most, sign + most,
                                 "WP-10-A/22", ACNO[0] + code.mid(1), code, words.left(240)}
                         .join('|')});
    }
    const QStringList lines = {"09999|09998|" + debit + "|33333333333.33",
                               "09999|09999|" + credit + "|-33333333333.33"};
    add(Member::JTH, "HTNO JCODE POST2BOOK STATUS DATE REFNO DESC NOTES",
        {"09999|01|110|1|2024-12-31|" + QStringList{REFNO, words.left(60), words}.join('|')});
    add(Member::CTH, "HTNO JCODE POST2BOOK DATE REFNO PAYEE DESC",
        {"09999|02|110|2024-12-31|" + QStringList{REFNO, name, words.left(40)}.join('|')});
    for (const Member table : {Member::JTD, Member::CTD})
        add(table, "HTNO DTNO ACNO AMT", lines);
    expectAllBothWaysUp(filled("Preliminary figures, subject to review by the partner.", 120));
}

QJsonArray rowsOfFirstSheet(const QString& file) {
    const auto answer = other_programs::run(other_programs::interpreter("python3"),
                                            {TEST_DATA "/../report_writer/read_back.py", file});
    EXPECT_TRUE(answer.isFine) << answer.errors;
    return QJsonDocument::fromJson(answer.output)[0]["rows"].toArray();
}

TEST_F(WorkingPapers, InASpreadsheetHaveColumnsThatAddUp) {
    const struct {
        Paper paper;
        const char* total;
        int columns;  // of amounts, from the left; a running balance has no sum
    } cases[] = {{Papers[1], "Total Balance Sheet Accounts", 4},
                 {Papers[4], "Total Accounts", 7},
                 {Papers[5], "Total Balance Sheet Accounts", 3},
                 {Papers[7], "Total All Schedules", 4},
                 {Papers[14], "Total All Accounts", 2},
                 {Papers[15], "Total Balance Sheet Accounts", 2},
                 {Papers[17], "Total Balance Sheet Accounts", 2},
                 {Papers[18], "Total All Entries", 2}};
    for (int n = 0; const auto& [paper, total, columns] : cases) {
        SCOPED_TRACE(n);
        const QByteArray name = "Sheet" + QByteArray::number(n++);
        run(paper, [&] {
            press("chkToFile");
            then([&](classes::a_form&) {
                pick("cboPTFType", control<QComboBox>("cboPTFType")->findData("XLS"));
                type("txtPTFFilename", name);
                press("cmdPTF");
            });
        });
        std::map<int, qint64> sums, totals;
        for (const QJsonValue row : rowsOfFirstSheet(core::settings().gcDataDir + name + ".xls")) {
            const QJsonArray cells = row.toArray();
            const auto isText = [](const QJsonValue cell) { return !cell.toString().isEmpty(); };
            const QString first = cells[0].toString().trimmed();
            if (first != total && (first.contains(QRegularExpression("^(Total|Closing)")) ||
                                   std::none_of(cells.begin(), cells.end(), isText)))
                continue;
            for (int column = 0; column < cells.size(); ++column)
                if (cells[column].isDouble())
                    (first == total ? totals : sums)[column] +=
                        qRound64(cells[column].toDouble() * 100);
            if (first == total) break;
        }
        ASSERT_GE(int(totals.size()), columns);
        totals.erase(std::next(totals.begin(), columns), totals.end());
        for (const auto& [column, cents] : totals)
            EXPECT_EQ(sums[column], cents) << "column " << column;
    }
}

TEST_F(WorkingPapers, HaveWhatAColleaguePostsWholeOrNotAtAll) {
    constexpr int Entries = 150;
    const pid_t colleague = tables::startProcess([&] {
        core::Ledger ledger(stem);
        for (int n = 0; n < Entries; ++n) {
            core::Entry entry = ledger.proposal(core::EntryKind::JournalEntry, "01");
            entry.lines = {{"1002", Money::fromUnits(1)}, {"9002", Money::fromUnits(-1)}};
            if (ledger.add(entry)) throw std::runtime_error("not posted");
        }
    });
    using reports::AdjustedAccounts;
    const QDeadlineTimer patience(120'000);
    for (Money posted; posted < Money::fromUnits(Entries) && !HasFailure();) {
        ASSERT_FALSE(patience.hasExpired());
        const AdjustedAccounts year(stem, 1, 0, AdjustedAccounts::Adjustments::Enumerated);
        const tables::RowList rows = year.spread(year.accounts);
        const auto isHis = [](const tables::RowList::Row& row) {
            return row.text("ACNO") == "1002";
        };
        posted = rows.sum("ATB", isHis);
        EXPECT_EQ(rows.sum("JE", isHis), posted);
        EXPECT_EQ(rows.sum("ATB"), Money());
        EXPECT_EQ(reports::generalLedgerRows(stem, 1, {"0", "Z"}, {{}, {2025, 1, 1}}).sum("AMT"),
                  Money());
    }
    EXPECT_TRUE(tables::endedWell(colleague));
}

TEST_F(WorkingPapers, KeepNoColleagueWaitingForAPreview) {
    reports::RPT_ADJUSTED_TRIAL_BALANCE screen;
    std::optional<bool> isHeld;
    in(screen, [&] {
        thenInPreview([&](printing::Preview&) {
            isHeld = tables::SetLock::isHeldHere(tables::setOf(memberPath(stem, Member::COA)));
        });
        press("cmdPreview");
    });
    EXPECT_EQ(isHeld, false);
}

}  // namespace
