#include "core/accounts.h"

#include <gtest/gtest.h>

#include "core/client/entity.h"
#include "core/clock.h"
#include "support/answers.h"
#include "support/client.h"
#include "tables/cursor.h"

using namespace core;
using tables::Cursor;
using tables::Record;
using tables::Table;

namespace {

Record newAccount(const Table& accounts, const QString& number) {
    Record account = core::newAccount(accounts);
    account.set(accounts.field("ACNO"), number);
    return account;
}

TEST(Accounts, GetKeysThatNoOtherHasHad) {
    NewUser user;
    const Table accounts = openMember(user.makeClient("ABC"), Member::COA);
    const tables::Field& pk = accounts.field("PK");
    EXPECT_EQ(GET_NEW_PK(accounts), 1);

    Record first = newAccount(accounts, "1001"), second = newAccount(accounts, "1002");
    appendAccount(accounts, first);
    const int proposed = GET_NEW_PK(accounts);
    appendAccount(accounts, second);  // another workstation is quicker
    Record third = newAccount(accounts, "1003");
    third.set(pk, proposed);
    appendAccount(accounts, third);
    EXPECT_EQ(first.integer(pk), 1);
    EXPECT_EQ(second.integer(pk), 2);
    EXPECT_EQ(third.integer(pk), 3);
    EXPECT_EQ(third.number(), 3u);

    tables::erase(accounts, 3);
    EXPECT_EQ(GET_NEW_PK(accounts), 4);
    tables::Unit::run(accounts, [&](tables::Unit& unit) {
        for (const char* number : {"1004", "1005"}) {
            Record account = newAccount(accounts, number);
            appendAccount(unit, accounts, account);
        }
    });
    EXPECT_EQ(accounts.record(4).integer(pk), 4);
    EXPECT_EQ(accounts.record(5).integer(pk), 5);
}

// Once the last key is given out, also to an account that is deleted now.
TEST(Accounts, GetTheLowestFreeKeyBehindTheLastOne) {
    NewUser user;
    const QString stem = user.makeClient("ABC");
    const Table accounts = openMember(stem, Member::COA);
    const tables::Field& pk = accounts.field("PK");
    for (const char* number : {"1001", "1002", "1003"}) {
        Record account = newAccount(accounts, number);
        appendAccount(accounts, account);
    }
    setField(stem, Member::COA, 2, "PK", LastKey);
    tables::erase(accounts, 2);
    for (const int key : {2, 4}) {
        EXPECT_EQ(GET_NEW_PK(accounts), key);
        Record account = newAccount(accounts, QString::number(key));
        EXPECT_FALSE(appendAccount(accounts, account));
        EXPECT_EQ(account.integer(pk), key);
    }
}

TEST(Accounts, BeginWithTheirTypeAndNoBalance) {
    NewUser user;
    stopClockAt(QDateTime(QDate(2025, 3, 5), QTime(9, 0)));
    const Table accounts = openMember(user.makeClient("ABC"), Member::COA);
    Record account = newAccount(accounts, accountTypes().at(11));
    stopClockAt({});
    const auto text = [&](const char* field) { return account.text(accounts.field(field)); };
    EXPECT_EQ(text("ACTYPE"), "Equity - Other");
    EXPECT_EQ(text("ACTNO"), "120");
    EXPECT_EQ(text("SETUP"), "20250305");
    EXPECT_EQ(text("EB3").trimmed(), "0.00");
    EXPECT_EQ(text("ACNO") + text("G1") + text("WPREF1"), "");
}

// Whatever another workstation has added meanwhile.
TEST(Accounts, GetNumbersThatNoOtherHas) {
    NewUser user;
    const Table accounts = openMember(user.makeClient("ABC"), Member::COA);
    for (const char* number : {"A100", "10001"}) {
        Record account = newAccount(accounts, number);
        EXPECT_FALSE(appendAccount(accounts, account));
    }
    Record account = newAccount(accounts, "a100");
    const auto other = appendAccount(accounts, account);
    ASSERT_TRUE(other);
    EXPECT_EQ(other->number(), 1u);
    EXPECT_EQ(accounts.recordCount(), 2u);
    tables::erase(accounts, 1);
    EXPECT_FALSE(appendAccount(accounts, account));
    account = newAccount(accounts, "1000");
    EXPECT_FALSE(appendAccount(accounts, account));
}

TEST(Accounts, VALID_AC_PICTURE) {
    struct Mask {
        QString mask;
        int length;
        QString position, why;  // of the refused one
    };
    for (const Mask& mask :
         {Mask{"999-99XX", 8, "", ""},
          {"999 99XX", 8, "4", "You entered   this character!"},
          {"99x-99XX", 8, "3", "You entered x this character!"},
          {"9999 zzz", 4, "", ""},
          {"A99", 4, "4", "The format has 3 characters, and the Account Length is 4."},
          {"9999  ", 6, "5", "The format has 4 characters, and the Account Length is 6."}}) {
        Answers answers;
        if (!mask.position.isEmpty()) answers.expect("INVALID CHARACTER IN ACCOUNT FORMAT FIELD!");
        EXPECT_EQ(VALID_AC_PICTURE(mask.mask, mask.length), mask.position.isEmpty());
        if (mask.position.isEmpty()) continue;
        EXPECT_TRUE(answers.texts.back().contains(" the " + mask.position + " character "));
        EXPECT_TRUE(answers.texts.back().endsWith("\n\n" + mask.why));
    }
}

TEST(Accounts, REMOVE_WP_REF) {
    NewUser user;
    selectedClient().gcFileSelected = user.makeClient("ABC");
    const Table accounts = openMember(selectedClient().gcFileSelected, Member::COA);
    for (const char* field : {"WPREF1", "WPREF2", "WPREF3", "WPREF3"}) {
        Record account = newAccount(accounts, QString::number(accounts.recordCount()));
        account.set(accounts.field(field), "A-1");
        appendAccount(accounts, account);
    }
    tables::erase(accounts, 4);
    REMOVE_WP_REF();
    QStringList left;
    for (tables::RecordNumber number = 1; number <= 4; ++number)
        for (const char* field : {"WPREF1", "WPREF2", "WPREF3"})
            left += accounts.record(number).text(accounts.field(field));
    left.removeAll("");
    EXPECT_EQ(left, QStringList("A-1"));  // of the deleted one
}

TEST(Entity, GET_ENTITY_DESC) {
    EXPECT_EQ(GET_ENTITY_DESC("S"), "S Corporation");
    EXPECT_EQ(GET_ENTITY_DESC("N"), "Not for Profit");
    EXPECT_EQ(GET_ENTITY_DESC(""), "Other");
}

}  // namespace
