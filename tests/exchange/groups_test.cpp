#include "at_exchange.h"
#include "exchange/groups/file_groups_import.h"
#include "printing/preview.h"
#include "support/every_write.h"
#include "support/sizes.h"
#include "support/worked_year.h"

namespace exchange {
namespace {

struct GroupCodeImport : AtExchange {
    GroupCodeImport() {
        addRows(stem, Member::LUPS, "FTYPE CODE SCODE",
                "G1|CASH\nG1S|CASH|TILL\nG10|TEN\nG2|DEBT\nG2S|CASH|TILL");
    }
    std::string codes() const { return rowsOf(stem + ".B3", "FTYPE CODE SCODE"); }
    std::function<void()> imports(bool addsAny = true) {
        return [=, this] {
            answers.expect("IMPORT DATA?", Button::Yes);
            answers.expect("IMPORT SUMMARY");
            if (addsAny) answers.expect("VIEW NEW GROUPS?", Button::No);
            press("cmdNext");
        };
    }
    const std::function<void()> next = [this] { press("cmdNext"); };
};

TEST_F(GroupCodeImport, AnotherSetGivesWhatIsMissing) {
    const std::string before = codes();
    onScreens({next,
               [&] {
                   EXPECT_EQ(text("lblStep"), "Step 2 of 2");
                   pick("cboSource", 4);
                   answers.expect("NO GROUP CODES TO VIEW!");
                   press("cmdViewCodes");
                   pick("cboSource", 0);
                   imports()();
               }},
              [] { file_groups_import({.lnGrpDest = 2}); });
    EXPECT_EQ(textOf("IMPORT SUMMARY"),
              "There were 1 primary group codes and 0 sub-group codes imported.");
    EXPECT_EQ(codes(), before + "\nG2|CASH|");
    onScreens({next, imports(false)}, [] { file_groups_import(); });
}

TEST_F(GroupCodeImport, AnotherClientNeedsHisProfile) {
    const QString other = user.makeClient("OTHER");
    addRows(other, Member::LUPS, "FTYPE CODE SCODE", "G1S|LOAN\nG1|LOAN\nG1|LOAN|BANK");
    const auto choose = [&](const QString& file) {
        answers.expect("IMPORT FILE CONTAINING ACCOUNT DATA", file);
    };
    const std::string before = codes();
    onScreens({[&] { press("opgImportType_2"), press("cmdNext"); },
               [&] {
                   EXPECT_EQ(text("lblStep"), "Step 2 of 3");
                   choose(QFileInfo(stem).path() + "/./abc.b3");
                   answers.expect("INVALID ZRV FILE SELECTED!");
                   answers.expect("IMPORT FILE NOT SELECTED!");
                   press("cmdImportFile"), press("cmdNext");
                   QFile::copy(other + ".B3", user.path("ALONE.B3"));
                   choose(user.path("ALONE.B3"));
                   answers.expect("ERROR ENCOUNTERED!");
                   press("cmdImportFile"), press("cmdNext");
               },
               [&] { choose(other + ".B3"), press("cmdImportFile"), press("cmdNext"); }, imports()},
              [] { file_groups_import({.lnGrpDest = 3}); });
    EXPECT_EQ(codes(), before + "\nG3|LOAN|\nG3S|LOAN|BANK");
}

TEST_F(GroupCodeImport, AReadyMadeSetIsViewedAndImported) {
    onScreens(
        {[&] {
            EXPECT_TRUE(control<QComboBox>("cboSource")->currentText().startsWith("Brevant - "));
            bool isViewed = false;
            thenInPreview([&](printing::Preview&) { isViewed = true; });
            press("cmdViewCodes");
            EXPECT_TRUE(isViewed);
            imports()();
        }},
        [] {
            file_groups_import({GroupImport::ReadyMade, 1, 10}, 2);
        });
    EXPECT_EQ(textOf("IMPORT SUMMARY"),
              "There were 25 primary group codes and 0 sub-group codes imported.");
}

TEST_F(GroupCodeImport, ASetIsDeletedWithItsAccountsCodes) {
    addAccounts("ACNO G1 G1S G10 G3", "1|CASH|TILL|TEN|LOOSE\n2|UNLISTED");
    for (const auto& [set, title] :
         {std::pair{3, "NO GROUP CODES TO DELETE!"}, {1, "DELETION SUMMARY"}}) {
        answers.expect("DELETE GROUP CODES?", Button::No);
        answers.expect("DELETE GROUP CODES?", Button::Yes);
        answers.expect(title);
        onScreens({[&] {
                      press("opgImportType_4");
                      EXPECT_EQ(text("lblStep") + text("cmdNext"), "Step 1 of 1&Delete");
                      press("cmdNext"), press("cmdNext");
                  }},
                  [set = set] { file_groups_import({.lnGrpDest = set}); });
    }
    EXPECT_EQ(textOf("DELETION SUMMARY"),
              "There were 1 primary group codes and 1 sub-group codes deleted!");
    EXPECT_EQ(chart("G1 G1S G10 G3"), "||TEN|LOOSE\n|||");
    EXPECT_EQ(codes(), "G10|TEN|\nG2|DEBT|\nG2S|CASH|TILL");

    expectAllOrNothing(
        QFileInfo(stem).path(),
        [&] { return toldBy([&] { accounts::GroupCodes(stem).removeSet(10); }); },
        [&] { return codes() + chart("G10"); });
}

TEST(GroupImportScreens, HaveRoomForAll) {
    NewUser user;
    selectSampleClient();
    classes::Wizard wizard(3);
    GroupImport choices{GroupImport::OtherFile};
    expectRoomForAll([&] { return std::make_unique<FILE_GROUPS_IMPORT1>(wizard, choices); });
    wizard.lnFormNo = 2;
    expectRoomForAll([&] { return std::make_unique<FILE_GROUPS_IMPORT2>(wizard, choices); });
    wizard.lnFormNo = 3;
    expectRoomForAll([&] {
        return std::make_unique<FILE_GROUPS_IMPORT3>(wizard, choices, readyMadeGroupSets());
    });
}

}  // namespace
}  // namespace exchange
