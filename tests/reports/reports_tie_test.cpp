// A reviewer ticks the reports against each other, and against what hledger makes of the stored lines.
#include <gmock/gmock.h>

#include <QRegularExpression>

#include "reports/adjusted/rpt_adjusted_trial_balance.h"
#include "reports/adjusted/rpt_lead_schedules.h"
#include "reports/general_ledger/rpt_general_ledger.h"
#include "reports/grouped/rpt_grouped_trial_balance.h"
#include "reports/journal_entries/rpt_journal_entries.h"
#include "reports/rpt_working_trial_balance.h"
#include "support/hledger.h"
#include "support/money.h"
#include "support/random_client.h"
#include "support/reports.h"
#include "support/worked_year.h"

namespace {

using namespace reports;
using namespace testing;
using report_writer::PrintedLine;
using report_writer::Report;
using report_writer::Style;
using tables::Money;

// One part as it is printed.
struct Sheet {
    Report report;

    QString text(const PrintedLine& line, const QByteArray& column) const {
        for (const report_writer::PrintedCell& cell : line.cells)
            if (report.columns[std::size_t(cell.column)].name == column) return cell.text();
        return {};
    }
    // Of these columns together; those behind a minus count as credits.
    Money amount(const PrintedLine& line, const QByteArray& columns) const {
        Money sum;
        for (const QByteArray& column : columns.split(' ')) {
            const bool isCredit = column.startsWith('-');
            QString shown =
                text(line, column.mid(isCredit)).remove(',').replace('(', '-').remove(')');
            if (shown.isEmpty()) continue;
            sum += isCredit ? -money(shown) : money(shown);
        }
        return sum;
    }
    // Each line of this style, with the account that was named last, in it or above it.
    void each(Style style, const std::function<void(std::string, const PrintedLine&)>& use) const {
        static const QRegularExpression number(R"(^\d{4}-?\d\d\b)");
        QString account;
        for (const PrintedLine& line : report.lines) {
            const QString first = line.cells.empty() ? QString() : line.cells[0].text();
            if (const auto match = number.match(first); match.hasMatch())
                account = match.captured();
            if (first.startsWith("Total")) account.clear();
            if (line.style == style && !account.isEmpty()) use(account.toStdString(), line);
        }
    }
    Sums byAccount(const QByteArray& columns, Style style = Style::Plain) const {
        Sums sums;
        each(style, [&](auto account, auto& line) { sums[account] += amount(line, columns); });
        return withoutZeros(sums);
    }
    // Of the lines that begin with this caption.
    std::vector<Money> totals(const QString& caption, const QByteArray& columns) const {
        std::vector<Money> found;
        for (const PrintedLine& line : report.lines)
            if (!line.cells.empty() && line.cells[0].text().startsWith(caption))
                found.push_back(amount(line, columns));
        return found;
    }
    // Account, reference and amount of each adjustment.
    std::vector<std::string> adjustments() const {
        std::vector<std::string> found;
        QString REFNO;
        const bool isByEntry = report.title.startsWith("JOURNAL");
        for (const PrintedLine& line : report.lines)
            if (isByEntry && line.style == Style::Subheading)
                REFNO = text(line, "REFNO");
            else if (isByEntry && line.style == Style::Plain)
                found.push_back(posting(text(line, "ACNO"), REFNO, amount(line, "DEBIT -CREDIT")));
        each(Style::Plain, [&](auto account, auto& line) {
            if (!text(line, "JE").isEmpty())
                found.push_back(posting(account.c_str(), text(line, "REFNO"), amount(line, "JE")));
        });
        std::ranges::sort(found);
        return found;
    }
    static std::string posting(const QString& ACNO, const QString& REFNO, Money AMT) {
        return QStringList{ACNO, REFNO, AMT.toString()}.join(' ').toStdString();
    }
};

struct ReportsTie : WithReports, WithParamInterface<unsigned> {
    const int book = 1 + int(GetParam() % 3);
    const QString stem = (selectSampleClient(),
                          selectRandomClient(user, {GetParam(), 60, 120, GetParam() % 2 == 0}));
    const Hledger theirs{stem, book};

