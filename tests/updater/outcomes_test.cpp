// Every way in which a run of the updater can end.
#include <QScopeGuard>
#include <ctime>

#include "core/transfer/update_lock.h"
#include "platform/transfer/signatures.h"
#include "support/another_user.h"
#include "support/ftp_server.h"
#include "tables/memory_file.h"
#include "tables/structure.h"
#include "updater/download.h"
#include "workstation.h"

namespace {

using updater::Descriptor;

// Three endpoints, which all have the release.
struct Online : Workstation {
    explicit Online(const FtpServer& server)
        : host(server.host), served(server.path("www/zrv_updates/")) {
        restore(served, contentOf(release));
        endpoints({"ann", "ann", "ann"});
    }
    // Their habits; "down" refuses the login.
    void endpoints(const QStringList& habits) const {
        for (int at = 0; at < 3; ++at) {
            const QString n = QString::number(at + 1);
            setOwn("Update/Host" + n, host);
            setOwn("Update/User" + n, habits.value(at, "down"));
            setOwn("Update/Password" + n, core::ENCRYPTIT("s3cret pw"));
            setOwn("Update/Label" + n, "SITE " + n);
        }
    }
    // As the maker would sign it, whatever it is.
    void sign(const QString& folder, const QDateTime& time,
              updater::UpdateNames as = {"zrv", "06"}) {
        Descriptor descriptor{time.toUTC(), {}};
        descriptor.lcSignature =
            platform::signatureOf(descriptor.whatIsSigned(as, readFile(folder + names.package())),
                                  readFile(key).trimmed());
        descriptor.write(folder + names.descriptor());
    }
    // `z` is a ZipFile of Python that holds the program already, unless it is emptied.
    void serveZip(const QString& python) {
        EXPECT_EQ(
            QProcess::execute("/usr/bin/python3",
                              {"-Wignore", "-c",
                               "import sys, zipfile\nz = zipfile.ZipFile(sys.argv[1], 'w')\n" +
                                   python + "\nz.close()",
                               served + names.package()}),
            0);
        sign(served, newTime);
    }
    void alter(const QString& folder) const {
        writeFile(folder + names.package(), readFile(folder + names.package()) + ' ');
    }

