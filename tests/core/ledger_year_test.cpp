// A year of a small client. Every balance was worked out by hand; a client who keeps fewer books has
// the same in those that he keeps, and nothing moves in the others.
#include <gtest/gtest.h>

#include "small_books.h"
#include "tables/cursor.h"

namespace core {

using tables::Money;

namespace {

const char* const Beginning = "500.00 900.00 -400.00 -1000.00 0.00 0.00 0.00";

struct BooksYear : SmallBooks, testing::WithParamInterface<int> {
    BooksYear() : SmallBooks(GetParam()) {}
    Ledger ledger{stem};

    void expect(const char* book1, const char* book2, const char* book3) const {
        const char* const expected[] = {book1, book2, book3};
        const tables::Table chart = openMember(stem, Member::COA);
        for (int book = 1; book <= 3; ++book) {
            const BookFields fields(chart, book);
            QStringList balances;
            Money netAssets, expensesLessIncome;
            for (tables::Cursor account(chart, "ACNO"); account.next();) {
                const Money balance = account.money(fields.EB);
                EXPECT_EQ(balance, fields.balance(account.record()));
                balances += balance.toString();
                (account.integer(chart.field("ACTNO")) < 130 ? netAssets : expensesLessIncome) +=
                    balance;
            }
            EXPECT_EQ(balances.join(' '), book <= GetParam() ? expected[book - 1] : Beginning)
                << "book " << book;
            EXPECT_EQ(netAssets, -expensesLessIncome);
        }
    }

    StoredEntry read(EntryKind kind, const char* REFNO) const {
        tables::Cursor header(ledger.headers(kind), "REFNO");
        EXPECT_TRUE(header.seekWhole(REFNO)) << REFNO;
        return ledger.read(kind, header.number());
    }
    void change(EntryKind kind, const char* REFNO, const std::function<void(Entry&)>& edit) {
        const StoredEntry stored = read(kind, REFNO);
        Entry entry = stored.entry();
        edit(entry);
        const auto objection = ledger.replace(stored, entry);
        EXPECT_FALSE(objection) << objection->message.text.toStdString();
    }
    void remove(EntryKind kind, const char* REFNO) {
        EXPECT_FALSE(ledger.remove(read(kind, REFNO)));
    }
};

TEST_P(BooksYear, IsRightToTheCent) {
    //      1000   1500   2000    3000     4000 6000 A100
    expect(Beginning, Beginning, Beginning);
    add(receipt("R1", "100.00", {{"4000", money("60.00")}, {"2000", money("40.00")}}, "110"));
    expect("600.00 900.00 -440.00 -1000.00 -60.00 0.00 0.00",
           "600.00 900.00 -440.00 -1000.00 -60.00 0.00 0.00", Beginning);
    add(disbursement("D1", "70.10", {{"6000", money("50.05")}, {"6000", money("20.05")}}, "101"));
    expect("529.90 900.00 -440.00 -1000.00 -60.00 70.10 0.00",
           "600.00 900.00 -440.00 -1000.00 -60.00 0.00 0.00",
           "429.90 900.00 -400.00 -1000.00 0.00 70.10 0.00");
    add(journalEntry("AJE1", {{"a100", money("90.00")}, {"", Money()}, {"1500", money("-90.00")}},
                     "010"));
    expect("529.90 900.00 -440.00 -1000.00 -60.00 70.10 0.00",
           "600.00 810.00 -440.00 -1000.00 -60.00 0.00 90.00",
           "429.90 900.00 -400.00 -1000.00 0.00 70.10 0.00");

    // Saved without being posted, and posted afterwards.
    Entry accrual =
        journalEntry("AJE2", {{"6000", money("12.34")}, {"2000", money("-12.34")}}, "111");
    accrual.STATUS = false;
    add(accrual);
    expect("529.90 900.00 -440.00 -1000.00 -60.00 70.10 0.00",
           "600.00 810.00 -440.00 -1000.00 -60.00 0.00 90.00",
           "429.90 900.00 -400.00 -1000.00 0.00 70.10 0.00");
    change(EntryKind::JournalEntry, "AJE2", [](Entry& entry) { entry.STATUS = true; });
    expect("529.90 900.00 -452.34 -1000.00 -60.00 82.44 0.00",
           "600.00 810.00 -452.34 -1000.00 -60.00 12.34 90.00",
           "429.90 900.00 -412.34 -1000.00 0.00 82.44 0.00");

    // To one book and another account; to all books with another amount.
    change(EntryKind::Receipt, "R1", [](Entry& entry) {
        entry.POST2BOOK = "100";
        distribute(entry, "1000", {{"4000", money("60.00")}, {"A100", money("40.00")}});
    });
    expect("529.90 900.00 -412.34 -1000.00 -60.00 82.44 -40.00",
           "500.00 810.00 -412.34 -1000.00 0.00 12.34 90.00",
           "429.90 900.00 -412.34 -1000.00 0.00 82.44 0.00");
    change(EntryKind::Disbursement, "D1", [](Entry& entry) {
        entry.POST2BOOK = "111";
        entry.AMT = money("80.00");
        distribute(entry, "1000", {{"6000", money("80.01")}, {"6000", money("-0.01")}});
    });
    expect("520.00 900.00 -412.34 -1000.00 -60.00 92.34 -40.00",
           "420.00 810.00 -412.34 -1000.00 0.00 92.34 90.00",
           "420.00 900.00 -412.34 -1000.00 0.00 92.34 0.00");
    change(EntryKind::JournalEntry, "AJE1", [](Entry& entry) { entry.STATUS = false; });
    expect("520.00 900.00 -412.34 -1000.00 -60.00 92.34 -40.00",
           "420.00 900.00 -412.34 -1000.00 0.00 92.34 0.00",
           "420.00 900.00 -412.34 -1000.00 0.00 92.34 0.00");

    // A cheque of a customer comes back.
    add(receipt("R2", "-10.00", {{"4000", money("-10.00")}}, "011"));
    expect("520.00 900.00 -412.34 -1000.00 -60.00 92.34 -40.00",
           "410.00 900.00 -412.34 -1000.00 10.00 92.34 0.00",
           "410.00 900.00 -412.34 -1000.00 10.00 92.34 0.00");

    remove(EntryKind::JournalEntry, "AJE2");
    expect("520.00 900.00 -400.00 -1000.00 -60.00 80.00 -40.00",
           "410.00 900.00 -400.00 -1000.00 10.00 80.00 0.00",
           "410.00 900.00 -400.00 -1000.00 10.00 80.00 0.00");
    remove(EntryKind::Disbursement, "D1");
    expect("600.00 900.00 -400.00 -1000.00 -60.00 0.00 -40.00",
           "490.00 900.00 -400.00 -1000.00 10.00 0.00 0.00",
           "490.00 900.00 -400.00 -1000.00 10.00 0.00 0.00");
    remove(EntryKind::Receipt, "R1");
    remove(EntryKind::Receipt, "R2");
    remove(EntryKind::JournalEntry, "AJE1");
    expect(Beginning, Beginning, Beginning);
    for (const Member lines : {Member::CTD, Member::JTD})
        EXPECT_EQ(openMember(stem, lines).liveCount(), 0u);
}

INSTANTIATE_TEST_SUITE_P(Books, BooksYear, testing::Range(1, 4));

}  // namespace
}  // namespace core
