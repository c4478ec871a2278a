#include "printing/rpt_email_reports.h"

#include <QFile>

#include "classes/screens.h"
#include "core/configuration/configuration.h"
#include "core/configuration/encipherment.h"
#include "printing/rpt_email_multi_options.h"
#include "printing/screens.h"
#include "support/at_desk.h"
#include "support/mail.h"
#include "support/sizes.h"

using core::Button;
using printing::RPT_EMAIL_REPORTS;

namespace {

const char* const Separately = "SEND SEPARATE EMAIL FOR EACH EMAIL ADDRESS IN 'TO' FIELD?";
const char* const TooMany = "WARNING - YOUR EMAIL MAY NOT GO THROUGH!";

QString addresses(int count) {
    QStringList all;
    for (int n = 1; n <= count; ++n)
        all += QString("a%1@x.example").arg(n);
    return all.join(',');
}

struct Emailer : AtDesk {
    Emailer() {
        core::MAKE_CFG();
        configure({{"SMTP_D1", "Office"},
                   {"SMTP_A1", " smtp.firm.example"},
                   {"SMTP_P1", "587"},
                   {"SMTP_R1", "ann@firm.example"},
                   {"SMTP_N1", "Ann"},
                   {"SMTP_U1", "ann"},
                   {"SMTP_W1", core::ENCRYPTIT("s3cret")}});
        EXPECT_TRUE(QFile(report).open(QFile::WriteOnly));
    }

    static void configure(const std::vector<std::pair<QByteArray, QString>>& texts) {
        EXPECT_TRUE(core::putInConfiguration({texts.begin(), texts.end()}));
    }
    void fillIn(const QString& to, const QString& cc = {}, const QString& bcc = {}) {
        control<classes::a_editbox>("edtTo")->setText(to);
        control<classes::a_editbox>("edtCC")->setText(cc);
        control<classes::a_editbox>("edtBCC")->setText(bcc);
    }
    QString entered() {
        QStringList fields;
        for (const char* box : {"edtTo", "edtCC", "edtBCC"})
            fields += control<classes::a_editbox>(box)->toPlainText();
        return fields.join('|');
    }
    // With the wish that the report be deleted. The screen stays with what is left to be sent.
    void send(const QString& to, const QString& cc, const QString& bcc, const QString& left) {
        RPT_EMAIL_REPORTS screen({report});
        in(screen, [&] {
            fillIn(to, cc, bcc);
            press("chkDelete");
            press("cmdSend");
            EXPECT_EQ(screen.isReleased(), left.isEmpty());
            if (!left.isEmpty()) EXPECT_EQ(entered(), left);
        });
        EXPECT_EQ(answers.standingNotice, "");
    }
    void choose(const char* option) {
        then([=, this](auto&) {
            EXPECT_EQ(control<classes::a_optiongroup>("opgEmailOptions")->chosen(), 1);
            press(option);
            press("cmdOK");
        });
    }
    QStringList sent() const {
        QStringList all;
        for (const platform::Mail& one : mail.sent)
            all += one.to.join(',') + '|' + one.cc.join(',') + '|' + one.bcc.join(',');
        return all;
    }

    NotedMail mail;
    const QString report = user.path("Smith, John - Trial Balance.pdf");
};

}  // namespace

TEST_F(Emailer, SendsWhatWasTypedByKeyboard) {
    printing::nameScreens();
    mail.accepts = [&](auto&) { return mail.attempts.size() == 2; };
    answers.expect("EMAIL SENT!");
    then([&](auto&) {
        EXPECT_EQ(control<QComboBox>("cboSMTP")->count(), 1);
        EXPECT_EQ(control<QComboBox>("cboSMTP")->currentText(), "Office - (smtp.firm.example) ");
        type("bob@x.example\tc@x.example; d@x.example\tb@x.example\t\t Dear Bob,\rhere. \t\r");
    });
    classes::runNamed("RPT_EMAIL_REPORTS", {report});

    EXPECT_EQ(mail.attempts.back(), "send smtp.firm.example:587 ann s3cret");
    ASSERT_EQ(sent(), QStringList("bob@x.example|c@x.example,d@x.example|b@x.example"));
    EXPECT_EQ(mail.sent[0].subject, "Reference attached report");
    EXPECT_EQ(mail.sent[0].text, "Dear Bob,\nhere.");
    EXPECT_EQ(mail.sent[0].attachments, QStringList(report));
    EXPECT_TRUE(QFile::exists(report));
}

