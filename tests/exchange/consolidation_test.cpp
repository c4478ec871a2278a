#include "accounts/group_codes.h"
#include "at_exchange.h"
#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_files.h"
#include "core/clock.h"
#include "core/configuration/settings.h"
#include "core/ledger/balances.h"
#include "exchange/consolidation/file_accounts_consolidate.h"
#include "support/processes.h"
#include "support/sizes.h"
#include "support/worked_year.h"
#include "tables/file.h"
#include "tables/structure.h"

namespace exchange {
namespace {

using Mode = Consolidation::Mode;
using testing::HasSubstr;

struct Consolidating : AtExchange {
    Consolidating() {
        setAccountLength(4);
        addAccounts("ACNO ACNA ACTNO BB1 TR1 EB1 JE3 EB3 PY11", "a1|Cash|10|1|2|3|4|4|5");
        addEntries();
        addRows(other, Member::COA, "PK ACNO ACNA ACTYPE ACTNO JE1 EB1 PY11",
                "7|A1|Sales|Income|130|10|10|50\n8|2|Loan||50|-20|-20|60");
    }

    // Does this in the screen, with the other client listed.
    QString inScreen(const QString& name, const std::function<void()>& steps) {
        ConsolidationList list(stem);
        if (!list.has(other)) list.add(other);
        list.setTarget({name, data});
        FILE_ACCOUNTS_CONSOLIDATE screen;
        in(screen, steps);
        return screen.lcFileSelected;
    }

