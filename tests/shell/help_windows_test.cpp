#include <QDir>

#include "core/configuration/configuration.h"
#include "platform/folders.h"
#include "shell/help/about.h"
#include "shell/help/pages.h"
#include "shell/help/tutorial_options.h"
#include "support/at_desk.h"
#include "support/files.h"
#include "support/sizes.h"

namespace {

using core::Button;
using core::settings;

struct HelpWindows : AtDesk {};

TEST_F(HelpWindows, HaveRoomForAll) {
    expectRoomForAll([] { return std::make_unique<shell::About>(); });
    expectRoomForAll([] { return std::make_unique<shell::tutorial_options>(); });
}

TEST_F(HelpWindows, LinksOpenPagesAndMailsAndNothingElse) {
    shell::About about;
    in(about, [&] { press("lnkWebsite"), press("lnkDiscussion"), press("lnkEmail"); });
    EXPECT_EQ(desktop.asked.join(' '),
              "open https://www.halvik.example open https://www.halvik.example/discussion.html "
              "open mailto:support@halvik.example");
    desktop.asked.clear();
    for (const QByteArray site :
         {"/bin/sh", "file:///etc/passwd", "C:/evil.exe", "ms-word:x", ""}) {
        writeFile(settings().gcSysFiles + "ZRV_SETTINGS.INI", "[Maker]\nWebsite=" + site);
        shell::About changed;
        answers.expect("UNABLE TO OPEN!");
        in(changed, [&] { press("lnkDiscussion"); });
    }
    EXPECT_TRUE(desktop.asked.isEmpty());
}

TEST_F(HelpWindows, PagesComeFromTheProgramsFolder) {
    shell::html_call_form(3);
    for (const char* option : {"opgTutorial_1", "opgTutorial_2"}) {
        shell::tutorial_options screen;
        in(screen, [&] { press(option), press("cmdOK"); });
    }
    const QString tutorial = platform::programFolder() + "zrv_tutorial_nv.htm";
    EXPECT_EQ(desktop.asked, (QStringList{"open " + platform::programFolder() + "ZRV_FAQS.HTM",
                                          "open https://www.halvik.example/tutorials.html?prod=ZRV",
                                          "open " + tutorial}));
    EXPECT_TRUE(QFile::exists(tutorial));

    platform::setProgramFolder(user.path("system"));
    answers.expect("FILE NOT FOUND!");
    shell::html_call_form(1);
    EXPECT_EQ(answers.texts.back(), "The What's New file ( ZRV_NEW.HTM ) was not found!");
}

TEST_F(HelpWindows, TheSampleIsSaidToBeCopiedOnlyWhenItIs) {
    core::MAKE_CFG();
    const QString abc = settings().gcDataDir + "ABC";
    setField(abc, core::Member::COPRO, 1, "COMPANY", "Mine");
    shell::tutorial_options screen;
    in(screen, [&] {
        answers.expect("OVERWRITE FILES?", Button::No), answers.expect("SAMPLE FILES NOT COPIED!");
        press("cmdCopy");
        EXPECT_EQ(companyOf(abc), "Mine");
        answers.expect("OVERWRITE FILES?", Button::Yes), answers.expect("SAMPLE FILES COPIED!");
        press("cmdCopy");
        EXPECT_EQ(companyOf(abc), "ABC Custom Wheels, Inc.");
        settings().gcDataDir = user.path("gone/");
        answers.expect("SAMPLE FILES NOT COPIED!"), press("cmdCopy");
        EXPECT_TRUE(answers.texts.back().contains("does not exist"));
    });
}

TEST_F(HelpWindows, OfSeveralDrivesTheOneWithTheVideosIsFound) {
    const QString d = user.path("d/"), e = user.path("e/");
    QDir().mkpath(e + "ZRV/VIDEOS");
    EXPECT_EQ(shell::tutorial_options::videoDrive({d, e}), e);
    EXPECT_EQ(shell::tutorial_options::videoDrive({d}), d);
    EXPECT_EQ(shell::tutorial_options::videoDrive({}), "");
}

}  // namespace
