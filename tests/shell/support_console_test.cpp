#include "shell/support/support_console.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QStatusBar>
#include <QTest>
#include <QTimer>

#include "classes/queued_options.h"
#include "classes/screens.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/configuration/encipherment.h"
#include "core/configuration/installation.h"
#include "core/errors.h"
#include "printing/preview.h"
#include "shell/screens.h"
#include "shell/support/console_commands.h"
#include "shell/support/system_information.h"
#include "support/files.h"
#include "support/reports.h"
#include "support/sizes.h"

namespace {

using testing::HasSubstr;
using testing::Not;

struct Support : WithReports {
    Support() {
        core::MAKE_CFG();
        shell::nameScreens();
    }
    ~Support() override { classes::forgetNames(); }

    static std::string answerTo(const QString& line) {
        return shell::runConsoleLine(line).join('\n').toStdString();
    }
};

TEST_F(Support, HasRoomForAll) {
    expectRoomForAll([] { return std::make_unique<shell::SupportConsole>(); });
    expectRoomForAll([] { return std::make_unique<shell::SYSTEM_INFO>(); });
}

TEST_F(Support, SystemInformationPrintsAndKnowsItsKeys) {
    shell::SYSTEM_INFO screen;
    in(screen, [&] {
        answers.expect("SPECIAL OPTIONS!");
        key(Qt::Key_F3);
        key(Qt::Key_F4, Qt::ControlModifier);
        EXPECT_EQ(desktop.asked, QStringList("folder " + core::settings().gcSysFiles));
        for (const bool isOn : {true, false}) {
            key(Qt::Key_F5);
            EXPECT_EQ(window.statusBar()->isVisible(), isOn);
            EXPECT_TRUE(answers.texts.back().contains(isOn ? "turned ON!" : "turned OFF!"));
        }

        thenInPreview([&](printing::Preview& preview) {
            const ReportLines lines = linesOf(preview.job.pages);
            EXPECT_EQ(lines.front(), "System Information - Zorvane");
            EXPECT_THAT(lines, testing::Contains("Default Window's Printer | Front Desk"));
        });
        press("cmdPrint");

        QTimer::singleShot(0, &screen, [&] {
            EXPECT_FALSE(screen.isVisible());
            EXPECT_EQ(answers.standingNotice, " PRESS ANY KEY TO REMOVE SPLASH SCREEN ");
            QTest::keyClick(QApplication::activeModalWidget(), Qt::Key_Space);
        });
        key(Qt::Key_F6);
        key(Qt::Key_Escape);
        EXPECT_TRUE(screen.isVisible() && !screen.isReleased());
    });
}

TEST_F(Support, TheConsoleOpensScreensAndClosesNoTable) {
    const tables::Table held = core::openConfiguration();
    shell::SYSTEM_INFO screen;
    in(screen, [&] {
        then([&](classes::a_form& console) {
            type("tables\r");
            then([&](classes::a_form&) { type("txtPort", "25"), press("cmdOK"); });
            type("do cfg_wizard_smtp_more\r");
            EXPECT_EQ(control<QPlainTextEdit>("edtOutput")->toPlainText(),
                      held.path() +
                          "\nLast command: tables\n\nlcSMTP_PORT = 25\nLast command: do "
                          "cfg_wizard_smtp_more\n");
            type("exit\r");
            EXPECT_TRUE(console.isReleased());
            console.release();
        });
        key(Qt::Key_F4);
        EXPECT_TRUE(screen.isVisible());
    });
    EXPECT_EQ(answers.standingNotice, "");
    EXPECT_EQ(tables::Table::openPaths(), QStringList(held.path()));
}

TEST_F(Support, EveryLineIsAnswered) {
    classes::nameProgram(
        "echo",
        [](const classes::Arguments& all) { classes::tellResult('<' + all.join('|') + '>'); },
        classes::Needs::Nothing);
    selectNewClient("XYZ");
    writeFile(user.path("text.DBF"), "no table");
    const std::pair<QString, const char*> cases[] = {
        {"help", "Q_RPTS, "},
        {"! touch " + user.path("made"), "This is no command."},
        {"? 1 + 1", "This is no command."},
        {"DO", "A name is missing."},
        {"DO /bin/sh WITH -c", "There is no screen or program /bin/sh."},
        {"DO echo", "<>"},
        {"do ECHO with a b , \"c, d\",'say \"e\"',, it's, .T.", "<a b|c, d|say \"e\"||it's|.T.>"},
        {"DO echo WITH \"open", "A quotation mark or a comma is missing."},
        {"DO CFG_WIZARD_SMTP WITH 3", "Argument 1 must be a number from 1 to 2."},
        {"STRUCTURE coa", "  BB1        N  17,2\n"},
        {"STRUCTURE COA", "Tag ACNO on "},
        {"STRUCTURE table_master", "  TNAME      C  40\n"},
        {"ROWS JRLS WITH 2, 1", "JCODE=02"},
        {"ROWS JRLS WITH 2, 1", "Records 2 to 2 of 3"},
        {"ROWS JRLS WITH 2147483647", "The table has 3 records."},
        {"ROWS JRLS WITH none", "Argument 1 must be a number"},
        {"ROWS nothing", "There is no table nothing."},
        {"ROWS " + user.path("text.DBF"), "The table can not be read:"},
        {"SETTING gnFormAdj", "FORMADJ = 100"},
        {"SETTING maker/telephone", "Maker/Telephone = (800) 555-0100"},
        {"SETTING gcFileSelected", "/XYZ"},
        {"SETTING FORMADJ = 5", "There is no setting"},
    };
    for (const auto& [line, answer] : cases)
        EXPECT_THAT(answerTo(line), HasSubstr(answer)) << line.toStdString();
    EXPECT_TRUE(desktop.asked.isEmpty());
}

TEST_F(Support, PasswordsAndKeysAreMasked) {
    const QString encrypted = core::ENCRYPTIT("s3cret");
    core::putInConfiguration({{"SMTP_W1", QString("s3cret")}, {"SMTP_W2", encrypted}});
    writeFile(core::settings().gcSysFiles + "ZRV_SETTINGS.INI", "[ErrorReport]\nPassword=s3cret\n");
    QFile::copy(core::configurationPath(), user.path("saved.CFG"));
    for (const QString& line :
         QStringList{"SETTING", "SETTING smtp_w1", "SETTING gcSMTP_W2", "SETTING Secrets/Key",
                     "SETTING errorreport/password", "SETTING Passwords/Master2", "ROWS CONFIG",
                     "ROWS " + user.path("saved.CFG")}) {
        const std::string answer = answerTo(line);
        EXPECT_THAT(answer, HasSubstr("********")) << line.toStdString();
        for (const QString& secret :
             QStringList{"s3cret", "{s1}", "argon", core::installationSetting("Secrets/Key")})
            EXPECT_THAT(answer, Not(HasSubstr(secret.toStdString()))) << line.toStdString();
    }
}

TEST_F(Support, ACommandThatIsRefusedOrFailsLeavesTheConsoleOpen) {
    answers.expect("YOU DO NOT HAVE A FILE SELECTED!");
    EXPECT_THAT(answerTo("DO RPT_JOURNALS_LISTING"), HasSubstr("needs a client file"));
    EXPECT_EQ(answerTo("ROWS COA"), "No client file is selected.");

    const auto giveUp = [](const classes::Arguments&) {
        classes::queueOption(classes::OptionCode::FileListing);
        throw core::Abandoned();
    };
    classes::nameProgram("gives_up", giveUp, classes::Needs::Nothing);
    EXPECT_EQ(answerTo("DO gives_up"), "gives_up did not come to its end.");
    EXPECT_FALSE(classes::takeQueuedOption());
}

// Says No, Cancel or OK to whatever comes.
struct Declining : Answers {
    core::Button show(const core::Message& message) override {
        if (message.buttons == core::Buttons::Ok) return core::Button::Ok;
        return message.buttons == core::Buttons::YesNo ? core::Button::No : core::Button::Cancel;
    }
    std::optional<QString> askText(const core::TextQuestion&) override { return {}; }
    QString chooseFile(const core::FileQuestion&) override { return {}; }
    QString chooseFolder(const core::FolderQuestion&) override { return {}; }
};

TEST_F(Support, NoNameTakesMissingOrSenselessArgumentsForAFault) {
    const Quickly quickly;
    const Declining person;
    core::SELECT_FILE(core::settings().gcDataDir + "ABC", false);
    const QString before = QDir::currentPath();
    QDir::setCurrent(user.folder.path());
    QTimer closing;
    closing.callOnTimeout([&] {
        if (QWidget* own = QApplication::activeModalWidget()) own->close();
        if (desk->top()) desk->top()->release();
    });
    closing.start();
    const QStringList names = classes::allNames();
    EXPECT_EQ(names.filter(QRegularExpression("^blank_.*(form|entry)")).size(), 8);  // templates
    for (const QString& name : names) {
        for (const QStringList& arguments :
             {QStringList(), QStringList(8, "-1"), QStringList(8, "nonsense")}) {
            try {
                classes::runNamed(name, arguments);
            } catch (const classes::BadArguments&) {
            } catch (const tables::TableError&) {  // a file that is not there
            } catch (const std::exception& fault) {
                ADD_FAILURE() << qPrintable(name + " WITH " + arguments.value(0)) << ": "
                              << fault.what();
            }
        }
    }
    while (classes::takeQueuedOption()) {
    }
    QDir::setCurrent(before);
}

}  // namespace
