#include "at_accounts.h"
#include "classes/controls/group_list.h"
#include "platform/folders.h"

namespace accounts {

namespace {

// The sample client has CASH and FIXED in its first set, and COST and DEPR under FIXED.
struct AccountGroups : AtAccounts {
    AccountGroups() { selectSample(); }

    static QStringList registeredSince() {
        const tables::Table LUPS = core::openMember(stem(), core::Member::LUPS);
        QStringList rows;
        for (tables::Cursor row(LUPS); row.next();)
            rows += QString::fromStdString(row.record().bytes()).simplified();
        return rows.mid(4);
    }
    // Answers what was offered.
    QStringList lookUp(const char* code) {
        QStringList offered;
        then([&](classes::a_form&) { offered = rows("grdLookUp"), type(code), type("\r"); });
        key(Qt::Key_F4);
        return offered;
    }
};

TEST_F(AccountGroups, NewCodesAreRegisteredByASaveAlone) {
    onScreen(
        [&] {
            alt('G');
            EXPECT_FALSE(control("txtG2S")->isEnabled());
            type("txtG2", "dropped\t"), alt('C');
            EXPECT_EQ(registeredSince(), QStringList());

            alt('E'), type("txtG1", "cas\tcost\t\tfixed\t");  // nothing under FIXED in this set
            type("txtG10", "ten\tsub"), alt('S');
            alt('E'), alt('S');
        },
        "1053");
    EXPECT_EQ(registeredSince(),
              QStringList({"G1 CAS", "G1S CAS COST", "G3 FIXED", "G10 TEN", "G10STEN SUB"}));
    EXPECT_EQ(stored("1053", "G10S"), "SUB");
}

TEST_F(AccountGroups, ACodeThatHasSubGroupsNeedsOne) {
    onScreen(
        [&] {
            alt('G'), type("txtG1", "\b\t");
            EXPECT_EQ(text("txtG1S"), "");
            EXPECT_EQ(cursorIn(), "txtG2");
            type("txtG1", "fixed"), alt('L');
            answers.expect("SUBGROUP REQUIRED");
            alt('S');
            EXPECT_EQ(answers.texts.back(),
                      "Group 1 - Group 1 requires a sub-group because other accounts with the same "
                      "group code (FIXED) have been sub-grouped.");
            EXPECT_EQ(cursorIn(), "txtG1S");
            EXPECT_EQ(lookUp("D"), QStringList({"COST", "DEPR"}));
            alt('S');
        },
        "1053");
    EXPECT_EQ(stored("1053", "G1S"), "DEPR");
}

TEST_F(AccountGroups, ACodeThatAColleagueHasDeletedIsRegisteredAgain) {
    GroupCodes colleague(stem());
    onScreen(
        [&] {  // an asset under FIXED and COST
            colleague.rename(1, {"FIXED"}, "PLANT");
            type("txtACName", "Looms"), alt('S');
            EXPECT_EQ(stored("1053", "ACNA") + stored("1053", "G1"), "LoomsPLANT");

            alt('E'), alt('G'), type("txtG1", "cash\t");
            colleague.remove(1, {"CASH"}, colleague.accountsWith(1, {"CASH"})), alt('S');
        },
        "1053");
    EXPECT_EQ(stored("1053", "G1"), "CASH");
    EXPECT_EQ(colleague.add(1, {"CASH"}), GroupCodes::Outcome::Taken);
}

TEST_F(AccountGroups, APickedCodeKeepsOnlyASubGroupOfItsOwn) {
    addAccount("7", "Other", {{"G10", QString("TEN")}});
    GroupCodes(stem()).save_lups(*core::findAccount(chart(), "7"));
    onScreen(
        [&] {
            alt('G'), type("txtG1", "");
            EXPECT_EQ(lookUp("F"), QStringList({"CASH", "FIXED"}));
            EXPECT_EQ(text("txtG1S"), "COST");
            lookUp("C");
            EXPECT_EQ(cursorIn(), "txtG1");
            EXPECT_EQ(text("txtG1") + text("txtG1S"), "CASH");
            for (const char* button : {"cmdLU_G1S", "cmdLU_G2"}) {
                answers.expect("NO PRIOR ENTRIES TO LOOKUP!");
                press(button);
            }
            EXPECT_EQ(cursorIn(), "txtG2");
        },
        "1053");
}

TEST_F(AccountGroups, WhatCanNotBeSavedIsShownOnItsPage) {
    onScreen(
        [&] {
            alt('G');
            control<classes::a_textbox>("txtG2")->put("КАССА");
            alt('L');
            answers.expect("UNABLE TO SAVE!");
            alt('S');
            EXPECT_EQ(answers.texts.back(),
                      "КАССА\n\nhas characters that can not be saved in a client file.");
            EXPECT_EQ(cursorIn(), "txtG2");
            EXPECT_TRUE(control("txtG2")->isVisible());
        },
        "1053");
}

TEST_F(AccountGroups, TheirHelpShipsWithTheProgram) {
    classes::showGroupCodesHelp();
    EXPECT_EQ(desktop.asked,
              QStringList("open " + platform::programFolder() + "ZRV_GROUP_CODES.HTM"));
    platform::setProgramFolder(user.folder.path());
    answers.expect("FILE ZRV_GROUP_CODES.HTM NOT FOUND!");
    classes::showGroupCodesHelp();
}

}  // namespace

}  // namespace accounts
