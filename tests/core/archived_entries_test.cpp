#include "core/ledger/archived_entries.h"

#include <gtest/gtest.h>

#include "small_books.h"
#include "tables/structure.h"

namespace core {

using tables::Money;
using tables::Record;
using tables::Table;

TEST(ArchivedEntries, AreToldApartByAllThatIsKnownOfThem) {
    NewUser user;
    const QString stem = user.makeClient("ABC");
    EXPECT_FALSE(hasArchivedEntries(stem));
    EXPECT_TRUE(archivedEntries(stem, "01").empty());

    tables::createTable(
        stem + ".b6a", *tables::Layout::parse("JCODE C(2), REFNO C(15), POST2BOOK C(3), "
                                              "DESC C(60), NOTES C(250), ACNO C(20), AMT N(17,2)"));
    EXPECT_FALSE(hasArchivedEntries(stem));
    const Table archive(stem + ".b6a");
    for (const auto& [JCODE, DESC, ACNO, AMT] : {std::tuple{"01", "Depreciation", "6100", "9.00"},
                                                 {"01", "Accrued rent", "6000", "5.00"},
                                                 {"01", "Depreciation", "1500", "-9.00"},
                                                 {"01", "Accrued rent", "2000", "-5.00"},
                                                 {"04", "Depreciation", "6100", "7.00"}}) {
        Record line = archive.newRecord();
        line.set(archive.field("JCODE"), JCODE);
        line.set(archive.field("REFNO"), "AJE001");
        line.set(archive.field("DESC"), DESC);
        line.set(archive.field("ACNO"), ACNO);
        line.set(archive.field("AMT"), money(AMT));
        tables::append(archive, line);
    }
    EXPECT_TRUE(hasArchivedEntries(stem));
    const std::vector<ArchivedEntry> found = archivedEntries(stem, "01");
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[0].DESC, "Accrued rent");
    const std::vector<EntryLine> depreciation = {{"6100", money("9.00")}, {"1500", money("-9.00")}};
    EXPECT_EQ(found[1].lines, depreciation);

    Entry entry = journalEntry("AJE007", {});
    takeOver(entry, found[1], true);
    EXPECT_EQ(entry.lines, depreciation);
    EXPECT_EQ(entry.DESC, "Depreciation");
    EXPECT_EQ(entry.REFNO, "AJE007");
    takeOver(entry, found[1], false);
    EXPECT_EQ(entry.lines[1], (EntryLine{"1500", Money()}));
}

TEST(ArchivedEntries, OfOneThatRecursTheLatestYearIsTaken) {
    // A row is the entry's reference, an account and an amount; those of A are wanted. The star is what a
    // reset leaves before a year's rows, with their number.
    const struct {
        const char *why, *rows, *taken;
    } cases[] = {
        {"apart", "A 6 5,A 1 -5,B 6 1,B 1 -1,A 7 8,A 1 -8,B 6 1,B 1 -1", "7 8,1 -8"},
        {"in a row", "A 6 5,A 1 -5,A 6 6,A 1 -6,A 6 7,A 1 -7", "6 7,1 -7"},
        {"two pairs of one entry", "A 6 5,A 1 -5,A 7 6,A 1 -6", "6 5,1 -5,7 6,1 -6"},
        {"only both halves balance", "A 6 5,A 1 -4,A 6 5,A 1 -6", "6 5,1 -4,6 5,1 -6"},
        {"mixed with another", "A 6 5,B 6 1,A 1 -5,B 1 -1", "6 5,1 -5"},
        {"of two cars", "* 0 4,A 6 5,A 1 -5,A 6 3,A 1 -3", "6 5,1 -5,6 3,1 -3"},
        {"of two cars, later", "A 6 9,A 1 -9,* 0 4,A 6 5,A 1 -5,A 6 3,A 1 -3", "6 5,1 -5,6 3,1 -3"},
        {"by a reset that did not count", "A 6 9,A 1 -9,* 0 0,A 6 5,A 1 -5,A 6 3,A 1 -3",
         "6 5,1 -5,6 3,1 -3"},
        {"not in the latest year", "* 0 4,A 6 5,A 1 -5,A 6 3,A 1 -3,* 0 2,B 6 1,B 1 -1",
         "6 5,1 -5,6 3,1 -3"},
        {"then by an older release", "* 0 4,A 6 5,A 1 -5,A 6 3,A 1 -3,A 6 7,A 1 -7", "6 7,1 -7"},
    };
    NewUser user;
    for (const auto& [why, rows, taken] : cases) {
        const QString stem = user.makeClient(why);
        tables::createTable(stem + ".B6A",
                            *tables::Layout::parse("JCODE C(2), REFNO C(15), DESC C(60), "
                                                   "NOTES C(250), ACNO C(20), AMT N(17,2)"));
        const Table archive(stem + ".B6A");
        for (const QString& row : QString(rows).split(',')) {
            Record line = archive.newRecord();
            line.set(archive.field("JCODE"), "01");
            line.set(archive.field("REFNO"), row.section(' ', 0, 0));
            line.set(archive.field("ACNO"), row.section(' ', 1, 1));
            line.set(archive.field("AMT"), row.section(' ', 2).toInt());
            tables::append(archive, line);
            if (row.startsWith('*')) tables::erase(archive, line.number());
        }
        const std::vector<ArchivedEntry> found = archivedEntries(stem, "01");
        QStringList lines;
        for (const EntryLine& line : found.at(0).lines)
            lines += line.ACNO + ' ' + line.AMT.toString().chopped(3);
        EXPECT_EQ(lines.join(',').toStdString(), taken) << why;
    }
}

}  // namespace core
