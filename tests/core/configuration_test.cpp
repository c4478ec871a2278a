// The configuration from the first start on: made, loaded, repaired, replaced.
#include "core/configuration/configuration.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QDirIterator>
#include <QFile>

#include "core/client/selected_client.h"
#include "core/configuration/mail_profiles.h"
#include "core/configuration/pending_configuration.h"
#include "core/configuration/settings.h"
#include "core/configuration/table_master.h"
#include "folders.h"
#include "platform/folders.h"
#include "support/another_user.h"
#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"
#include "support/processes.h"
#include "tables/cursor.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {

namespace {

class ConfigurationTest : public testing::Test {
   protected:
    void start() {
        DECLARE_PUBLICS();
        MAKE_CFG();
    }
    QString stored(const char* field) const {
        const tables::Table table = openConfiguration();
        return table.record(1).text(table.field(field));
    }
    QByteArray bytes() const { return readFile(configurationPath()); }
    // All fields but those that `change` leaves out, or has changed.
    void rebuild(const std::function<bool(tables::Field&)>& change) {
        std::vector<tables::Field> fields = openConfiguration().layout().fields();
        std::erase_if(fields, [&](tables::Field& field) { return !change(field); });
        tables::changeFields(configurationPath(), fields);
    }

    NewUser user;
    Answers answers;
};

}  // namespace

TEST_F(ConfigurationTest, FirstStartMakesTheRecordAndTheFolders) {
    start();
    const QString data = platform::withSeparator(user.path("ZRVDATA"));
    const std::vector<std::pair<const char*, QString>> expected = {
        {"LASTFILE1", "1. " + data + "ABC"},
        {"LASTFILE8", "8."},
        {"LASTCOMP1", ""},
        {"DATADIR", data},
        {"BU_DEST", platform::withSeparator(data + "BACKUPS")},
        {"ARCDIR", platform::withSeparator(data + "ARCHIVES")},
        {"AUTOARC", "F"},
        {"CENTURY", "19"},
        {"ROLLOVER", "20"},
        {"FORMADJ", "100"},
        {"XPTHEMES", "T"},
        {"WTOOLBAR", "T"},
        {"DL_OPTION", "1"},
        {"DL_SOURCE", ""},
        {"DL_LAST", ""},
        {"PFP", "F"},
        {"RFP", "F"},
        {"RSHADING", "T"},
        {"ATB_RPT", "1"},
        {"AUTOSELECT", "T"},
        {"ACCTLIST", "T"},
        {"NO_BOOKS", "1"},
        {"BT1", "TX"},
        {"BT2", "BK"},
        {"BT3", "OT"},
        {"BT1D", "INCOME TAXES"},
        {"BT2D", "FINANCIAL STATEMENTS"},
        {"BT3D", "OTHER"},
        {"G1PROMPT", "Group 1"},
        {"G10PROMPT", "Group 10"},
        {"PY1PROMPT", "Prior Year 1"},
        {"PY10PROMPT", "Prior Year 10"},
        {"R1_CODE", "DO APP_MENU WITH 305"},
        {"R1_TIPS", "Chart of Accounts"},
        {"R8_CODE", "DO APP_MENU WITH 365"},
        {"R8_TIPS", "Journal Entries"},
        {"R9_CODE", ""},
        {"QANAME", "1"},
        {"QAOPEN", "2"},
        {"QADOCK", "2"},
        {"QALEFT", "-32768"},
        {"QATOP", "-32768"},
        {"QAWIDTH", "0"},
        {"QAHEIGHT", "0"},
        {"QACLICK", "1"},
        {"SMTP_D1", ""},
        {"SMTP_W2", ""}};
    for (const auto& [field, value] : expected)
        EXPECT_EQ(stored(field), value) << field;
    EXPECT_FALSE(VALIDATE_FS(configurationPath()));
    EXPECT_EQ(openConfiguration().layout().fields().size(), 115u);
    const tables::Table master(platform::programFolder() + "TABLE_MASTER.DBF", {.readOnly = true});
    tables::Cursor described(master);  // the row of the table itself
    ASSERT_TRUE(described.first());
    EXPECT_EQ(described.integer(master.field("RECSIZE")),
              openConfiguration().layout().recordLength());

    EXPECT_EQ(settings().gcDataDir, data);
    for (const QString& folder : {data, settings().gcBU_Dest, settings().gcArcDir})
        EXPECT_TRUE(folder.startsWith(data) && QDir(folder).exists()) << folder.toStdString();
    EXPECT_EQ(settings().gcLastFile[1], "1. " + data + "ABC");
    EXPECT_EQ(settings().gcLastFile[3], "3.");
    // The nine tables of the sample client with their seven indexes.
    EXPECT_EQ(QDir(data).entryList(QDir::Files | QDir::Hidden).size(), 16);
    EXPECT_EQ(selectedClient().gcBTD[2], "FINANCIAL STATEMENTS");
    EXPECT_EQ(selectedClient().gcGPrompt[10], "Group 10");
}

