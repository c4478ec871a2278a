#include "core/ledger.h"

#include <gtest/gtest.h>

#include <sstream>

#include "core/entry_numbers.h"
#include "core/posted_totals.h"
#include "support/client.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Money;
using tables::Record;
using tables::Table;

namespace {

Money money(const char* text) { return *Money::parse(QString(text)); }

// A client with a bank and a few accounts; journal 01 is for entries, 02 for receipts and 03 for
// disbursements.
QString makeBooks(NewUser& user, int bookCount) {
    const QString stem = user.makeClient("ABC");
    const Table profile = openMember(stem, Member::COPRO);
    Record company = profile.record(1);
    const Record before = company;
    company.set(profile.field("NO_BOOKS"), bookCount);
    EXPECT_EQ(tables::change(profile, before, company), tables::Written::Done);

    const Table chart = openMember(stem, Member::COA);
    int key = 0;
    for (const auto& [number, type, begins] : {std::tuple{"1000", 10, "500.00"},
                                               {"1500", 30, "900.00"},
                                               {"2000", 50, "-400.00"},
                                               {"3000", 110, "-1000.00"},
                                               {"4000", 130, "0.00"},
                                               {"6000", 170, "0.00"},
                                               {"6100", 170, "0.00"}}) {
        Record account = chart.newRecord();
        account.set(chart.field("PK"), ++key);
        account.set(chart.field("ACNO"), number);
        account.set(chart.field("ACTNO"), type);
        for (const char* book : {"1", "2", "3"})
            for (const char* part : {"BB", "EB"})
                account.set(chart.field(QByteArray(part) + book), money(begins));
        tables::append(chart, account);
    }
    const Table journals = openMember(stem, Member::JRLS);
    for (const auto& [code, type] : {std::pair{"01", 3}, {"02", 1}, {"03", 2}}) {
        Record journal = journals.newRecord();
        journal.set(journals.field("JCODE"), code);
        journal.set(journals.field("TYPE"), type);
        if (type != 3) journal.set(journals.field("ACNO"), "1000");
        tables::append(journals, journal);
    }
    return stem;
}

// "1000: 600.00 500.00 500.00" for each account whose balances differ from the beginning.
std::string movements(const QString& stem) {
    std::ostringstream text;
    const Table chart = openMember(stem, Member::COA);
    Cursor account(chart, "ACNO");
    while (account.next()) {
        std::string line = account.text(chart.field("ACNO")).toStdString() + ":";
        bool moved = false;
        for (const char* book : {"1", "2", "3"}) {
            const auto part = [&](const char* name) {
                return account.money(chart.field(QByteArray(name) + book));
            };
            EXPECT_EQ(part("EB"), part("BB") + part("TR") + part("JE")) << line;
            moved |= part("EB") != part("BB");
            line += " " + (part("EB") - part("BB")).toString().toStdString();
        }
        if (moved) text << line << "; ";
    }
    return text.str();
}

Entry cash(EntryKind kind, const char* reference, const char* amount, std::vector<EntryLine> lines,
           const char* books) {
    Entry entry;
    entry.kind = kind;
    entry.JCODE = kind == EntryKind::Receipt ? "02" : "03";
    entry.REFNO = reference;
    entry.DATE = QDate(2025, 3, 5);
    entry.AMT = money(amount);
    entry.POST2BOOK = books;
    entry.lines = std::move(lines);
    return entry;
}

}  // namespace

