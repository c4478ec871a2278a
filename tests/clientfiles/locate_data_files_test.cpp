#include <dirent.h>
#include <dlfcn.h>
#include <gmock/gmock.h>
#include <sys/stat.h>

#include <QDir>
#include <QTest>
#include <QThread>

#include "classes/queued_options.h"
#include "clientfiles/locate/data_file_scan.h"
#include "clientfiles/locate/housekeeping_locate_data_files.h"
#include "core/configuration/configuration.h"
#include "core/configuration/pending_configuration.h"
#include "printing/preview.h"
#include "support/another_user.h"
#include "support/files.h"
#include "support/full_disk.h"
#include "support/reports.h"
#include "support/sizes.h"

namespace {
std::atomic<bool> isSlowFolderSilent = false;
}

// A folder named "slow" lies on a server that answers when the test lets it.
extern "C" DIR* opendir(const char* folder) {
    static const auto systems =
        reinterpret_cast<DIR* (*)(const char*)>(dlsym(RTLD_NEXT, "opendir"));
    while (isSlowFolderSilent && std::string_view(folder).ends_with("/slow"))
        QThread::msleep(1);
    return systems(folder);
}

namespace {

using clientfiles::DataFileScan;
using clientfiles::HOUSEKEEPING_LOCATE_DATA_FILES;
using core::Button;

struct LocateDataFiles : WithReports {
    LocateDataFiles() {
        core::MAKE_CFG();
        put("ZED.B1", 3), put("ZED.B11"), put("notes.txt");
        put("b/abc.b1", 1), put("b/Mid.B1", 2), put(".old/ABC.B1", 4), put("b/empty/.~ABC.B1");
        QFile::link(top, top + "/b/up");
    }