    const QString data = core::settings().gcDataDir;
    const QString other = user.makeClient("OTHER", "Other & Co"), target = data + "ALL";
};

TEST_F(Consolidating, TheSampleWithItsCopyIsTwiceTheSample) {
    const QString sample = selectSample();
    core::copyClientFile(sample, other);
    const QByteArray source = readFile(sample + ".B2");
    std::optional<std::string> first;
    for (const Mode mode : {Mode::Create, Mode::Update, Mode::Overwrite}) {
        EXPECT_TRUE(consolidate({sample, {other}, target, mode}).inconsistent.empty());
        const std::string figures = chartOf(target, "ACNO BB1 TR1 JE1 EB1 BB2 EB2 PY11");
        EXPECT_THAT(figures, testing::StartsWith("1001|58000|0|0|58000|58000|58000|12000\n"));
        EXPECT_EQ(figures, first.value_or(figures));
        first = figures;
    }
    const tables::Table COA = core::openMember(target, Member::COA);
    EXPECT_EQ(core::netIncome(COA, COA.field("EB1")).incomeStatement.toString(), "14000.00");
    EXPECT_EQ(core::netIncome(COA, COA.field("EB2")).balanceSheet.toString(), "13000.00");
    EXPECT_TRUE(readFile(sample + ".B2") == source && readFile(other + ".B2") == source);
}

TEST_F(Consolidating, ANewFileIsThePrimaryOneWithoutItsEntries) {
    for (const char* file : {"ABC.BA", "ABC.PDF", "ALL.DOC"})
        writeFile(data + file, "x");
    clientfiles::MAKE_FILELIST();
    setField(stem, Member::COPRO, 1, "LAST_BU", core::today());
    answers.expect("ACCOUNT TYPES INCONSISTANT!");
    answers.expect("CONSOLIDATION SUCCESSFUL");
    EXPECT_EQ(inScreen("ALL", [&] { press("cmdOK"); }), target);

    EXPECT_THAT(textOf("ACCOUNT TYPES INCONSISTANT!").toStdString(),
                HasSubstr("Account from OTHER:  A1 - Sales  Acct Type:  Income\n"));
    EXPECT_EQ(chartOf(target, "PK ACNO ACNA BB1 TR1 JE1 EB1 BB3 JE3 PY11"),
              "1|a1|Cash|13|0|0|13|4|0|5\n2|2|Loan|-20|0|0|-20|0|0|60");
    EXPECT_EQ(companyOf(target), "Miller & Sons - Consolidated");
    EXPECT_EQ(rowsOf(target + ".B1", "LAST_BU"), "");  // it was never backed up
    EXPECT_EQ(rowsOf(target + ".B5", "AMT") + rowsOf(target + ".B6", "REFNO") +
                  rowsOf(target + ".B9", "FILENAME") + rowsOf(target + ".B8", "JCODE"),
              "01\n02\n03");
    EXPECT_FALSE(QFile::exists(target + ".BA") || QFile::exists(target + ".PDF"));
    EXPECT_TRUE(QFile::exists(target + ".DOC"));
    EXPECT_EQ(ConsolidationList(stem).CONSOLLAST(), core::today());
    EXPECT_TRUE(clientfiles::FileListTable().IN_FILELIST(target + ".B1"));
}

TEST_F(Consolidating, AccountsMeetWhateverTheirSeparators) {
    setAccountFormat("9999-99");
    addAccounts("ACNO ACTNO EB1", "1000-|10|1\n200010|50|2");
    addRows(other, Member::COA, "ACNO ACTNO EB1",
            "1000|10|10\n2000-10|50|20\n3000|90|30\n1000001|10|40");
    answers.expect("ACCOUNT TYPES INCONSISTANT!");
    answers.expect("NEW ACCOUNTS LONGER THAN MAXIMUM SET!");
    answers.expect("ACCOUNT NUMBERS DO NOT FIT THE FORMAT!");  // a1
    answers.expect("CONSOLIDATION SUCCESSFUL");
    EXPECT_EQ(inScreen("ALL", [&] { press("cmdOK"); }), target);
    EXPECT_EQ(chartOf(target, "ACNO EB1"),
              "a1|13\n1000-|11\n200010|22\n2   -|-20\n3000-|30\n1000001|40");
}

TEST_F(Consolidating, TheGroupCodesOfAllAccountsAreRegistered) {
    addRows(stem, Member::LUPS, "FTYPE CODE", "G1|SALES");
    addRows(other, Member::COA, "ACNO ACTNO G1 G1S G10",
            "3|10|CASH|TILL\n4|10|CASH||TEN\n5|130|Sales");
    const auto codes = [&] { return rowsOf(target + ".B3", "FTYPE CODE SCODE"); };
    const std::string all = "G1|SALES|\nG1|CASH|\nG1S|CASH|TILL\nG10|TEN|";
    for (const Mode mode : {Mode::Create, Mode::Update, Mode::Overwrite}) {
        consolidate({stem, {other}, target, mode});
        EXPECT_EQ(codes(), all);
    }
    EXPECT_EQ(accounts::GroupCodes(target).codes(1).size(), 2);

    const QString older = user.makeClient("OLDER");
    consolidate({stem, {other}, older, Mode::Update});
    EXPECT_EQ(rowsOf(older + ".B3", "FTYPE CODE SCODE"),
              "G1|CASH|\nG1S|CASH|TILL\nG10|TEN|\nG1|SALES|");
    EXPECT_EQ(rowsOf(stem + ".B3", "CODE"), "SALES");
}

TEST_F(Consolidating, AnUpdatedFileKeepsWhatWasPostedToIt) {
    user.makeClient("ALL", "Group");
    addRows(target, Member::COA, "ACNO ACNA ACTNO BB1 JE1 EB1",
            "2|Own|50|99|-7|92\n3|Own|10|99|7|106");
    addRows(target, Member::JTH, "REFNO", "ELIM");
    answers.expect("CONSOLIDATION FILE EXISTS!", Button::Cancel);
    answers.expect("CONSOLIDATION FILE EXISTS!", Button::No);
    answers.expect("ACCOUNT TYPES INCONSISTANT!");
    answers.expect("ACCOUNT NUMBERS DO NOT FIT THE FORMAT!");  // a1, in a client with 9999
    answers.expect("CONSOLIDATION SUCCESSFUL");
    inScreen("all", [&] { press("cmdOK"), press("cmdOK"); });
    EXPECT_EQ(chartOf(target, "PK ACNO ACNA BB1 TR1 JE1 EB1"),
              "1|2|Own|-20|0|-7|-27\n2|3|Own|0|0|7|7\n3|a1|Cash|13|0|0|13");
    EXPECT_EQ(companyOf(target).toStdString() + rowsOf(target + ".B6", "REFNO"), "GroupELIM");
}

TEST_F(Consolidating, AFileOfAnotherYearIsNotUpdated) {
    user.makeClient("ALL", "Group");
    setField(target, Member::COPRO, 1, "YR_END", QDate(2024, 12, 31));
    inScreen("ALL", [&] {
        const Content before = contentOf(data);
        answers.expect("CONSOLIDATION FILE EXISTS!", Button::No);
        answers.expect("Year End Dates Do Not Match");
        press("cmdOK");
        EXPECT_TRUE(contentOf(data) == before);
        EXPECT_THAT(answers.texts.back().toStdString(),
                    HasSubstr("year end of 12/31/2024 in the file " + target.toStdString()));
    });
}

TEST_F(Consolidating, NothingIsWrittenOnceAColleagueHasMovedTheYear) {
    user.makeClient("ALL", "Group");
    for (const Button mode : {Button::Yes, Button::No})
        inScreen("ALL", [&] {
            const Content before = clientFiles();
            Content changed;
            answers.expect("CONSOLIDATION FILE EXISTS!", mode);
            answers.expect("CHANGED BY ANOTHER USER!");
            answers.meanwhile = [&] {
                setField(stem, Member::COPRO, 1, "YR_END", QDate(2027, 12, 31));
                changed = clientFiles();
            };
            press("cmdOK");
            EXPECT_TRUE(clientFiles() == changed);
            restore(data, before);
        });
}

TEST_F(Consolidating, NoSourceBecomesTheTarget) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "FILE NAME NOT ENTERED!"},
        {"*", "FILENAME CONTAINS INVALID CHARACTERS!"},
        {"abc", "CONSOLIDATION FILE IS IN USE"},
        {"Other", "CONSOLIDATION FILE IS IN USE"}};
    for (const auto& [name, title] : cases) {
        answers.expect(title);
        EXPECT_EQ(inScreen(name, [&] { press("cmdOK"); }), "");
    }
    answers.expect("Select Directory", user.path("gone/"));
    answers.expect("FOLDER DOES NOT EXIST OR NOT ACCESSIBLE!");
    answers.expect("Select Directory", "/" + QString(100, 'x'));
    answers.expect("FOLDER LENGTH GREATER THAN 100 CHARACTERS!");
    answers.expect("SAVE CHANGES?", Button::Yes);
    inScreen("ALL", [&] { press("cmdConsolLoc"), press("cmdOK"), press("cmdCancel"); });
    EXPECT_EQ(ConsolidationList(stem).target().stem(), user.path("gone/ALL"));
}

