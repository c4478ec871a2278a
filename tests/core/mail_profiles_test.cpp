#include "core/configuration/mail_profiles.h"

#include "support/mail.h"
#include "support/mail_servers.h"

namespace {

const platform::Mail ToBob{.to = {"bob@client.example"}};

}  // namespace

TEST(FourWays, EachServerGetsTheMailOnceInItsOwnWay) {
    const QStringList habits[] = {{}, {"login"}, {"pop3-first"}, {"login", "pop3-first"}};
    for (int way = 1; way <= 4; ++way) {
        MailServers servers(habits[way - 1]);
        MailOnLoopback client(servers);
        const core::MailProfile profile{"",    servers.smtp, "ann@firm.example",
                                        "Ann", servers.ann,  servers.pop3.address};
        EXPECT_EQ(core::send_email(profile, ToBob).way, way);
        const QList<QJsonObject> mails = servers.mails();
        ASSERT_EQ(mails.size(), 1);
        EXPECT_EQ(mails[0]["head"]["From"].toString(), "Ann <ann@firm.example>");
    }
}

TEST(FourWays, AMailThatMayHaveArrivedIsNotSentAgain) {
    NotedMail client;
    client.accepts = [](auto&) { return false; };
    client.isSilent = true;
    const core::Sent sent = core::send_email({"", {"s"}, "", "", {"u", "w"}, "p"}, ToBob);
    EXPECT_TRUE(!sent && sent.mayHaveArrived);
    EXPECT_EQ(client.attempts, QStringList("send s:0"));
}

TEST(FourWays, AllFailingLeaveTheErrorOfTheLastSending) {
    const struct {
        const char* pop3Server;
        bool acceptsPop3;
        const char *attempts, *error;
    } cases[] = {
        {"", true, "send s:0|send s:0 u w", "attempt 2 failed"},
        {"p", false, "send s:0|send s:0 u w|pop3 p u w|pop3 p u w", "attempt 2 failed"},
        {"p", true, "send s:0|send s:0 u w|pop3 p u w|send s:0|pop3 p u w|send s:0 u w",
         "attempt 6 failed"},
    };
    for (const auto& one : cases) {
        NotedMail client;
        client.accepts = [](auto&) { return false; };
        client.acceptsPop3 = one.acceptsPop3;
        const core::Sent sent =
            core::send_email({"", {"s"}, "", "", {"u", "w"}, one.pop3Server}, ToBob);
        EXPECT_FALSE(sent);
        EXPECT_EQ(client.attempts.join('|'), one.attempts);
        EXPECT_EQ(sent.error, one.error);
    }
}