    void put(const QString& name, int day = 1) {
        QFile file(top + '/' + name);
        QDir().mkpath(QFileInfo(file).path());
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.setFileTime({{2025, 3, day}, {12, 0}}, QFile::FileModificationTime);
    }
    // The counts, and then what was found.
    std::string scanned(const QString& start, bool withSubFolders = true) {
        const DataFileScan scan(start, withSubFolders);
        while (!scan.hasEnded())
            QThread::yieldCurrentThread();
        const auto counts = scan.progress();
        QString all =
            QString("%1 %2 %3").arg(counts.folders).arg(counts.files).arg(counts.dataFiles);
        tables::RowList found = scan.found();
        for (const auto& row : found.sort("FPATH, FNAME"))
            all += ", " + row.text("FPATH").remove(top) + ':' + row.text("FNAME");
        return all.toStdString();
    }
    void inScreen(const std::function<void()>& steps) {
        HOUSEKEEPING_LOCATE_DATA_FILES screen;
        answers.expect("LOCATE DATA FILES.");
        in(screen, steps);
    }
    void startAt(const QString& folder) {
        answers.expect("Select Start Location", folder + '/');
        press("cmdStart");
    }
    void awaitEnd() {
        EXPECT_TRUE(QTest::qWaitFor([&] { return control("cmdDone")->isEnabled(); }, 60'000));
    }
    void scan() {
        answers.expect("VIEW FILES?", Button::No);
        press("cmdScan"), awaitEnd();
    }

    const QString top = user.path("top");
};

TEST_F(LocateDataFiles, HasRoomForAll) {
    expectRoomForAll([&] {
        answers.expect("LOCATE DATA FILES.");
        return std::make_unique<HOUSEKEEPING_LOCATE_DATA_FILES>("/srv/ZRVDATA/");
    });
}

TEST_F(LocateDataFiles, FindsProfilesAndEntersNoLinkAndNothingVirtual) {
    EXPECT_EQ(scanned(top + '/'), "3 6 4, :zed, /.old:abc, /b:abc, /b:mid");
    EXPECT_EQ(scanned(top, false), "1 3 1, :zed");
    EXPECT_EQ(scanned("/proc"), "0 0 0");
    EXPECT_EQ(scanned(top + "/gone"), "0 0 0, /gone:FOLDER NOT ACCESSIBLE!");

    chmod(qPrintable(user.folder.path()), 0755), chmod(qPrintable(top + "/b"), 0);
    {
        const AnotherUser nobody;
        EXPECT_EQ(scanned(top), "2 4 2, :zed, /.old:abc, /b:FOLDER NOT ACCESSIBLE!");
    }
    chmod(qPrintable(top + "/b"), 0755);
}

TEST_F(LocateDataFiles, ShowsWhatItHasFoundInThreeOrders) {
    inScreen([&] {
        startAt(top + "/b/empty");
        answers.expect("NO DATA FILES FOUND!");
        press("cmdScan"), awaitEnd();
        EXPECT_FALSE(control("cmdView")->isEnabled());
        startAt(top), scan();
        EXPECT_EQ(text("txtDataFiles"), "4");
        const std::pair<const char*, const char*> cases[] = {
            {"opgSort_1", "abc04 abc01 mid02 zed03 "},
            {"opgSort_2", "abc04 zed03 mid02 abc01 "},
            {"opgSort_3", "zed03 abc04 abc01 mid02 "}};
        for (const auto& [option, order] : cases) {
            std::string seen;
            thenInPreview([&](printing::Preview& preview) {
                for (const std::string& line : linesOf(preview.job.pages))
                    if (const auto date = line.find("| 03/"); date != line.npos)
                        seen += line.substr(0, 3) + line.substr(date + 5, 2) + ' ';
            });
            press(option), press("cmdView");
            EXPECT_EQ(seen, order);
        }
        startAt(top);
        EXPECT_FALSE(control("cmdScan")->isEnabled());
        startAt(top + "/b");
        EXPECT_TRUE(control("cmdScan")->isEnabled() && !control("cmdUpdate")->isEnabled());
    });
}

TEST_F(LocateDataFiles, EscStopsTheScanAndTheWindowStays) {
    inScreen([&] {
        press("cmdScan");                       // of the whole computer
        key(Qt::Key_Tab), key(Qt::Key_Return);  // there is nowhere to go
        key(Qt::Key_Escape);
        awaitEnd();
        EXPECT_FALSE(desk->top()->isReleased());
        EXPECT_TRUE(text("lblStopped").contains("NOT complete"));
        EXPECT_TRUE(control("cmdScan")->hasFocus());
    });
}

TEST_F(LocateDataFiles, AStoppedScanOffersWhatItHasFoundAndCanBeRunAgain) {
    put("net/EARLY.B1"), put("net/slow/deeper/LATE.B1");
    inScreen([&] {
        startAt(top + "/net");
        isSlowFolderSilent = true;
        press("cmdScan");
        EXPECT_TRUE(QTest::qWaitFor([&] { return text("txtDataFiles") == "1"; }, 60'000));
        desk->top()->close();
        isSlowFolderSilent = false;
        awaitEnd();
        EXPECT_FALSE(desk->top()->isReleased());
        EXPECT_TRUE(text("lblStopped").contains("NOT complete"));
        EXPECT_TRUE(control("cmdUpdate")->isEnabled());
        EXPECT_EQ(control<QComboBox>("cboDefaultDataFolder")->currentText(), top + "/net");
        ReportLines lines;
        thenInPreview([&](printing::Preview& preview) { lines = linesOf(preview.job.pages); });
        press("cmdView");
        EXPECT_THAT(lines, testing::Contains(testing::StartsWith("early | ")));
        EXPECT_THAT(lines, testing::Contains(testing::HasSubstr("NOT complete")));

        scan();
        EXPECT_EQ(text("txtDataFiles") + text("lblStopped"), "2");
        EXPECT_EQ(control<QComboBox>("cboDefaultDataFolder")->count(), 2);
    });
}

TEST_F(LocateDataFiles, AFolderBecomesTheDefaultOneWholeOrNotAtAll) {
    const QString before = core::settings().gcDataDir;
    const QString deep = "y" + QString(120, 'y'), tooDeep = "z" + QString(250, 'z');
    put(deep + "/A.B1"), put(tooDeep + "/A.B1");
    inScreen([&] {
        const auto update = [&](int row, const char* refusal = nullptr) {
            pick("cboDefaultDataFolder", row);
            answers.expect("CHANGE DEFAULT DATA FOLDER?", Button::Yes);
            if (refusal) answers.expect(refusal);
            press("cmdUpdate");
        };
        startAt(top), scan();
        update(4, "UNABLE TO SAVE!");
        {
            const FullDisk full(100);
            update(3, "UNABLE TO SAVE!");
        }
        EXPECT_EQ(text("txtDefaultDataFolder"), before);
        EXPECT_EQ(core::PendingConfiguration().text("DATADIR"), before);
        update(3);
        answers.expect("FOLDER SELECTED SAME AS DEFAULT DATA FOLDER!");
        press("cmdUpdate");
    });
    EXPECT_EQ(core::settings().gcDataDir, top + '/' + deep + '/');
    EXPECT_EQ(core::PendingConfiguration().text("DATADIR"), core::settings().gcDataDir);
}

TEST_F(LocateDataFiles, DoneLeadsBackToTheFileListingThatHasSentHere) {
    writeFile(clientfiles::fileListingMarker(), "");
    inScreen([&] { key(Qt::Key_Escape); });
    inScreen(
        [&] { answers.expect("RETURN TO FILE LISTING SCREEN?", Button::Yes), press("cmdDone"); });
    EXPECT_EQ(classes::takeQueuedOption(), classes::OptionCode::FileListing);
    inScreen([&] { press("cmdDone"); });
    EXPECT_FALSE(classes::takeQueuedOption());
}

}  // namespace