TEST_F(ConfigurationTest, SecondStartChangesNothing) {
    start();
    // All that there is for this user, with the times of the last writes.
    const auto files = [&] {
        QStringList files;
        QDirIterator each(user.folder.path(),
                          QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot,
                          QDirIterator::Subdirectories);
        while (each.hasNext())
            files += each.next() + each.fileInfo().lastModified().toString(Qt::ISODateWithMs);
        files.sort();
        return files;
    };
    const QByteArray configuration = bytes();
    const QStringList before = files();
    start();
    EXPECT_EQ(bytes(), configuration);
    EXPECT_EQ(files(), before);
}

TEST_F(ConfigurationTest, LoadsWhatIsStored) {
    start();
    const QString folder = user.path("elsewhere");
    ASSERT_TRUE(putInConfiguration({{"DATADIR", folder},
                                    {"BU_DEST", QString()},
                                    {"LASTFILE2", QString("2. /clients/ABC")},
                                    {"FORMADJ", tables::valueOf(125)},
                                    {"RFP", true},
                                    {"PY2PROMPT", QString("Budget")},
                                    {"R15_TIPS", QString("Groups")}}));
    start();
    EXPECT_EQ(stored("DATADIR"), folder);
    EXPECT_EQ(settings().gcDataDir, platform::withSeparator(folder));
    EXPECT_EQ(settings().gcBU_Dest, platform::withSeparator(folder + "/BACKUPS"));
    EXPECT_EQ(stored("BU_DEST"), settings().gcBU_Dest);
    EXPECT_EQ(settings().gcArcDir, platform::withSeparator(user.path("ZRVDATA/ARCHIVES")));
    EXPECT_TRUE(QDir(settings().gcBU_Dest).exists());
    EXPECT_EQ(settings().gcLastFile[2], "2. /clients/ABC");
    EXPECT_EQ(settings().gnFormAdj, 125);
    EXPECT_EQ(settings().gnDefSS, 125);
    EXPECT_TRUE(settings().glRFP);
    EXPECT_EQ(settings().gcPYPrompt[2], "Budget");
    EXPECT_EQ(settings().gaQRpts[15].caption, "Groups");
}

TEST_F(ConfigurationTest, ASelectedClientKeepsHisBooksAndCaptions) {
    start();
    selectClient(user.makeClient("ABC"));
    selectedClient().gcGPrompt[1] = "Tax lines";
    putInConfiguration({{"BT1", QString("OT")}, {"G1PROMPT", QString("Form 1120")}});
    CFG_TO_MEM();
    EXPECT_EQ(settings().gcBT[1], "OT");
    EXPECT_EQ(settings().gcGPrompt[1], "Form 1120");
    EXPECT_EQ(selectedClient().gcBT[1], "TX");
    EXPECT_EQ(selectedClient().gcGPrompt[1], "Tax lines");
}

// An older release puts loaded settings behind a deleted record; broken off, it leaves them deleted, too.
TEST_F(ConfigurationTest, SettingsThatAnOlderReleaseHasLoadedAreKept) {
    start();
    for (const bool isBrokenOff : {false, true}) {
        SCOPED_TRACE(isBrokenOff);
        {
            const tables::Table table = openConfiguration();
            tables::Record loaded = configurationIn(table);
            loaded.set(table.field("FORMADJ"), 125);
            loaded.set(table.field("LASTFILE1"), "1. /clients/ABC");
            loaded.set(table.field("SMTP_D1"), "Office");
            loaded.markDeleted(isBrokenOff);
            tables::Unit::run(table, [&](tables::Unit& unit) {
                unit.erase(table, configurationIn(table).number());
                unit.append(table, loaded);
            });
        }
        start();
        EXPECT_EQ(settings().gnFormAdj, 125);
        EXPECT_EQ(settings().gcLastFile[1], "1. /clients/ABC");
        EXPECT_EQ(mailProfile(1).description, "Office");
        ASSERT_TRUE(putInConfiguration({{"FORMADJ", tables::valueOf(92)}}));
        PendingConfiguration pending;
        pending.set("RFP", true);
        ASSERT_TRUE(pending.store());
        start();
        EXPECT_EQ(settings().gnFormAdj, 92);
        EXPECT_TRUE(settings().glRFP);
        EXPECT_EQ(openConfiguration().liveCount(), 1u);
    }
}

