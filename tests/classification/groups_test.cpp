#include "classification/groups/groups.h"

#include <QTest>

#include "classification/groups/file_groups_add_edit.h"
#include "platform/folders.h"
#include "support/at_sample.h"
#include "support/sizes.h"

namespace classification {
namespace {

using accounts::GroupCodes;
using classes::a_form;
using classes::EntryButton;
using core::Button;

struct GroupCatalogue : AtSample {
    void onScreen(const std::function<void()>& steps, const QString& lcDefaultValue = {}) {
        FILE_GROUPS_ADD_EDIT opened(lcDefaultValue);
        screen = &opened;
        in(opened, steps);
    }
    void pressSub(EntryButton which) { QTest::mouseClick(screen->button(which), Qt::LeftButton); }
    QString codes() { return column("grdLookUp").join('|'); }
    QString subCodes() { return column("grdSubGroups").join('|'); }
    // A letter for each of them.
    QString enabled() {
        using enum EntryButton;
        QString letters;
        for (const auto& [which, letter] : {std::pair(Add, 'A'),
                                            {Edit, 'E'},
                                            {Next, 'N'},
                                            {Prior, 'P'},
                                            {Delete, 'D'},
                                            {Print, 'T'},
                                            {Cancel, 'C'},
                                            {AddPart, 'X'},
                                            {EditPart, 'Y'},
                                            {DeletePart, 'Z'}})
            if (screen->button(which)->isEnabled()) letters += letter;
        return letters;
    }

