#include "core/client/client_archives.h"

#include <gtest/gtest.h>
#include <zip.h>

#include <QDir>
#include <QFile>

#include "support/answers.h"
#include "support/client.h"
#include "support/files.h"
#include "support/processes.h"
#include "tables/error.h"
#include "tables/set_lock.h"
#include "tables/structure.h"
#include "tables/unit.h"
#include "tables/units/side_file.h"

namespace core {
namespace {

using platform::ZipArchive;
using tables::File;
using tables::TableError;
using tables::Trouble;
using Others = NewClientFile::Others;

class ClientArchives : public testing::Test {
   protected:
    ~ClientArchives() override { File::onChange = nullptr; }

    static QStringList namesIn(const QString& folder) {
        return QDir(folder).entryList(QDir::Files | QDir::Hidden);
    }
    static void rename(const QString& stem, const char* company) {
        setField(stem, Member::COPRO, 1, "COMPANY", company);
    }

    Quickly quickly;
    NewUser user;
    Answers answers;
    const QString folder = settings().gcDataDir;
    const QString abc = user.makeClient("ABC");
    const QString zip = folder + "A.ZIP";
};

TEST_F(ClientArchives, HoldEveryFileOfTheName) {
    user.makeClient("ABC_2");
    for (const char* own : {"ABC.XLS", "abc.old.txt", ".ABC.TMP", "ABCD.TXT"})
        writeFile(folder + own, "the accountant's own");
    const QStringList files = filesNamed(abc);
    EXPECT_EQ(files.size(), 18);
    EXPECT_TRUE(files.contains(folder + "abc.old.txt"));
    ASSERT_TRUE(packFiles(zip, filesIn(folder)));
    ASSERT_TRUE(packFiles(zip, filesIn(folder)));  // not itself
    const ZipArchive all(zip);
    EXPECT_EQ(all.members().size(), 2 * 16u + 3);
    EXPECT_EQ(clientFilesIn(all), QStringList({"ABC", "ABC_2"}));
}

// Nobody waits for the accountant's own files, wherever they stand in the folder.
TEST_F(ClientArchives, ArePackedBetweenTwoEntries) {
    writeFile(abc + ".A", QByteArray(3 << 20, 'a'));
    std::vector<bool> isHeld;
    ASSERT_TRUE(packFiles(zip, filesNamed(abc), [&](double) {
        isHeld.push_back(tables::runInProcess([&] {
            const tables::TableSet set = tables::setOf(abc + ".B2");
            if (tables::SetLock::tryTake(set)) _exit(1);
        }));
        return true;
    }));
    EXPECT_TRUE(std::ranges::find(isHeld, true) != isHeld.end());
    EXPECT_FALSE(isHeld.back());
}

TEST_F(ClientArchives, PutBackWhatWasThereAndNothingOfTheAccountants) {
    writeFile(abc + ".XLS", "his table");
    writeFile(abc + ".DOC", "his letter");
    writeFile(abc + ".VTB", "filter");
    ASSERT_TRUE(QFile::remove(abc + ".B4X"));
    ASSERT_TRUE(packFiles(zip, filesNamed(abc)));
    openMember(abc, Member::CTH);  // with an index again

    SelectedClient& client = selectedClient();
    client.glFileSelected = true;
    client.gcFileSelected = abc;
    rename(abc, "Another Company");
    writeFile(abc + ".XLS", "his new table");
    writeFile(abc + ".B6A", "entries of the closed year");
    writeFile(abc + ".VTB", "another filter");
    ASSERT_TRUE(QFile::remove(abc + ".DOC"));

    ASSERT_TRUE(putBackClientFile(ZipArchive(zip), "abc", abc, Others::Stay));
    EXPECT_EQ(client.gcCompany, "Miller & Sons");
    EXPECT_EQ(companyOf(abc), "Miller & Sons");
    EXPECT_EQ(readFile(abc + ".VTB"), "filter");
    EXPECT_EQ(readFile(abc + ".DOC"), "his letter");
    EXPECT_EQ(readFile(abc + ".XLS"), "his new table");
    EXPECT_EQ(readFile(abc + ".B6A"), "entries of the closed year");
    EXPECT_FALSE(QFile::exists(abc + ".B4X"));  // it was the replaced table's

    ASSERT_TRUE(putBackClientFile(ZipArchive(zip), "ABC", abc, Others::Go));
    EXPECT_FALSE(QFile::exists(abc + ".B6A"));
    ASSERT_TRUE(putBackClientFile(ZipArchive(zip), "ABC", folder + "NEW", Others::Go));
    EXPECT_EQ(companyOf(folder + "NEW"), "Miller & Sons");
    EXPECT_EQ(readFile(folder + "NEW.DOC"), "his letter");
}

TEST_F(ClientArchives, OfAnOlderReleaseBringTheirOwnClosingAccount) {
    const auto closeInto = [&](const char* ACNO) {
        setField(abc, Member::COPRO, 1, "ACCLOSE", ACNO);
        Make_B(Member::ACCLOSE, abc);
    };
    closeInto("3900");
    ASSERT_TRUE(QFile::remove(abc + ".B11"));
    ASSERT_TRUE(packFiles(zip, filesNamed(abc)));
    for (const Others others : {Others::Stay, Others::Go}) {
        closeInto("3000");
        ASSERT_TRUE(putBackClientFile(ZipArchive(zip), "ABC", abc, others));
        const Table ACCLOSE = openMember(abc, Member::ACCLOSE);
        ASSERT_EQ(ACCLOSE.recordCount(), 1u);
        EXPECT_EQ(ACCLOSE.record(1).text(ACCLOSE.field("ACNO")), "3900");
    }
}

TEST_F(ClientArchives, PutOtherFilesWhereThereAreNone) {
    writeFile(folder + "NOTES.TXT", "notes");
    writeFile(folder + "LIST.TXT", "list");
    ASSERT_TRUE(packFiles(zip, filesIn(folder)));
    writeFile(folder + "NOTES.TXT", "new notes");
    ASSERT_TRUE(QFile::remove(folder + "LIST.TXT"));
    eraseClientFile(abc);
    ASSERT_TRUE(putBackOtherFiles(ZipArchive(zip), folder));
    EXPECT_EQ(namesIn(folder), QStringList({"A.ZIP", "LIST.TXT", "NOTES.TXT"}));
    EXPECT_EQ(readFile(folder + "NOTES.TXT"), "new notes");
    EXPECT_EQ(readFile(folder + "LIST.TXT"), "list");
}

TEST_F(ClientArchives, LeadNowhereOutsideTheFolder) {
    zip_t* foreign = zip_open(QFile::encodeName(zip), ZIP_CREATE, nullptr);
    for (const char* name : {"ABC.B1", "abc.b1", "../ABC.B2", "../OUTSIDE.TXT", "INSIDE.TXT"})
        ASSERT_GE(zip_file_add(foreign, name, zip_source_buffer(foreign, "text", 4, 0), 0), 0);
    ASSERT_EQ(zip_close(foreign), 0);
    const QStringList before = namesIn(folder);
    const ZipArchive archive(zip);
    EXPECT_TRUE(putBackOtherFiles(archive, folder));
    EXPECT_TRUE(QFile::remove(folder + "INSIDE.TXT"));
    EXPECT_THROW(putBackClientFile(archive, "ABC", abc, Others::Go), TableError);  // no table
    EXPECT_EQ(namesIn(folder), before);
    EXPECT_EQ(companyOf(abc), "Miller & Sons");
    EXPECT_EQ(namesIn(user.path("")), QStringList());
}

// At every change to the disk that fails, and wherever the user stops it.
TEST_F(ClientArchives, LeaveTheClientFileAsItWasWhenTheyCannotPutItBack) {
    writeFile(abc + ".DOC", "his letter");
    ASSERT_TRUE(packFiles(zip, filesNamed(abc)));
    ASSERT_TRUE(QFile::remove(abc + ".DOC"));
    rename(abc, "Another Company");
    const QStringList before = namesIn(folder);
    const ZipArchive archive(zip);

    for (double end : {0.0, 0.5, 1.0}) {
        EXPECT_FALSE(putBackClientFile(archive, "ABC", abc, Others::Go,
                                       [&](double done) { return done < end; }));
        EXPECT_EQ(companyOf(abc), "Another Company");
        EXPECT_EQ(namesIn(folder), before);
    }
    // Once files are being exchanged, whoever opens the client file next finishes that.
    int putBack = 0;
    for (int failing = 1;; ++failing) {
        rename(abc, "Another Company");
        int changes = 0;
        File::onChange = [&](const File::Change& change) {
            if (++changes == failing) throw TableError(Trouble::Full, change.path, "full");
        };
        try {
            putBackClientFile(archive, "ABC", abc, Others::Go);
        } catch (const TableError& error) {
            EXPECT_EQ(error.trouble,
                      companyOf(abc) == "Miller & Sons" ? Trouble::InDoubt : Trouble::Full);
        }
        File::onChange = nullptr;
        if (companyOf(abc) == "Miller & Sons") ++putBack;
        if (changes < failing) break;
        EXPECT_EQ(companyOf(abc), putBack ? "Miller & Sons" : "Another Company") << failing;
        QStringList after = namesIn(folder);
        after.removeOne("ABC.DOC");
        EXPECT_EQ(after, before) << failing;
    }
    EXPECT_GT(putBack, 1);
}

TEST_F(ClientArchives, RefuseDamagedTablesAndFilesInUse) {
    const auto refusal = [&](const QString& archive) {
        try {
            putBackClientFile(ZipArchive(archive), "ABC", abc, Others::Go);
        } catch (const TableError& error) {
            return std::pair(error.trouble, QFileInfo(error.file).fileName());
        }
        return std::pair(Trouble::Failed, QString("nothing"));
    };
    const QString other = user.path("other/ABC");
    QDir(user.folder.path()).mkpath("other");
    copyClientFile(abc, other);
    QFile accounts(other + ".B2");
    ASSERT_TRUE(accounts.resize(100));
    ASSERT_TRUE(platform::writeZip(zip, filesNamed(other)));
    EXPECT_NE(refusal(zip).second, "nothing");
    ASSERT_TRUE(QFile::remove(other + ".B1"));
    ASSERT_TRUE(platform::writeZip(zip, filesNamed(other)));
    EXPECT_EQ(refusal(zip).first, Trouble::NotFound);

    ASSERT_TRUE(packFiles(zip, filesNamed(abc)));
    const tables::Table journals = openMember(abc, Member::JRLS);
    EXPECT_EQ(refusal(zip), std::pair(Trouble::InUse, QString("ABC.B8")));
    EXPECT_EQ(companyOf(abc), "Miller & Sons");
}

TEST_F(ClientArchives, ReplaceAClientFileOnlyByAWholeOne) {
    const QString other = user.path("other/ABC");
    QDir(user.folder.path()).mkpath("other");
    const auto put = [&](const char* from, const char* to) {
        return [=] { writeFile(other + to, readFile(other + from)); };
    };
    const std::function<void()> harms[] = {[&] { QFile::remove(other + ".B2"); },
                                           [&] { QFile::remove(other + ".B8"); },
                                           put(".B7", ".B2"),
                                           put(".B11", ".B2"),
                                           put(".B2", ".B1"),
                                           put(".B4", ".B6"),
                                           put(".B6", ".B4"),
                                           put(".B5", ".B7"),
                                           put(".B8", ".B3"),
                                           [&] { tables::emptyTable(other + ".B1"); }};
    const Content before = contentOf(folder);
    const QString archive = user.path("A.ZIP");
    for (const auto& harm : harms) {
        SCOPED_TRACE(&harm - harms);
        restore(folder, before);
        copyClientFile(abc, other);
        harm();
        ASSERT_TRUE(packFiles(archive, filesNamed(other)));
        for (const Others others : {Others::Go, Others::Stay})
            EXPECT_THROW(putBackClientFile(ZipArchive(archive), "ABC", abc, others), TableError);
        EXPECT_THROW(copyClientFile(other, abc), TableError);
        EXPECT_TRUE(contentOf(folder) == before);
    }

    // Of an older release, and without indexes and closing accounts.
    restore(folder, before);
    copyClientFile(abc, other);
    put(".B7", ".B5")();
    QStringList tables;
    for (const MemberTable& table : memberTables().first(8))
        tables += other + table.extension;
    ASSERT_TRUE(packFiles(archive, tables));
    EXPECT_TRUE(putBackClientFile(ZipArchive(archive), "ABC", abc, Others::Go));
}

TEST_F(ClientArchives, NeitherTakeNorBringHiddenFiles) {
    zip_t* foreign = zip_open(QFile::encodeName(zip), ZIP_CREATE, nullptr);
    for (const char* name : {".ABC.unit", ".~X.B1", ".git/config", "SUB/.profile", "SUB/A.TXT"})
        ASSERT_GE(zip_file_add(foreign, name, zip_source_buffer(foreign, "text", 4, 0), 0), 0);
    ASSERT_EQ(zip_close(foreign), 0);
    const QString target = user.path("target");
    EXPECT_EQ(clientFilesIn(ZipArchive(zip)), QStringList());
    ASSERT_TRUE(putBackOtherFiles(ZipArchive(zip), target));
    EXPECT_EQ(QDir(target).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
              QStringList("SUB"));
    EXPECT_EQ(namesIn(target + "/SUB"), QStringList("A.TXT"));

    writeFile(folder + ".SECRET", "text");
    ASSERT_TRUE(packFiles(zip, {folder + ".SECRET", abc + ".B1"}));
    EXPECT_EQ(ZipArchive(zip).members().size(), 1u);
}

TEST_F(ClientArchives, ASideFileReachesOnlyItsOwnClientFile) {
    const QString other = user.makeClient("OTHER");
    for (const char* own : {"LETTER.DOCX", "ABC.DOCX"})
        writeFile(folder + own, "the accountant's own");
    const Content before = contentOf(folder);
    const auto expectNotCarriedOut = [&](const tables::Note& note) {
        tables::SideFile::create(tables::setOf(memberPath(abc, Member::COA)), note);
        EXPECT_EQ(companyOf(abc), "Miller & Sons");
        EXPECT_TRUE(contentOf(folder) == before);
        restore(folder, before);
    };
    for (const tables::Replacement& file : {tables::Replacement{other + ".B2", {}},
                                            {folder + "LETTER.DOCX", {}},
                                            {abc + ".DOCX", {}},
                                            {other + ".B2", abc + ".B2"},
                                            {abc + ".B2", other + ".B2"}}) {
        SCOPED_TRACE(file.target.toStdString());
        expectNotCarriedOut({.tables = {}, .exchange = {{abc + ".B9", {}}, file}});
    }
    tables::Note::Table journals;
    journals.path = other + ".B8";
    journals.recordLength = memberTable(Member::JRLS).recordLength;
    journals.count = 2;
    const std::string third = openMember(other, Member::JRLS).record(3).bytes();
    journals.appended = third;
    expectNotCarriedOut(
        {.state = tables::Note::State::Failed, .tables = {journals}, .exchange = {}});
}

TEST_F(ClientArchives, ReplaceATableThatCountsTooFewRecords) {
    {
        const tables::Table chart = openMember(abc, Member::COA);
        for (int i = 0; i < 12; ++i) {
            tables::Record account = chart.newRecord();
            tables::append(chart, account);
        }
    }
    ASSERT_TRUE(packFiles(zip, filesNamed(abc)));
    File::open(abc + ".B2")->write(4, "\2", 1);
    EXPECT_THROW(requireWholeTables(abc), TableError);
    ASSERT_TRUE(putBackClientFile(ZipArchive(zip), "ABC", abc, Others::Go));
    EXPECT_EQ(openMember(abc, Member::COA).recordCount(), 12u);
}

}  // namespace
}  // namespace core