    const QString host, served;
    std::shared_ptr<void> held;
};

const char
    *const Success = "UPDATE SUCCESSFUL!",
           *const Unable = "UNABLE TO UPDATE APPLICATION!",
           *const Current = "YOU ARE USING THE MOST CURRENT VERSION!",
           *const Found = "UPDATE FILE FOUND!", *const NoDownload = "UNABLE TO DOWNLOAD UPDATE!",
           *const NoSite = "UPDATE CANNOT PROCEED!", *const NoFolder = "UPDATE CAN NOT COMPLETE!",
           *const WrongSize = "DOWNLOADED FILE NOT THE CORRECT SIZE!",
           *const NotRequired = "UPDATE NOT REQUIRED!", *const Invalid = "INVALID EXECUTION!";

enum End { Untouched, Installed, NotNeeded };
struct Outcome {
    const char* name;
    std::function<void(Online&)> prepare;
    QStringList titles;
    End end;
    std::string left;         // in the configuration folder
    QString said = {};        // somewhere
    std::string shared = {};  // what the shared folder holds
};

void expectOutcomes(const std::vector<Outcome>& outcomes) {
    const FtpServer server;
    for (const Outcome& outcome : outcomes) {
        SCOPED_TRACE(outcome.name);
        Online w(server);
        outcome.prepare(w);
        for (const QString& title : outcome.titles)
            w.answers.expect(title);
        w.run();
        w.held.reset();
        EXPECT_EQ(w.version(), outcome.end == Installed ? "new" : "old");
        EXPECT_EQ(w.stamp(), outcome.end == Installed   ? w.now
                             : outcome.end == NotNeeded ? w.now.date().startOfDay()
                                                        : w.longAgo);
        EXPECT_EQ(w.updateFilesIn(w.system), outcome.left);
        EXPECT_EQ(w.updateFilesIn(w.shared), outcome.shared);
        const QString said = (w.answers.texts + w.desktop.asked).join('|');
        EXPECT_TRUE(said.contains(outcome.said)) << qPrintable(said);
        EXPECT_EQ(said.contains("start /"),
                  w.arguments.value(3) == "TRUE" && outcome.end != Untouched);
    }
}

// clang-format off
TEST(Outcomes, OfTheStart) {
    expectOutcomes({
        {"no folder", [](Online& w) { w.arguments = {}; }, {Invalid}, Untouched, ""},
        {"a path for a version", [](Online& w) { w.arguments += "/../06"; }, {Invalid}, Untouched, ""},
        {"no configuration", [](Online& w) { w.arguments = {w.shared}; }, {"CFG FILE NOT FOUND!"}, Untouched, "",
         "for the application was not found"},
        {"other configurations", [](Online& w) {
             for (const char* name : {"BV01.CFG", "ZRV05_DAMAGED_1.CFG", "Mine.cfg"}) writeFile(w.system + name, "x");
         }, {Success}, Installed, "mem", "updated version of Zorvane."},
        {"another version", [](Online& w) { w.arguments += "07"; }, {NoDownload, Unable}, Untouched, ""},
        {"no folder selected", [](Online& w) { w.choose(3, ""); }, {NoFolder}, Untouched, "", "was not selected"},
        {"folder to share is gone", [](Online& w) { w.choose(2, "/gone"); }, {NoFolder}, Untouched, "",
         "the download folder selected no longer"},
        {"shared folder is gone, beside a leftover", [](Online& w) { w.choose(3, "/gone"), w.putReleaseInto(w.system); },
         {NoFolder}, Untouched, "exe mem", "the network folder selected no longer"},
        {"unknown option", [](Online& w) { w.choose(7, ""); }, {Unable}, Untouched, ""},
        {"a key in the system folder only", [](Online& w) {
             w.setOwn("Update/PublicKey", platform::publicKeyOf(readFile(w.key).trimmed()));
             writeFile(w.program + "ZRV_SETTINGS.INI", readFile(SHIPPED_DATA "/ZRV_SETTINGS.INI"));
         }, {"NO KEY FOR UPDATES!"}, Untouched, ""},
    });
}

TEST(Outcomes, OfADownload) {
    expectOutcomes({
        {"newer", [](Online& w) { writeFile(w.system + "upd_zrv06.exe.999999999.part", "of a killed one"); },
         {Success}, Installed, "mem", "from\n\n05/06/2024 12:10:00 AM  to  07/08/2025 12:30:40 PM\n\n"},
        {"first is down", [](Online& w) { w.endpoints({"down", "ann"}); }, {Success}, Installed, "mem",
         "SECOND HALVIK FTP SITE\n\n ALT-X TO ABORT DOWNLOAD | SUCCESSFULLY CONNECTED TO THE SITE 2"},
        {"two are down", [](Online& w) { w.endpoints({"ann", "down", "ann"}), w.setOwn("Update/Host1", "127.0.0.1:1"); },
         {Success}, Installed, "mem", "TO THE SITE 3"},
        {"all are down", [](Online& w) { w.endpoints({}); }, {NoSite, Unable}, Untouched, ""},
        {"first has no package", [](Online& w) { w.endpoints({"no-package", "ann"}); }, {Success}, Installed, "mem"},
        {"none has it", [](Online& w) { w.endpoints(QStringList(3, "no-package")); }, {NoSite, Unable}, Untouched, "mem"},
        {"first has no descriptor", [](Online& w) { w.endpoints({"empty", "ann"}); }, {NoDownload, Unable}, Untouched, "",
         "call HALVIK at (800) 555-0100 anytime"},
        {"descriptor cut short", [](Online& w) { QFile::resize(w.served + "upd_zrv06.mem", 36); }, {NoDownload, Unable},
         Untouched, "mem"},
        {"retired", [](Online& w) { w.sign(w.served, QDateTime({1980, 1, 1}, {15, 30})); },
         {"UPDATES NO LONGER AVAILABLE FOR THIS VERSION OF ZORVANE!"}, Untouched, "mem"},
        {"current", [](Online& w) { w.sign(w.served, w.oldTime), w.choose(2, w.shared); }, {Current}, NotNeeded, ""},
        {"current, restart", [](Online& w) { w.sign(w.served, w.oldTime), w.arguments += {"", "", "TRUE"}; }, {Current},
         NotNeeded, ""},
        {"restart", [](Online& w) { w.arguments += {"NONE", "FALSE", "TRUE"}; }, {}, Installed, "mem", "/program/ZRV"},
        {"no program", [](Online& w) { QFile::remove(w.program + "ZRV"); }, {Success}, Installed, "mem", "from\n\n01/04/2026"},
        {"breaks", [](Online& w) { w.endpoints({"breaks", "ann"}); }, {NoDownload, Unable}, Untouched, "mem",
         "Error Number:         19\nError Message: RETR response: 451"},
        {"smaller than listed", [](Online& w) { w.endpoints({"says-more"}), w.choose(2, w.shared); }, {WrongSize, Unable},
         Untouched, "mem"},
        {"larger than listed", [](Online& w) { w.endpoints({"says-less"}); }, {WrongSize, Unable}, Untouched, "mem"},
        {"Alt+X", [](Online& w) {
             w.endpoints({"silent"});
             w.held = std::make_shared<PressesXWhen>(Qt::AltModifier, [&w] { return w.window.findChild<QWidget*>("PROGRESS2"); });
         }, {}, Untouched, "mem"},
    });
}

TEST(Outcomes, OfBadPackages) {
    const auto refused = [](const char* name, const std::function<void(Online&)>& prepare, const char* why) {
        return Outcome{name, [=](Online& w) { w.choose(2, w.shared), prepare(w); }, {Unable}, Untouched, "mem", why};
    };
    const auto holding = [&](const char* python, const char* why = "must not be installed") {
        return refused(python, [=](Online& w) { w.serveZip("z.writestr('kept', 'x');" + QString(python)); }, why);
    };
    const auto sharedAllTheSame = [](Outcome outcome) { return outcome.shared = "exe mem", outcome; };
    expectOutcomes({
        refused("altered", [](Online& w) { w.alter(w.served); }, "signature"),
        refused("cut short", [](Online& w) { QFile::resize(w.served + "upd_zrv06.exe", 500); }, "signature"),
        refused("unsigned", [](Online& w) { Descriptor{w.newTime, {}}.write(w.served + "upd_zrv06.mem"); }, "signature"),
        refused("another time", [](Online& w) {
            Descriptor{w.now, Descriptor::read(w.served + "upd_zrv06.mem")->lcSignature}.write(w.served + "upd_zrv06.mem");
        }, "signature"),
        refused("another product", [](Online& w) { w.sign(w.served, w.newTime, {"bv", "06"}); }, "signature"),
        refused("another version", [](Online& w) { w.sign(w.served, w.newTime, {"zrv", "05"}); }, "signature"),
        refused("another maker", [](Online& w) {
            QFile::remove(w.key), w.setOwn("Update/PublicKey", updater::makeKeyPair(w.key)), w.sign(w.served, w.newTime);
        }, "signature"),
        refused("no ZIP", [](Online& w) { writeFile(w.served + "upd_zrv06.exe", "MZ"), w.sign(w.served, w.newTime); }, "damaged"),
        holding("z.writestr('a/../../up', 'x')"),
        holding("z.writestr('/tmp/up', 'x')"),
        holding("z.writestr('C:up', 'x')"),
        holding("z.writestr('KEPT', 'x')"),
        holding("z.writestr('kept/below', 'x')"),
        holding("z.writestr('.update/finish', 'x')"),
        holding("i = zipfile.ZipInfo('link'); i.external_attr = 0o120777 << 16; z.writestr(i, '/etc')"),
        holding("z.writestr('zrv.exe', 'x')", "another operating system"),
        // These show only where they are unpacked.
        sharedAllTheSame(holding("z.filelist[0].file_size = 1 << 60", "more than the disk holds")),
        sharedAllTheSame(holding("z.filelist[0].CRC = 1", "damaged")),
    });
}

TEST(Outcomes, OfLeftoversAndTheSharedFolder) {
    const auto offline = [](Online& w) { w.endpoints({}), w.choose(3, w.shared), w.putReleaseInto(w.shared); };
    expectOutcomes({
        {"leftover", [](Online& w) { w.endpoints({}), w.putReleaseInto(w.system); }, {Found, Success}, Installed, "mem"},
        {"old leftover", [](Online& w) { w.endpoints({}), w.putReleaseInto(w.system), w.sign(w.system, w.oldTime); },
         {NoSite, Unable}, Untouched, ""},
        {"altered leftover", [](Online& w) { w.putReleaseInto(w.system), w.alter(w.system); }, {Success}, Installed, "mem"},
        {"package alone", [](Online& w) { w.endpoints({}), writeFile(w.system + "upd_zrv06.exe", "x"); }, {NoSite, Unable},
         Untouched, "exe"},
        {"shares", [](Online& w) { w.choose(2, w.shared); }, {Success}, Installed, "mem", "", "exe mem"},
        {"shares with itself", [](Online& w) { w.choose(2, w.shared + "../" + QDir(w.user.path("")).relativeFilePath(w.system)); },
         {Success}, Installed, "mem"},
        {"shared", offline, {Success}, Installed, "mem", "", "exe mem"},
        {"nothing shared", [](Online& w) { w.choose(3, w.shared); }, {"UPDATE FILE NOT FOUND!"}, Untouched, ""},
        {"of the same minute", [=](Online& w) { offline(w), w.setTime(w.program + "ZRV", w.newTime.addSecs(-41)); },
         {NotRequired}, NotNeeded, "", "", "exe mem"},
        {"signed as older", [=](Online& w) { offline(w), w.sign(w.shared, w.oldTime); }, {NotRequired}, NotNeeded, "mem", "",
         "exe mem"},
        {"shared and altered", [=](Online& w) { offline(w), w.alter(w.shared); }, {Unable}, Untouched, "", "signature", "exe mem"},
        {"shared without descriptor", [=](Online& w) { offline(w), QFile::remove(w.shared + "upd_zrv06.mem"); }, {Unable},
         Untouched, "", "signature", "exe"},
        {"in use", [=](Online& w) { offline(w), w.held = tables::File::open(w.program + "ZRV", tables::File::Access::Read); },
         {"UNABLE TO UPDATE - FILE IN USE!"}, Untouched, "exe mem", "", "exe mem"},
        {"another updater", [](Online& w) { w.held = std::make_shared<core::UpdateLock>(w.program); }, {"UPDATE IN PROGRESS!"},
         Untouched, "exe mem"},
        {"no rights", [](Online& w) {
             w.putReleaseInto(w.system);
             QProcess::execute("chmod", {"-R", "a+rX", w.user.path("")});
             QProcess::execute("chmod", {"a-w", w.program});
             w.held = std::shared_ptr<AnotherUser>(new AnotherUser, [&w](AnotherUser* user) {
                 delete user, QProcess::execute("chmod", {"u+w", w.program});
             });
         }, {Found, "UNABLE TO UPDATE!"}, Untouched, "exe mem", "administrative rights"},
    });
}
// clang-format on

TEST(Outcomes, ALinkUnderTheNameOfAnUpdateFileLeadsNowhere) {
    const FtpServer server;
    Online w(server);
    const QString precious = w.user.path("precious");
    writeFile(precious, "a client");
    w.choose(2, w.shared);
    for (const QString& name : {w.names.package(), w.names.descriptor()})
        ASSERT_TRUE(QFile::link(precious, w.shared + name));
    w.answers.expect(Success);
    w.run();
    EXPECT_TRUE(readFile(precious) == "a client");
    EXPECT_TRUE(contentOf(w.shared) == contentOf(w.release));
}

TEST(Outcomes, ASilentCheckLeavesOnlyItsFlags) {
    const FtpServer server;
    Online w(server);
    w.arguments += {"NONE", "TRUE"};
    const auto flagsAfterCheck = [&] {
        w.run();
        return QDir(w.system).entryList({"*FOUND.MEM", "NO_BACK*"}).join(' ').toStdString();
    };
    EXPECT_EQ(flagsAfterCheck(), "ZRV06_UPDATE_FOUND.MEM");
    w.endpoints({});
    EXPECT_EQ(flagsAfterCheck(), "NO_BACKGROUND_CHECK.MEM");
    EXPECT_EQ(tables::MemoryFile::read(w.system + "NO_BACKGROUND_CHECK.MEM").date("ldSilentCheck"),
              w.now.date());
    w.endpoints({"empty", "ann"});
    EXPECT_EQ(flagsAfterCheck(), "NO_BACKGROUND_CHECK.MEM");
    w.endpoints({"down", "down", "ann"});
    w.sign(w.served, w.oldTime);
    EXPECT_EQ(flagsAfterCheck(), "");
    w.putReleaseInto(w.served);
    QFile::rename(w.program + "ZRV", w.program + "aside");
    EXPECT_EQ(flagsAfterCheck(), "");
    QFile::rename(w.program + "aside", w.program + "ZRV");
    EXPECT_EQ(flagsAfterCheck(), "ZRV06_UPDATE_FOUND.MEM");
    EXPECT_EQ(w.answers.texts, QStringList());
    EXPECT_EQ(w.updateFilesIn(w.system), "mem");

    w.arguments = {w.system};
    w.answers.expect(Success);
    EXPECT_EQ(flagsAfterCheck(), "");
}

TEST(Outcomes, AnInstalledUpdateIsCurrentInEveryTimeZone) {
    const auto moveTo = [](const QByteArray& zone) {
        zone.isNull() ? qunsetenv("TZ") : qputenv("TZ", zone);
        tzset();
    };
    const auto back = qScopeGuard([&, home = qgetenv("TZ")] { moveTo(home); });
    const FtpServer server;
    // The last has no half past two on that day.
    for (const char* zone : {"JST-9", "HST10", "CST6CDT,M3.2.0,M11.1.0"}) {
        SCOPED_TRACE(zone);
        moveTo("UTC0");
        Online w(server);
        const QDateTime made({2025, 3, 9}, {2, 30, 1}, Qt::UTC);
        w.setTime(w.made + "ZRV", made);
        updater::makeRelease(QDir().relativeFilePath(w.made), w.key, w.names, w.served);
        moveTo(zone);
        for (const char* title : {Success, Current}) {
            w.answers.expect(title);
            w.run();
        }
        w.setTime(w.program + "ZRV",
                  made);  // as a first installation has it, which is a copied folder
        w.answers.expect(Current);
        w.run();
    }
}

TEST(Outcomes, AProgramForAllUsersComesBackAsThat) {
    Workstation w;
    const QString all = platform::systemFolder("ZRV06", platform::For::AllUsers);
    QDir().mkpath(all);
    restore(all, contentOf(w.system));
    w.putReleaseInto(all);
    w.arguments = {all, "", "", "TRUE"};
    w.answers.expect(Found);
    w.run();
    EXPECT_EQ(w.desktop.asked, QStringList{"start " + w.program + "ZRV ALL"});
}

TEST(Outcomes, AnotherProductHasItsNameAndItsStamp) {
    const FtpServer server;
    Online w(server);
    QFile::remove(core::configurationPath());
    {
        tables::createTable(w.system + "UMX3.cfg", *tables::Layout::parse("LUPDATED D"));
        const tables::Table table(w.system + "UMX3.cfg");
        tables::Unit::run(table,
                          [&](tables::Unit& unit) { unit.append(table, table.newRecord()); });
    }
    QFile::rename(w.made + "ZRV", w.made + "UMX");
    updater::makeRelease(w.made, w.key, {"umx", "3"}, server.path("www/umx_updates"));
    w.answers.expect(Success);
    w.run();
    EXPECT_TRUE(w.answers.texts.back().endsWith("version of Ulmira."));
    const tables::Table table(w.system + "UMX3.cfg");
    EXPECT_EQ(table.record(1).date(table.field("LUPDATED")), w.now.date());
}

TEST(Outcomes, ADeveloperIsAskedForTheFoldersAndSparedNoCheck) {
    const FtpServer server;
    Online w(server);
    w.alter(w.served);
    w.arguments = {};
    w.answers.expect("LOCATION OF CFG FILE", "");
    w.answers.expect("ABORT?", core::Button::No);
    w.answers.expect("LOCATION OF CFG FILE", "/gone");
    w.answers.expect("FOLDER DOES NOT EXIST!");
    w.answers.expect("LOCATION OF CFG FILE", w.system.chopped(1));
    w.answers.expect("LOCATION OF APPLICATION", w.made);
    w.answers.expect(Unable);
    qputenv("ZRV_DEVELOPMENT", "1");
    w.run();
    qunsetenv("ZRV_DEVELOPMENT");
    EXPECT_EQ(w.version(), "old");
}

TEST(Outcomes, TheOlderRoutineNeedsNoDescriptor) {
    const FtpServer server;
    Online w(server);
    updater::RunState run(w.window);
    static_cast<updater::UpdateNames&>(run) = w.names;
    run.gcSysFiles = w.system;
    for (const auto& [third, title] : {std::pair{"no-package", "UPDATE CAN NOT PROCEED!"},
                                       {"breaks", "Unable to Proceed!"},
                                       {"says-more", "Unable to Proceed!"}}) {
        w.endpoints({"down", "ann", third});  // the second has no address
        w.setOwn("Update/Address3", server.host);
        w.answers.expect(title);
        updater::get_mem(run);
        EXPECT_FALSE(run.llContinueOn);
        EXPECT_TRUE(w.answers.texts.back().contains("www.halvik.example/download"));
    }
    w.endpoints({"down", "ann", "ann"});
    updater::get_mem(run);
    EXPECT_TRUE(run.llContinueOn);
    EXPECT_EQ(w.updateFilesIn(w.system), "exe");
}

}  // namespace