TEST_F(Consolidating, FilesAreListedOnceAndAskedAboutByTheirPresentYearEnd) {
    const QString third = user.makeClient("Łódź", "Third");
    inScreen("ALL", [&] {
        const std::pair<QString, const char*> files[] = {
            {data + "abc.b1", "FILE ALREADY INCLUDED!"},
            {data + "./other.B1", "FILE ALREADY SELECTED!"},
            {data + QString(120, 'x') + ".B1", "FILE LOCATION AND NAME TOO LONG!"},
            {third + ".B1", nullptr}};
        for (const auto& [file, refusal] : files) {
            answers.expect("SELECT A ZRV FILE FOR CONSOLIDATION", file);
            if (refusal) answers.expect(refusal);
            press("cmdAdd");
        }
        EXPECT_EQ(text("txtCompany"), "Third");

        for (const QString& listed : {other, third})
            setField(listed, Member::COPRO, 1, "YR_END", QDate(2026, 6, 30));
        onScreens({[&] {
                       EXPECT_TRUE(text("lblQuestion").startsWith("The year end of 06/30/2026 in"));
                       press("cmdExclude");
                   },
                   [&] { key(Qt::Key_Escape); }},
                  [&] { press("cmdOK"); });
        EXPECT_FALSE(ConsolidationList(stem).files()[0].INCLUDE);
        EXPECT_TRUE(ConsolidationList(stem).files()[1].INCLUDE);

        control<classes::a_entrygrid>("grdFiles")->toggle(1);
        answers.expect("NO FILES TO CONSOLIDATE!");
        press("cmdOK");
        for (const int row : {0, 1})
            control<classes::a_entrygrid>("grdFiles")->toggle(row);
        core::eraseClientFile(third);
        answers.expect("FILE NOT FOUND");
        onScreens({[&] { press("cmdYesToAll"); }}, [&] { press("cmdOK"); });

        answers.expect("UNABLE TO DELETE");
        press("cmdDelete"), press("cmdDelete"), press("cmdDelete");
    });
    EXPECT_FALSE(core::IS_DATA_FILE(target + ".B1"));
}