    // The last part of the run.
    template <class Screen>
    Sheet print(std::initializer_list<const char*> pressed = {},
                const std::function<void()>& more = {}) {
        Screen screen;
        printed(screen, [&] {
            pick("cboBook", book - 1);
            for (const char* name : pressed)
                press(name);
            if (more) more();
        });
        return {printers.jobs.back().job.pages.report()};
    }
    Sheet partBefore() { return {printers.jobs.end()[-2].job.pages.report()}; }
};

const char* const BothStatements = "BS_DEBITS -BS_CREDITS IS_DEBITS -IS_CREDITS";

TEST_P(ReportsTie, InEachAccountsEndingBalance) {
    const Sums balances = theirs.balances();
    ASSERT_GT(balances.size(), 40u);
    using Adjusted = RPT_ADJUSTED_TRIAL_BALANCE;
    EXPECT_EQ(print<RPT_WORKING_TRIAL_BALANCE>().byAccount("ATB"), balances);
    const Sheet enumerated = print<Adjusted>({"chkZEROBAL", "chkAccountTypes"});
    EXPECT_EQ(enumerated.byAccount("ATB"), balances);
    EXPECT_EQ(enumerated.byAccount("TB JE"), balances);
    for (const auto& [caption, section] : {std::pair{"Revenues", "^rev"}, {"Expenses", "^exp"}})
        EXPECT_EQ(enumerated.totals(caption, "ATB").back(), theirs.total({section}));
    EXPECT_EQ(print<Adjusted>({"optiongrp_format_2"}).byAccount(BothStatements), balances);
    EXPECT_EQ(print<Adjusted>({"optiongrp_format_3"}).byAccount("DEBITS -CREDITS"), balances);
    EXPECT_EQ(print<RPT_LEAD_SCHEDULES>({"opgInclude_2"}).byAccount("ATB"), balances);
    const Sheet detail = print<RPT_LEAD_SCHEDULES>({"opgGroupBy_2", "opgInclude_2", "opgFormat_2"});
    EXPECT_EQ(detail.byAccount("ATB"), balances);
    EXPECT_EQ(detail.byAccount("TB JE"), balances);
    const Sheet grouped = print<RPT_GROUPED_TRIAL_BALANCE>({"chkSubSchedules", "chkSortByGroup"});
    EXPECT_EQ(grouped.byAccount("BALANCE"), balances);
    EXPECT_EQ(grouped.totals("Total T", "GAMT"), grouped.totals("Total T", "BALANCE"));
    EXPECT_EQ(print<RPT_GENERAL_LEDGER>().byAccount("BALANCE", Style::Subtotal), balances);
}

TEST_P(ReportsTie, InTheAdjustments) {
    std::vector<std::string> posted;
    for (const Hledger::Posting& line : theirs.postings({"tag:kind=journal"}))
        posted.push_back(Sheet::posting(line.ACNO, line.REFNO, line.AMT));
    std::ranges::sort(posted);
    ASSERT_GT(posted.size(), 30u);
    EXPECT_EQ(print<RPT_JOURNAL_ENTRIES>().adjustments(), posted);
    EXPECT_EQ(print<RPT_ADJUSTED_TRIAL_BALANCE>({"chkWPRef", "chkZEROBAL"}).adjustments(), posted);
    EXPECT_EQ(print<RPT_ADJUSTED_TRIAL_BALANCE>({"optiongrp_format_2"}).adjustments(), posted);
    EXPECT_EQ(print<RPT_LEAD_SCHEDULES>({"opgInclude_2", "opgFormat_2"}).adjustments(), posted);
    EXPECT_EQ(print<RPT_WORKING_TRIAL_BALANCE>().byAccount("JE"),
              theirs.balances({"tag:kind=journal"}));
    EXPECT_THAT(print<RPT_JOURNAL_ENTRIES>({"chkSummary"}).totals("Total All", "DEBIT -CREDIT"),
                ElementsAre(Money()));
}

TEST_P(ReportsTie, InDepartmentsAndTheirWhole) {
    const Sums balances = theirs.balances();
    const auto ofDepartments = [&](const QString& section) {
        std::vector<Money> sums(3);
        for (const auto& [ACNO, balance] : theirs.balances({section}))
            sums[std::size_t(ACNO.back() - '1')] += balance;
        return sums;
    };
    const Sheet enumerated = print<RPT_ADJUSTED_TRIAL_BALANCE>({"chkGrpbyDept"});
    EXPECT_EQ(enumerated.byAccount("ATB"), balances);
    EXPECT_EQ(enumerated.totals("Assets", "ATB"), ofDepartments("^assets"));
    EXPECT_EQ(enumerated.totals("Liabilities", "ATB"), ofDepartments("^liabilities"));
    EXPECT_THAT(partBefore().totals("Assets", "ATB"), ElementsAre(theirs.total({"^assets"})));

    const QString balanceSheet = "^(assets|liabilities|equity)";
    const Sheet worksheet =
        print<RPT_ADJUSTED_TRIAL_BALANCE>({"chkGrpbyDept", "optiongrp_format_2"});
    EXPECT_EQ(worksheet.byAccount(BothStatements), balances);
    const std::vector<Money> results = ofDepartments("^(revenues|expenses)");
    EXPECT_EQ(worksheet.totals("Net Income", "-TB -JE"), results);
    EXPECT_EQ(worksheet.totals("Net Income", "BS_DEBITS -BS_CREDITS"), results);
    EXPECT_THAT(partBefore().totals("Net Income", "BS_CREDITS -BS_DEBITS"),
                ElementsAre(theirs.total({balanceSheet})));
    const Sheet summarized =
        print<RPT_ADJUSTED_TRIAL_BALANCE>({"chkGrpbyDept", "optiongrp_format_3"});
    EXPECT_EQ(summarized.byAccount("DEBITS -CREDITS"), balances);
    EXPECT_EQ(summarized.totals("Total Balance Sheet", "DEBITS -CREDITS"),
              ofDepartments(balanceSheet));
    EXPECT_EQ(partBefore().byAccount("DEBITS -CREDITS"), balances);
}

TEST_P(ReportsTie, InTheLedgerFromAnyDay) {
    const QDate start = QDate(2025, 1, 1).addDays(GetParam() * 7919 % 300);
    const Sheet ledger = print<RPT_GENERAL_LEDGER>(
        {}, [&] { control<classes::a_cntdatepicker>("cntStartDate")->setDate(start); });
    const auto onDay = [](const QString& ACNO, const QString& DATE) {
        return ACNO.leftJustified(7) + DATE;
    };
    Sums openings;
    std::vector<std::string> ours, registered;
    ledger.each(Style::Plain, [&](std::string account, const PrintedLine& line) {
        if (ledger.text(line, "PAYEE") == "Opening Balance")
            openings[account] = ledger.amount(line, "BALANCE");
        else
            ours.push_back(Sheet::posting(onDay(account.c_str(), ledger.text(line, "DATE")),
                                          ledger.text(line, "REFNO") + ledger.text(line, "PAYEE"),
                                          ledger.amount(line, "DEBIT -CREDIT")));
    });
    for (const Hledger::Posting& line : theirs.postings({"--begin", start.toString(Qt::ISODate)}))
        registered.push_back(Sheet::posting(onDay(line.ACNO, line.DATE.toString("MM/dd/yyyy")),
                                            line.REFNO + line.PAYEE, line.AMT));
    EXPECT_EQ(withoutZeros(openings), theirs.balances({"--end", start.toString(Qt::ISODate)}));
    EXPECT_TRUE(std::ranges::is_sorted(ours, {}, [](auto& line) { return line.substr(0, 17); }));
    ASSERT_GT(ours.size(), 20u);
    std::ranges::sort(ours), std::ranges::sort(registered);
    EXPECT_EQ(ours, registered);
}

INSTANTIATE_TEST_SUITE_P(RandomClients, ReportsTie, Values(1u, 2u, 3u));

}  // namespace
