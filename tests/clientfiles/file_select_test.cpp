#include "clientfiles/file_select.h"

#include "clientfiles/file_ask2update.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "support/at_desk.h"
#include "support/sizes.h"
#include "tables/memory_file.h"

namespace clientfiles {
namespace {

using core::Button;

struct Browsing : AtDesk {};

TEST_F(Browsing, BeginsWhereTheLastClientIsAndAsksUntilOneIsFound) {
    core::MAKE_CFG();
    core::selectedClient() = {};
    const QString data = core::settings().gcDataDir, acme = user.makeClient("BACKUPS/ACME");
    const auto startFolder = [&] {
        answers.expect("Select a Data File", Button::Cancel);
        file_select();
        return answers.files.back().folder;
    };
    core::settings().gcLastFile[1] = "1. ";
    EXPECT_EQ(startFolder(), data);
    core::settings().gcLastFile[1] = "1. " + data + "ARCHIVES/OLD";
    EXPECT_EQ(startFolder(), data + "ARCHIVES/");

    for (Button again : {Button::No, Button::Yes}) {
        answers.expect("Select a Data File", data + "NOBODY.B1");
        answers.expect("RE-ENTER OR SELECT A DIFFERENT FILE?", again);
        if (again == Button::No) file_select();
    }
    EXPECT_FALSE(core::selectedClient().glFileSelected);
    answers.expect("Select a Data File", data + "BACKUPS/acme.b2");
    answers.expect("FILE_CLIENT_INFORMATION");
    file_select();
    EXPECT_EQ(core::selectedClient().gcFileSelected, acme);
    EXPECT_EQ(answers.standingNotice, "");
    core::settings().gcLastFile[1] = "1. " + data + "ARCHIVES/OLD";
    EXPECT_EQ(startFolder(), data + "BACKUPS/");
}

TEST_F(Browsing, TheQuestionBeforeConvertingKeepsItsTickWhateverIsAnswered) {
    const QString neverAgain = core::settings().gcSysFiles + "NOASK2UPDATE.MEM";
    FILE_ASK2UPDATE yes("ACME"), no("ACME");
    in(yes, [&] { press("chkNoAsk"), press("chkNoAsk"), press("cmdUpdate"); });
    EXPECT_TRUE(yes.llOK2Update);
    EXPECT_FALSE(QFile::exists(neverAgain));

    answers.expect("FILE WILL NOT BE SELECTED!");
    in(no, [&] { press("chkNoAsk"), no.close(); });
    EXPECT_FALSE(no.llOK2Update);
    EXPECT_TRUE(tables::MemoryFile::read(neverAgain).flag("llOk2Update"));
}

TEST(Ask2Update, HasRoomForAll) {
    expectRoomForAll([] { return std::make_unique<FILE_ASK2UPDATE>("C:\\ZRVDATA\\ACME"); });
}

}  // namespace
}  // namespace clientfiles
