#include "shell/passwords/password_entry.h"
#include "shell/passwords/password_setup.h"
#include "support/at_desk.h"
#include "support/files.h"
#include "support/full_disk.h"
#include "support/sizes.h"
#include "tables/memory_file.h"

namespace {

using core::Button;
using shell::Passwords;

struct PasswordWindows : AtDesk {
    const QString file = core::settings().gcSysFiles + "PWD.DAT";
};

TEST_F(PasswordWindows, HaveRoomForAll) {
    expectRoomForAll([] { return std::make_unique<shell::password_entry>(); });
    expectRoomForAll([&] {
        answers.expect("PASSWORD INFORMATION!");
        return std::make_unique<shell::password_setup>();
    });
}

TEST_F(PasswordWindows, TheFirstOnesAreThoseOfTheInstallation) {
    const Passwords passwords = Passwords::load();
    for (const char* master : {" selquarp ", "GLOSTEN"})
        EXPECT_TRUE(passwords.accepts(master, true)) << master;
    for (const char* secondary : {"XJ1", "xj2"})
        EXPECT_TRUE(passwords.accepts(secondary, false)) << secondary;
    EXPECT_FALSE(readFile(file).contains("GLOSTEN"));
}

TEST_F(PasswordWindows, ThereAreThreeTries) {
    shell::password_entry refused(true), accepted;
    in(refused, [&] {
        for (const char* typed : {"XJ1", "", "SELQUAR"}) {
            EXPECT_FALSE(refused.isReleased());
            answers.expect("INVALID PASSWORD!");
            type(typed), press("cmdOK");
        }
        EXPECT_TRUE(refused.isReleased());
    });
    EXPECT_TRUE(answers.texts.back().endsWith("You have 0 tries left!"));
    in(accepted, [&] { type("xj1"), press("cmdOK"); });
    EXPECT_TRUE(accepted.password_ok && !refused.password_ok);
}

TEST_F(PasswordWindows, AFileThatIsEmptyOrCutShortLetsNobodyIn) {
    Passwords::load();
    const QByteArray whole = readFile(file);
    for (const qsizetype size : {0, 60}) {
        writeFile(file, whole.left(size));
        for (const char* typed : {"", " ", "SELQUARP"})
            EXPECT_FALSE(Passwords::load().accepts(typed, false));
    }
}

TEST_F(PasswordWindows, ASaveChangesWhatWasTypedAndHashesAnOlderFile) {
    tables::MemoryFile older;
    for (const char* name : {"master1", "master2", "sub1", "sub2"})
        older.set("pwd_" + QByteArray(name), QString(name).toUpper().leftJustified(10));
    older.write(file);
    const QByteArray before = readFile(file);
    EXPECT_TRUE(Passwords::load().accepts("master2", true));

    answers.expect("PASSWORD INFORMATION!");
    shell::password_setup screen;
    in(screen, [&] {
        const auto change = [&](const char* typed,
                                const std::vector<std::pair<const char*, Button>>& told) {
            answers.expect("ENTER NEW PASSWORDS"), press("cmdChange");
            for (const auto& [title, button] : told)
                answers.expect(title, button);
            type(typed), press("cmdChange");
            EXPECT_EQ(text("cmdChange") + text("txtSub2"), "Change");
        };
        change("", {{"PASSWORDS WERE NOT CHANGED!", Button::Ok}});
        change("\t\tfresh", {{"VERIFY PASSWORD CHANGE!", Button::No}});
        {
            const FullDisk full(10);
            change("\t\tfresh",
                   {{"VERIFY PASSWORD CHANGE!", Button::Yes}, {"ERROR ENCOUNTERED!", Button::Ok}});
        }
        EXPECT_EQ(readFile(file), before);
        change("\t\tfresh",
               {{"VERIFY PASSWORD CHANGE!", Button::Yes}, {"NEW PASSWORDS SAVED!", Button::Ok}});
        answers.expect("ENTER NEW PASSWORDS"), press("cmdChange");
        answers.expect("PASSWORDS WERE NOT CHANGED!"), key(Qt::Key_Escape);
    });
    const Passwords now = Passwords::load();
    for (const char* password : {"MASTER1", "GLOSTEN", "SUB1", "FRESH"}) {
        EXPECT_TRUE(now.accepts(password, false)) << password;
        EXPECT_FALSE(readFile(file).contains(password + QByteArray(" ")));
    }
    EXPECT_FALSE(now.accepts("SUB2", false) || now.accepts("MASTER2", false));
    EXPECT_TRUE(answers.texts.filter("FRESH").isEmpty());
}

}  // namespace
