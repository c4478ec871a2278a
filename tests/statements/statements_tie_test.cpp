// The printed statements of made-up clients agree with each other, with the working trial balance, and with
// what hledger makes of the stored lines.
#include <QTimer>
#include <random>

#include "at_statements.h"
#include "core/account_rows.h"
#include "core/ledger/balances.h"
#include "core/ledger/closing_shares.h"
#include "core/ledger/ledger.h"
#include "reports/rpt_working_trial_balance.h"
#include "statements/cash_flow/cash_flows.h"
#include "statements/financial/statement_run.h"
#include "statements/proforma/rpt_balance_sheet_proforma.h"
#include "statements/proforma/rpt_income_statement_proforma.h"
#include "support/hledger.h"
#include "support/money.h"
#include "support/random_client.h"
#include "tables/cursor.h"

namespace {

using namespace testing;
using core::Member;
using tables::Money;

struct Figure {
    QString caption;
    std::optional<Money> amount;  // a heading has none
};
using Figures = std::vector<Figure>;
using Totals = std::map<QString, Money>;

Money amountIn(QString text) {
    const Money amount = money(QString(text).remove(QRegularExpression("[(),]")));
    return text.startsWith('(') ? -amount : amount;
}

Figures figuresOf(const ReportLines& lines) {
    Figures figures;
    for (const std::string& line : lines) {
        const QStringList cells = QString::fromStdString(line).split(" | ");
        figures.push_back({cells.front(), cells.size() > 1 ? std::optional(amountIn(cells.back()))
                                                           : std::nullopt});
    }
    return figures;
}

// Each of these checks that every total is the sum of the lines above it.

// Answers the totals by their captions, and "Net" and "Cash".
Totals addUpBalanceSheet(const ReportLines& lines) {
    Totals totals;
    Money section, part;
    for (const auto& [caption, amount] : figuresOf(lines)) {
        if (!amount) {
            section = {};
        } else if (!caption.startsWith("Total ")) {
            section += *amount, part += *amount;
            if (caption.startsWith("Net ")) totals["Net"] = *amount;
            if (caption == "CASH" || caption.startsWith("Bank ")) totals["Cash"] += *amount;
        } else {
            const bool isOfPart =
                caption == "Total Assets" || caption.startsWith("Total Liabilities");
            EXPECT_EQ(*amount, isOfPart ? part : section) << caption.toStdString();
            if (caption == "Total Assets") part = {};
            totals[caption] = *amount;
        }
    }
    return totals;
}

// Of a summary, a detail statement or schedules. Answers the parts that come to something, and "Net".
Totals addUpIncome(const ReportLines& lines) {
    const QStringList gains{"Revenues", "Other Income (Expenses)"},
        costs{"Cost of Goods Sold", "Operating Expenses", "Income Taxes"};
    static const QRegularExpression result("^(Gross|Net|Income|Loss) ");
    Totals totals;
    Money part, profit;
    for (const auto& [caption, amount] : figuresOf(lines)) {
        const QString name = QString(caption).remove("Total ");
        if (!amount) {
            part = {};
        } else if (gains.contains(name) || costs.contains(name)) {
            EXPECT_TRUE(name == caption || *amount == part) << caption.toStdString();
            profit += gains.contains(name) ? *amount : -*amount;
            if (!amount->isZero()) totals[name] = *amount;
        } else if (caption.contains(result)) {
            EXPECT_EQ(*amount, profit) << caption.toStdString();
            if (caption.startsWith("Net ")) totals["Net"] = *amount;
        } else {
            part += *amount;
        }
    }
    return totals;
}

// Answers "Net", "Change" and "Cash", and what each kind of activity comes to.
Totals addUpCashFlows(const ReportLines& lines) {
    Totals totals;
    Money activity, all;
    for (const auto& [caption, amount] : figuresOf(lines)) {
        if (!amount) continue;
        if (caption.startsWith("Net Cash ")) {
            EXPECT_EQ(*amount, std::exchange(activity, {})) << caption.toStdString();
            totals[caption.section(' ', -2)] = *amount;
        } else if (caption.endsWith(" in Cash") || caption == "Cash at End of Year") {
            EXPECT_EQ(*amount, all) << caption.toStdString();
            totals[caption.startsWith("Net") ? "Change" : "Cash"] = *amount;
        } else {
            activity += *amount, all += *amount;
            if (caption.startsWith("Net ")) totals["Net"] = *amount;
        }
    }
    return totals;
}

// He goes on at every warning, and edits nothing.
struct Hurried : Answers {
    core::Button show(const core::Message& message) override {
        wasWarned |= message.title == "CONSISTENCY ISSUE NOTED!";
        return message.title.startsWith("EDIT") ? core::Button::No : core::Button::Yes;
    }
    bool wasWarned = false;
};

struct StatementsTie : AtStatements, WithParamInterface<unsigned> {
    StatementsTie() {
        QObject::connect(&closer, &QTimer::timeout, [] {
            if (auto* preview = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
                preview->reject();
        });
        closer.start();
    }

    void closeYear() {
        const tables::Table COA = openMember(client, Member::COA);
        const std::vector<core::ClosingAccount> closing = core::closingAccountsOf(client);
        tables::Unit::run(COA, [&](tables::Unit& unit) {
            const core::Balances balances(COA, 3);
            balances.changeAll(unit, balances.beginYear(closing));
            for (const Member entries : {Member::CTH, Member::CTD, Member::JTH, Member::JTD}) {
                const tables::Table table = openMember(client, entries);
                for (tables::Cursor each(table); each.next();)
                    unit.erase(table, each.number());
            }
        });
    }

    void postYear() {
        std::mt19937 random(GetParam());
        core::Ledger ledger(client);
        const QString bank = ledger.cashAccount("02");
        for (const auto& account : core::accountRows(client)) {
            const QString ACNO = account.text("ACNO");
            if (ACNO == bank || random() % 5 == 0) continue;
            const Money amount = Money::fromCents(std::int64_t(random() % 2'000'000) - 1'000'000);
            core::Entry entry = ledger.proposal(core::EntryKind::JournalEntry, "01");
            entry.REFNO = "A" + ACNO.left(4);
            entry.DATE = QDate(2025, 6, 30);
            entry.DESC = "The new year";
            entry.POST2BOOK = random() % 4 ? "111" : "101";
            entry.STATUS = true;
            entry.lines = {{ACNO, amount}, {bank, -amount}};
            EXPECT_FALSE(ledger.add(entry));
        }
    }

    struct Printed {
        Totals balanceSheet, income, cashFlows;
    };
    Printed expectTie(int year, int set, bool llRound, bool inDetail) {
        SCOPED_TRACE(QString("year %1, set %2, rounded %3, detail %4")
                         .arg(year)
                         .arg(set)
                         .arg(llRound)
                         .arg(inDetail)
                         .toStdString());
        hurried.wasWarned = false;
        printers.jobs.clear();
        printing::ReportRun run(printing::Output::Printer, {});
        statements::printStatements(
            run, {book, year, {}, {}, set, llRound, true, false, 3, 4, 6, 5, inDetail, inDetail},
            cashFlows);
        const auto part = [&](std::size_t n) {
            const ReportLines& lines = printers.jobs.at(n).lines;
            return ReportLines(lines.begin() + 3, lines.end());
        };
        const ReportLines flows = part(inDetail ? 2 : 3);
        Printed all{addUpBalanceSheet(part(0)), addUpIncome(part(1)), addUpCashFlows(flows)};
        for (const auto& [caption, amount] : figuresOf(flows))
            if (caption == "Rounding Difference") {
                EXPECT_TRUE(llRound);
                EXPECT_LT(amount->absolute(), Money::fromUnits(std::ssize(flows)));
            }
        EXPECT_EQ(all.balanceSheet.at("Total Assets"),
                  all.balanceSheet.at("Total Liabilities and Stockholder's Equity"));
        EXPECT_EQ(all.balanceSheet.at("Net"), all.income.at("Net"));
        EXPECT_EQ(all.balanceSheet.at("Net"), all.cashFlows.at("Net"));
        EXPECT_EQ(all.balanceSheet.at("Cash"), all.cashFlows.at("Cash"));
        if (!inDetail) {
            Totals schedules = addUpIncome(part(2));
            schedules["Net"] = all.income.at("Net");
            EXPECT_TRUE(hurried.wasWarned || schedules == all.income);
        }
        EXPECT_TRUE(set != 2 || hurried.wasWarned);
        return all;
    }

    void expectCompilationsLike(const Printed& financial, int year) {
        const auto compiled = [&] {
            pick("cboBook", book - 1), press("opgFormat_2"), pick("cboPeriod", year);
        };
        EXPECT_EQ(addUpBalanceSheet(partsOf<statements::RPT_BALANCE_SHEET_PROFORMA>(compiled)[0]),
                  financial.balanceSheet);
        for (const bool llGrouped : {false, true}) {
            const Parts parts = partsOf<statements::RPT_INCOME_STATEMENT_PROFORMA>([&] {
                compiled();
                if (llGrouped) press("chkGroup");
            });
            EXPECT_EQ(addUpIncome(parts.at(0)), financial.income);
            EXPECT_THAT(financial.income, IsSupersetOf(addUpIncome(parts.at(1))));
        }
        const auto oneYear = [&] {
            pick("cboBook", book - 1), pick("cboPeriod", year), spin("spnYears", 1);
        };
        EXPECT_EQ(addUpIncome(partsOf<statements::RPT_INCOME_STATEMENT_PROFORMA>(oneYear)[0]),
                  financial.income);
        EXPECT_EQ(
            figuresOf(partsOf<statements::RPT_BALANCE_SHEET_PROFORMA>(oneYear)[0]).back().amount,
            -financial.balanceSheet.at("Total Assets"));
    }

    void expectOthersAgree(Printed ours) {
        reports::RPT_WORKING_TRIAL_BALANCE screen;
        const ReportLines working = printed(screen, [&] { pick("cboBook", book - 1); });
        const auto total = std::ranges::find_if(working, Matches(StartsWith("Total Income Stat")));
        ASSERT_NE(total, working.end());
        EXPECT_EQ(figuresOf({*total})[0].amount, -ours.income.at("Net"));

        const Hledger theirs(client, book);
        EXPECT_EQ(theirs.total({"^assets"}), ours.balanceSheet.at("Total Assets"));
        EXPECT_EQ(-theirs.total({"^liabilities"}), ours.balanceSheet.at("Total Liabilities"));
        EXPECT_EQ(-theirs.total({"^equity"}) + ours.income.at("Net"),
                  ours.balanceSheet.at("Total Stockholder's Equity"));
        EXPECT_EQ(-theirs.total({"^revenues", "^expenses"}), ours.income.at("Net"));
        EXPECT_EQ(-theirs.total({":130:"}), ours.income["Revenues"]);
        EXPECT_EQ(theirs.total({":170:"}), ours.income["Operating Expenses"]);
        const auto moved = [&](const QString& accounts) {
            return theirs.total({accounts, "not:tag:kind=beginning"});
        };
        EXPECT_EQ(moved(":C:"), ours.cashFlows.at("Change"));
        EXPECT_EQ(-moved(":F:"), ours.cashFlows["Financing Activities"]);
        EXPECT_EQ(-moved(":I:"), ours.cashFlows["Investing Activities"]);
    }

    Hurried hurried;
    QTimer closer;
    const QString client =
        selectRandomClient(user, {.seed = GetParam(), .withBothSpellings = GetParam() % 2 == 0});
    const int book = int(GetParam() % 3) + 1;
    std::vector<statements::EditedCashFlows> cashFlows;  // of which nobody edits any
};

TEST_P(StatementsTie, InEveryFormat) {
    closeYear();
    postYear();
    for (const int year : {0, 1}) {
        const Printed detail = expectTie(year, 0, false, true),
                      all = expectTie(year, 0, false, false);
        EXPECT_EQ(detail.income, all.income);
        for (const bool inDetail : {false, true})
            for (const int set : {1, 2}) {
                expectTie(year, set, true, inDetail);
                // Each account's flow stays in its section, whatever its group.
                EXPECT_EQ(expectTie(year, set, false, inDetail).cashFlows, all.cashFlows);
            }
        expectCompilationsLike(all, year);
        if (year == 0) expectOthersAgree(all);
    }
}

TEST_P(StatementsTie, OfTheDepartmentsComeToTheWhole) {
    for (const int set : {0, 1}) {
        printers.jobs.clear();
        printing::ReportRun run(printing::Output::Printer, {});
        statements::printStatements(
            run, {book, 0, {}, {}, set, false, true, true, 3, 4, 0, 0, false, false}, cashFlows);
        Totals whole, departments;
        for (const NotedPrinters::Noted& part : printers.jobs) {
            const ReportLines lines(part.lines.begin() + 3, part.lines.end());
            const bool isOfAll = part.lines[0].find(" - Department ") == std::string::npos;
            for (const auto& [caption, amount] :
                 part.lines[1] == "BALANCE SHEET" ? addUpBalanceSheet(lines) : addUpIncome(lines))
                (isOfAll ? whole : departments)[caption] += amount;
        }
        EXPECT_EQ(departments, whole) << set;
    }
}

TEST_P(StatementsTie, CashFlowsOfTheDepartmentsComeToTheWhole) {
    closeYear();
    postYear();
    for (const int year : {0, 1}) {
        const tables::RowList accounts = statements::statementAccounts(client, book, year, 2);
        const auto results = statements::closedResults(
            accounts, {openMember(client, Member::COA), core::closingAccountsOf(client)});
        const auto addFlows = [&](Totals& totals, const tables::RowList& shown) {
            const statements::CashFlows flows({shown, true, false}, results);
            totals["Cash"] += flows.lnChgInCash;
            for (const auto& item : flows.items())
                totals[item.text("TYPE")] += item.money("SOURCES") - item.money("USES");
        };
        Totals whole, departments;
        addFlows(whole, accounts);
        for (const auto& department : accounts.distinct("DEPARTMENT"))
            addFlows(departments, accounts.where([&](const auto& account) {
                return account.text("DEPARTMENT") == department.text(0);
            }));
        EXPECT_EQ(departments, whole) << year;
    }
}

INSTANTIATE_TEST_SUITE_P(RandomClients, StatementsTie, Range(1u, 7u));

}  // namespace