// It deletes them first, and then there may be nothing to load.
TEST_F(ConfigurationTest, SettingsThatAnOlderReleaseHasOnlyDeletedAreKept) {
    start();
    putInConfiguration(
        {{"FORMADJ", tables::valueOf(125)}, {"LASTFILE1", QString("1. /clients/ABC")}});
    tables::erase(openConfiguration(), 1);
    start();
    EXPECT_EQ(settings().gnFormAdj, 125);
    EXPECT_EQ(settings().gcLastFile[1], "1. /clients/ABC");
    EXPECT_EQ(openConfiguration().liveCount(), 1u);
}

// BT1 and G1PROMPT are the beginnings of other names; FORMADJ must not come back as 0 per cent.
TEST_F(ConfigurationTest, TablesOfOlderReleasesGetWhatTheyLack) {
    start();
    const QString password = "{s1}" + QString(75, 'x');
    putInConfiguration({{"BT1D", QString("OUR OWN BOOKS")},
                        {"SMTP_W1", QString("plain password")},
                        {"RFP", true},
                        {"DATADIR", user.path("elsewhere")},
                        {"LASTFILE1", QString("1. /clients/ABC")}});
    rebuild([](tables::Field& field) {
        if (field.name == "SMTP_W1") field.width = 15;
        const QByteArrayList lacking = {"RSHADING", "ATB_RPT",  "BT1",
                                        "FORMADJ",  "G1PROMPT", "BU_DEST"};
        return !lacking.contains(field.name);
    });
    start();
    EXPECT_FALSE(VALIDATE_FS(configurationPath()));
    EXPECT_TRUE(settings().glRShading);
    EXPECT_EQ(stored("ATB_RPT"), "1");
    EXPECT_EQ(settings().gcBT[1], "TX");
    EXPECT_EQ(settings().gnFormAdj, 100);
    EXPECT_EQ(settings().gcGPrompt[1], "Group 1");
    EXPECT_EQ(settings().gcBTD[1], "OUR OWN BOOKS");
    EXPECT_TRUE(settings().glRFP);
    EXPECT_EQ(settings().gcBU_Dest, platform::withSeparator(user.path("elsewhere/BACKUPS")));
    EXPECT_EQ(settings().gcLastFile[1], "1. /clients/ABC");
    EXPECT_EQ(stored("SMTP_W1"), "plain password");
    EXPECT_TRUE(putInConfiguration({{"SMTP_W1", password}}));
    EXPECT_EQ(stored("SMTP_W1"), password);
}

TEST_F(ConfigurationTest, AFolderThatCannotBeReachedIsNotMade) {
    start();
    for (const QString& folder : {QString("\\\\server\\share\\ZRVDATA"), QString("Q:\\ZRVDATA"),
                                  configurationPath() + "/ZRVDATA"}) {
        putInConfiguration({{"DATADIR", folder}, {"BU_DEST", QString()}});
        start();
        EXPECT_EQ(settings().gcDataDir, platform::withSeparator(folder));
        EXPECT_FALSE(QDir(folder).exists());
        EXPECT_EQ(settings().gcBU_Dest, "");
        EXPECT_EQ(settings().gcArcDir, "");
        EXPECT_EQ(stored("BU_DEST"), "");
    }
}

TEST_F(ConfigurationTest, APathThatIsTooLongIsTheUsualOneAgain) {
    const QString name(250, 'x');
    ASSERT_TRUE(QDir(user.folder.path()).mkpath(name));
    qputenv("USERPROFILE", user.path(name).toUtf8());
    start();
    EXPECT_EQ(stored("DATADIR"), "");
    EXPECT_EQ(settings().gcDataDir, platform::withSeparator(user.path(name) + "/ZRVDATA"));
    EXPECT_TRUE(QDir(settings().gcBU_Dest).exists());
    EXPECT_FALSE(putInConfiguration({{"LASTFILE1", "1. " + settings().gcDataDir + "ABC"}}));
    start();
    EXPECT_EQ(settings().gcLastFile[1], "1.");
}

TEST_F(ConfigurationTest, FoldersMayHaveNamesInAnyLetters) {
    const QString profile = user.path(QString::fromUtf8("Иван Петров"));
    ASSERT_TRUE(QDir().mkpath(profile));
    qputenv("USERPROFILE", profile.toUtf8());
    for (int times = 1; times <= 2; ++times) {
        start();
        EXPECT_EQ(settings().gcDataDir, platform::withSeparator(profile + "/ZRVDATA"));
        EXPECT_EQ(settings().gcArcDir, platform::withSeparator(profile + "/ZRVDATA/ARCHIVES"));
        EXPECT_EQ(settings().gcLastFile[1], "1. " + settings().gcDataDir + "ABC");
    }
}

