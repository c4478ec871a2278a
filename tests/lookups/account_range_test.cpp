#include "core/accounts.h"
#include "lookups/account_range_boxes.h"
#include "support/at_desk.h"
#include "support/files.h"

namespace {

struct RangeScreen : classes::a_form {
    RangeScreen() : a_form("RangeScreen", "Range") {
        boxes = new lookups::AccountRangeBoxes(*this, *new classes::Fields(this));
    }
    lookups::AccountRangeBoxes* boxes;
};

struct AccountRange : AtDesk {
    const Quickly quickly;
    const tables::Table COA = openMember(selectNewClient(), core::Member::COA);

    void add(const std::vector<std::pair<const char*, const char*>>& chart) {
        for (const auto& [ACNO, ACNA] : chart) {
            tables::Record account = core::newAccount(COA);
            account.set(COA.field("ACNO"), ACNO);
            account.set(COA.field("ACNA"), ACNA);
            core::appendAccount(COA, account);
        }
    }
    void addChart() {
        add({{"2000", "Loan"}, {"1000", "Cash"}, {"b100", "Fees"}, {"A100", "Rent"}});
    }
    std::string shown() {
        return QStringList{text("txtBeg"), text("txtBegACName"), text("txtEnd"),
                           text("txtEndACName")}
            .join(' ')
            .toStdString();
    }
};

TEST_F(AccountRange, BeginsWithTheWholeChartAndTakesBeginningsOfNumbers) {
    addChart();
    RangeScreen screen;
    in(screen, [&] {
        EXPECT_EQ(shown(), "1000 Cash b100 Fees");
        EXPECT_TRUE(screen.boxes->range().holds("B100"));
        type("txtBeg", "2\t");
        EXPECT_EQ(screen.focusWidget(), control("txtEnd"));
        type("a\t");
        EXPECT_EQ(shown(), "2 Loan a Rent");
        for (const auto& [ACNO, isHeld] :
             {std::pair{"1000", false}, {"2", true}, {"2000", true}, {"A", true}, {"A100", false}})
            EXPECT_EQ(screen.boxes->range().holds(ACNO), isHeld) << ACNO;
    });
}

// Some numbers of this client have lost their separators in an import.
TEST_F(AccountRange, SeparatorsOfTheFormatDoNotCount) {
    core::selectedClient().gcACPIC = "9999-99";
    core::selectedClient().gnACLEN = 7;
    add({{"1000-", "No."}, {"1000-30", "No."}, {"100020", "No."}, {"1500", "No."}});
    RangeScreen screen;
    in(screen, [&] {
        EXPECT_EQ(shown(), "1000- No. 1500 No.");
        type("txtBeg", "1000-20\t"), type("txtEnd", "100030\t");
        for (const auto& [ACNO, isHeld] :
             {std::pair{"1000-", false}, {"100020", true}, {"1000-30", true}, {"1500", false}})
            EXPECT_EQ(screen.boxes->range().holds(ACNO), isHeld) << ACNO;
    });
}

TEST_F(AccountRange, AnUnknownNumberGivesWayToTheLastOneThatWasTyped) {
    addChart();
    RangeScreen screen;
    in(screen, [&] {
        type("txtBeg", "2000\t");
        then([&](classes::a_form& list) {
            EXPECT_EQ(list.windowTitle(), "Beginning Accounts Lookup");
            type("b1");
            press("cmdSelect");
        });
        press("cmdLU_ACNO");
        EXPECT_EQ(shown(), "b100 Fees b100 Fees");
        answers.expect("ACCOUNT NUMBER NOT FOUND!");
        type("txtBeg", "77\t");
        EXPECT_EQ(answers.texts.back(),
                  "The account number 77 was NOT found in the chart of accounts!");
        EXPECT_EQ(shown(), "2000 Loan b100 Fees");
        EXPECT_EQ(screen.focusWidget(), control("txtBeg"));
        then([&](classes::a_form& list) {
            EXPECT_EQ(list.windowTitle(), "Ending Accounts Lookup");
            press("cmdCancel");
        });
        press("A_lookup_button1");
        EXPECT_EQ(shown(), "2000 Loan b100 Fees");
    });
}

TEST_F(AccountRange, F4PicksAnAccountAndTheCursorLeadsOn) {
    addChart();
    RangeScreen screen;
    in(screen, [&] {
        control("txtBeg")->setFocus();
        then([&](classes::a_form&) { type("2000"), press("cmdSelect"); });
        key(Qt::Key_F4);
        EXPECT_EQ(screen.focusWidget(), control("txtEnd"));
        then([&](classes::a_form&) { press("cmdCancel"); });
        key(Qt::Key_F4);
        EXPECT_EQ(screen.focusWidget(), control("txtEnd"));
        EXPECT_EQ(shown(), "2000 Loan b100 Fees");
    });
}

TEST_F(AccountRange, AnEmptyChartKeepsNobodyInItsBoxes) {
    RangeScreen screen;
    in(screen, [&] {
        type("txtBeg", "\t");
        EXPECT_EQ(screen.focusWidget(), control("txtEnd"));
    });
}

}  // namespace
