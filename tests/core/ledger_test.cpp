#include "core/ledger/ledger.h"

#include <gmock/gmock.h>

#include "core/clock.h"
#include "core/ledger/entry_numbers.h"
#include "small_books.h"
#include "support/refusal.h"
#include "support/worked_year.h"
#include "tables/cursor.h"
#include "tables/new_table.h"

namespace core {

using tables::Cursor;
using tables::Money;
using tables::Record;
using tables::Table;
using testing::ElementsAre;

namespace {

struct LedgerTest : SmallBooks {
    Ledger ledger{stem};

    std::string refusalOf(const std::optional<Objection>& objection) const {
        return objection ? objection->message.title.toStdString() : "";
    }
    // The stored lines of all entries of this kind.
    std::string lines(EntryKind kind) const {
        const Table table = openMember(stem, linesOf(kind));
        std::string text;
        for (Cursor line(table, "HTNO_DTNO"); line.next();) {
            for (const char* field : {"HTNO", "DTNO", "ACNO"})
                text += line.text(table.field(field)).toStdString() + " ";
            text += line.money(table.field("AMT")).toString().toStdString() + "; ";
        }
        return text;
    }
    // What older releases and other workstations write.
    void append(Member member, std::initializer_list<std::pair<const char*, const char*>> fields) {
        const Table table = openMember(stem, member);
        Record record = table.newRecord();
        for (const auto& [field, text] : fields)
            if (table.field(field).isNumber())
                record.set(table.field(field), money(text));
            else
                record.set(table.field(field), text);
        ASSERT_EQ(tables::append(table, record), tables::Written::Done);
    }
};

const std::vector<EntryLine> Sale = {{"4000", money("60.00")}, {"2000", money("40.00")}};

std::vector<std::string> saidOf(const std::vector<Objection>& objections) {
    std::vector<std::string> said;
    for (const Objection& objection : objections)
        said.push_back(objection.message.title.toStdString() + " " +
                       std::to_string(int(objection.at)));
    return said;
}

}  // namespace

TEST_F(LedgerTest, ACashEntryIsCheckedAsAWhole) {
    Entry entry = receipt("R1", "100.00", Sale);
    EXPECT_THAT(saidOf(ledger.check(entry)), ElementsAre());
    entry.DATE = QDate(2025, 1, 1);
    EXPECT_THAT(saidOf(ledger.check(entry)), ElementsAre());
    entry.DATE = QDate(2024, 12, 31);
    EXPECT_THAT(saidOf(ledger.check(entry)), ElementsAre("INVALID DATE! 1"));
    entry.DATE = {};
    EXPECT_EQ(ledger.check(entry).front().message.text,
              "The date of the cash receipt can not be ealier than client's current year!");

    entry = disbursement("", "1234.56", {{"4000", money("-60.00")}, {"", money("1.00")}});
    entry.DATE = QDate(2026, 1, 1);
    const std::vector<Objection> objections = ledger.check(entry);
    EXPECT_THAT(saidOf(objections),
                ElementsAre("REFERENCE NUMBER NOT ENTERED! 0", "ACCOUNT NUMBERS NOT ENTERED! 2",
                            "DISTRIBUTION AMOUNTS DO NOT EQUAL CASH DISBURSEMENT AMOUNT! 3"));
    EXPECT_EQ(objections[0].message.text,
              "You MUST enter a Reference Number for this cash disbursement!");
    EXPECT_EQ(objections[2].message.text,
              "The amounts entered in the account distribution ( -59.00 ) do NOT equal the cash "
              "disbursement amount ( 1,234.56 ).");

    EXPECT_THAT(saidOf(ledger.check(receipt("R1", "1.00", {{"400", money("1.00")}}))),
                ElementsAre("ACCOUNT NOT FOUND! 4"));
    EXPECT_THAT(saidOf(ledger.check(receipt("R1", "1.00", {{"1000", money("1.00")}}))),
                ElementsAre("CASH ACCOUNT CAN NOT BE ENTERED! 4"));
    EXPECT_THAT(saidOf(ledger.check(receipt("R1", "0.00", {}))), ElementsAre());
}

TEST_F(LedgerTest, AJournalEntryIsCheckedUntilSomethingIsWrong) {
    const auto said = [&](Entry entry) { return saidOf(ledger.check(entry)); };
    const EntryLine debit = {"6000", money("1234567.50")}, credit = {"2000", -debit.AMT};
    EXPECT_THAT(said(journalEntry("AJE1", {debit, {"", Money()}, credit, {" - ", Money()}})),
                ElementsAre());
    EXPECT_THAT(said(journalEntry("AJE1", {})), ElementsAre());
    EXPECT_THAT(said(journalEntry(" ", {debit})), ElementsAre("REFERENCE NUMBER NOT ENTERED! 0"));
    EXPECT_THAT(said(journalEntry("AJE1", {debit, {"9", Money()}})),
                ElementsAre("JOURNAL ENTRY IS OUT OF BALANCE! 3"));
    EXPECT_EQ(ledger.check(journalEntry("AJE1", {credit}))[0].message.text,
              "Your journal entry is out of balance by 1,234,567.50 !\n\nYou will need to balance "
              "your journal entry before it can be saved!");
    for (const EntryLine& line : {EntryLine{"9999", Money()}, EntryLine{"", Money::fromCents(1)}})
        EXPECT_THAT(said(journalEntry("AJE1", {line, {"2000", -line.AMT}})),
                    ElementsAre("INVALID ACCOUNT NUMBERS FOUND! 4"));

    Entry older = receipt("", "1.00", {});
    const auto typed = Ledger::TypedAs::DebitsAndCredits;
    EXPECT_EQ(ledger.check(older, typed)[0].message.text,
              "You MUST enter a Reference Number for the cash receipt!");
    older.REFNO = "R1";
    EXPECT_THAT(saidOf(ledger.check(older, typed)),
                ElementsAre("CASH TRANSACTION IS OUT OF BALANCE! 3"));
}

TEST_F(LedgerTest, NothingIsWrittenIntoAClosedYear) {
    const std::vector<EntryLine> lines = {{"6000", money("5.00")}, {"2000", money("-5.00")}};
    const StoredEntry stored = add(journalEntry("AJE1", lines));
    const std::string before = balances("6000");
    for (const QDate& date : {QDate(2024, 12, 31), QDate(2026, 1, 1), QDate()}) {
        SCOPED_TRACE(date.toString(Qt::ISODate).toStdString());
        Entry entry = journalEntry("AJE2", lines);
        entry.DATE = date;
        const std::vector<std::string> said = saidOf(ledger.check(entry));
        EXPECT_THAT(said, ElementsAre("INVALID DATE! 1"));
        EXPECT_EQ(saidOf({ledger.add(entry).value()}), said);
        EXPECT_EQ(saidOf({ledger.replace(stored, entry).value()}), said);
        EXPECT_EQ(balances("6000"), before);
    }
}

// As a colleague keeps the client now.
TEST_F(LedgerTest, ALedgerWritesForTheClientAsItKnowsHim) {
    selectClient(stem);
    const std::vector<EntryLine> lines = {{"6000", money("5.00")}, {"2000", money("-5.00")}};
    const StoredEntry stored = add(journalEntry("AJE1", lines));
    add(receipt("R1", "1.00", {{"4000", money("1.00")}}));
    setNumberOfBooks(stem, 3);
    const auto refused = [&](const std::function<void()>& write) {
        EXPECT_EQ(tables::refusal(write), tables::Trouble::Outdated);
    };
    Entry entry = journalEntry("AJE2", lines, "111");
    refused([&] { ledger.check(entry); });
    refused([&] { ledger.add(entry); });
    refused([&] { ledger.remove(stored); });
    refused([&] { ledger.moveBankLines("02", "1000", "1500"); });
    selectClient(stem);
    EXPECT_FALSE(Ledger(stem).add(entry));
}

TEST_F(LedgerTest, NoDateIsWrongWhereTheClientHasNoYearEnd) {
    setField(stem, Member::COPRO, 1, "YR_END", QDate());
    EXPECT_EQ(tables::refusal([&] { Ledger(stem).check(journalEntry("AJE1", {})); }),
              tables::Trouble::Damaged);
}

TEST_F(LedgerTest, ANewJournalEntryCountsOnFromTheGreatestReference) {
    Entry entry = ledger.proposal(EntryKind::JournalEntry, "01");
    EXPECT_EQ(entry.REFNO, "AJE001");
    EXPECT_EQ(entry.DATE, std::min(today(), QDate(2025, 12, 31)));
    EXPECT_EQ(entry.POST2BOOK, "100");
    // Each is added to those before.
    const std::pair<const char*, const char*> cases[] = {
        {"AJE9", "AJE10"},   {"AJE10", "AJE11"},   {"AJE1X", "AJE11"},    {"AJE12", "AJE13"},
        {"AJE99", "AJE100"}, {"AJE100", "AJE101"}, {"AJE1002", "AJE101"}, {"R3-9", "R3-10"},
        {"R3-10", "R3-11"},  {"R3-10", "R3-11"},   {"r4-9", "r4-10"},     {"R4-10", "R4-11"}};
    for (const auto& [REFNO, next] : cases) {
        add(journalEntry(REFNO, {}));
        EXPECT_EQ(ledger.proposal(EntryKind::JournalEntry, "05").REFNO, next) << REFNO;
    }

    ledger.setPostsToAllBooks(true);
    EXPECT_EQ(ledger.proposal(EntryKind::JournalEntry, "01").POST2BOOK, "110");
    ledger.setPostsToAllBooks(false);
    EXPECT_EQ(ledger.proposal(EntryKind::JournalEntry, "01").POST2BOOK, "100");
}

TEST_F(LedgerTest, ANewCashEntryFollowsItsJournalAndThenTheScreen) {
    Entry entry = ledger.proposal(EntryKind::Receipt, "02");
    EXPECT_EQ(entry.REFNO, "");
    EXPECT_EQ(entry.DATE, today());
    EXPECT_EQ(entry.POST2BOOK, "110");
    add(receipt("9", "1.00", {{"4000", money("1.00")}}));
    add(receipt("10", "1.00", {{"4000", money("1.00")}}));
    add(disbursement("C99", "1.00", {{"4000", money("1.00")}}));
    entry = ledger.proposal(EntryKind::Receipt, "02");
    EXPECT_EQ(entry.REFNO, "11");
    EXPECT_EQ(entry.DATE, QDate(2025, 3, 5));
    EXPECT_EQ(ledger.proposal(EntryKind::Disbursement, "03").REFNO, "");
    const Entry last = disbursement("C99", "1.00", {});
    EXPECT_EQ(ledger.proposal(EntryKind::Disbursement, "03", &last).REFNO, "C100");

    EXPECT_FALSE(ledger.duplicateReference(receipt("C9", "1.00", {})));
    const auto question = ledger.duplicateReference(receipt("C99", "1.00", {}));
    ASSERT_TRUE(question);
    EXPECT_EQ(question->text,
              "A transaction has already been entered with this reference number!\n\n"
              "Reference No:  C99\n\nDate:  03/05/2025\n\nPayee:  \n\nAmount:  1.00\n\nDesc:  "
              "\n\n\nDo you wish to continue with the duplicate reference number?");
    EXPECT_FALSE(ledger.duplicateReference(add(receipt("R5", "0.00", {})).entry()));

    // A colleague may take it between the question and the write.
    Entry taken = receipt("C99", "1.00", {{"4000", money("1.00")}});
    const auto objection = ledger.add(taken, Ledger::Reference::New);
    ASSERT_TRUE(objection);
    EXPECT_EQ(objection->at, Objection::At::Reference);
    EXPECT_FALSE(ledger.add(taken, Ledger::Reference::MayBeShared));
}

TEST_F(LedgerTest, NumbersFollowTheLastEntryThatIsThere) {
    add(receipt("R1", "100.00", Sale));
    const StoredEntry second = add(disbursement("D1", "1.00", {{"6000", money("1.00")}}));
    const char* const both =
        "00001 00001 1000 100.00; 00001 00002 4000 -60.00; 00001 00003 2000 -40.00; "
        "00002 00004 1000 -1.00; 00002 00005 6000 1.00; ";
    EXPECT_EQ(lines(EntryKind::Receipt), both);
    // The same numbers come back, to a changed entry and after a deleted one.
    EXPECT_FALSE(ledger.replace(second, second.entry()));
    EXPECT_EQ(lines(EntryKind::Receipt), both);
    EXPECT_FALSE(ledger.remove(ledger.read(EntryKind::Disbursement, 2)));
    add(disbursement("D1", "1.00", {{"6000", money("1.00")}}));
    EXPECT_EQ(lines(EntryKind::Receipt), both);

    // Lines that an older release has left behind do not get into a new entry.
    append(Member::JTD, {{"HTNO", "00007"}, {"DTNO", "99999"}, {"ACNO", "6000"}, {"AMT", "5.00"}});
    add(journalEntry("AJE1", {{"6000", money("2.00")}, {"2000", money("-2.00")}}));
    EXPECT_EQ(lines(EntryKind::JournalEntry),
              "00007 99999 6000 5.00; 00008 00001 6000 2.00; 00008 00002 2000 -2.00; ");
}

TEST_F(LedgerTest, LinesKeepTheirOrderAtTheEndOfTheNumbers) {
    append(Member::JTD, {{"HTNO", "00007"}, {"DTNO", "99998"}, {"ACNO", "6000"}, {"AMT", "5.00"}});
    const auto rent = [](const char* first, const char* second) {
        return journalEntry("AJE1", {{"6000", money(first)}, {"6000", money(second)}});
    };
    const StoredEntry first = add(rent("1.00", "-1.00"));
    EXPECT_EQ(first.entry().lines, rent("1.00", "-1.00").lines);

    const StoredEntry second = add(rent("2.00", "-2.00"));
    EXPECT_FALSE(ledger.remove(first));
    EXPECT_FALSE(ledger.replace(second, rent("3.00", "-3.00")));
    EXPECT_EQ(lines(EntryKind::JournalEntry),
              "00007 99998 6000 5.00; 00009 00003 6000 3.00; 00009 00004 6000 -3.00; ");
}

// Another program has written without the index, and others after it with it.
TEST(LedgerWithoutIndex, AnEntryGoesWithTheLinesThatTheIndexLacks) {
    const Quickly quickly;
    NewUser user;
    const QString stem = makeBooks(user, 1);
    const Entry first = receipt("R1", "100.00", {{"4000", money("100.00")}});
    for (Entry entry : {first, receipt("R2", "50.00", {{"4000", money("50.00")}})})
        EXPECT_FALSE(Ledger(stem).add(entry));
    for (const int lines : {1, 2}) {
        for (int line = 1; line <= lines; ++line)
            setField(stem, Member::CTD, line, "HTNO", "77777");
        tables::setTableRules(nullptr);
        for (int line = 1; line <= lines; ++line)
            setField(stem, Member::CTD, line, "HTNO", "00001");
        static const ClientTableRules rules;
        tables::setTableRules(&rules);
        EXPECT_EQ(Ledger(stem).read(EntryKind::Receipt, 1).entry().lines, first.lines) << lines;
    }
}

TEST(LedgerFull, TakesFreeNumbersAndThenNoMore) {
    const Quickly quickly;
    NewUser user;
    const QString stem = makeBooks(user, 1);
    {
        const Table old = openMember(stem, Member::JTD, {.exclusive = true});
        Record line = old.newRecord();
        line.set(old.field("HTNO"), "00003");
        tables::NewTable full(old.path(), std::make_shared<tables::Layout>(old.layout()));
        for (int number = 1; number <= 99'999; ++number) {
            if (number == 7 || number == 70'000 || number == 80'000) continue;
            line.set(old.field("DTNO"), QString::number(number).rightJustified(5, '0'));
            full.append(line);
        }
        full.putInPlace(old);
    }
    Ledger ledger(stem);
    Entry large = journalEntry("AJE2", {{"6000", money("2.00")},
                                        {"6000", money("1.00")},
                                        {"4000", money("1.00")},
                                        {"2000", money("-4.00")}});
    const auto refusal = ledger.add(large);
    ASSERT_TRUE(refusal);
    EXPECT_EQ(refusal->message.title, "FILE IS FULL!");
    EXPECT_EQ(ledger.balancesWith("2000", {}, "")[1], money("-400.00"));
    EXPECT_EQ(openMember(stem, Member::JTH).recordCount(), 0u);

    Entry small = journalEntry("AJE1", {{"6000", money("2.00")}, {"2000", money("-2.00")}});
    EXPECT_FALSE(ledger.add(small));
    const Table lines = openMember(stem, Member::JTD);
    Cursor line(lines, "DTNO_HTNO");
    for (const char* number : {"00007", "70000"}) {
        ASSERT_TRUE(line.seek(number));
        EXPECT_EQ(line.text(lines.field("HTNO")), small.HTNO);
    }
}

TEST_F(LedgerTest, AChangeByAnotherWorkstationIsNeverLost) {
    const StoredEntry stored = add(receipt("R1", "100.00", Sale));
    const auto expectRefused = [&] {
        const std::string before = lines(EntryKind::Receipt), bank = balances("1000");
        EXPECT_EQ(
            refusalOf(ledger.replace(stored, receipt("R2", "1.00", {{"4000", money("1.00")}}))),
            "CHANGED BY ANOTHER USER!");
        EXPECT_EQ(refusalOf(ledger.remove(stored)), "CHANGED BY ANOTHER USER!");
        EXPECT_EQ(lines(EntryKind::Receipt), before);
        EXPECT_EQ(balances("1000"), bank);
    };
    Ledger other(stem);
    const StoredEntry theirs = other.read(EntryKind::Receipt, 1);
    ASSERT_FALSE(other.replace(theirs, receipt("R1", "90.00", {{"4000", money("90.00")}})));
    expectRefused();
    ASSERT_FALSE(other.replace(other.read(EntryKind::Receipt, 1), stored.entry()));
    expectRefused();  // the header is as it was, the lines are others
    ASSERT_FALSE(other.remove(other.read(EntryKind::Receipt, 1)));
    expectRefused();
    EXPECT_EQ(refusalOf(ledger.remove(ledger.read(EntryKind::Receipt, 1))),
              "CHANGED BY ANOTHER USER!");
}

// Older releases change lines where they stand, and add some without touching the others.
TEST_F(LedgerTest, NorIsAChangeOfLinesAlone) {
    const StoredEntry changed = add(receipt("R1", "100.00", Sale));
    const StoredEntry lengthened = add(receipt("R2", "100.00", Sale));
    setField(stem, Member::CTD, 2, "ACNO", "6000");
    append(Member::CTD, {{"HTNO", "00002"}, {"DTNO", "00007"}, {"ACNO", "4000"}, {"AMT", "0.00"}});
    const std::string before = lines(EntryKind::Receipt);
    for (const StoredEntry& stored : {changed, lengthened}) {
        EXPECT_EQ(refusalOf(ledger.replace(stored, stored.entry())), "CHANGED BY ANOTHER USER!");
        EXPECT_EQ(refusalOf(ledger.remove(stored)), "CHANGED BY ANOTHER USER!");
    }
    EXPECT_EQ(lines(EntryKind::Receipt), before);
}

TEST_F(LedgerTest, AnUnpostedEntryIsNotTakenOutOfTheBalancesThatAreShown) {
    Entry entry = journalEntry("AJE1", {{"1000", money("25.00")}, {"4000", money("-25.00")}});
    entry.STATUS = false;
    const StoredEntry stored = add(entry);
    EXPECT_EQ(ledger.balancesWith("1000", money("30.00"), "100", &stored)[1], money("530.00"));
}

// Left behind by older releases. No number is free above theirs.
TEST_F(LedgerTest, LinesWithoutAHeaderKeepTheirNumber) {
    append(Member::CTD, {{"HTNO", "00001"}, {"DTNO", "00001"}, {"ACNO", "4000"}, {"AMT", "-5.00"}});
    append(Member::CTD, {{"HTNO", "99999"}, {"DTNO", "00002"}, {"ACNO", "4000"}, {"AMT", "-7.00"}});
    for (const char* HTNO : {"00002", "00003"}) {
        const StoredEntry stored = add(receipt("R1", "100.00", Sale));
        EXPECT_EQ(stored.entry().HTNO, HTNO);
        EXPECT_EQ(stored.entry().lines.size(), 3u);
    }
    EXPECT_FALSE(ledger.remove(ledger.read(EntryKind::Receipt, 1)));
    EXPECT_FALSE(ledger.remove(ledger.read(EntryKind::Receipt, 2)));
    EXPECT_EQ(balances("4000"), "0.00 0.00 0.00");
}

TEST_F(LedgerTest, EntriesUnderOneNumberStayAsTheyAre) {
    const StoredEntry first = add(receipt("R1", "100.00", Sale));
    EXPECT_FALSE(ledger.objectionToChanging(first));
    append(Member::CTH, {{"HTNO", "00001"}, {"REFNO", "R7"}, {"POST2BOOK", "100"}});
    const auto objection = ledger.objectionToChanging(first);
    ASSERT_TRUE(objection);
    EXPECT_TRUE(objection->message.text.contains("R1 and R7"));
    EXPECT_TRUE(ledger.remove(first));
    EXPECT_TRUE(ledger.replace(first, first.entry()));
    EXPECT_EQ(openMember(stem, Member::CTD).liveCount(), 3u);
}

TEST_F(LedgerTest, NothingNewIsStoredInAJournalWhereNobodyWouldFindIt) {
    Entry entry = journalEntry("AJE1", {{"6000", money("1.00")}, {"1000", money("-1.00")}});
    const StoredEntry stored = add(entry);
    setField(stem, Member::JRLS, 1, "TYPE", 1);
    EXPECT_EQ(refusalOf(ledger.add(entry)), "JOURNAL CHANGED!");
    setField(stem, Member::JRLS, 1, "JCODE", "09");
    EXPECT_EQ(refusalOf(ledger.add(entry)), "JOURNAL NOT FOUND!");
    EXPECT_FALSE(ledger.replace(stored, stored.entry()));
}

TEST_F(LedgerTest, NothingIsPostedToAnAccountThatIsNotThere) {
    Entry entry = receipt("R1", "100.00", {{"4000", money("60.00")}, {"7000", money("40.00")}});
    EXPECT_EQ(refusalOf(ledger.add(entry)), "ACCOUNT NOT FOUND!");
    Entry unbalanced = journalEntry("AJE1", {{"6000", money("1.00")}});
    EXPECT_EQ(refusalOf(ledger.add(unbalanced)), "JOURNAL ENTRY IS OUT OF BALANCE!");
    // Characters that the tables cannot hold, in the last thing that is written.
    entry = receipt("R1", "100.00", Sale);
    entry.lines.back().DESC = QString(QChar(0x4e2d));
    EXPECT_EQ(refusalOf(ledger.add(entry)), "CHANGES NOT SAVED!");
    EXPECT_EQ(entry.header, 0u);
    EXPECT_EQ(openMember(stem, Member::CTH).recordCount(), 0u);
    EXPECT_EQ(balances("1000"), "500.00 500.00 0.00");

    // Older releases store such a line and post the others.
    const StoredEntry stored = add(receipt("R1", "100.00", Sale));
    setField(stem, Member::CTD, 3, "ACNO", "7000");
    EXPECT_FALSE(ledger.remove(ledger.read(EntryKind::Receipt, 1)));
    EXPECT_EQ(balances("4000"), "0.00 0.00 0.00");
    EXPECT_EQ(balances("2000"), "-440.00 -400.00 0.00");
}

TEST_F(LedgerTest, TheBanksLineIsKnownWhateverTheJournalSays) {
    add(receipt("R1", "100.00", {{"1500", money("40.00")}, {"4000", money("60.00")}}));
    setField(stem, Member::JRLS, 2, "ACNO", "1500");
    Entry entry = ledger.read(EntryKind::Receipt, 1).entry();
    const std::vector<EntryLine> distribution = {{"1500", money("40.00")},
                                                 {"4000", money("60.00")}};
    EXPECT_EQ(distributionOf(entry, ledger.cashAccount("02")), distribution);
    // Written in another order: the account tells.
    std::swap(entry.lines[0], entry.lines[2]);
    EXPECT_EQ(bankLineOf(entry, "1000"), 2u);
    EXPECT_EQ(bankLineOf(entry, "3000"), 3u);
}

TEST_F(LedgerTest, BalancesAreShownAsTheyWillBe) {
    const StoredEntry stored = add(receipt("R1", "100.00", Sale, "100"));
    const auto balances = [&](const char* ACNO, const char* amount, const char* books) {
        std::string text;
        for (const Money balance : ledger.balancesWith(ACNO, money(amount), books, &stored))
            text += balance.toString().toStdString() + " ";
        return text;
    };
    EXPECT_EQ(balances("1000", "150.00", "010"), "500.00 650.00 0.00 ");
    EXPECT_EQ(balances("4000", "-150.00", "110"), "-150.00 -150.00 0.00 ");
    EXPECT_EQ(balances("9999", "1.00", "100"), "1.00 0.00 0.00 ");
}

// Older releases let account numbers begin with blanks, and write them in small letters elsewhere.
TEST_F(LedgerTest, AnAccountIsTheSameInAnyLetterCaseButNotWithoutItsLeadingBlanks) {
    append(Member::COA, {{"ACNO", " 1000"}});
    append(Member::COA, {{"ACNO", "B\u00df1"}});  // a letter that has no capital
    setField(stem, Member::JRLS, 2, "ACNO", "a100");
    Entry entry = receipt("R1", "9.00", {{" 1000", money("4.00")}, {"b\u00df1", money("5.00")}});
    entry.lines[0].ACNO = ledger.cashAccount("02");
    EXPECT_THAT(saidOf(ledger.check(entry)), ElementsAre());
    const StoredEntry stored = add(entry);
    EXPECT_EQ(balances("A100"), "9.00 0.00 0.00");
    EXPECT_EQ(balances(" 1000"), "-4.00 0.00 0.00");
    EXPECT_EQ(balances("B\u00df1"), "-5.00 0.00 0.00");
    for (const char* ACNO : {"a100", " 1000", "b\u00df1", "BSS1"})
        EXPECT_EQ(ledger.balancesWith(ACNO, {}, "", &stored)[1], Money()) << ACNO;

    // The bank's line is not the first one.
    Entry swapped = stored.entry();
    std::swap(swapped.lines[0], swapped.lines[2]);
    EXPECT_EQ(bankLineOf(swapped, ledger.cashAccount("02")), 2u);

    setField(stem, Member::JRLS, 2, "ACNO", " 1000");
    const auto paidInto = [&](const char* ACNO) {
        Entry other = receipt("R2", "1.00", {{ACNO, money("1.00")}});
        other.lines[0].ACNO = " 1000";
        return saidOf(ledger.check(other));
    };
    EXPECT_THAT(paidInto(" 1000"), ElementsAre("CASH ACCOUNT CAN NOT BE ENTERED! 4"));
    EXPECT_THAT(paidInto("1000"), ElementsAre());
}

TEST_F(LedgerTest, AnAmountWithoutRoomChangesNothing) {
    // Negative amounts have one digit less.
    Entry entry = receipt("R1", "10000000000000.00", {{"4000", money("10000000000000.00")}});
    EXPECT_EQ(refusalOf(ledger.add(entry)), "CHANGES NOT SAVED!");
    const char* const most = "9999999999999.99";
    add(receipt("R1", most, {{"4000", money(most)}}));
    EXPECT_EQ(balances("4000"), "-9999999999999.99 0.00 0.00");
    const std::string before = lines(EntryKind::Receipt);
    Entry cent = receipt("R2", "0.01", {{"4000", money("0.01")}});
    EXPECT_EQ(refusalOf(ledger.add(cent)), "CHANGES NOT SAVED!");
    EXPECT_EQ(lines(EntryKind::Receipt), before);
    EXPECT_EQ(balances("1000"), "10000000000499.99 500.00 0.00");
    EXPECT_FALSE(ledger.remove(ledger.read(EntryKind::Receipt, 1)));
    EXPECT_EQ(balances("4000"), "0.00 0.00 0.00");
}

TEST(EntryNumbers, ReferencesCountOn) {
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

TEST(Entry, TheClientsYearBeginsAfterTheLastOne) {
    for (const auto& [end, first] : {std::pair{QDate(2012, 12, 31), QDate(2012, 1, 1)},
                                     {QDate(2013, 2, 28), QDate(2012, 3, 1)},
                                     {QDate(2012, 2, 29), QDate(2011, 3, 1)},
                                     {QDate(2013, 6, 15), QDate(2012, 6, 16)}})
        EXPECT_EQ(firstDayOfYear(end), first);
}

}  // namespace core
