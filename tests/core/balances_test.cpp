#include "core/ledger/balances.h"

#include <gtest/gtest.h>

#include <QFile>

#include "small_books.h"
#include "support/money.h"

namespace core {
namespace {

using tables::Decimal;
using tables::Record;
using tables::RecordNumber;
using tables::Table;
using tables::Unit;
using tables::Written;

// In the order of makeBooks().
enum Account : RecordNumber { Bank = 1, Furniture, Loan, Capital, Sales, Wages, Travel };

struct BalancesTest : SmallBooks {
    const Table chart = openMember(stem, Member::COA);
    Balances balances{chart, 2};

    void set(Account account, const QString& columns, const QString& amounts) {
        const Record before = chart.record(account);
        Record after = before;
        for (int i = 0; i < columns.split(' ').size(); ++i)
            after.set(chart.field(columns.split(' ')[i].toLatin1()), money(amounts.split(' ')[i]));
        ASSERT_EQ(tables::change(chart, before, after), Written::Done);
    }
    std::string amounts(Account account, const QString& columns) const {
        QStringList amounts;
        for (const QString& column : columns.split(' '))
            amounts += chart.record(account).money(chart.field(column.toLatin1())).toString();
        return amounts.join(' ').toStdString();
    }
    void beginYear(const std::vector<ClosingAccount>& closing) {
        Unit::run(chart,
                  [&](Unit& unit) { balances.changeAll(unit, balances.beginYear(closing)); });
    }
};

TEST_F(BalancesTest, BothHalvesOfABookShowItsProfit) {
    set(Sales, "EB1", "-70.10");
    set(Wages, "EB1", "20.00");
    set(Bank, "EB1", "550.10");
    const NetIncome income = netIncome(chart, chart.field("EB1"));
    EXPECT_EQ(income.balanceSheet, money("50.10"));
    EXPECT_EQ(income.incomeStatement, money("50.10"));
    EXPECT_TRUE(income.isInBalance());
    set(Bank, "EB1", "550.11");
    EXPECT_FALSE(netIncome(chart, chart.field("EB1")).isInBalance());
    EXPECT_TRUE(netIncome(chart, chart.field("EB2")).isInBalance());
}

TEST_F(BalancesTest, WhatIsTypedReachesTheEndingBalance) {
    set(Bank, "TR1 EB1", "20.00 520.00");
    set(Loan, "EB2", "7.00");  // wrong since some crash
    const auto typed = [](Account account, const char* shown, const char* typed) {
        return Balances::Typed{account, money(shown), money(typed)};
    };
    const tables::Field &BB1 = chart.field("BB1"), &PY31 = chart.field("PY31");
    EXPECT_EQ(balances.enter(BB1, {typed(Bank, "500.00", "-0.10"), typed(Loan, "0.00", "0.00")}),
              Written::Done);
    EXPECT_EQ(amounts(Bank, "BB1 EB1 BB2 EB2"), "-0.10 19.90 500.00 500.00");
    EXPECT_EQ(amounts(Loan, "BB1 EB1 BB2 EB2"), "-400.00 -400.00 -400.00 -400.00");

    // Another workstation has typed something else there.
    EXPECT_EQ(
        balances.enter(BB1, {typed(Furniture, "900.00", "1.00"), typed(Bank, "500.00", "9.00")}),
        Written::ChangedMeanwhile);
    EXPECT_EQ(amounts(Furniture, "BB1 EB1"), "900.00 900.00");
    // It has deleted an account.
    tables::erase(chart, Travel);
    EXPECT_EQ(balances.enter(PY31, {typed(Travel, "0.00", "1.00"), typed(Bank, "0.00", "5.00")}),
              Written::Done);
    EXPECT_EQ(amounts(Bank, "PY31 BB1 EB1"), "5.00 -0.10 19.90");
    EXPECT_EQ(amounts(Travel, "PY31"), "0.00");
}

TEST_F(BalancesTest, AnAmountLostByOverflowKeepsNoOtherAccountFromBeingTyped) {
    const auto lose = [&](Account account, const tables::Field& amount) {
        QFile file(chart.path());
        ASSERT_TRUE(file.open(QFile::ReadWrite));
        file.seek(chart.layout().headerLength() + (account - 1) * chart.layout().recordLength() +
                  amount.offset);
        file.write(QByteArray(amount.width, '*'));
        file.close();
        ASSERT_FALSE(chart.record(account).isReadable(amount));
    };
    lose(Bank, chart.field("BB2"));
    lose(Loan, chart.field("EB2"));
    EXPECT_EQ(balances.enter(chart.field("BB1"), {{Furniture, money("900.00"), money("1.00")}}),
              Written::Done);
    EXPECT_FALSE(chart.record(Bank).isReadable(chart.field("BB2")));
    // An ending balance follows from the other amounts.
    EXPECT_EQ(amounts(Furniture, "BB1 EB1") + " " + amounts(Loan, "EB2"), "1.00 1.00 -400.00");
}

TEST_F(BalancesTest, AWrongEndingBalanceIsCorrected) {
    set(Bank, "JE2 EB3", "-0.01 9.00");
    balances.correct(Bank);
    EXPECT_EQ(amounts(Bank, "EB1 EB2 EB3"), "500.00 499.99 9.00");  // there is no third book
}

TEST_F(BalancesTest, ABookTakesItsBeginningFromAnother) {
    using Kind = Balances::Kind;
    for (const auto& [kind, expected] :
         {std::pair{Kind::Beginning, "100.00 105.00"}, std::pair{Kind::Trial, "125.00 130.00"},
          std::pair{Kind::AdjustedTrial, "85.00 90.00"}}) {
        set(Bank, "BB1 TR1 JE1 EB1 BB2 TR2 JE2 EB2",
            "100.00 25.00 -40.00 85.00 1.00 10.00 -5.00 6.00");
        set(Bank, "PY11 PY101 PY12", "1.00 10.00 3.00");
        balances.copy({1, 2, kind});
        EXPECT_EQ(amounts(Bank, "BB2 EB2"), expected);
        EXPECT_EQ(amounts(Bank, "BB1 TR1 JE1 EB1 TR2 JE2 PY12"),
                  "100.00 25.00 -40.00 85.00 10.00 -5.00 3.00");
    }
    set(Sales, "BB2 EB2 PY12", "300.00 300.00 5.00");
    balances.copy({1, 2, Kind::Beginning, Balances::PriorYears::Copy});
    EXPECT_EQ(amounts(Bank, "PY12 PY102 PY11"), "1.00 10.00 1.00");
    EXPECT_EQ(amounts(Sales, "BB2 EB2 PY12"), "0.00 0.00 0.00");

    EXPECT_TRUE(balances.hasBeginning(1));
    for (const Account account : {Bank, Furniture, Loan, Capital})
        set(account, "BB1", "0.00");
    EXPECT_FALSE(balances.hasBeginning(1));
}

TEST_F(BalancesTest, EntriesThatAreInBothBooksCountOnceInACopy) {
    using Kind = Balances::Kind;
    const auto accrual = [](const char* amount) {
        return std::vector<EntryLine>{{"6000", money(amount)}, {"2000", -money(amount)}};
    };
    add(journalEntry("AJE1", accrual("7.00"), "100")),
        add(journalEntry("AJE2", accrual("0.50"), "010"));
    EXPECT_FALSE(balances.wouldCountTwice(1, 2, Kind::AdjustedTrial));
    add(journalEntry("AJE3", accrual("20.00"), "110"));
    EXPECT_TRUE(balances.wouldCountTwice(1, 2, Kind::AdjustedTrial));
    EXPECT_FALSE(balances.wouldCountTwice(1, 2, Kind::Trial));
    add(receipt("R1", "100.00", {{"4000", money("100.00")}}, "110"));
    EXPECT_TRUE(balances.wouldCountTwice(1, 2, Kind::Trial));
    EXPECT_FALSE(balances.wouldCountTwice(1, 2, Kind::Beginning));

    for (int again = 0; again < 2; ++again) {
        balances.copy({1, 2, Kind::AdjustedTrial});
        EXPECT_EQ(amounts(Bank, "EB1 BB2 EB2"), "600.00 500.00 600.00");
        EXPECT_EQ(amounts(Wages, "EB1 BB2 EB2"), "27.00 7.00 27.50");
    }
    balances.copy({1, 2, Kind::AdjustedTrial, Balances::PriorYears::Stay,
                   Balances::SharedEntries::CountTwice});
    EXPECT_EQ(amounts(Wages, "BB2 EB2"), "27.00 47.50");
}

// A loss and a profit of 10.01, closed into three accounts.
TEST_F(BalancesTest, TheNextYearBeginsWithTheProfitInItsClosingAccounts) {
    set(Sales, "JE1 EB1 JE2 EB2", "-20.00 -20.00 -30.01 -30.01");
    set(Wages, "TR1 EB1 TR2 EB2", "30.01 30.01 20.00 20.00");
    set(Bank, "TR1 EB1 PY11 PY91 PY101 PY13", "-10.01 489.99 1.00 9.00 10.00 13.00");
    const std::vector<ClosingAccount> closing = {
        {"3000", Decimal(35, 0)}, {"2000", Decimal(450000, 4)}, {"1500", Decimal(200, 1)}};
    beginYear(closing);
    EXPECT_EQ(amounts(Bank, "BB1 TR1 JE1 EB1 PY11 PY21 PY101 PY13"),
              "489.99 0.00 0.00 489.99 489.99 1.00 9.00 13.00");
    EXPECT_EQ(amounts(Sales, "BB1 TR1 JE1 EB1 PY11 PY12"), "0.00 0.00 0.00 0.00 -20.00 -30.01");
    EXPECT_EQ(amounts(Loan, "BB1 EB1 PY11 BB2"), "-395.49 -395.49 -400.00 -404.50");
    EXPECT_EQ(amounts(Capital, "BB1 BB2"), "-996.50 -1003.50");
    EXPECT_EQ(amounts(Furniture, "BB1 BB2"), "902.00 897.99");

    // What cannot be closed as a whole changes nothing.
    const auto refuse = [&](const std::vector<ClosingAccount>& wrong) {
        EXPECT_THROW(beginYear(wrong), tables::TableError);
        EXPECT_EQ(amounts(Bank, "BB1 PY21"), "489.99 1.00");
    };
    refuse({{"3000", Decimal(99, 0)}});
    refuse({{"4000", Decimal(100, 0)}});
    refuse({{"300", Decimal(100, 0)}});

    beginYear({});
    EXPECT_EQ(amounts(Bank, "BB1 EB1 PY11 PY21 PY31"), "0.00 0.00 489.99 489.99 1.00");
}

}  // namespace
}  // namespace core
