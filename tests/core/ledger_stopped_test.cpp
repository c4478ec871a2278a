// Saving and deleting an entry, stopped at each write.
#include <gtest/gtest.h>

#include "core/client/client_files.h"
#include "small_books.h"
#include "support/every_write.h"
#include "tables/cursor.h"

namespace core {

namespace {

using tables::Cursor;

// Entries as the screens find them, and the balances.
std::string booksOf(const QString& stem) {
    const Ledger ledger(stem);
    QString books;
    for (const EntryKind kind : {EntryKind::Receipt, EntryKind::JournalEntry}) {
        for (Cursor header(ledger.headers(kind), "REFNO"); header.next();) {
            const Entry entry = ledger.read(kind, header.number()).entry();
            books += entry.REFNO + ' ' + entry.DESC + ':';
            for (const EntryLine& line : entry.lines)
                books += ' ' + line.ACNO + ' ' + line.AMT.toString();
            books += '\n';
        }
        books += QString("%1 lines\n").arg(openMember(stem, linesOf(kind)).liveCount());
    }
    for (Cursor account(ledger.accounts(), "ACNO"); account.next();)
        for (const char* field : {"ACNO", "TR1", "JE1", "EB1"})
            books += account.text(ledger.accounts().field(field)) + ' ';
    return books.toStdString();
}

Entry entryOf(EntryKind kind, const char* REFNO, const char* amount) {
    if (isCash(kind)) return receipt(REFNO, amount, {{"4000", money(amount)}});
    return journalEntry(REFNO, {{"1500", money(amount)}, {"6000", -money(amount)}});
}

Told toldOf(const std::optional<Objection>& objection) {
    if (!objection) return Told::Done;
    return objection->message.text.contains("nothing has been changed") ? Told::NothingChanged
                                                                        : Told::NotKnown;
}

enum class Command { Add, ChangeNothing, ChangeDescription, ChangeAmount, Remove };

struct LedgerStopped : testing::TestWithParam<std::tuple<EntryKind, Command>> {
    LedgerStopped() {
        const Quickly quickly;
        stem = makeBooks(user, 1);
        Entry entry = entryOf(kind, "E1", "25.00");
        EXPECT_FALSE(Ledger(stem).add(entry));
    }

    std::optional<Objection> save(Ledger& ledger, const StoredEntry& stored) const {
        Entry entry = stored.entry();
        if (command == Command::Remove) return ledger.remove(stored);
        if (command == Command::Add) return ledger.add(entry = entryOf(kind, "E2", "25.00"));
        if (command == Command::ChangeDescription) entry.DESC = "Accrued";
        if (command == Command::ChangeAmount) entry = entryOf(kind, "E1", "70.00");
        return ledger.replace(stored, entry);
    }

    const EntryKind kind = std::get<0>(GetParam());
    const Command command = std::get<1>(GetParam());
    NewUser user;
    QString stem;
};

TEST_P(LedgerStopped, LeavesTheOldBooksOrTheNewAsTheUserIsTold) {
    expectAllOrNothing(
        settings().gcDataDir,
        [&] {
            Ledger ledger(stem);
            return toldOf(save(ledger, ledger.read(kind, 1)));
        },
        [&] { return booksOf(stem); });
}

TEST_P(LedgerStopped, SavesOnceHoweverOftenItIsTried) {
    const Content before = contentOf(settings().gcDataDir);
    std::string once;
    for (int from = 0;; ++from) {
        SCOPED_TRACE(from);
        restore(settings().gcDataDir, before);
        Ledger ledger(stem);
        const StoredEntry stored = ledger.read(kind, 1);
        Told told = Told::NothingChanged;
        if (from > 0) {
            const FailingWrites failing(from);
            told = toldOf(save(ledger, stored));
            ASSERT_TRUE(failing.hasFailed() || from > 10);
            if (!failing.hasFailed()) break;
            if (told != Told::Done) {
                EXPECT_EQ(toldOf(save(ledger, stored)), told) << "while the share is still gone";
            }
        }
        const Quickly quickly;
        if (from % 2) booksOf(stem);  // somebody else gets to the tables first
        if (told != Told::Done) {
            ASSERT_EQ(toldOf(save(ledger, stored)), Told::Done);
        }
        if (from == 0) once = booksOf(stem);
        ASSERT_EQ(booksOf(stem), once);
    }
}

INSTANTIATE_TEST_SUITE_P(Entries, LedgerStopped,
                         testing::Combine(testing::Values(EntryKind::JournalEntry,
                                                          EntryKind::Receipt),
                                          testing::Values(Command::Add, Command::ChangeNothing,
                                                          Command::ChangeDescription,
                                                          Command::ChangeAmount, Command::Remove)));

TEST(LedgerInDoubt, TellsWhatWasSavedBeforeItSavesSomethingElse) {
    const Quickly quickly;
    NewUser user;
    const QString stem = makeBooks(user, 1);
    const Content before = contentOf(settings().gcDataDir);
    int savedAfterAll = 0;
    for (int from = 1;; ++from) {
        restore(settings().gcDataDir, before);
        Ledger ledger(stem);
        Entry entry = entryOf(EntryKind::JournalEntry, "E1", "25.00");
        if (const FailingWrites failing(from); !ledger.add(entry)) break;
        entry.DESC = "Tried again";
        if (const auto objection = ledger.add(entry)) {
            EXPECT_EQ(objection->message.title, "EARLIER CHANGES WERE SAVED!");
            ++savedAfterAll;
        }
        ASSERT_EQ(ledger.headers(entry.kind).liveCount(), 1u) << from;
        Entry next = entryOf(entry.kind, "E2", "1.00");
        ASSERT_FALSE(ledger.add(next));
    }
    EXPECT_GT(savedAfterAll, 0);
}

TEST(ClientFileStopped, IsReplacedOrNotAsTheUserIsTold) {
    NewUser user;
    const QString from = user.makeClient("ABC", "New"), to = user.makeClient("XYZ", "Old");
    expectAllOrNothing(
        settings().gcDataDir, [&] { return toldBy([&] { copyClientFile(from, to); }); },
        [&] { return companyOf(to).toStdString(); });
}

}  // namespace

}  // namespace core
