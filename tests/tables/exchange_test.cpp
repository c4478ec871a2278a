#include "tables/exchange.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

#include "support/processes.h"
#include "tables/error.h"
#include "tables/file.h"
#include "tables/unit.h"

namespace tables {
namespace {

struct Exchange : testing::Test {
    QTemporaryDir folder;
    const TableSet set{at("A.B2"), at(".A.unit")};
    const std::vector<Replacement> files{{at("A.B2"), at("A.B2T")},
                                         {at("A.B4"), at("A.B4T")},
                                         {at("A.B9"), {}},
                                         {at("A.B11"), at("A.B11T")}};

    struct Rules : TableRules {
        explicit Rules(const TableSet& set) : set(set) {}
        std::optional<TableSet> setOf(const QString&) const override { return set; }
        const TableSet& set;
    } rules{set};

    Exchange() {
        setTableRules(&rules);
        fill();
    }
    ~Exchange() override { setTableRules(nullptr); }

    QString at(const char* name) const { return folder.filePath(name); }
    void put(const char* name, const char* text) {
        QFile file(at(name));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(text);
    }
    void fill() {
        for (const char* name : {"A.B2", "A.B4", "A.B9"})
            put(name, "old");
        QFile::remove(at("A.B11"));
        for (const char* name : {"A.B2T", "A.B4T", "A.B11T"})
            put(name, "new");
    }
    std::string content() const {
        std::string all;
        const QDir dir(folder.path());
        for (const QString& name : dir.entryList(QDir::Files | QDir::Hidden, QDir::Name)) {
            QFile file(dir.filePath(name));
            if (file.open(QIODevice::ReadOnly))
                all += (name + '=' + file.readAll() + ' ').toStdString();
        }
        return all;
    }
};

constexpr char Old[] = "A.B11T=new A.B2=old A.B2T=new A.B4=old A.B4T=new A.B9=old ";
constexpr char New[] = "A.B11=new A.B2=new A.B4=new ";

TEST_F(Exchange, IsFinishedByWhoeverComesNext) {
    int finished = 0;
    for (int change = 1;; ++change) {
        fill();
        const bool isDone = runInProcess([&] {
            File::onChange = [left = change](const File::Change&) mutable {
                if (--left == 0) kill(getpid(), SIGKILL);
            };
            exchangeFiles(set, files);
        });
        const bool wasNoted = content() != Old;
        recover(at("A.B4"));
        const std::string now = content();
        ASSERT_TRUE(now == New || now == Old) << "change " << change << ": " << now;
        if (isDone) {
            EXPECT_EQ(now, New);
            break;
        }
        finished += wasNoted && now == New;
    }
    EXPECT_GE(finished, 4);
}

TEST_F(Exchange, ChangesNothingWhileSomebodyHasAFileOpen) {
    const std::unique_ptr<File> open = File::open(at("A.B4"));
    try {
        exchangeFiles(set, files);
        ADD_FAILURE() << "exchanged under an open file";
    } catch (const TableError& error) {
        EXPECT_EQ(error.trouble, Trouble::InUse);
    }
    EXPECT_EQ(content(), Old);
}

// What lies below the place of a share is an empty folder.
TEST_F(Exchange, IsNotDoneWhenTheShareGoesAwayInTheMiddle) {
    const QString away = folder.path() + ".away";
    File::onChange = [&](const File::Change& change) {
        if (change.path != at("A.B9")) return;
        ASSERT_TRUE(QDir().rename(folder.path(), away) && QDir().mkdir(folder.path()));
    };
    try {
        exchangeFiles(set, files);
        ADD_FAILURE() << "told as done";
    } catch (const TableError& error) {
        EXPECT_EQ(error.trouble, Trouble::InDoubt);
    }
    File::onChange = nullptr;
    ASSERT_TRUE(QDir().rmdir(folder.path()) && QDir().rename(away, folder.path()));
    recover(at("A.B4"));
    EXPECT_EQ(content(), New);
}

TEST_F(Exchange, WaitsForSomebodyWhoLooksAtAFileInTheMiddle) {
    File::onChange = [renames = 0](const File::Change& change) mutable {
        if (std::string_view(change.what) != "rename") return;
        if (++renames > 1 && renames < 4)
            throw TableError(renames == 2 ? Trouble::InUse : Trouble::Denied, change.path,
                             "a virus scanner has it open");
    };
    exchangeFiles(set, files);
    File::onChange = nullptr;
    EXPECT_EQ(content(), New);
}

}  // namespace
}  // namespace tables
