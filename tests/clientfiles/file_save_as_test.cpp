#include "clientfiles/file_save_as.h"

#include "clientfiles/listed_clients.h"
#include "core/client/selection.h"
#include "core/files.h"
#include "support/sizes.h"

namespace clientfiles {
namespace {

using core::Button;

using SaveAs = ListedClients;

TEST_F(SaveAs, CopiesTheSelectedClientAndChangesNothingElse) {
    const QString abc = selectNewClient(), other = folder("other");
    openFileList();
    writeFile(abc + ".AJE", "a choice"), writeFile(abc + "_20241231__.ZRX", "a closed year");
    writeFile(other + "ABC.B2", "what is left of another client");
    FILE_SAVE_AS screen;
    in(screen, [&] {
        answers.expect("NEW FILE NAME NOT ENTERED!"), press("cmdOK");
        answers.expect("INVALID FILE NAME ENTERED!"), type("a.b"), press("cmdOK");
        control<QLineEdit>("txtNewName")->clear();
        answers.expect("FILENAME ENTER THE SAME!"), type("abc"), press("cmdOK");
        answers.expect("Save File in Folder", other), press("cmdFolder");
        answers.expect("OK TO OVERWRITE THE FILE?", Button::No), press("cmdOK");
        EXPECT_FALSE(screen.isReleased());
        answers.expect("OK TO OVERWRITE THE FILE?", Button::Yes);
        answers.expect("SAVE AS (DUPLICATE) FILE?", Button::Yes);
        answers.expect("FILE SAVED!"), press("cmdOK");
        EXPECT_TRUE(screen.isReleased());
    });
    Content members = contentOf(data);
    members.erase("ABC_20241231__.ZRX");
    EXPECT_EQ(contentOf(other), members);
    EXPECT_EQ(core::selectedClient().gcFileSelected, abc);
    EXPECT_EQ(listed().size(), 1);
}

TEST_F(SaveAs, TheRowOfAnOverwrittenClientShowsWhoIsThereNow) {
    const QString abc = selectNewClient();
    setWritten(abc + ".B2", QDateTime::currentDateTime().addDays(-1));
    user.makeClient("XYZ", "Another one");
    writeFile(data + "XYZ_31-Dec-2024__.ZRX", "his closed year");
    openFileList();
    answers.expect("OK TO OVERWRITE THE FILE?", Button::Yes);
    answers.expect("SAVE AS (DUPLICATE) FILE?", Button::Yes);
    answers.expect("FILE SAVED!");
    FILE_SAVE_AS screen;
    in(screen, [&] { type("xyz"), press("cmdOK"); });
    EXPECT_EQ(listed("COMPANY"), QStringList(2, companyOf(abc)));
    EXPECT_TRUE(answers.messages.end()[-2].text.contains("UnReset files"));
}

TEST_F(SaveAs, ClosesWhereNoFileCanBeMade) {
    selectNewClient();
    answers.expect("Save File in Folder", user.path("unplugged/"));
    answers.expect("SAVE AS (DUPLICATE) FILE?", Button::Yes);
    answers.expect("UNABLE TO CREATE FILE!");
    FILE_SAVE_AS screen;
    in(screen, [&] {
        type("new"), press("cmdFolder"), press("cmdOK");
        EXPECT_TRUE(screen.isReleased());
    });
}

TEST(SaveAsSizes, LeaveRoomForAll) {
    NewUser user;
    core::SELECT_FILE2(user.makeClient("ABC"));
    expectRoomForAll([] { return std::make_unique<FILE_SAVE_AS>(); });
}

}  // namespace
}  // namespace clientfiles
