#include "core/client/create_files.h"

#include <gtest/gtest.h>

#include <QDir>

#include "support/answers.h"
#include "support/client.h"

using namespace core;

namespace {

struct CreateFiles : testing::Test {
    NewUser user;
    Answers answers;
    const QString abc = user.makeClient("ABC"), other = user.makeClient("OTHER", "Other, Inc.");
    const QStringList before = files();

    QStringList files() const {
        return QDir(settings().gcDataDir).entryList(QDir::AllEntries | QDir::Hidden);
    }
};

TEST_F(CreateFiles, LeavesEverythingAsItWas) {
    EXPECT_TRUE(Create_Files_OK(settings().gcDataDir + "NEW CLIENT.ZIP"));
    EXPECT_TRUE(Create_Files_OK(settings().gcDataDir + "NEW CLIENT", abc));
    EXPECT_TRUE(Create_Files_OK(other, abc));
    EXPECT_EQ(files(), before);
    EXPECT_EQ(companyOf(other), "Other, Inc.");
}

TEST_F(CreateFiles, RefusesWhatCannotWork) {
    answers.expect("UNABLE TO CREATE FILE!");
    EXPECT_FALSE(Create_Files_OK(user.path("missing/ABC"), abc));
    answers.expect("FILENAME ENTER THE SAME!");
    EXPECT_FALSE(Create_Files_OK(settings().gcDataDir + "../ZRVDATA/ABC", abc));
    answers.expect("FILE CAN NOT BE COPIED OR DUPLICATED!");
    EXPECT_FALSE(Create_Files_OK(abc, user.path("missing/ABC")));
    EXPECT_EQ(files(), before);
}

}  // namespace
