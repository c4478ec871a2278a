// Tables made, packed, copied and given other fields; whatever goes wrong on the way, the old table or
// the new one is there, whole.
#include "tables/structure.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include "small_table.h"
#include "support/processes.h"
#include "support/refusal.h"
#include "tables/unit.h"

namespace tables {

namespace {

constexpr char Fields[] = "ACNO C(8), BB1 N(12,2), SETUP D, NOTE M";
const std::vector<TagSpec> Tags = {{"ACNO", "UPPER(ACNO)"}, {"BB1", "BB1"}};

class StructureTest : public testing::Test {
   protected:
    QString path(const char* name) const { return folder_.filePath(name); }

    // Accounts 4000 to 1000 and one that is marked deleted.
    QString makeAccounts(const char* name = "ledger.dbf") {
        createTable(path(name), *Layout::parse(Fields), Tags);
        const Table table(path(name));
        for (const char* number : {"4000", "3000", "2500", "2000", "1000"}) {
            Record record = table.newRecord();
            record.set(table.field("ACNO"), number);
            record.set(table.field("BB1"), Money::fromUnits(QByteArray(number).toInt()));
            record.set(table.field("SETUP"), QDate(2026, 3, 5));
            record.set(table.field("NOTE"), QString("note of %1").arg(number));
            append(table, record);
        }
        erase(table, 3);
        return table.path();
    }

    QStringList files() const {
        return QDir(folder_.path()).entryList(QDir::Files | QDir::Hidden, QDir::Name);
    }
    std::map<QString, QByteArray> content() const {
        std::map<QString, QByteArray> all;
        for (const QString& name : files()) {
            QFile file(folder_.filePath(name));
            if (file.open(QFile::ReadOnly)) all[name] = file.readAll();
        }
        return all;
    }

