#include "core/ledger/repost.h"

#include <gtest/gtest.h>

#include "small_books.h"
#include "support/processes.h"
#include "tables/cursor.h"

namespace core {
namespace {

using tables::Cursor;
using tables::Money;
using tables::Record;
using tables::Table;

struct Repost : SmallBooks {
    // TR or JE of all accounts, book by book; EB has to go with them.
    std::string posted(const char* column) const {
        const Table chart = openMember(stem, Member::COA);
        QStringList amounts;
        for (int book = 1; book <= 3; ++book) {
            const BookFields fields(chart, book);
            for (Cursor account(chart, "ACNO"); account.next();) {
                EXPECT_EQ(account.money(fields.EB), fields.balance(account.record()));
                amounts += account.money(chart.field(column + QByteArray::number(book))).toString();
            }
        }
        return amounts.replaceInStrings(".00", "").join(' ').toStdString();
    }
    std::vector<std::string> notPosted(EntryKind kind) const {
        std::vector<std::string> said;
        for (const NotPosted& entry : repost(stem, kind))
            said.push_back((entry.REFNO + ": " + entry.problem).toStdString());
        return said;
    }
};

using Said = std::vector<std::string>;

TEST_F(Repost, BalancesComeFromTheStoredEntriesAgain) {
    add(receipt("R1", "100.00", {{"4000", money("60.00")}, {"A100", money("40.00")}}, "110"));
    add(disbursement("D1", "30.00", {{"6000", money("30.00")}}));
    add(journalEntry("AJE1", {{"6000", money("5.00")}, {"a100", money("-5.00")}}, "010"));
    const std::string cash = posted("TR"), entries = posted("JE");
    //                 1000 1500 2000 3000 4000 6000 A100
    EXPECT_EQ(cash, "70 0 0 0 -60 30 -40 100 0 0 0 -60 0 -40 0 0 0 0 0 0 0");

    setField(stem, Member::COA, 1, "TR1", money("999.99"));
    setField(stem, Member::COA, 2, "TR3", money("1.00"));  // a book that is no longer kept
    setField(stem, Member::COA, 3, "EB2", money("0.01"));
    setField(stem, Member::COA, 6, "JE2", money("7.00"));
    setField(stem, Member::CTD, 3, "ACNO", "a100");
    EXPECT_EQ(notPosted(EntryKind::Disbursement), Said());
    EXPECT_EQ(posted("TR"), cash);
    EXPECT_EQ(notPosted(EntryKind::JournalEntry), Said());
    EXPECT_EQ(posted("JE"), entries);
}

TEST_F(Repost, SaysWhatCannotBePosted) {
    const std::vector<EntryLine> accrual = {{"6000", money("5.00")}, {"2000", money("-5.00")}};
    for (const char* REFNO : {"AJE3", "AJE2", "AJE1"})
        add(journalEntry(REFNO, accrual));
    Entry notYet = journalEntry("AJE4", accrual);
    notYet.STATUS = false;
    add(notYet);
    setField(stem, Member::JTD, 2, "AMT", money("-4.99"));
    setField(stem, Member::JTD, 3, "ACNO", "77");
    setField(stem, Member::JTD, 4, "ACNO", "66");
    setField(stem, Member::JTD, 4, "AMT", money("4.00"));
    const Said expected = {
        "AJE2: Out of Balance AND Bad Account Numbers 66                  , 77                 ",
        "AJE3: Out of Balance"};
    EXPECT_EQ(notPosted(EntryKind::JournalEntry), expected);
    EXPECT_EQ(posted("JE"), "0 0 -5 0 0 5 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0");
    std::string status;
    for (Cursor header(openMember(stem, Member::JTH)); header.next();)
        status += header.flag(header.table().field("STATUS")) ? 'T' : 'F';
    EXPECT_EQ(status, "FFTF");

    add(receipt("R1", "250.00", {{"4000", money("250.00")}}));
    setField(stem, Member::CTD, 2, "AMT", money("-240.00"));
    EXPECT_EQ(notPosted(EntryKind::Receipt), Said{"R1: Out of Balance"});
    EXPECT_EQ(posted("TR"), "0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0 0");
}

// As older releases store them when two workstations begin at the same time.
TEST_F(Repost, EntriesUnderOneNumberArePostedOnce) {
    add(receipt("R1", "100.00", {{"4000", money("100.00")}}));
    add(receipt("R2", "10.00", {{"4000", money("10.00")}}));
    const std::string before = posted("TR");
    setField(stem, Member::CTH, 2, "HTNO", "00001");
    for (const int line : {3, 4})
        setField(stem, Member::CTD, tables::RecordNumber(line), "HTNO", "00001");
    EXPECT_EQ(notPosted(EntryKind::Receipt), Said());
    EXPECT_EQ(posted("TR"), before);
    setField(stem, Member::CTD, 1, "AMT", money("1.00"));
    EXPECT_EQ(notPosted(EntryKind::Receipt), (Said{"R1: Out of Balance", "R2: Out of Balance"}));
}

TEST_F(Repost, BrokenOffItChangesNothing) {
    add(journalEntry("AJE1", {{"6000", money("5.00")}, {"2000", money("-5.00")}}, "110"));
    add(journalEntry("AJE2", {{"1000", money("3.00")}, {"3000", money("-3.00")}}));
    setField(stem, Member::JTD, 3, "ACNO", "77");
    const std::string before = posted("JE"), after = "0 0 -5 0 0 5 0 0 0 -5 0 0 5 0 0 0 0 0 0 0 0";
    int broken = 0;
    for (int change = 1; tables::isKilledAt(change, [&] { repost(stem, EntryKind::JournalEntry); });
         ++change) {
        const Table headers = openMember(stem, Member::JTH);
        const bool isDone = posted("JE") == after;
        ASSERT_TRUE(isDone || posted("JE") == before) << "change " << change;
        ASSERT_EQ(headers.record(2).flag(headers.field("STATUS")), !isDone) << "change " << change;
        broken += !isDone;
    }
    EXPECT_GT(broken, 3);
    EXPECT_EQ(posted("JE"), after);
}

// What happened to entries while the client kept one book did not reach the others.
TEST_F(Repost, NewBooksGetWhatTheStoredEntriesPostToThem) {
    const Table profile = openMember(stem, Member::COPRO);
    setField(stem, Member::COPRO, 1, "NO_BOOKS", 3);
    add(receipt("R1", "100.00", {{"4000", money("100.00")}}, "111"));
    add(receipt("R2", "30.00", {{"4000", money("30.00")}}, "101"));
    add(journalEntry("AJE1", {{"6000", money("5.00")}, {"2000", money("-5.00")}}, "011"));
    const Table chart = openMember(stem, Member::COA);
    Record again = chart.record(5);  // an older release has given 4000 twice
    for (const char* column : {"TR1", "TR2", "TR3", "EB1", "EB2", "EB3"})
        again.set(chart.field(column), Money());
    tables::append(chart, again);

    setField(stem, Member::COPRO, 1, "NO_BOOKS", 1);
    EXPECT_EQ(notPosted(EntryKind::JournalEntry), Said());
    {
        Ledger ledger(stem);
        ASSERT_FALSE(ledger.remove(ledger.read(EntryKind::Receipt, 1)));
        const StoredEntry other = ledger.read(EntryKind::Receipt, 2);
        Entry renamed = other.entry();
        renamed.DESC = "Fee", renamed.POST2BOOK = "100";  // a screen has no more boxes
        ASSERT_FALSE(ledger.replace(other, renamed));
    }
    tables::Unit::run(chart, [&](tables::Unit& unit) {
        unit.put(profile, 1, profile.field("NO_BOOKS"), tables::valueOf(3));
        postToNewBooks(unit, stem, 3);
    });
    EXPECT_EQ(posted("TR"), "30 0 0 0 -30 0 0 0 0 0 0 0 0 0 0 0 30 0 0 0 -30 0 0 0");
    EXPECT_EQ(posted("JE"), "0 0 0 0 0 0 0 0 0 0 -5 0 0 0 5 0 0 0 -5 0 0 0 5 0");
}

}  // namespace
}  // namespace core
