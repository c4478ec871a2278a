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

}  // namespace core
