#include "core/client_tables.h"

#include <gtest/gtest.h>

#include <QFileInfo>

#include "support/client.h"

namespace core {

TEST(ClientTables, HaveTheLengthsAndTagsByWhichOthersKnowThem) {
    NewUser user;
    const QString stem = user.makeClient("ABC");
    for (const MemberTable& member : memberTables()) {
        const tables::Table table = openMember(stem, member.member);
        EXPECT_EQ(table.layout().recordLength(), member.recordLength) << member.alias;
        EXPECT_EQ(table.tags().size(), member.tags.size()) << member.alias;
        EXPECT_EQ(QFileInfo::exists(stem + member.indexExtension()), !member.tags.empty());
    }
    const tables::Table accounts = openMember(stem, Member::COA);
    EXPECT_EQ(accounts.layout().fields().size(), 75u);
    EXPECT_EQ(accounts.field("BB1").index, 27);
    EXPECT_EQ(accounts.field("PY103").index, 70);
    EXPECT_EQ(openMember(stem, Member::COPRO).layout().fields().size(), 71u);
}

}  // namespace core