    FILE_GROUPS_ADD_EDIT* screen = nullptr;
};

TEST_F(GroupCatalogue, ARenamedCodeTakesItsAccountsAndSubGroupsAlong) {
    GroupCodes(stem).add(1, {"FIXED ASSETS"}), GroupCodes(stem).add(10, {"FIXED"});
    store("1051", "G1", "FIXED ASSETS"), store("1052", "G10", "FIXED");
    onScreen(
        [&] {
            press("cmdEdit");
            EXPECT_EQ(enabled(), "EC");
            answers.expect("DUPLICATE GROUP CODE ENTERED!"), type("cash"), press("cmdEdit");
            control<QLineEdit>("txtCode")->selectAll();
            type("plant"), press("cmdTB_Save");
            EXPECT_EQ(codes() + ' ' + text("txtCode") + ' ' + subCodes(),
                      "CASH|FIXED ASSETS|PLANT PLANT COST|DEPR");
            takePicture("catalogue, renamed");
            press("cmdEdit"), press("cmdEdit");  // nothing has changed

            goTo("grdSubGroups", "DEPR");
            answers.expect("DELETE SUB-GROUP CODE?", Button::Yes);
            answers.expect("DELETE GROUP CODE", Button::No), pressSub(EntryButton::DeletePart);
            EXPECT_EQ(stored("1056", "G1 G1S"), "PLANT|DEPR");
            answers.expect("DELETE SUB-GROUP CODE?", Button::Yes);
            answers.expect("DELETE GROUP CODE", Button::Yes), pressSub(EntryButton::DeletePart);
            EXPECT_TRUE(
                answers.texts.back().startsWith("The sub-group code, DEPR, is currently assigned "
                                                "to 1 accounts.  These assigned sub-groups can"));
            EXPECT_EQ(row("grdSubGroups"), "COST");
        },
        "fix");
    EXPECT_EQ(stored("1053", "G1 G1S") + ' ' + stored("1056", "G1 G1S"), "PLANT|COST |");
    EXPECT_EQ(stored("1051", "G1") + ' ' + stored("1052", "G10"), "FIXED ASSETS FIXED");
    EXPECT_EQ(GroupCodes(stem).codes(10)[0].text("CODE"), "FIXED");
}

TEST_F(GroupCatalogue, CodesAreAddedAndDeletedWithinTheirSet) {
    answers.expect("RECORD NOT FOUND!");
    onScreen(
        [&] {
            pick("cboGroups", 9);
            for (const char* button : {"cmdEdit", "cmdNext", "cmdDelete", "cmdPrint"})
                answers.expect("NO DATA IN FILE!"), press(button);
            answers.expect("NO DATA IN FILE!"), screen->button(EntryButton::AddPart)->click();
            press("cmdAdd");
            answers.expect("DESCRIPTION NOT ENTERED!"), press("cmdAdd");
            type("fixed"), press("cmdAdd");
            EXPECT_EQ(texts("txtGroup txtCode") + subCodes(), "Group 10|FIXED");
            press("cmdAdd"), type("cash"), press("cmdTB_Cancel");
            EXPECT_EQ(codes(), "FIXED");
            press("cmdEdit"), type("\r");
            EXPECT_EQ(at(), "cmdEdit");
            type("\r");

            control<classes::a_pageframe>("pgfOne")->setActivePage(1);
            pick("cboGroups", 0), press("cmdNext");
            answers.expect("DELETE GROUP CODE?", Button::Yes);
            answers.expect("DELETE GROUP CODE", Button::Yes), press("cmdDelete");
            EXPECT_EQ(codes() + text("txtCode"), "CASHCASH");
            then([&](a_form& listing) {
                EXPECT_EQ(listing.objectName(), "RPT_GROUPS_LISTING");
                listing.release();
            });
            press("cmdTB_Reports");
        },
        "none");
    EXPECT_EQ(stored("1053", "G1 G1S"), "|");
    EXPECT_EQ(core::openMember(stem, core::Member::LUPS).liveCount(), 2u);
}

TEST_F(GroupCatalogue, OnlyAccountsThatWereAgreedToLoseADeletedCode) {
    onScreen(
        [&] {
            for (const auto& [ACNO, answer] :
                 {std::pair("1051", Button::No), {"1052", Button::Yes}}) {
                const auto assigns = [&] {
                    store(ACNO, "G1", "FIXED"), store(ACNO, "G1S", "COST");
                };
                goTo("grdSubGroups", "COST");
                answers.meanwhile = [&] { answers.meanwhile = assigns; };  // at the second question
                answers.expect("DELETE SUB-GROUP CODE?", Button::Yes);
                answers.expect("DELETE GROUP CODE", Button::Yes);
                answers.expect("DELETE GROUP CODE", answer);
                pressSub(EntryButton::DeletePart);
                EXPECT_TRUE(answers.texts.back().contains("Another user has assigned this code"));
                EXPECT_EQ(stored("1053", "G1S"), answer == Button::No ? "COST" : "");
            }
        },
        "fixed");
    EXPECT_EQ(stored("1051", "G1") + stored("1052", "G1"), "");
}

TEST_F(GroupCatalogue, SubGroupsHaveACycleOfTheirOwn) {
    onScreen(
        [&] {
            pressSub(EntryButton::AddPart);
            EXPECT_EQ(enabled() + at(), "XZtxtSCode");
            answers.expect("SUB-GROUP CODE NOT ENTERED!"), press("cmdTB_Save");
            answers.expect("DUPLICATE SUB-GROUP CODE ENTERED!"), type("cost"), press("cmdTB_Save");
            takePicture("catalogue, a sub-group is added", &window);
            type("s"), press("cmdTB_Save");
            EXPECT_EQ(enabled() + ' ' + row("grdSubGroups"), "AENPDTCXYZ COSTS");

            goTo("grdSubGroups", "COST"), pressSub(EntryButton::EditPart);
            EXPECT_EQ(enabled() + text("txtSCode"), "YZCOST");
            type("x"), press("cmdTB_Cancel"), pressSub(EntryButton::EditPart), type("y"),
                key(Qt::Key_Escape);
            pressSub(EntryButton::EditPart), type("price");
            answers.expect("EXIT AND LOSE CHANGES?", Button::No), screen->close();
            pressSub(EntryButton::EditPart);
            EXPECT_EQ(subCodes(), "COSTS|DEPR|PRICE");
            press("cmdTB_Prev");
            for (const auto which : {EntryButton::EditPart, EntryButton::DeletePart})
                answers.expect("NO DATA IN FILE!"), pressSub(which);
        },
        "FIXED");
    EXPECT_EQ(stored("1053", "G1 G1S"), "FIXED|PRICE");
}

TEST_F(GroupCatalogue, WhatAColleagueHasRenamedMeanwhileIsLeftAlone) {
    onScreen(
        [&] {
            press("cmdEdit"), type("plant");
            GroupCodes(stem).rename(1, {"FIXED"}, "WORKS");
            store("1051", "G1", "FIXED");
            answers.expect("UNABLE TO SAVE!"), press("cmdEdit");
            EXPECT_EQ(texts("txtCode cmdEdit"), "PLANT|&Save");
            press("cmdCancel");
            EXPECT_EQ(text("txtCode"), "WORKS");

            pressSub(EntryButton::AddPart), type("land");
            GroupCodes colleague(stem);
            colleague.remove(1, {"WORKS"}, colleague.accountsWith(1, {"WORKS"}));
            answers.expect("UNABLE TO SAVE!"), pressSub(EntryButton::AddPart),
                pressSub(EntryButton::DeletePart);
            EXPECT_EQ(codes(), "CASH");
        },
        "FIXED");
    EXPECT_EQ(stored("1051", "G1"), "FIXED");
}

TEST_F(GroupCatalogue, PromptsAreSavedAndSetsSeeded) {
    GROUPS cancelled;
    in(cancelled, [&] { pick("cboGC1", 1), press("cmdCancel"); });
    EXPECT_EQ(GroupCodes(stem).codes(1).size(), 2u);

    GROUPS prompts;
    in(prompts, [&] {
        pick("cboGC1", 1), pick("cboGC2", 2), pick("cboGC10", 2), type("txtG10Prompt", "Amended");
        setField(stem, core::Member::COPRO, 1, "G3PROMPT", "Theirs");
        takePicture("prompts");
        press("cmdSave");
    });
    const auto& named = core::selectedClient().gcGPrompt;
    EXPECT_EQ(QStringList({named[1], named[2], named[3], named[10]}).join('|'),
              "Brevant|Form 1120|Theirs|Amended");
    const GroupCodes codes(stem);
    EXPECT_EQ(codes.codes(1).size(), 27u);
    EXPECT_GT(codes.codes(2).size(), 50u);
    EXPECT_EQ(core::openMember(stem, core::Member::LUPS).liveCount(),
              29 + 2 * codes.codes(10).size());
}

TEST_F(GroupCatalogue, PromptsAreSavedWithoutTheReadyMadeSets) {
    const QString shipped = platform::programFolder();
    platform::setProgramFolder(user.folder.path());
    GROUPS prompts;
    platform::setProgramFolder(shipped);
    answers.expect("PREDEFINED GROUPS NOT FOUND!");
    in(prompts, [&] { type("txtG1Prompt", "Leads"), press("cmdSave"); });
    EXPECT_EQ(core::selectedClient().gcGPrompt[1], "Leads");
}

TEST_F(GroupCatalogue, BothHaveRoom) {
    makeEverythingLong();
    GroupCodes(stem).addMissing(1, accounts::readyMadeCodes(2));
    expectRoomForAll([] { return std::make_unique<FILE_GROUPS_ADD_EDIT>("OTHER CURRENT L"); });
    expectRoomForAll([] { return std::make_unique<GROUPS>(); });
}

}  // namespace
}  // namespace classification