    QTemporaryDir folder_;
};

// What stands in the table, in the order of a tag.
std::string shown(const QString& path, const char* tag = "") {
    const Table table(path);
    for (const auto& index : table.file().indexes())
        EXPECT_EQ(index->check(), 0);
    std::string all;
    Cursor cursor(table, tag);
    while (cursor.next()) {
        for (const Field& field : table.layout().fields())
            all += cursor.text(field).toStdString() + ' ';
        all.back() = '\n';
    }
    return all;
}

}  // namespace

TEST_F(StructureTest, MakesATableWithAllItsFiles) {
    const IndexRules rules(".B2", ".B2X", {{"PK", "PK"}});
    createTable(path("A.B2"), *Layout::parse("PK N(5), NOTE M"));
    EXPECT_EQ(files(), QStringList({"A.B2", "A.B2X", "A.FPT"}));
    const Table accounts(path("A.B2"));
    EXPECT_FALSE(accounts.layout().hasStructuralIndex());
    EXPECT_EQ(accounts.recordCount(), 0u);

    createTable(path("list.dbf"), *Layout::parse("PK N(5)"), {{"PK", "PK"}});
    EXPECT_TRUE(Table(path("list.dbf")).layout().hasStructuralIndex());
    EXPECT_TRUE(files().contains("list.cdx"));
}

TEST_F(StructureTest, RefusesToMakeWhatIsThere) {
    makeAccounts("ledger.dbf");
    createTable(path("ERRORLOG.BAK"), *Layout::parse("NOTE M"));  // its memos stand apart
    createTable(path("ERRORLOG.DBF"), *Layout::parse("NOTE M"));
    const auto before = content();
    EXPECT_EQ(refusal([&] { createTable(path("LEDGER.DBF"), *Layout::parse("A L")); }),
              Trouble::Failed);
    EXPECT_EQ(refusal([&] { createTable(path("ledger.b1"), *Layout::parse("A M")); }),
              Trouble::Failed);
    EXPECT_EQ(refusal([&] { createTable(path("no/folder.dbf"), *Layout::parse("A L")); }),
              Trouble::NotFound);
    EXPECT_EQ(content(), before);
}

TEST_F(StructureTest, PackingDropsDeletedRecordsAndOldMemos) {
    const QString ledger = makeAccounts();
    {
        const Table table(ledger);
        Record record = table.record(1);
        record.set(table.field("NOTE"), QString(500, 'x'));
        change(table, table.record(1), record);
        record.set(table.field("NOTE"), "note of 4000");
        change(table, table.record(1), record);
    }
    const std::string accounts = shown(ledger, "BB1");
    const qint64 memos = QFileInfo(path("ledger.fpt")).size();
    packTable(ledger);
    EXPECT_EQ(shown(ledger, "BB1"), accounts);
    EXPECT_EQ(Table(ledger).recordCount(), 4u);
    EXPECT_EQ(QFileInfo(path("ledger.fpt")).size(), 512 + 4 * 64);
    EXPECT_GT(memos, 512 + 4 * 64);

    emptyTable(ledger);
    EXPECT_EQ(Table(ledger).recordCount(), 0u);
    EXPECT_EQ(shown(ledger, "ACNO"), "");
    EXPECT_EQ(files(), QStringList({"ledger.cdx", "ledger.dbf", "ledger.fpt"}));
}

TEST_F(StructureTest, NeedsTheTableForItself) {
    const QString ledger = makeAccounts();
    const Table open(ledger);
    const auto before = content();
    EXPECT_EQ(refusal([&] { packTable(ledger); }), Trouble::InUse);
    EXPECT_EQ(refusal([&] { changeFields(ledger, Layout::parse("ACNO C(8)")->fields()); }),
              Trouble::InUse);
    EXPECT_EQ(content(), before);
}

TEST_F(StructureTest, DropsNoMemosThatItCannotFind) {
    const QString ledger = makeAccounts();
    QFile::remove(path("ledger.fpt"));
    const auto before = content();
    EXPECT_EQ(refusal([&] { packTable(ledger); }), Trouble::ReadOnly);
    EXPECT_EQ(content(), before);
}

TEST_F(StructureTest, NewFieldsTakeTheValuesOfTheirName) {
    const QString ledger = makeAccounts();
    changeFields(ledger,
                 Layout::parse("NEW L, BB1 C(10), ACNO N(5), SETUP T, NOTE C(12)")->fields());
    EXPECT_EQ(shown(ledger, "BB1"),
              " 1000.00 1000 20260305000000 note of 1000\n"
              " 2000.00 2000 20260305000000 note of 2000\n"
              " 3000.00 3000 20260305000000 note of 3000\n"
              " 4000.00 4000 20260305000000 note of 4000\n");
    EXPECT_TRUE(Table(ledger).record(3).isDeleted());
    EXPECT_EQ(files(), QStringList({"ledger.cdx", "ledger.dbf"}));  // no memos any more
}

TEST_F(StructureTest, ValuesWithoutRoomStopTheChangeOfFields) {
    const QString ledger = makeAccounts();
    const auto before = content();
    for (const char* fields : {"ACNO C(3)", "BB1 N(6,2)", "BB1 D", "NOTE C(5)", "ACNO L"})
        EXPECT_EQ(refusal([&] { changeFields(ledger, Layout::parse(fields)->fields()); }),
                  Trouble::DoesNotFit)
            << fields;
    EXPECT_EQ(
        refusal([&] { changeFields(ledger, Layout::parse("BB1 N(6,2)")->fields(), Cut::Texts); }),
        Trouble::DoesNotFit);
    EXPECT_EQ(content(), before);
    const QString cents =
        makeTable(folder_.filePath("cents.dbf"), "BB1 N(12,2)", {row(Money::fromCents(1299))});
    EXPECT_EQ(refusal([&] { changeFields(cents, Layout::parse("BB1 N(12,0)")->fields()); }),
              Trouble::DoesNotFit);

    changeFields(ledger, Layout::parse("ACNO L, NOTE C(5), BB1 D")->fields(), Cut::Texts);
    EXPECT_EQ(shown(ledger), " note \n note \n note \n note \n");
}

TEST_F(StructureTest, CopiesWhatACursorShows) {
    const QString ledger = makeAccounts();
    const Table table(ledger);
    Cursor cursor(table, "ACNO");
    cursor.setFilter(isGreater(table.field("BB1"), Decimal(1000, 0)));
    const auto plain = Layout::parse("NOTE C(6), ACNO C(8), OTHER N(3)", Layout::Kind::Plain);
    copyRecords(cursor, path("export.dbf"), *plain);
    EXPECT_EQ(shown(path("export.dbf")), "note o 2000 \nnote o 3000 \nnote o 4000 \n");
    EXPECT_EQ(content()["export.dbf"].front(), '\x03');
    EXPECT_EQ(refusal([&] { copyRecords(cursor, path("export.dbf"), *plain); }), Trouble::Failed);
}

TEST_F(StructureTest, AppendsByName) {
    const QString ledger = makeAccounts();
    const Table table(ledger);
    Cursor cursor(table, "ACNO");
    cursor.setFilter(isLess(table.field("BB1"), Decimal(3000, 0)));
    for (const Layout::Kind kind : {Layout::Kind::Own, Layout::Kind::Plain}) {
        const QString other = path(kind == Layout::Kind::Own ? "own.dbf" : "plain.dbf");
        createTable(other, *Layout::parse("BB1 C(9), ACNO C(2)", kind));
        appendRecords(cursor, Table(other));
        EXPECT_EQ(shown(other), "1000.00 10\n2000.00 20\n");
        EXPECT_EQ(content()["plain.dbf"].endsWith('\x1A'), kind == Layout::Kind::Plain);
    }

    createTable(path("narrow.dbf"), *Layout::parse("ACNO C(8), BB1 N(6,2)"));
    EXPECT_EQ(refusal([&] { appendRecords(cursor, Table(path("narrow.dbf"))); }),
              Trouble::DoesNotFit);
    EXPECT_EQ(Table(path("narrow.dbf")).recordCount(), 0u);
}

// A full disk at any moment: the old table as it was, or the new one; and no other file.
TEST_F(StructureTest, FullDiskLeavesTheOldTableOrTheNewOne) {
    const QString ledger = makeAccounts();
    const std::string accounts = shown(ledger, "ACNO");
    const auto before = content();
    for (int change = 1;; ++change) {
        bool failed = false;
        File::onChange = [&, left = change](const File::Change& now) mutable {
            if (--left > 0 || QByteArray(now.what) == "remove") return;
            failed = true;
            throw TableError(Trouble::Full, now.path, "the disk is full");
        };
        try {
            packTable(ledger);
        } catch (const TableError& error) {
            EXPECT_TRUE(error.trouble == Trouble::Full || error.mayBeWritten());
        }
        File::onChange = nullptr;
        if (!failed) break;
        ASSERT_EQ(shown(ledger, "ACNO"), accounts) << change;
        const auto now = content();
        ASSERT_EQ(now.size(), 3u) << change;
        if (now != before) {  // packed all the same
            ASSERT_EQ(Table(ledger).recordCount(), 4u) << change;
            for (const auto& [name, bytes] : before) {
                QFile file(folder_.filePath(name));
                ASSERT_TRUE(file.open(QFile::WriteOnly));
                file.write(bytes);
            }
        }
    }
    EXPECT_EQ(Table(ledger).recordCount(), 4u);
}

TEST_F(StructureTest, KilledAtAnyMomentItLeavesTheOldTableOrTheNewOne) {
    const QString ledger = makeAccounts();
    const std::string accounts = shown(ledger, "ACNO");
    for (int change = 1;; ++change) {
        const bool isDone = runInProcess([&] {
            File::onChange = [left = change](const File::Change&) mutable {
                if (--left == 0) kill(getpid(), SIGKILL);
            };
            packTable(ledger);
        });
        ASSERT_EQ(shown(ledger, "ACNO"), accounts) << change;
        const RecordNumber count = Table(ledger).recordCount();
        ASSERT_TRUE(count == 4 || count == 5) << change;
        if (isDone) break;
        if (count == 4) {
            const Table table(ledger);
            Record gone = table.newRecord();
            append(table, gone);
            erase(table, gone.number());
        }
    }
    EXPECT_EQ(files(), QStringList({"ledger.cdx", "ledger.dbf", "ledger.fpt"}));
}

}  // namespace tables
