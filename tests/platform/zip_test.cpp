#include "platform/transfer/zip.h"

#include <gtest/gtest.h>
#include <zip.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <random>

#include "support/files.h"
#include "support/reads.h"
#include "tables/error.h"
#include "tables/file.h"

namespace platform {
namespace {

using tables::File;
using tables::TableError;
using tables::Trouble;

class Zip : public testing::Test {
   protected:
    QString path(const QString& name) const { return folder.filePath(name); }
    QString write(const QString& name, const QByteArray& content) const {
        writeFile(path(name), content);
        return path(name);
    }
    QByteArray read(const QString& name) const { return readFile(path(name)); }
    QStringList names() const { return QDir(folder.path()).entryList(QDir::Files | QDir::Hidden); }

    // Unpacks everything into files 0, 1, ...
    bool unpack(const ZipArchive& archive, const Progress& progress = {}) const {
        std::vector<ZipArchive::Extraction> wanted;
        for (const ZipArchive::Member& member : archive.members())
            wanted.push_back({member, path(QString::number(wanted.size()))});
        return archive.extract(wanted, progress);
    }
    // With names that writeZip() would never store.
    void makeForeign(const QString& archive, const QList<QByteArray>& members,
                     const char* password = nullptr) const {
        zip_t* zip = zip_open(QFile::encodeName(path(archive)), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        for (const QByteArray& member : members) {
            const zip_int64_t place =
                zip_file_add(zip, member, zip_source_buffer(zip, "foreign", 7, 0), 0);
            ASSERT_GE(place, 0);
            if (password)
                zip_file_set_encryption(zip, zip_uint64_t(place), ZIP_EM_AES_256, password);
        }
        ASSERT_EQ(zip_close(zip), 0);
    }

    const QTemporaryDir folder;
};

TEST_F(Zip, GivesBackWhatWasPacked) {
    const QByteArray large(3'000'000, 'x');
    const QStringList files{write("ABC.B1", "company"), write("ABC.B2", large),
                            write("Café.B3", "")};
    const QDateTime time(QDate(2024, 12, 31), QTime(13, 45, 10));
    QFile dated(files[0]);
    ASSERT_TRUE(dated.open(QFile::ReadWrite) &&
                dated.setFileTime(time, QFile::FileModificationTime));
    dated.close();
    write("A.ZIP", "an older archive");

    double last = 0;
    ASSERT_TRUE(writeZip(path("a.zip"), files, [&](double done) {
        EXPECT_GE(done, last);
        last = done;
        return true;
    }));
    EXPECT_EQ(last, 1.0);
    EXPECT_EQ(names(), QStringList({"A.ZIP", "ABC.B1", "ABC.B2", "Café.B3"}));
    EXPECT_LT(read("A.ZIP").size(), 5000);

    const ZipArchive archive(path("a.zip"));
    QStringList packed;
    for (const ZipArchive::Member& member : archive.members())
        packed += member.path;
    EXPECT_EQ(packed, QStringList({"ABC.B1", "ABC.B2", "Café.B3"}));
    EXPECT_EQ(archive.members()[0].time, time);
    EXPECT_EQ(archive.members()[1].size, large.size());
    ASSERT_TRUE(unpack(archive));
    EXPECT_EQ(read("0"), "company");
    EXPECT_EQ(read("1"), large);
    EXPECT_EQ(read("2"), "");
    EXPECT_EQ(QFileInfo(path("0")).lastModified(), time);
}

TEST_F(Zip, ReadsAndWritesInLargePieces) {
    QByteArray noise(8'000'000, '\0');  // which stays as long
    std::ranges::generate(noise,
                          [random = std::minstd_rand(1)]() mutable { return char(random()); });
    const QString file = write("ABC.B2", noise);
    int writes = 0;
    File::onChange = [&](const File::Change&) { ++writes; };
    const int reads = readsDuring([&] {
        writeZip(path("a.zip"), {file});
        unpack(ZipArchive(path("a.zip")));
    });
    File::onChange = nullptr;
    EXPECT_LT(reads + writes, 400);
    EXPECT_TRUE(read("0") == noise);
}

TEST_F(Zip, ReadsPackagesThatUnpackThemselves) {
    ASSERT_TRUE(writeZip(path("A.ZIP"), {write("ZRV.EXE", "program"), write("ZRV.HTM", "page")}));
    const QByteArray program = QByteArray("MZ\x90") + QByteArray(70'000, 'p');
    for (const QByteArray& signature : {QByteArray(), QByteArray(9'000, 's')}) {
        write("UPD.EXE", program + read("A.ZIP") + signature);
        ASSERT_TRUE(unpack(ZipArchive(path("UPD.EXE"))));
        EXPECT_EQ(read("0"), "program");
        EXPECT_EQ(read("1"), "page");
        QFile::remove(path("0"));
        QFile::remove(path("1"));
    }
}

TEST_F(Zip, TellsNamesThatLeadElsewhere) {
    const struct {
        QByteArray name;
        const char* path;
    } members[] = {{"ABC.B1", "ABC.B1"},
                   {"help\\new\\page.htm", "help/new/page.htm"},
                   {"CONTROL.TXT", "CONTROL.TXT"},
                   {"../ABC.B1", ""},
                   {"a/../../ABC.B2", ""},
                   {"..\\ABC.B3", ""},
                   {"/etc/passwd", ""},
                   {"C:\\ABC.B1", ""},
                   {"C:ABC.B1", ""},
                   {"ABC.B1:stream", ""},
                   {"a//b", ""},
                   {"nul", ""},
                   {"a/COM1.txt", ""},
                   {"aux .B1", ""},
                   {"ABC.B1.", ""},
                   {"ABC.B1 ", ""},
                   {"ABC\n", ""},
                   {"AB?.B1", ""}};
    QList<QByteArray> names;
    for (const auto& member : members)
        names += member.name;
    makeForeign("A.ZIP", names + QList<QByteArray>{"folder/"});
    const ZipArchive archive(path("A.ZIP"));
    ASSERT_EQ(archive.members().size(), std::size(members));
    for (std::size_t i = 0; i < std::size(members); ++i)
        EXPECT_EQ(archive.members()[i].path, members[i].path) << members[i].name.toStdString();
}

TEST_F(Zip, LeavesEverythingAsItWasWhenItIsStopped) {
    const QStringList files{write("ABC.B1", QByteArray(200'000, 'a')), write("ABC.B2", "b")};
    write("A.ZIP", "an older archive");
    const QStringList before = names();
    for (double end : {0.0, 0.5, 1.0})
        EXPECT_FALSE(writeZip(path("A.ZIP"), files, [&](double done) { return done < end; }));
    EXPECT_EQ(read("A.ZIP"), "an older archive");
    EXPECT_EQ(names(), before);

    ASSERT_TRUE(writeZip(path("A.ZIP"), files));
    const ZipArchive archive(path("A.ZIP"));
    for (double end : {0.0, 1.0})
        EXPECT_FALSE(unpack(archive, [&](double done) { return done < end; }));
    EXPECT_EQ(names(), before);
}

TEST_F(Zip, LeavesEverythingAsItWasWhenADiskFails) {
    const QStringList files{write("ABC.B1", "company"), write("ABC.B2", QByteArray(200'000, 'b'))};
    write("A.ZIP", "an older archive");
    const QStringList before = names();
    struct Undisturbed {
        ~Undisturbed() { File::onChange = nullptr; }
    } undisturbed;

    // At the first change, the second, and so on until there are no more.
    const auto failEverywhere = [&](auto work) {
        for (int failing = 1;; ++failing) {
            int changes = 0;
            File::onChange = [&](const File::Change& change) {
                // Behind this one everything stands in its place.
                if (change.what == std::string_view("flush folder")) return;
                if (++changes == failing) throw TableError(Trouble::Full, change.path, "full");
            };
            try {
                work();
                EXPECT_GT(failing, 3);
                File::onChange = nullptr;
                return;
            } catch (const TableError& error) {
                EXPECT_EQ(error.trouble, Trouble::Full);
            }
            File::onChange = nullptr;
            EXPECT_EQ(names(), before) << failing;
        }
    };
    failEverywhere([&] {
        EXPECT_EQ(read("A.ZIP"), "an older archive");
        writeZip(path("A.ZIP"), files);
    });
    const ZipArchive archive(path("A.ZIP"));
    failEverywhere([&] { unpack(archive); });
    EXPECT_EQ(read("0"), "company");
}

TEST_F(Zip, RefusesWhatCannotBeUnpacked) {
    const auto refusal = [&](auto work) -> std::string {
        try {
            work();
        } catch (const TableError& error) {
            EXPECT_EQ(error.file, path("A.ZIP"));
            return error.detail.toStdString();
        }
        return "nothing";
    };
    makeForeign("A.ZIP", {"ABC.B1"}, "secret");
    EXPECT_EQ(refusal([&] { unpack(ZipArchive(path("A.ZIP"))); }), "it is encrypted");
    write("A.ZIP", "not an archive at all");
    EXPECT_EQ(refusal([&] { ZipArchive(path("A.ZIP")); }), "Not a zip archive");
    write("A.ZIP", "");
    EXPECT_NE(refusal([&] { ZipArchive(path("A.ZIP")); }), "nothing");
}

// Whatever byte is wrong: the right content, or a refusal that leaves nothing behind.
TEST_F(Zip, NeverGivesDamagedFiles) {
    const QByteArray content = "0123456789 0123456789 0123456789";
    ASSERT_TRUE(writeZip(path("A.ZIP"), {write("ABC.B1", content)}));
    const QByteArray good = read("A.ZIP");
    const QStringList before = names();
    int refused = 0;
    const auto tryArchive = [&](const QByteArray& bytes, const QString& what) {
        write("A.ZIP", bytes);
        try {
            const ZipArchive archive(path("A.ZIP"));
            unpack(archive);
            if (!archive.members().empty()) {
                EXPECT_EQ(read("0"), content) << what.toStdString();
            }
        } catch (const TableError&) {
            ++refused;
            EXPECT_EQ(names(), before) << what.toStdString();
        }
        QFile::remove(path("0"));
    };
    for (qsizetype at = 0; at < good.size(); ++at) {
        for (char change : {'\x01', '\x80', '\xFF'}) {
            QByteArray bad = good;
            bad[at] = char(bad[at] ^ change);
            tryArchive(bad, QString("byte %1").arg(at));
        }
        tryArchive(good.first(at), QString("length %1").arg(at));
    }
    EXPECT_GT(refused, good.size());
}

}  // namespace
}  // namespace platform
