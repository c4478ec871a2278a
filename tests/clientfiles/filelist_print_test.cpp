#include "clientfiles/listing/filelist_print.h"

#include <gmock/gmock.h>

#include <QFileInfo>

#include "core/clock.h"
#include "support/reports.h"
#include "support/sizes.h"

namespace clientfiles {
namespace {

using namespace testing;

struct PrintedList : WithReports {
    PrintedList() {
        const QString abc = user.makeClient("ABC", "Zeller & Daughters Wholesale Hardware Co");
        setField(abc, core::Member::COPRO, 1, "NOTES", "Ask for the loan papers.");
        setField(abc, core::Member::COPRO, 1, "FID", "12-3456789");
        user.makeClient("XYZ", "Abel");
        rows = openFileList()->rows(byName.tag);
        for (tables::RowList::Row& row : rows)
            row.set("LAST_MODI", QDate(2026, 2, 3));
        core::stopClockAt(QDateTime({2026, 3, 5}, {14, 30, 15}));
    }
    ~PrintedList() override { core::stopClockAt({}); }

    const SortOrder& byName = SortOrder::numbered(7);
    tables::RowList rows;
    const std::string zeller =
        "Zeller & Daughters Wholesale Hardware Co | 12/31/2025 | 2 | 6.0 | Corporation | 0 | "
        "02/03/2026 | 12-3456789";
};

TEST_F(PrintedList, HasTheRowsInTheirOrder) {
    FILELIST_PRINT screen(rows, byName);
    EXPECT_THAT(printed(screen), ElementsAre("ZORVANE FILE LISTING", "Sorted by File Name",
                                             "03/05/2026 02:30:15 PM", zeller, StartsWith("Abel")));
}

TEST_F(PrintedList, InDetailSaysWhereEachFileLies) {
    FILELIST_PRINT screen(rows, byName);
    EXPECT_THAT(printed(screen, [&] { press("chkDetail"); }),
                ElementsAre(_, _, _, zeller, "File Name:  ABC",
                            "Folder:  " + core::settings().gcDataDir.toStdString(),
                            "Business Activity:  Corporation", "Notes:  Ask for the loan papers.",
                            StartsWith("Abel"), "File Name:  XYZ", _, _));
}

TEST_F(PrintedList, GoesIntoTheDataFolderWhileNoClientIsSelected) {
    FILELIST_PRINT screen(rows, byName);
    EXPECT_EQ(QFileInfo(written(screen)).path() + '/', core::settings().gcDataDir);
}

TEST_F(PrintedList, ComesBackWhenTheFileIsCancelled) {
    FILELIST_PRINT screen(rows, byName);
    in(screen, [&] {
        then([&](classes::a_form&) { press("cmdCancel"); });
        press("chkToFile"), press("cmdPrint");
        EXPECT_FALSE(screen.isReleased());
    });
}

TEST(PrintedListSizes, LeaveRoomForAll) {
    const NewUser user;
    const NotedPrinters printers;
    const tables::RowList rows;
    expectRoomForAll(
        [&] { return std::make_unique<FILELIST_PRINT>(rows, SortOrder::numbered(1)); });
}

}  // namespace
}  // namespace clientfiles