TEST(Ledger, KeepsABooksYearToTheCent) {
    NewUser user;
    const QString stem = makeBooks(user, 3);
    Ledger ledger(stem);

    Entry sale = cash(EntryKind::Receipt, "R1", "100.00",
                      {{"4000", money("60.00"), ""}, {"2000", money("40.00"), ""}}, "110");
    ASSERT_FALSE(ledger.add(sale));
    EXPECT_EQ(movements(stem),
              "1000: 100.00 100.00 0.00; 2000: -40.00 -40.00 0.00; "
              "4000: -60.00 -60.00 0.00; ");

    Entry rent = cash(EntryKind::Disbursement, "D1", "70.10",
                      {{"6000", money("50.05"), ""}, {"6000", money("20.05"), ""}}, "101");
    ASSERT_FALSE(ledger.add(rent));
    EXPECT_EQ(movements(stem),
              "1000: 29.90 100.00 -70.10; 2000: -40.00 -40.00 0.00; "
              "4000: -60.00 -60.00 0.00; 6000: 70.10 0.00 70.10; ");
    EXPECT_EQ(rent.HTNO, "00002");

    Entry depreciation;
    depreciation.REFNO = "AJE001";
    depreciation.JCODE = "01";
    depreciation.DATE = QDate(2025, 12, 31);
    depreciation.POST2BOOK = "010";
    depreciation.lines = {
        {"6100", money("90.00"), ""}, {"", Money(), ""}, {"1500", money("-90.00"), ""}};
    ASSERT_FALSE(ledger.add(depreciation));
    EXPECT_EQ(openMember(stem, Member::JTD).liveCount(), 2u);
    EXPECT_EQ(movements(stem),
              "1000: 29.90 100.00 -70.10; 1500: 0.00 -90.00 0.00; 2000: -40.00 -40.00 0.00; "
              "4000: -60.00 -60.00 0.00; 6000: 70.10 0.00 70.10; 6100: 0.00 90.00 0.00; ");

    // Not posted any more, the entry keeps its lines.
    StoredEntry stored = ledger.read(EntryKind::JournalEntry, 1);
    depreciation = stored.entry();
    depreciation.STATUS = false;
    ASSERT_FALSE(ledger.replace(stored, depreciation));
    EXPECT_EQ(ledger.read(EntryKind::JournalEntry, 1).entry().lines.size(), 2u);

    // The sale goes to another account and to the first book alone.
    stored = ledger.read(EntryKind::Receipt, 1);
    EXPECT_EQ(stored.entry().lines, sale.lines);
    sale = stored.entry();
    sale.POST2BOOK = "100";
    sale.lines[1].ACNO = "6100";
    EXPECT_EQ(ledger.balancesWith("1000", sale, &stored)[2], money("500.00"));
    ASSERT_FALSE(ledger.replace(stored, sale));
    EXPECT_EQ(movements(stem),
              "1000: 29.90 0.00 -70.10; 4000: -60.00 0.00 0.00; 6000: 70.10 0.00 70.10; "
              "6100: -40.00 0.00 0.00; ");

    ASSERT_FALSE(ledger.remove(ledger.read(EntryKind::Disbursement, 2)));
    ASSERT_FALSE(ledger.remove(ledger.read(EntryKind::Receipt, 1)));
    EXPECT_EQ(movements(stem), "");
    EXPECT_EQ(openMember(stem, Member::CTD).liveCount(), 0u);
}

TEST(Ledger, ReferencesCountOn) {
    for (const auto& [prior, next] : {std::pair{"AJE001", "AJE002"},
                                      {"AJE099", "AJE100"},
                                      {"AJE9", "AJE10"},
                                      {"AJE999", "AJE1000"},
                                      {"0099", "0100"},
                                      {"99", "100"},
                                      {"A1B2", "A1B3"},
                                      {"2011-4", "2011-5"},
                                      {"ADJ", "ADJ"},
                                      {"ABCDEFGHIJKLMN9", "ABCDEFGHIJKLMN9"},
                                      {"999999999999999", "999999999999999"}})
        EXPECT_EQ(next_reference_number(prior), next);
}

TEST(Ledger, TheClientsYearBeginsAfterTheLastOne) {
    for (const auto& [end, first] : {std::pair{QDate(2012, 12, 31), QDate(2012, 1, 1)},
                                     {QDate(2013, 2, 28), QDate(2012, 3, 1)},
                                     {QDate(2012, 2, 29), QDate(2011, 3, 1)},
                                     {QDate(2013, 6, 15), QDate(2012, 6, 16)}})
        EXPECT_EQ(firstDayOfYear(end), first);
}

}  // namespace core