TEST_F(Emailer, RefusesAndStaysOpen) {
    const QString one = addresses(1), two = "a@x.example\nb@x.example";
    const struct {
        QString to, cc, bcc;
        const char *title, *box;
    } cases[] = {
        {" \n", one, "", "TO EMAIL ADDRESS MISSING!", "edtTo"},
        {"bob", one, "", "TO EMAIL ADDRESS MISSING!", "edtTo"},
        {two, two, "", "SEPARATOR IN 'TO' FIELD IS NOT A COMMA!", "edtTo"},
        {one, two, two, "SEPARATOR IN CC FIELD IS NOT A COMMA!", "edtCC"},
        {one, addresses(26), two, "SEPARATOR IN BCC FIELD IS NOT A COMMA!", "edtBCC"},
        {one, addresses(26), "", "UNABLE TO SEND EMAIL - TOO MANY CC EMAIL ADDRESSES ENTERED!",
         "edtCC"},
        {one, addresses(25), addresses(1234),
         "UNABLE TO SEND EMAIL - TOO MANY BCC EMAIL ADDRESSES ENTERED!", "edtBCC"},
    };
    RPT_EMAIL_REPORTS screen({report});
    in(screen, [&] {
        for (const auto& wrong : cases) {
            fillIn(wrong.to, wrong.cc, wrong.bcc);
            answers.expect(wrong.title);
            press("cmdSend");
            EXPECT_EQ(screen.focusWidget(), control(wrong.box)) << wrong.title;
        }
        EXPECT_TRUE(answers.texts.back().contains("currently 1,234 email addresses"));

        fillIn(addresses(26));
        answers.expect(TooMany);
        choose("opgEmailOptions_3");
        press("cmdSend");
        EXPECT_FALSE(screen.isReleased());
        answers.expect(TooMany);
        then([this](auto&) { key(Qt::Key_Escape); });
        press("cmdSend");
        EXPECT_FALSE(screen.isReleased());
    });
    EXPECT_EQ(mail.attempts, QStringList());
}

TEST_F(Emailer, NeedsAProfileWithAServer) {
    configure({{"SMTP_A1", ""}});
    answers.expect("UNABLE TO EMAIL");
    EXPECT_TRUE(RPT_EMAIL_REPORTS({report}).isReleased());

    configure({{"SMTP_A2", "home.example"}, {"SMTP_U2", "me"}, {"SMTP_W2", "still plain"}});
    mail.accepts = [&](auto&) { return mail.attempts.size() == 2; };
    RPT_EMAIL_REPORTS screen({report});
    in(screen, [&] {
        fillIn(addresses(1));
        answers.expect("SMTP SERVER INFORMATION MISSING!");
        press("cmdSend");
        control<classes::a_combobox>("cboSMTP")->setId(2);
        answers.expect("EMAIL SENT!");
        press("cmdSend");
    });
    EXPECT_EQ(mail.attempts.back(), "send home.example:0 me still plain");
}

TEST_F(Emailer, DeletesTheReportOnlyWhenItWasSent) {
    configure({{"SMTP_W1", core::ENCRYPTIT("s3cret").chopped(8)}});
    mail.accepts = [&](auto&) { return mail.attempts.size() > 2; };
    answers.expect("PASSWORD COULD NOT BE READ!");
    answers.expect("EMAIL COULD NOT BE SENT!");
    send(addresses(1), "cc@x.example", "", addresses(1) + "|cc@x.example|");
    EXPECT_TRUE(answers.texts.back().endsWith("\n\nattempt 2 failed"));
    EXPECT_TRUE(QFile::exists(report));

    configure({{"SMTP_W1", ""}});
    answers.expect(Separately, Button::No);
    answers.expect("EMAIL SENT!");
    send(addresses(25) + ";bob", "", "", "");
    EXPECT_EQ(sent(), QStringList(addresses(25) + "||"));
    EXPECT_FALSE(QFile::exists(report));
}

TEST_F(Emailer, SendsOneByOneWithTheCopiesOnTheFirstThatIsAccepted) {
    mail.accepts = [](const platform::Mail& one) { return one.to[0] != "a@x.example"; };
    answers.expect(Separately, Button::Yes);
    answers.expect("");
    send("a@x.example; no address, b@x.example ,,c@x.example", "cc@x.example", "bcc@x.example",
         "a@x.example||");
    EXPECT_EQ(sent(), QStringList({"b@x.example|cc@x.example|bcc@x.example", "c@x.example||"}));
    EXPECT_TRUE(answers.texts.contains("SENDING EMAIL # 3 OF 3"));
    EXPECT_EQ(answers.texts.back(),
              "There were 2 emails successfully sent out of 3 email addresses entered!");
}

TEST_F(Emailer, SendsInBlocksAndKeepsTheReport) {
    answers.expect(TooMany);
    answers.expect("");
    RPT_EMAIL_REPORTS screen({report});
    in(screen, [&] {
        fillIn(addresses(26), "cc@x.example");
        press("chkDelete");
        choose("opgEmailOptions_2");
        press("cmdSend");
    });
    EXPECT_EQ(sent(), QStringList({addresses(25) + "|cc@x.example|", "a26@x.example||"}));
    EXPECT_EQ(answers.texts.back(),
              "There were 2 emails successfully sent with a maximum of 25 email addresses each!");
    EXPECT_TRUE(QFile::exists(report));
}

TEST_F(Emailer, HasRoomForAll) {
    expectRoomForAll([&] { return std::make_unique<RPT_EMAIL_REPORTS>(QStringList(report)); });
    expectRoomForAll([] { return std::make_unique<printing::RPT_EMAIL_MULTI_OPTIONS>(); });
}
