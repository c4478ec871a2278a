#include "clientfiles/housekeeping_rebuild_index_files.h"
#include "clientfiles/listed_clients.h"
#include "core/client/selection.h"
#include "support/sizes.h"
#include "tables/cursor.h"

namespace clientfiles {
namespace {

using core::Button;
using core::Member;

struct RebuildIndexes : ListedClients {
    // Answers the seven statuses.
    QString rebuild(
        const char* result, const std::function<void()>& before = [] {}) {
        answers.expect("REBUILD INDEX FILES?", Button::Yes);
        answers.expect("REBUILD INDEX FILES?", Button::No);
        answers.expect("REBUILD INDEX FILES?", Button::Yes);
        answers.expect(result);
        QStringList statuses;
        HOUSEKEEPING_REBUILD_INDEX_FILES screen;
        in(screen, [&] {
            EXPECT_FALSE(answers.isStatusPanelShown);
            before(), press("cmdOK");
            EXPECT_EQ(text("lblStatusCOA"), "");
            press("cmdOK");
            for (const QByteArray alias : {"COA", "LUPS", "CTH", "CTD", "JTH", "JTD", "JRLS"})
                statuses += text("lblStatus" + alias);
        });
        return statuses.join(' ');
    }
    const QString stem = selectNewClient();
};

TEST_F(RebuildIndexes, BuildsDamagedAndMissingOnesAndNumbersTheAccounts) {
    {
        const tables::Table chart = openMember(stem, Member::COA);
        for (const int key : {7, 3}) {
            tables::Record account = chart.newRecord();
            account.set(chart.field("PK"), key);
            tables::append(chart, account);
        }
        tables::erase(chart, 1);
    }
    const QByteArray journals = readFile(stem + ".B8X");
    writeFile(stem + ".B8X", "damaged");
    QFile::remove(stem + ".B3X");
    const auto renumber = [&] {
        EXPECT_EQ(text("lblRecordsCOA"), "2");
        press("chkPKs");
    };
    EXPECT_EQ(rebuild("REINDEXING COMPLETED!", renumber), "Done Done Done Done Done Done Done");
    EXPECT_EQ(readFile(stem + ".B8X").size(), journals.size());
    EXPECT_TRUE(QFile::exists(stem + ".B3X"));
    const tables::Table chart = openMember(stem, Member::COA);
    EXPECT_EQ(chart.record(2).integer(chart.field("PK")), 1);
    EXPECT_TRUE(answers.isStatusPanelShown);
}

TEST_F(RebuildIndexes, PassesATableInUseAndOneWhoseIndexCannotBeWritten) {
    const Content before = contentOf(data);
    const Colleague colleague(stem + ".B5");
    tables::File::onChange = [](const tables::File::Change& change) {
        if (change.path.endsWith(".B8X") && change.what == std::string_view("write"))
            throw tables::TableError(tables::Trouble::Full, change.path, "the disk is full");
    };
    EXPECT_EQ(rebuild("SOME FILES COULD NOT BE REINDEXED!"),
              "Done Done Done Passed Done Done Passed");
    tables::File::onChange = {};
    EXPECT_EQ(readFile(stem + ".B8X"), before.at("ABC.B8X"));
    EXPECT_EQ(contentOf(data).size(), before.size());
}

TEST_F(RebuildIndexes, DoesNotOpenAfterNo) {
    answers.expect("REBUILD INDEX FILES?", Button::No);
    EXPECT_TRUE(HOUSEKEEPING_REBUILD_INDEX_FILES().isReleased());
}

TEST(RebuildIndexesSizes, LeaveRoomForAll) {
    NewUser user;
    Answers answers;
    core::SELECT_FILE2(user.makeClient("ABC"));
    expectRoomForAll([&] {
        answers.expect("REBUILD INDEX FILES?", Button::Yes);
        return std::make_unique<HOUSEKEEPING_REBUILD_INDEX_FILES>();
    });
}

}  // namespace
}  // namespace clientfiles