// Cut off anywhere, overwritten, or no table at all: the program starts, and what there was is kept.
TEST_F(ConfigurationTest, ADamagedTableIsKeptBesideANewOne) {
    start();
    const QByteArray whole = bytes();
    const qsizetype header = whole.size() - openConfiguration().layout().recordLength() - 1;
    int n = 0;
    for (const QByteArray& damaged :
         {QByteArray(), whole.left(100), whole.left(header), whole.left(header + 5000),
          QByteArray(whole.size(), '\0'), QByteArray("a text of somebody")}) {
        writeFile(configurationPath(), damaged);
        answers.expect("CONFIGURATION DAMAGED!");
        start();
        EXPECT_EQ(settings().gnFormAdj, 100) << n;
        const QString kept = settings().gcSysFiles + QString("ZRV06_DAMAGED_%1.CFG").arg(++n);
        EXPECT_EQ(readFile(kept), damaged) << n;
    }
}

// Killed at any change to the disk, it leaves the user the settings and the sample client all the same.
// Most changes make the sample client, and there a few of them tell.
TEST_F(ConfigurationTest, ABrokenOffFirstStartIsFinished) {
    const Quickly quickly;
    for (int change = 1; tables::isKilledAt(change, [&] { start(); }); change += 1 + change / 20) {
        start();
        const tables::Record record = openConfiguration().record(1);
        EXPECT_FALSE(record.isDeleted()) << change;
        EXPECT_EQ(openConfiguration().recordCount(), 1u) << change;
        EXPECT_EQ(settings().gcBT[1], "TX") << change;
        EXPECT_EQ(settings().gcLastFile[1], "1. " + settings().gcDataDir + "ABC") << change;
        EXPECT_EQ(QDir(settings().gcDataDir).entryList(QDir::Files | QDir::Hidden).size(), 16)
            << change;
        for (const QString& folder : {settings().gcDataDir, settings().gcSysFiles})
            QDir(folder).removeRecursively(), QDir().mkpath(folder);
    }
}

// An update that broke off may have left half of the program's own tables.
TEST_F(ConfigurationTest, WithoutItsWholeDescriptionItIsLoadedAsItIs) {
    start();
    putInConfiguration({{"G1PROMPT", QString("Tax lines")}});
    rebuild([](tables::Field& field) { return field.name != "FORMADJ"; });
    const QByteArray before = bytes();

    platform::setProgramFolder(user.path("program"));
    const QString master = user.path("program/TABLE_MASTER.DBF");
    ASSERT_TRUE(QDir().mkpath(user.path("program")));
    ASSERT_TRUE(QFile::copy(SHIPPED_DATA "/TABLE_MASTER.DBF", master));
    const qint64 size = QFileInfo(master).size();
    for (const qint64 left : {size / 2, qint64(100), qint64(-1)}) {
        ASSERT_TRUE(left < 0 ? QFile::remove(master) : QFile::resize(master, left));
        start();
        EXPECT_EQ(settings().gcGPrompt[1], "Tax lines") << left;
        EXPECT_EQ(settings().gnFormAdj, 100) << left;
        EXPECT_EQ(bytes(), before) << left;
    }
}

TEST_F(ConfigurationTest, OneThatMayOnlyBeReadIsLoaded) {
    start();
    putInConfiguration({{"FORMADJ", tables::valueOf(125)}, {"BU_DEST", QString()}});
    for (const QString& folder : {user.folder.path(), settings().gcSysFiles})
        ASSERT_TRUE(QFile::setPermissions(folder, QFile::Permissions(0x7755)));
    ASSERT_TRUE(QFile::setPermissions(configurationPath(), QFile::Permissions(0x4444)));
    const AnotherUser other;
    start();
    EXPECT_EQ(settings().gnFormAdj, 125);
    EXPECT_EQ(settings().gcBU_Dest, platform::withSeparator(settings().gcDataDir + "BACKUPS"));
    EXPECT_FALSE(putInConfiguration({{"FORMADJ", tables::valueOf(100)}}));
}

TEST_F(ConfigurationTest, ANumberWithoutRoomIsThatOfANewOne) {
    start();
    rebuild([](tables::Field& field) {
        if (field.name == "FORMADJ") field.width = 12;
        return field.name != "ATB_RPT";
    });
    putInConfiguration({{"FORMADJ", tables::valueOf(12345678)}, {"RFP", true}});
    start();
    EXPECT_EQ(settings().gnFormAdj, 100);
    EXPECT_TRUE(settings().glRFP);
}

}  // namespace core