TEST_F(Consolidating, ASourceThatCannotBeReadIsNamedAndNothingIsWritten) {
    user.makeClient("ALL");
    const auto refusedWith = [&](const char* title) {
        inScreen("ALL", [&] {
            const Content before = clientFiles();
            for (const Button mode : {Button::Yes, Button::No}) {
                answers.expect("CONSOLIDATION FILE EXISTS!", mode);
                answers.expect(title);
                press("cmdOK");
                EXPECT_THAT(textOf(title).toStdString(), HasSubstr("OTHER"));
                EXPECT_TRUE(clientFiles() == before);
            }
        });
    };
    const QByteArray whole = readFile(other + ".B2");
    writeFile(other + ".B2", whole.chopped(100));
    refusedWith("ERROR ENCOUNTERED!");
    writeFile(other + ".B2", whole);
    {
        const auto colleague = tables::File::open(other + ".B2", tables::File::Access::ReadWrite,
                                                  tables::File::Sharing::Exclusive);
        refusedWith("ERROR ENCOUNTERED!");
    }
    std::vector<tables::Field> older = core::openMember(other, Member::COA).layout().fields();
    older.pop_back();
    tables::changeFields(other + ".B2", older);
    refusedWith("FILE IS OF ANOTHER VERSION!");
}

struct EachMode : Consolidating, testing::WithParamInterface<Mode> {};

TEST_P(EachMode, KilledAtAnyWriteIsWholeOrNothing) {
    const QString folder = user.path("group/"), all = folder + "ALL";
    QDir().mkpath(folder);
    if (GetParam() != Mode::Create) core::copyClientFile(stem, all);
    setField(other, Member::COA, 1, "G1", "SALES");
    const auto work = [&] { consolidate({stem, {other}, all, GetParam()}); };
    const auto state = [&]() -> std::string {
        if (!core::IS_DATA_FILE(all + ".B1")) return "none";
        return rowsOf(all + ".B1", "COMPANY") + chartOf(all, "ACNO BB1 EB1") +
               rowsOf(all + ".B3", "CODE") + rowsOf(all + ".B5", "AMT");
    };
    const Content start = contentOf(folder);
    std::set<std::string> left;
    for (int write = 1; tables::isKilledAt(write, work); ++write) {
        left.insert(state());
        restore(folder, start);
    }
    const std::string after = state();
    restore(folder, start);
    EXPECT_THAT(left, testing::UnorderedElementsAre(state(), after));
}

INSTANTIATE_TEST_SUITE_P(Consolidation, EachMode,
                         testing::Values(Mode::Create, Mode::Overwrite, Mode::Update));

TEST(ConsolidationScreens, HaveRoomForAll) {
    NewUser user;
    selectClient(user.makeClient("ABC"));
    ConsolidationList(core::selectedClient().gcFileSelected).add(user.makeClient("OTHER"));
    expectRoomForAll([] { return std::make_unique<FILE_ACCOUNTS_CONSOLIDATE>(); });
    expectRoomForAll([] {
        return std::make_unique<FILE_ACCOUNTS_CONSOLIDATE_YREND_PROMPT>(
            "06/30/2025", "C:\\ZRVDATA\\OTHER", "12/31/2025");
    });
}

}  // namespace
}  // namespace exchange
