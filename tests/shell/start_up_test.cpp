#include "shell/start_up.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>

#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_tables.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/files.h"
#include "shell/command.h"
#include "support/another_user.h"
#include "support/answers.h"
#include "support/client.h"
#include "tables/structure.h"
#include "tables/unit.h"

using core::selectedClient;
using core::settings;

namespace {

void start(const QString& word = {}) {
    selectedClient() = core::SelectedClient();
    shell::SYSTEM_SETUP(word);
    shell::prepareConfiguration(word);
    shell::openLastFile(word);
}

TEST(StartUp, aNewUserBeginsWithTheSampleClientAndFindsItAgain) {
    NewUser user;
    Answers nothingIsAsked;
    for (int times = 1; times <= 2; ++times) {
        start();
        EXPECT_TRUE(settings().gcSysFiles.startsWith(user.folder.path()));
        EXPECT_EQ(selectedClient().gcFileSelected, settings().gcDataDir + "ABC");
        EXPECT_EQ(selectedClient().gcCompany, "ABC Custom Wheels, Inc.");
    }
    start("NOSELECT");
    EXPECT_FALSE(selectedClient().glFileSelected);
}

TEST(StartUp, theFileListingShowsAConvertedFileAsItIsNow) {
    NewUser user;
    Answers nothingIsAsked;
    start();
    const QString stem = selectedClient().gcFileSelected;
    std::vector<tables::Field> fields =
        tables::Layout::parse(core::memberTable(core::Member::COPRO).fields)->fields();
    for (int left = 2058 - 1918; left > 0; fields.pop_back())
        left -= fields.back().width;
    tables::changeFields(stem + ".B1", fields, tables::Cut::Texts);
    const auto version = [] {
        return clientfiles::openFileList()->rows("COMPANY")[0].text("VERSION");
    };
    EXPECT_NE(version(), "6.0");
    QFile(settings().gcSysFiles + "NOASK2UPDATE.MEM").open(QFile::WriteOnly);
    core::SELECT_FILE(stem, false);
    EXPECT_EQ(version(), "6.0");
}

TEST(StartUp, wordsCountInCapitalsOnly) {
    NewUser user;
    Answers nothingIsAsked;
    const auto change = [] {
        const tables::Table table = core::openConfiguration();
        tables::Record larger = table.record(1);
        larger.set(table.field("FORMADJ"), 125);
        EXPECT_EQ(tables::change(table, table.record(1), larger), tables::Written::Done);
    };
    start();
    change();
    start("newcfg");
    EXPECT_EQ(settings().gnFormAdj, 125);
    start("NEWCFG");
    EXPECT_EQ(settings().gnFormAdj, 100);

    const QString doNotAsk = settings().gcSysFiles + "NOASK2UPDATE.MEM";
    for (const char* word : {"", "ASK2UPDATE"}) {
        QFile(doNotAsk).open(QFile::WriteOnly);
        start(word);
        EXPECT_EQ(QFile::exists(doNotAsk), *word == 0);
    }

    qputenv("ALLUSERSPROFILE", user.path("everybody").toUtf8());
    start("ALLUSERS");
    EXPECT_EQ(settings().gcAllUsers, "ALL");
    EXPECT_EQ(settings().gcSysFiles, settings().gcSysAllUsers);
    EXPECT_TRUE(QFile::exists(user.path("everybody/ZRV06/ZRV06.CFG")));
    qunsetenv("ALLUSERSPROFILE");
}

TEST(StartUp, allUsersOfTheComputerShareOneConfiguration) {
    NewUser user;
    Answers nothingIsAsked;
    for (const char* folder : {"", "all users", "second"})
        ASSERT_TRUE(QDir().mkpath(user.path(folder)) &&
                    QFile::setPermissions(user.path(folder), QFile::Permissions(0x7777)));
    QFile own(user.path("own"));
    ASSERT_TRUE(own.open(QFile::WriteOnly) && own.setPermissions(QFile::Permissions(0x6600)));
    const auto prepare = [] {
        shell::SYSTEM_SETUP("ALL");
        shell::prepareConfiguration("ALL");
    };
    shell::SYSTEM_SETUP("ALL");
    ASSERT_TRUE(own.link(settings().gcSysFiles + "LINK"));
    prepare();
    EXPECT_EQ(own.permissions(), QFile::Permissions(0x6600));

    const AnotherUser second;
    qputenv("USERPROFILE", user.path("second").toUtf8());
    prepare();
    EXPECT_TRUE(core::putInConfiguration({{"FORMADJ", tables::valueOf(125)}}));
    EXPECT_TRUE(core::WRITE_OK(settings().gcTempDir));
}

TEST(Command, aBusyFileIsTriedAgainUntilTheUserSaysNo) {
    Answers answers;
    answers.expect("FILE IS IN USE - TRY AGAIN?", core::Button::Yes);
    answers.expect("FILE IS IN USE - TRY AGAIN?", core::Button::No);
    tables::setBusyQuestion(shell::askToRetry);
    int tries = 0;
    bool wentOn = false;
    shell::runCommand([&] {
        tables::retrying([&] {
            ++tries;
            throw tables::TableError(tables::Trouble::InUse, "ABC.B2", "another program has it");
        });
        wentOn = true;
    });
    EXPECT_EQ(tries, 2);
    EXPECT_FALSE(wentOn);
    EXPECT_EQ(answers.texts[0],
              "Someone else is using the following file:\n\nABC.B2\n( another program has it )\n\n"
              "Do you wish to try again?");
}

TEST(Command, anErrorIsToldAndEndsThere) {
    Answers answers;
    answers.expect("ERROR ENCOUNTERED!");
    shell::runCommand([] {
        throw tables::TableError(tables::Trouble::Damaged, "ABC.B1", "the file ends too early");
    });
    EXPECT_EQ(answers.texts, QStringList("This could not be done because the following file is "
                                         "damaged!\n\nABC.B1\n( the file ends too early )"));
}

}  // namespace
