#include "core/client/client_tables.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QtEndian>

#include "folders.h"
#include "support/client.h"
#include "tables/cursor.h"
#include "tables/unit.h"

using namespace core;
using tables::Cursor;
using tables::Record;
using tables::Table;
using tables::Trouble;

namespace {

// What other programs find: the length of the records and the fields as they stand in the header, and
// the tags of the index.
std::string storedLayout(const QString& stem, const MemberTable& member) {
    QFile file(stem + member.extension);
    EXPECT_TRUE(file.open(QFile::ReadOnly));
    const QByteArray bytes = file.readAll();
    QString text = QString("%1 %2\n")
                       .arg(member.extension)
                       .arg(qFromLittleEndian<quint16>(bytes.constData() + 10));
    for (int at = 32; bytes[at] != '\r'; at += 32) {
        const auto decimals = int(bytes[at + 17]);
        text += QString("  %1 %2 %3%4\n")
                    .arg(QByteArray(bytes.constData() + at).constData())
                    .arg(bytes[at + 11])
                    .arg(int(uchar(bytes[at + 16])))
                    .arg(decimals ? " " + QString::number(decimals) : QString());
    }
    if (!member.indexExtension().isEmpty()) text += member.indexExtension() + '\n';
    for (const tables::TagSpec& tag : openMember(stem, member.member).tags())
        text += "  " + tag.name + ' ' + tag.key + '\n';
    return text.toStdString();
}

TEST(ClientTables, AreStoredAsAllReleasesKnowThem) {
    NewUser user;
    const QString stem = user.makeClient("ABC");
    std::string stored;
    for (const MemberTable& member : memberTables())
        stored += storedLayout(stem, member);
    QFile known(TEST_DATA "/client-tables.txt");
    ASSERT_TRUE(known.open(QFile::ReadOnly));
    EXPECT_EQ(stored, known.readAll().toStdString());
}

TEST(ClientTables, IS_DATA_FILE) {
    NewUser user;
    const QString stem = user.makeClient("ABC");
    EXPECT_TRUE(IS_DATA_FILE(stem));
    EXPECT_TRUE(IS_DATA_FILE(stem + ".B2"));
    QFile::remove(stem + ".B1");
    EXPECT_FALSE(IS_DATA_FILE(stem + ".B2"));
}

struct OldClosingAccount : testing::Test {
    NewUser user;
    const QString stem = user.makeClient("ABC");

    void setAccount(const QString& account) {
        setField(stem, Member::COPRO, 1, "ACCLOSE", account);
    }
    // "3003 100", or an empty text without a closing account.
    QString carried() {
        Make_B(Member::ACCLOSE, stem);
        const Table accounts = openMember(stem, Member::ACCLOSE);
        QString all;
        for (Cursor account(accounts); account.next();)
            all += account.text(accounts.field("ACNO")) + ' ' +
                   QString::number(account.integer(accounts.field("PCT")));
        return all;
    }
};

TEST_F(OldClosingAccount, IsCarriedIntoTheNewTable) {
    EXPECT_EQ(carried(), "");
    setAccount("3003");
    EXPECT_EQ(carried(), "3003 100");
}

TEST_F(OldClosingAccount, IsNoReasonToFail) {
    setAccount("3003");
    QFile profile(stem + ".B1");
    ASSERT_TRUE(profile.resize(100));
    EXPECT_EQ(carried(), "");
    ASSERT_TRUE(profile.remove());
    EXPECT_EQ(carried(), "");
}

std::optional<Table> heldElsewhere;
int questions = 0;

// Somebody has the table open until the question is asked.
struct BusyTable : testing::Test {
    BusyTable() {
        questions = 0;
        tables::setBusyQuestion([](const tables::TableError& error) {
            EXPECT_EQ(error.trouble, Trouble::InUse);
            ++questions;
            heldElsewhere.reset();
            return true;
        });
    }
    ~BusyTable() override { tables::setBusyQuestion(nullptr); }

    NewUser user;
    const QString stem = user.makeClient("ABC");
};

TEST_F(BusyTable, IsAskedAboutBeforeItIsReplaced) {
    heldElsewhere = openMember(stem, Member::LUPS);
    Make_B(Member::LUPS, stem);
    EXPECT_EQ(questions, 1);
}

TEST_F(BusyTable, IsAskedAboutBeforeItsIndexIsBuiltAnew) {
    heldElsewhere = openMember(stem, Member::LUPS);
    Make_CDX(Member::LUPS, stem);
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(openMember(stem, Member::LUPS).tags().size(), 2u);
}

TEST(ClientTables, NumberTheirAccountsAnew) {
    NewUser user;
    const QString stem = user.makeClient("ABC");
    {
        const Table accounts = openMember(stem, Member::COA);
        const struct {
            int pk, type;
            const char* number;
        } all[] = {{7, 10, "200"}, {8, 170, "120"}, {9, 170, "115"}, {12, 170, "110"}};
        for (const auto& [pk, type, number] : all) {
            Record account = accounts.newRecord();
            account.set(accounts.field("PK"), pk);
            account.set(accounts.field("ACTNO"), type);
            account.set(accounts.field("ACNO"), number);
            tables::append(accounts, account);
        }
        tables::erase(accounts, 3);
    }
    Make_CDX(Member::COA, stem, true);

    const Table accounts = openMember(stem, Member::COA);
    QStringList numbered;
    Cursor account(accounts, "PK");
    account.showDeleted();
    while (account.next())
        numbered += QString::number(account.integer(accounts.field("PK"))) + ' ' +
                    account.text(accounts.field("ACNO"));
    EXPECT_EQ(numbered, QStringList({"1 200", "2 110", "3 120", "9 115"}));
}

}  // namespace
