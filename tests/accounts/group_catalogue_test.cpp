#include <gmock/gmock.h>

#include "accounts/ready_made_sets.h"
#include "at_accounts.h"
#include "core/account_comparison.h"

namespace accounts {
namespace {

using Outcome = GroupCodes::Outcome;

struct Catalogue : AtAccounts {
    Catalogue() { selectSample(); }
    QString codesOf(const char* ACNO) { return stored(ACNO, "G1") + "/" + stored(ACNO, "G1S"); }
    static ListedAccount listed(const char* ACNO) {
        return ListedAccount::of(*core::findAccount(chart(), ACNO));
    }
};

TEST_F(Catalogue, SaysWhenAColleagueWasFirst) {
    GroupCodes codes(stem());
    EXPECT_EQ(codes.add(1, {"CASH "}), Outcome::Taken);
    EXPECT_EQ(codes.add(1, {"CAS"}), Outcome::Done);
    EXPECT_EQ(codes.add(10, {"CASH"}), Outcome::Done);
    EXPECT_EQ(codes.add(1, {"FIXED", "COST"}), Outcome::Taken);
    EXPECT_EQ(codes.add(1, {"CASH", "COST"}), Outcome::Done);
    EXPECT_EQ(codes.add(1, {"LAND", "COST"}, GroupCodes::Parent::Registered), Outcome::Gone);
    EXPECT_EQ(codes.rename(1, {"FIXED"}, "CASH"), Outcome::Taken);
    EXPECT_EQ(codes.rename(1, {"FIXED"}, "FIXED"), Outcome::Done);
    EXPECT_EQ(codes.rename(1, {"PLANT"}, "WORKS"), Outcome::Gone);
    EXPECT_EQ(codes.remove(1, {"FIXED", "LAND"}, {}), Outcome::Gone);
    EXPECT_EQ(codesOf("1053"), "FIXED/COST");
}

TEST_F(Catalogue, AssignsToTheRecordsThatWereListed) {
    GroupCodes codes(stem());
    store("1003", "PK", 8);  // that of 1053
    const std::vector<ListedAccount> marked = {
        listed("1053"), listed("1056"), listed("1004"), listed("1021"), {9999, 1}};
    tables::erase(chart(), marked[2].RECNO);
    store("1021", "PK", 77);
    EXPECT_EQ(codes.assign(1, {marked[0]}, "FIXED"), std::vector{true});
    EXPECT_EQ(codesOf("1053"), "FIXED/COST");
    codes.assign(1, {marked[0]}, "");
    EXPECT_EQ(codesOf("1053"), "/COST");
    EXPECT_EQ(codes.assign(1, marked, "FIX"), (std::vector{true, true, false, false, false}));
    EXPECT_EQ(codesOf("1056") + codesOf("1003") + codesOf("1021"), "FIX///");
}

// As older releases and imports have stored them.
TEST_F(Catalogue, KnowsCodesInSmallLetters) {
    for (const char* table : {".B2", ".B3"}) {
        QByteArray bytes = readFile(stem() + table);
        writeFile(stem() + table, bytes.replace("FIXED", "Fixed"));
    }
    core::Make_CDX(core::Member::LUPS, stem());
    GroupCodes codes(stem());
    EXPECT_EQ(codesOf("1053"), "FIXED/COST");
    EXPECT_EQ(core::codesInUse(stem(), 1).filter("fixed", Qt::CaseInsensitive),
              QStringList("FIXED"));
    EXPECT_EQ(codes.add(1, {"FIXED"}), Outcome::Taken);
    EXPECT_TRUE(codes.has(1, "FIXED", "COST"));
    EXPECT_TRUE(codes.addMissing(1, {{"fixed"}, {"Fixed", "Cost"}}).empty());
    const auto before = codes.accountsWith(1, {"FIXED"}).size();
    codes.assign(1, {listed("1001")}, "Fixed");
    EXPECT_EQ(codes.accountsWith(1, {"FIXED"}).size(), before + 1);
    EXPECT_EQ(codes.rename(1, {"FIXED"}, "PLANT"), Outcome::Done);
    EXPECT_EQ(codesOf("1053") + codesOf("1001"), "PLANT/COSTPLANT/");
}

TEST_F(Catalogue, TakesEachReadyMadeCodeOnce) {
    GroupCodes codes(stem());
    ASSERT_EQ(readyMadeSets().size(), 5u);
    EXPECT_EQ(codes.addMissing(1, readyMadeCodes(1)).size(), 25u);  // CASH is there
    for (const ReadyMadeSet& set : readyMadeSets()) {
        const std::vector<GroupCode> shipped = readyMadeCodes(set.NUM);
        std::vector<GroupCode> twice = shipped;
        twice.insert(twice.end(), shipped.begin(), shipped.end());
        EXPECT_EQ(codes.addMissing(set.NUM + 1, twice), shipped) << set.NUM;
        EXPECT_TRUE(codes.addMissing(set.NUM + 1, shipped).empty());
    }
}

TEST(PercentChange, HasTheSignOfTheChangeButForLiabilities) {
    const struct {
        int ACTNO;
        const char *change, *before, *percent;
    } cases[] = {{10, "50", "200", "25.00"},    {10, "-50", "-200", "-25.00"},
                 {50, "-50", "-200", "25.00"},  {70, "50", "-200", "-25.00"},
                 {80, "-50", "-200", "-25.00"}, {130, "-200", "-1000", "-20.00"},
                 {10, "500", "0", "0.00"},      {0, "17000", "12000", "141.67"}};
    for (const auto& [ACTNO, change, before, percent] : cases)
        EXPECT_EQ(core::percentChange(ACTNO, money(change), money(before)).toString(), percent);
}

TEST_F(Catalogue, TheTenthYearHasNoneBeforeIt) {
    using core::BeforeTenthYear;
    store("1053", "PY101", money("70"));
    const core::AccountChoice fixed{.include = core::AccountChoice::Include::GroupCode,
                                    .CODE = "FIXED"};
    EXPECT_EQ(core::twoYearRows(stem(), fixed, 1, 10, BeforeTenthYear::Zero).sum("DOL_CHG"),
              money("70"));
    EXPECT_EQ(core::twoYearRows(stem(), fixed, 1, 10, BeforeTenthYear::Itself).sum("PRIOR_BAL"),
              money("70"));
    EXPECT_EQ(core::twoYearRows(stem(), fixed, 1, 9, BeforeTenthYear::Zero).sum("DOL_CHG"),
              money("-70"));
}

}  // namespace
}  // namespace accounts
