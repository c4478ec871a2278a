#include "core/client/exclusive.h"

#include <gtest/gtest.h>

#include "support/answers.h"
#include "support/client.h"
#include "tables/elsewhere.h"
#include "tables/structure.h"

using namespace core;
using tables::elsewhere;
using tables::Table;

namespace {

TEST(Exclusive, ATableThatSomebodyElseHasOpen) {
    NewUser user;
    const QString chart = memberPath(user.makeClient("ABC"), Member::COA);
    const Table open(chart);
    // Whoever has the table open is the neighbour of the one who asks.
    EXPECT_TRUE(elsewhere([&] {
        Answers answers;
        answers.expect("Unable to Open File Exclusively!");
        return !OpenExcl(chart) && answers.messages.size() == 1 &&
               answers.messages[0].icon == Icon::Stop && !OpenExcl(chart, false) &&
               IsFileOpenExcl(chart);
    }));
}

TEST(Exclusive, ATableThatNobodyHasOpen) {
    NewUser user;
    const QString chart = memberPath(user.makeClient("ABC"), Member::COA);
    EXPECT_TRUE(OpenExcl(chart));
    {
        const Table mine = OpenExclusive(chart);
        ASSERT_TRUE(mine);
        EXPECT_TRUE(elsewhere([&] {
            return !OpenExcl(chart, false) && !IsFileOpenExcl(chart) && !OpenExclusive(chart);
        }));
    }
    EXPECT_TRUE(elsewhere([&] { return bool(OpenExclusive(chart)); }));

    EXPECT_FALSE(OpenExcl(user.path("missing.dbf"), false));
    EXPECT_FALSE(OpenExclusive(user.path("missing")));
    tables::createTable(user.path("TEMP.DBF"), *tables::Layout::parse("NAME C(10)"));
    const Table table = OpenExclusive(user.path("TEMP"));
    ASSERT_TRUE(table);
    EXPECT_TRUE(table.findField("NAME"));
}

}  // namespace
