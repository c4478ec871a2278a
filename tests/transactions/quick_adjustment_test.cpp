#include "core/clock.h"
#include "support/at_sample.h"
#include "support/sizes.h"
#include "transactions/adjustment/file_account_add_edit_grid_adj.h"

namespace transactions {
namespace {

using core::Button;

struct QuickAdjustment : AtSample {
    void toLines() { control<classes::a_entrygrid>("grdEntries")->go(0); }
    void save() { answers.expect("SAVE JOURNAL ENTRY?", Button::Yes), press("cmdSave"); }
};

TEST_F(QuickAdjustment, OffersTheCreditAndIsPostedToAllBooks) {
    FILE_ACCOUNT_ADD_EDIT_GRID_ADJ screen(stem, "6014");
    in(screen, [&] {
        EXPECT_EQ(at() + ' ' + texts("txtRefNo txtDate"), "cboJRL AJE003|12/31/2024");
        EXPECT_FALSE(control("chkBT1")->isEnabled());
        alt('S');
        type("\r\rDecember's power\r\r75.25\r2001\r\r");
        EXPECT_EQ(text("txtCredit"), "75.25");
        type("\r");
        takePicture("quick adjustment");
        save();
    });
    EXPECT_TRUE(screen.llPosted);
    const core::Entry entry = core::Ledger(stem).read(core::EntryKind::JournalEntry, 3).entry();
    EXPECT_EQ(entry.REFNO + entry.POST2BOOK + entry.JCODE + entry.DESC,
              "AJE00311001December's power");
    EXPECT_EQ(stored("6014", "JE1 JE2") + ' ' + stored("2001", "EB1 EB2"),
              "75.25|75.25 -9075.25|-9075.25");
}

TEST_F(QuickAdjustment, StaysOpenWithWhatCannotBeSaved) {
    FILE_ACCOUNT_ADD_EDIT_GRID_ADJ screen(stem, "6014");
    in(screen, [&] {
        press("chkBT2"), control<QLineEdit>("txtRefNo")->clear();
        toLines(), type("\r-10");
        answers.expect("ABORT JOURNAL ENTRY?", Button::Cancel), press("cmdCancel");
        EXPECT_EQ(row("grdEntries", 0), "6014|Utilities|0.00|10.00");
        answers.expect("OUT OF BALANCE!"), press("cmdSave");
        key(Qt::Key_Down), type("\r\r");
        answers.expect("SAVE JOURNAL ENTRY?", Button::No), answers.expect("ABORT?", Button::No);
        press("cmdSave");
        answers.expect("SAVE JOURNAL ENTRY?", Button::Yes);
        answers.expect(core::accountNotFound(core::EntryKind::JournalEntry, "").message.title);
        press("cmdSave");
        EXPECT_EQ(at(), "txtACNO");

        answers.expect("ACCOUNT NOT FOUND!  ADD?", Button::Yes);
        then([&](classes::a_form&) {
            type("6020\rWater"), answers.expect("ADD ACCOUNT?", Button::Yes), press("cmdOK");
        });
        type("6020\r"), save();
    });
    EXPECT_TRUE(screen.llNewAccountAdded());
    EXPECT_EQ(stored("6020", "JE1 JE2"), "10.00|0.00");
}

TEST_F(QuickAdjustment, IsDatedInTheClientsYear) {
    setProfile("YR_END", QDate(core::today().year() + 1, 12, 31));  // which was begun early
    FILE_ACCOUNT_ADD_EDIT_GRID_ADJ screen(stem, "6014");
    in(screen, [&] {
        EXPECT_EQ(text("txtDate"), QString("01/01/%1").arg(core::today().year() + 1));
        toLines(), type("\r5\r2001\r\r\r"), save();
    });
    EXPECT_TRUE(screen.llPosted);
}

TEST_F(QuickAdjustment, HasThirtyTwoLines) {
    FILE_ACCOUNT_ADD_EDIT_GRID_ADJ screen(stem, "");
    in(screen, [&] {
        EXPECT_EQ(takeBackInEachBox(), "txtRefNo txtDesc edtNotes");
        toLines();
        for (int line = 0; line < 32; ++line)
            type("6014\r1\r");
        EXPECT_EQ(column("grdEntries").size(), 32);
        EXPECT_EQ(text("txtDebits"), "32.00");
        key(Qt::Key_Up), type("7"), key(Qt::Key_Escape);
        EXPECT_EQ(column("grdEntries").size(), 32);
        answers.expect("ABORT JOURNAL ENTRY?", Button::Yes), key(Qt::Key_Escape);
    });
    EXPECT_FALSE(screen.llPosted);
    makeEverythingLong();
    expectRoomForAll([&] {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT_GRID_ADJ>(stem, "1001-0000-0000-00000");
    });
}

}  // namespace
}  // namespace transactions
