#include "platform/folders.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

using namespace platform;

namespace {

// An environment variable for the length of a test.
class Environment {
   public:
    Environment(const char* name, const QString& value) : name_(name), before_(qgetenv(name)) {
        value.isEmpty() ? qunsetenv(name) : qputenv(name, value.toUtf8());
    }
    ~Environment() { before_.isNull() ? qunsetenv(name_) : qputenv(name_, before_); }
    Environment(const Environment&) = delete;

   private:
    const char* name_;
    QByteArray before_;
};

// Windows paths are worked out on every system, so they can be tested here.
QString backslashes(QString path) { return path.replace('/', '\\'); }

TEST(Folders, SystemFolderLiesInTheProfile) {
    const struct {
        const char *profile, *folder, *ofAll;
    } users[] = {
        {"C:\\Users\\jo", "C:\\Users\\jo\\AppData\\Local\\ZRV06\\", "C:\\Users\\jo\\ZRV06\\"},
        {"/home/jo/", "\\home\\jo\\AppData\\Local\\ZRV06\\", "\\home\\jo\\ZRV06\\"},
        {"C:\\Documents and Settings\\jo",
         "C:\\Documents and Settings\\jo\\Application Data\\ZRV06\\",
         "C:\\Documents and Settings\\jo\\Application Data\\ZRV06\\"},
    };
    for (const auto& user : users) {
        const Environment own("USERPROFILE", user.profile), all("ALLUSERSPROFILE", user.profile);
        EXPECT_EQ(backslashes(systemFolder("ZRV06", For::User)), user.folder);
        EXPECT_EQ(backslashes(systemFolder("ZRV06", For::AllUsers)), user.ofAll);
    }
}

#ifndef Q_OS_WIN
TEST(Folders, WithoutProfileTheSystemsOwnConventionHolds) {
    const Environment own("USERPROFILE", {}), all("ALLUSERSPROFILE", {});
    const Environment home("HOME", "/home/jo"), data("XDG_DATA_HOME", {});
    EXPECT_EQ(systemFolder("ZRV06", For::User), "/home/jo/.local/share/ZRV06/");
    EXPECT_EQ(systemFolder("ZRV06", For::AllUsers), "/home/jo/.local/share/ZRV06/");
    EXPECT_EQ(startOfDataFolder(), "/home/jo/");
    const Environment profile("USERPROFILE", "/profiles/ann");
    EXPECT_EQ(startOfDataFolder(), "/profiles/ann/");
}
#endif

TEST(Folders, RootsOfPaths) {
    const struct {
        const char *path, *root;
    } paths[] = {{"C:\\ZRVDATA\\ABC.B1", "C:\\"},
                 {"c:", "c:\\"},
                 {"\\\\server\\share\\folder\\ABC", "\\\\server\\share\\"},
                 {"\\\\server\\share", "\\\\server\\share\\"},
                 {"", ""}};
    for (const auto& [path, root] : paths)
        EXPECT_EQ(rootOf(path), root);

    EXPECT_TRUE(isReachable(QDir::tempPath() + "/not/there/yet"));
    EXPECT_FALSE(isReachable("Q:\\ZRVDATA\\"));
    EXPECT_FALSE(isReachable("\\\\no-server\\share\\"));
    EXPECT_FALSE(isReachable(""));
}

TEST(Folders, OneFileUnderSeveralNames) {
    const QTemporaryDir folder;
    const auto path = [&](const char* name) { return folder.filePath(name); };
    const auto make = [&](const char* name) {
        ASSERT_TRUE(QFile(path(name)).open(QFile::WriteOnly));
    };
    make("ABC.B1");
    make("ABD.B1");
    ASSERT_TRUE(QDir(folder.path()).mkdir("sub"));
    ASSERT_TRUE(QFile::link(folder.path(), path("link")));

    const struct {
        const char *a, *b;
        bool same;
    } pairs[] = {{"ABC.B1", "abc.b1", true},
                 {"ABC.B1", "sub/../ABC.B1", true},
                 {"ABC.B1", "link/Abc.B1", true},
                 {"ABC.B1", "ABD.B1", false},
                 {"ABC.B1", "NEW.B1", false},
                 {"NEW.B1", "link/new.b1", true},
                 {"NEW.B1", "sub/NEW.B1", false},
                 {"none/NEW.B1", "NONE/new.b1", true},
                 {"none/NEW.B1", "other/NEW.B1", false},
                 {".", "link/", true}};
    for (const auto& pair : pairs)
        EXPECT_EQ(isSameFile(path(pair.a), path(pair.b)), pair.same) << pair.a << " " << pair.b;
}

TEST(Folders, SpaceOnADriveWhoseFolderIsStillToBeMade) {
    const QTemporaryDir folder;
    const QString later = folder.filePath("not/there/yet/ABC.B1");
    EXPECT_GT(freeSpace(later), 0);
    EXPECT_GE(driveSize(later), freeSpace(later));
    EXPECT_EQ(driveSize(later), driveSize(folder.path()));
    EXPECT_EQ(freeSpace("Q:\\ZRVDATA\\"), 0);
}

TEST(Folders, TemporaryFilesOfLivingProcessesStay) {
    const QTemporaryDir folder;
    const auto make = [&](const QString& path) { ASSERT_TRUE(QFile(path).open(QFile::WriteOnly)); };
    const QString ended = "4194305";  // no system gives such a number
    make(temporaryPath(folder.path()));
    make(temporaryPath(folder.path(), ".CDX"));
    for (const QString& name :
         {"ZRV06_" + ended + "_AB.TMP", QString("ZRV06_OLD.TMP"), QString("ZRV06_1_AB.TMP"),
          QString("ZRV061234.TMP"), QString("LETTER.TMP")})
        make(folder.filePath(name));

    eraseTemporaryFiles(folder.path());
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files, QDir::Name),
              QStringList({"LETTER.TMP", "ZRV061234.TMP", "ZRV06_1_AB.TMP"}));
}

}  // namespace
