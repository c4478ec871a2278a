#include <QDir>

#include "shell/composer/email_recall.h"
#include "shell/composer/email_send.h"
#include "support/at_desk.h"
#include "support/files.h"
#include "support/mail.h"
#include "support/sizes.h"

namespace {

using core::Button;
using shell::ComposedMail;

struct Composer : AtDesk {
    Composer() {
        for (const char* to : {"abe@x.example", "ABE@x.example", "zoe@x.example", "abby@x.example"})
            shell::archiveSentMail(
                sent, {to, "Old", "old@firm.example", "", QString("For ") + to, "Hello"});
    }

    std::unique_ptr<shell::EMAIL_SEND> open(const ComposedMail& begun = {}) {
        answers.expect("SETUP SMTP ADDRESS?", Button::Yes),
            answers.expect("SMTP ADDRESS", "smtp.firm.example");
        return std::make_unique<shell::EMAIL_SEND>(begun, user.folder.path());
    }

    const tables::Table sent = shell::openSentMail(user.folder.path());
    NotedMail mail;
};

TEST_F(Composer, HasRoomForAll) {
    expectRoomForAll([&] { return open(); });
    expectRoomForAll([&] { return std::make_unique<shell::EMAIL_RECALL>(sent); });
    expectRoomForAll([&] {
        return std::make_unique<shell::EMAIL_RECALL_VIEW_MSG>(shell::sentMailIn(sent.record(1)));
    });
}

TEST_F(Composer, DoesNotOpenWithoutAServer) {
    answers.expect("SETUP SMTP ADDRESS?", Button::Yes), answers.expect("SMTP ADDRESS", " ");
    answers.expect("SMTP NOT ENTERED!");
    EXPECT_TRUE(shell::EMAIL_SEND().isReleased());
}

TEST_F(Composer, OnlyWhatTheServerAcceptsIsReportedAndArchived) {
    const QString file = user.path(QString(120, 'a') + ".pdf");
    writeFile(file, "figures");
    in(*open({.E_ATTACH = file, .E_MSG = "To Łódź\nwith love"}), [&] {
        const std::pair<const char*, const char*> needed[] = {
            {"VALID EMAIL ADDRESS NOT ENTERED!", "bob@client.example"},
            {"NAME NOT ENTERED IN EMAIL \"FROM\"", "Ann"},
            {"VALID REPLY EMAIL NOT ENTERED!", "ann@firm.example"},
            {"SUBJECT NOT ENTERED!", "Figures"}};
        for (const auto& [title, entry] : needed)
            answers.expect(title), press("cmdSend"), type(entry);
        mail.accepts = [&](auto&) { return mail.attempts.size() > 1; };
        answers.expect("EMAIL NOT SENT!"), press("cmdSend");
        EXPECT_EQ(sent.recordCount(), 4u);

        answers.expect("EMAIL SENT!"), answers.expect("SEND ANOTHER EMAIL?", Button::Yes);
        answers.expect("CLEAR CURRENT EMAIL CONTENTS?", Button::No);
        press("cmdSend");

        QFile::remove(file);
        answers.expect("REMOVE ATTACHMENT BEFORE SENDING EMAIL?", Button::No),
            answers.expect("EMAIL NOT SENT!");
        press("cmdSend"), press("chkSave");
        answers.expect("REMOVE ATTACHMENT BEFORE SENDING EMAIL?", Button::Yes),
            answers.expect("EMAIL SENT!");
        answers.expect("SEND ANOTHER EMAIL?", Button::Yes),
            answers.expect("CLEAR CURRENT EMAIL CONTENTS?", Button::Yes);
        press("cmdSend");
        EXPECT_EQ(text("txtE_To") + text("txtE_From") + text("txtE_Subj"), "Ann");
    });
    EXPECT_EQ(mail.attempts, QStringList(3, "send smtp.firm.example:0"));
    EXPECT_EQ(mail.sent.at(0).attachments + mail.sent.at(1).attachments, QStringList(file));
    EXPECT_EQ(mail.sent[0].text, "To Łódź\nwith love");
    ASSERT_EQ(sent.recordCount(), 5u);
    const ComposedMail kept = shell::sentMailIn(sent.record(5));
    EXPECT_EQ(kept.E_ATTACH + kept.E_MSG, file.left(100) + "To ?ód?\nwith love");
}

TEST_F(Composer, AMessageIsSearchedReadDeletedAndRecalled) {
    in(*open({.E_TO = "zoe", .E_FROM = "Ann"}), [&] {
        then([&](classes::a_form&) {
            EXPECT_EQ(text("txtE_Subj"), "For zoe@x.example");
            answers.expect("DELETE EMAIL?", Button::Yes);
            press("cmdDelete"), press("cmdOK");
        });
        press("cmdRecall");
        EXPECT_EQ(text("txtE_To"), "zoe");
        EXPECT_EQ(sent.liveCount(), 3u);

        then([&](classes::a_form& list) {
            EXPECT_EQ(text("txtE_Subj"), "For ABE@x.example");
            type("ab");
            EXPECT_EQ(text("txtE_Subj"), "For abby@x.example");
            type("ex\r");
            EXPECT_FALSE(list.isReleased());
            key(Qt::Key_Backspace);
            then([&](classes::a_form&) {
                EXPECT_EQ(control<QPlainTextEdit>("edtE_Msg")->toPlainText() + text("txtE_To"),
                          "Helloabe@x.example");
                press("cmdOK");
            });
            press("cmdView");
            answers.expect("RECALL ALL DATA?", Button::No);
            type("txtSearch", "abe\r");
        });
        press("cmdRecall");
        EXPECT_EQ(text("txtE_To") + text("txtE_From") + text("txtE_REA"), "abe@x.exampleAnn");
    });
}

}  // namespace
