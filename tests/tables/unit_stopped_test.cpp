// A machine that stops while an entry is written: what was flushed is there, of the rest anything.
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "client_file.h"
#include "support/stopped_machine.h"

namespace tables {
namespace {

struct UnitStopped : testing::TestWithParam<unsigned> {
    WithClientRules rules;
    QTemporaryDir folder;
    const QString before = folder.path() + "/before", after = folder.path() + "/after";

    void check(const std::function<void(ClientFile&)>& work, int change) {
        QDir().mkpath(before);
        makeClientFile(before);
        std::optional<ClientFile> client(std::in_place, before);
        for (unsigned seed = 0; seed < 9; ++seed)
            client->post(seed);
        const int entries = liveEntries(*client);
        Recorder recorder(before);
        work(*client);
        client.reset();
        File::onChange = nullptr;

        File::withoutFlush = true;
        std::mt19937 random(GetParam());
        int undone = 0, written = 0;
        for (std::size_t changes = 0; changes <= recorder.changes(); ++changes) {
            for (int i = 0; i < 12; ++i) {
                recorder.stopAfter(changes, random, after);
                ClientFile left(after);
                ASSERT_EQ(faultsOf(left), "") << "after change " << changes;
                const int now = liveEntries(left);
                if (changes == recorder.changes()) {
                    ASSERT_EQ(now, entries + change) << "it was reported as written";
                }
                (now == entries ? undone : written) += 1;
            }
        }
        File::withoutFlush = false;
        EXPECT_GT(undone, 0);
        EXPECT_GT(written, 0);
    }
};

TEST_P(UnitStopped, LeavesAPostedEntryWholeOrNothing) {
    check([](ClientFile& client) { client.post(77); }, 1);
}

TEST_P(UnitStopped, LeavesARemovedEntryWholeOrNothing) {
    check([](ClientFile& client) { client.removeFirstEntry(); }, -1);
}

INSTANTIATE_TEST_SUITE_P(Seeds, UnitStopped, testing::Range(1u, 3u));

}  // namespace
}  // namespace tables
