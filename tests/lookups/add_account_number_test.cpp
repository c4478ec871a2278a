#include "classes/lists/lookup.h"
#include "core/clock.h"
#include "lookups/file_add_account_number.h"
#include "lookups/lookups.h"
#include "support/at_desk.h"
#include "support/sizes.h"

namespace lookups {

namespace {

using core::Button;

struct QuickAdd : AtDesk {
    QuickAdd() {
        core::selectedClient().gnACLEN = 6;
        core::selectedClient().gcACPIC = "XXX-XX";
        tables::Record account = core::newAccount(COA);
        account.set(COA.field("ACNO"), "A10-01");
        core::appendAccount(COA, account);
    }
    const tables::Table COA = core::openMember(selectNewClient(), core::Member::COA);
};

TEST_F(QuickAdd, AnAccountIsStoredAndHandedBack) {
    answers.expect("ADD ACCOUNT?", Button::Yes);
    then([&](classes::a_form&) { type("b2001\tPetty cash\t"), key(Qt::Key_Down), type("\t\r"); });
    FILE_ADD_ACCOUNT_NUMBER screen;
    screen.run();

    EXPECT_EQ(screen.account(), classes::LOOKUP::Account("B20-01", "Petty cash"));
    EXPECT_EQ(answers.texts.back(), "OK to add new account B20-01?");
    const tables::Record account = core::findAccount(COA, "B20-01").value();
    EXPECT_EQ(account.text(COA.field("ACTYPE")), "Assets - Inventory");
    EXPECT_EQ(account.integer(COA.field("ACTNO")), 20);
    EXPECT_EQ(account.integer(COA.field("PK")), 2);
    EXPECT_EQ(account.date(COA.field("SETUP")), core::today());
}

TEST_F(QuickAdd, IsOpenedByNewInALookup) {
    answers.expect("ADD ACCOUNT?", Button::Yes);
    then([&](classes::a_form& screen) {
        then([&](classes::a_form&) { press("cmdCancel"); });
        press("cmdNew");
        EXPECT_FALSE(screen.isReleased());
        then([&](classes::a_form&) { type("b2001\tSavings"), press("cmdOK"); });
        press("cmdNew");
    });
    const Choice choice =
        LOOKUP_TWO_FIELDS_WITH_NEW("Accounts Lookup", tables::RowList("ACNO C(20), ACNA C(40)"),
                                   {"ACNO", "Account Number", 4}, {"ACNA", "Account Name"});
    EXPECT_TRUE(choice.llNewAccountAdded);
    EXPECT_EQ(choice.lcNewValue1 + choice.lcNewValue2, "B20-01Savings");
}

TEST_F(QuickAdd, WhatIsMissingOrTakenAddsNothing) {
    FILE_ADD_ACCOUNT_NUMBER screen;
    const auto refused = [&](const char* title, Button answer, const char* cursor) {
        answers.expect(title, answer);
        press("cmdOK");
        EXPECT_FALSE(screen.isReleased());
        EXPECT_EQ(screen.focusWidget(), control(cursor));
    };
    in(screen, [&] {
        control<classes::a_textbox>("txtACNO")->put("   -  ");
        refused("ACCOUNT NUMBER NOT ENTERED!", Button::Ok, "txtACNO");
        type("a1001");
        refused("ACCOUNT NAME NOT ENTERED!", Button::Ok, "txtACName");
        control<classes::a_textbox>("txtACName")->put("Касса");
        refused("UNABLE TO SAVE!", Button::Ok, "txtACName");
        control<classes::a_textbox>("txtACName")->clear();
        type("Cash");
        refused("ACCOUNT NUMBER EXISTS - RE-ENTER?", Button::Yes, "txtACNO");
        answers.expect("ACCOUNT NUMBER EXISTS - RE-ENTER?", Button::No);
        press("cmdOK");
        EXPECT_TRUE(screen.isReleased());
    });
    EXPECT_FALSE(screen.account());

    FILE_ADD_ACCOUNT_NUMBER unwanted;
    answers.expect("ADD ACCOUNT?", Button::No);
    in(unwanted, [&] {
        type("b2001\tCash\t\t\r");
        EXPECT_TRUE(unwanted.isReleased());
    });
    EXPECT_FALSE(unwanted.llAddAcct());
    EXPECT_EQ(core::GET_NEW_PK(COA), 2);
}

TEST(QuickAddLook, HasRoomForAll) {
    NewUser user;
    selectClient(user.makeClient("ABC"));
    expectRoomForAll([] { return std::make_unique<FILE_ADD_ACCOUNT_NUMBER>(); });
}

}  // namespace

}  // namespace lookups
