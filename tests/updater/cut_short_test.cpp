// An installation that is stopped leaves all old files or all new ones to whoever comes next.
#include <QApplication>
#include <QProgressDialog>

#include "core/transfer/update_lock.h"
#include "support/every_write.h"
#include "support/processes.h"
#include "workstation.h"

namespace {

// A fork has none of Qt's painting threads.
struct NoPainting : QObject {
    NoPainting() { qApp->installEventFilter(this); }
    bool eventFilter(QObject*, QEvent* event) override {
        return event->type() == QEvent::Expose || event->type() == QEvent::UpdateRequest ||
               event->type() == QEvent::Paint;
    }
};

struct Nodding : Answers {
    core::Button show(const core::Message& message) override {
        last = message.title;
        return core::Button::Ok;
    }
    QString last;
};

struct CutShort : testing::Test, Workstation {
    CutShort() {
        choose(7, "");  // fetches nothing
        putReleaseInto(system);
        for (const char* unneeded : {"ZRVDATA", "first", "made", "release"})
            QDir(user.path(unneeded)).removeRecursively();  // all is put back for every stop
    }
    Told update() {
        const NoPainting noPainting;
        Nodding person;
        run();
        return person.last == "UPDATE SUCCESSFUL!"              ? Told::Done
               : person.last == "UNABLE TO UPDATE APPLICATION!" ? Told::NothingChanged
                                                                : Told::NotKnown;
    }
    // As the program has it done at its start. A lock that nobody holds does no harm.
    std::string versionAfterMending() {
        updater::runUpdater({core::FinishOnly, "ZRV"}, window);
        QFile::remove(program + ".update.lock");
        return version();
    }
    // One file stays locked, as one does on Windows that a colleague has open.
    static void lock(const QString& file) {
        tables::File::onChange = [file, before = tables::File::onChange](const auto& change) {
            if (before) before(change);
            if (change.path == file)
                throw tables::TableError(tables::Trouble::InUse, file, "it is open");
        };
    }
    ~CutShort() override { tables::File::onChange = nullptr; }
};

TEST_F(CutShort, AtEveryWriteTheProgramsStartFindsAllOrNothing) {
    const int changes = atEveryWrite(
        user.folder.path(), [&] { return update(); },
        [&](const Stopped& stopped) {
            for (const char* never : {"ZRV", "Table.dbf", "Pages/a.htm", "UPDATER.NEW"})
                EXPECT_TRUE(QFile::exists(program + never)) << never << " is missing";
            const bool isProgramNew = readFile(program + "ZRV") == "new ZRV";
            EXPECT_TRUE(!isProgramNew || readFile(program + "more/b") == "new more/b");
            const std::string left = versionAfterMending();
            const bool isNew = stopped.told == Told::Done ||
                               (stopped.told != Told::NothingChanged && left != "old");
            EXPECT_EQ(left, isNew ? "new" : "old");
            EXPECT_TRUE(isNew || (stamp() == longAgo && updateFilesIn(system) == "exe mem"));
        });
    EXPECT_GT(changes, 30);
}

TEST_F(CutShort, AtEveryWriteTheNextRunEndsWithAllNewFiles) {
    atEveryWrite(
        user.folder.path(), [&] { return update(); },
        [&](const Stopped&) {
            update();
            EXPECT_EQ(version(), "new");
        });
}

TEST_F(CutShort, AFileThatCannotBeReplacedBringsTheOldOnesBackWhereverThatIsStopped) {
    atEveryWrite(
        user.folder.path(), [&] { return lock(program + "ZRV"), update(); },
        [&](const Stopped&) {
            lock(program + "ZRV");
            EXPECT_EQ(versionAfterMending(), "old");
            tables::File::onChange = nullptr;
        });
    EXPECT_EQ(version(), "old");
    EXPECT_EQ(updateFilesIn(system), "exe mem");
}

TEST_F(CutShort, WhatCannotBeMendedIsToldAndNothingIsStarted) {
    QDir().mkpath(program + core::UpdateFolder);
    writeFile(program + core::NoteToUndo, "+../key\n");
    answers.expect("UPDATE WAS NOT COMPLETED!");
    updater::runUpdater({core::FinishOnly, "ZRV"}, window);
    EXPECT_TRUE(QFile::exists(key));
    EXPECT_EQ(desktop.asked, QStringList());
}

TEST_F(CutShort, CancelLeavesTheOldFilesAndThePackage) {
    tables::File::onChange = [&](const tables::File::Change& change) {
        if (change.path.endsWith("2.new")) window.findChild<QProgressDialog*>()->cancel();
    };
    EXPECT_EQ(update(), Told::NothingChanged);
    EXPECT_EQ(version(), "old");
    EXPECT_EQ(updateFilesIn(system), "exe mem");
}

}  // namespace
