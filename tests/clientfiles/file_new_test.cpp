#include "clientfiles/new_client/file_new.h"

#include <gmock/gmock.h>

#include <QTest>

#include "clientfiles/listing/file_list_table.h"
#include "clientfiles/new_client/file_new1.h"
#include "clientfiles/new_client/file_new2.h"
#include "clientfiles/new_client/file_new_default_coa.h"
#include "clientfiles/new_client/file_new_zrv_workflow.h"
#include "core/accounts.h"
#include "core/clock.h"
#include "core/configuration/configuration.h"
#include "platform/folders.h"
#include "support/at_desk.h"
#include "support/files.h"
#include "support/mouse.h"
#include "support/sizes.h"
#include "tables/query.h"

namespace clientfiles {
namespace {

using classes::a_form;
using core::Button;
using core::Member;
using testing::HasSubstr;

struct NewClientWizard : AtDesk {
    NewClientWizard() {
        core::stopClockAt({{2026, 3, 4}, {9, 0}});
        core::MAKE_CFG();
    }
    ~NewClientWizard() override { core::stopClockAt({}); }

    QString stem(const QString& name) const { return core::settings().gcDataDir + name; }
    void next() {
        then([this](a_form&) { press("cmdNext"); });
    }
    // From step 2 on.
    QString runToTheEnd(bool withChart = false) {
        then([this](a_form&) {
            answers.expect("FILE_CLIENT_INFORMATION");
            press("cmdNext");
        });
        if (withChart) then([this](a_form&) { press("cmdOK"); });
        then([this](a_form&) { press("cmdOK"); });
        return file_new();
    }
    // "3001 Capital Stock", of the accounts whose type contains this.
    QStringList accounts(const QString& stem, const char* type = "") {
        QStringList found;
        for (const auto& row :
             tables::select(openMember(stem, Member::COA), {"ACNO, ACNA, ACTYPE"}))
            if (row.text("ACTYPE").contains(type))
                found += row.text("ACNO") + ' ' + row.text("ACNA");
        return found;
    }

    Quickly quickly;
};

TEST_F(NewClientWizard, EachKindOfClientGetsHisChart) {
    const QStringList ofCorporations = {"3001 Capital Stock", "3002 Paid in Capital",
                                        "3003 Retained Earnings", "3004 Dividends",
                                        "3005 Opening Balance Equity"};
    const std::map<const char*, QStringList> equity = {
        {"C", ofCorporations},
        {"S", ofCorporations},
        {"I",
         {"3001 Opening Balance Equity", "3002 Capital - Sole Owner", "3003 Drawing - Sole Owner"}},
        {"P",
         {"3001 Opening Balance Equity", "3002 Capital - Partner 1", "3003 Drawing - Partner 1",
          "3004 Capital - Partner 2", "3005 Drawing - Partner 2"}},
        {"N", {"3001 Opening Balance Equity"}},
        {"O", {"3001 Opening Balance Equity"}}};
    ASSERT_TRUE(openFileList());
    for (const auto& [entity, expected] : equity) {
        SCOPED_TRACE(entity);
        then([&](a_form&) {
            type("txtFileName", "Client "), type(entity), type(".B1\t");
            type("cboEntity", entity);
            control<classes::a_spinner>("spnACLen")->stepBy(-6);
            press("chkDefaultCOA"), press("cmdNext");
        });
        const QString made = runToTheEnd(true);

        ASSERT_EQ(made.toStdString(), (stem("Client ") + entity).toStdString());
        const core::SelectedClient& client = core::selectedClient();
        EXPECT_EQ(client.gcFileSelected, made);
        EXPECT_EQ(client.gcCompany + '/' + client.gcEntity + '/' + client.gcACPIC,
                  QString("Client %1/%1/9999").arg(entity));
        EXPECT_TRUE(FileListTable().IN_FILELIST(made + ".B1"));
        EXPECT_EQ(accounts(made, "Equity"), expected);
        const tables::Table COA = openMember(made, Member::COA);
        const tables::RowList chart = tables::select(COA, {"PK, ACNO, ACTYPE, ACTNO, SETUP"});
        EXPECT_EQ(chart.size(), 40 + std::size_t(expected.size()));
        EXPECT_EQ(chart.distinct("ACNO").size(), chart.size());
        EXPECT_EQ(chart.distinct("PK").size(), chart.size());
        const auto types = core::accountTypes();
        for (const auto& account : chart) {
            EXPECT_TRUE(core::findAccount(COA, account.text("ACNO")));
            EXPECT_EQ(account.date("SETUP"), core::today());
            EXPECT_TRUE(std::ranges::any_of(types, [&](const core::AccountType& type) {
                return type.ACTYPE == account.text("ACTYPE") &&
                       type.ACTNO == account.integer("ACTNO");
            }));
        }
    }
}

// Or he would get no chart: accounts are written by the selected client's profile.
TEST_F(NewClientWizard, OneInThePlaceOfTheSelectedClientGoesByHisOwnProfile) {
    NewClient client;
    client.agreedToLose.emplace(selectNewClient(client.lcFileName));
    ASSERT_NE(core::selectedClient().gnACLEN, client.lnACLen);
    makeClientFile(client);
    EXPECT_EQ(core::selectedClient().gnACLEN, client.lnACLen);
}

TEST_F(NewClientWizard, ValuesSurviveGoingBackAndBecomeTheProfile) {
    core::putInConfiguration({{"NO_BOOKS", tables::valueOf(3)}, {"G2PROMPT", QString("Fund")}});
    then([&](a_form&) {
        answers.expect("Create File in Folder:", "/" + QString(80, 'a'));
        answers.expect("FOLDER NAME EXCEEDS MAX OF 80 CHARACTERS!");
        press("cmdFolder");
        answers.expect("Create File in Folder:", user.path("not yet/"));
        press("cmdFolder");
        type("txtFID", "12-345");
        control<classes::a_spinner>("spnACLen")->stepBy(2);
        press("cmdNext");
    });
    then([&](a_form&) {
        type("2\t"), type("cboBT1", "O"), press("chkBT2R");
        EXPECT_FALSE(control("txtBT3D")->isEnabled());
        press("cmdPrior");
    });
    next();
    const QString made = runToTheEnd();

    ASSERT_EQ(made, user.path("not yet/NEW FILE"));
    const tables::Record profile = core::profileOf(made);
    QStringList stored;
    for (auto field : {"SETUP", "YR_END", "FID", "ENTITY", "ACPIC", "NO_BOOKS", "BT1", "BT1D",
                       "BT3", "BT3D", "BT2R", "BT3R", "G2PROMPT", "DEFBOOK"})
        stored += profile.text(profile.layout().field(field)).trimmed();
    EXPECT_EQ(stored.join('|'), "20260304|20261231|12-345|S|9999999999XX|2|O1|OTHER|OT||F|T|Fund|");
    EXPECT_EQ(accounts(made), QStringList());
}

TEST_F(NewClientWizard, TheCompanyIsCalledAsTheFileUntilItHasAName) {
    then([&](a_form&) {
        type("\t");  // on the way to the folder
        type("txtFileName", "Acme.B1\t");
        EXPECT_EQ(text("txtCompany"), "Acme");
        mouse::click(*control("txtCompany"));
        QTest::keyClicks(window.focusWidget(), "Acme Inc.");
        EXPECT_EQ(text("txtCompany"), "Acme Inc.");
        type("txtFileName", "Acme 2026\t");
        EXPECT_EQ(text("txtCompany"), "Acme Inc.");
        press("cmdCancel");
    });
    file_new();
}

TEST_F(NewClientWizard, EnterAloneLeadsThroughBothSteps) {
    const auto enter = [this](a_form& step) {
        for (int fields = 0; fields < 30 && !step.isReleased(); ++fields)
            key(Qt::Key_Return);
        EXPECT_TRUE(step.isReleased());
    };
    then(enter);
    then([&](a_form& step) {
        answers.expect("FILE_CLIENT_INFORMATION");
        enter(step);
    });
    then([this](a_form&) { press("cmdOK"); });
    EXPECT_EQ(file_new(), stem("NEW FILE"));
}

TEST_F(NewClientWizard, AWrongFormatDoesNotSlipPastACancelThatWasOnlyTouched) {
    then([&](a_form& step) {
        type("txtACPic", "99?");
        QTest::mousePress(control("cmdCancel"), Qt::LeftButton);
        QTest::mouseRelease(control("cmdCancel"), Qt::LeftButton, {}, QPoint(-20, -20));
        answers.expect("INVALID CHARACTER IN ACCOUNT FORMAT FIELD!");
        press("cmdNext");
        EXPECT_FALSE(step.isReleased());
        key(Qt::Key_Escape);
        EXPECT_EQ(text("txtACPic"), "9999999999") << "or the length could not be changed first";
        press("cmdCancel");
    });
    file_new();
}

TEST_F(NewClientWizard, StepOneRefusesWhatCannotBeMade) {
    user.makeClient("ACME");
    const Content before = contentOf(stem(""));
    then([&](a_form& step) {
        const auto refuses = [&](std::initializer_list<std::pair<const char*, Button>> titles) {
            for (const auto& [title, answer] : titles)
                answers.expect(title, answer);
            press("cmdNext");
            EXPECT_FALSE(step.isReleased()) << titles.begin()->first;
        };
        const auto name = [&](const char* text) {
            control<classes::a_textbox>("txtFileName")->setText(text);
        };
        name(""), refuses({{"FILE NAME CAN NOT BE LEFT BLANK!", Button::Ok}});
        name("A.B.C");
        refuses({{"Filename Invalid!", Button::Ok},
                 {"FILE NAME CONTAINS INVALID CHARACTERS!", Button::Ok}});
        name("coa"), refuses({{"FILE NAME IS A RESERVED WORD!", Button::Ok}});
        name("acme");
        refuses({{"DUPLICATE FILE!  OK TO OVERWRITE?", Button::No},
                 {"ENTER NEW FILE NAME!", Button::Ok}});
        name("CO"), control<classes::a_textbox>("txtCompany")->setText("Łódź");
        refuses({{"UNABLE TO SAVE!", Button::Ok}});
        type("Lodz"), type("txtACPic", "9999-999999\t");
        refuses({{"ACCOUNT LENGTH MISMATCH", Button::Ok}});
        type("spnACLen", "2\t"), type("9A\t"), press("chkDefaultCOA");
        refuses({{"ACCOUNT LENGTH MISMATCH", Button::Ok},
                 {"ACCOUNT NUMBER FORMAT MISMATCH!", Button::Cancel}});
        press("cmdCancel");
    });
    EXPECT_EQ(file_new(), "");
    EXPECT_EQ(contentOf(stem("")), before);
}

TEST_F(NewClientWizard, ReplacesAClientWhollyOrNotAtAll) {
    const QString old = user.makeClient("NEW FILE", "Old Company");
    writeFile(old + ".B6A", "archived entries"), writeFile(old + ".XLSX", "the accountant's");
    {
        const Content before = contentOf(stem(""));
        const tables::Table inUse = openMember(old, Member::JTD);
        answers.expect("DUPLICATE FILE!  OK TO OVERWRITE?", Button::Yes);
        answers.expect("UNABLE TO CREATE FILE!");
        next(), next();
        EXPECT_EQ(file_new(), "");
        EXPECT_THAT(answers.messages.back().text.toStdString(), HasSubstr("NEW FILE.B7"));
        EXPECT_EQ(contentOf(stem("")), before);
    }
    answers.expect("DUPLICATE FILE!  OK TO OVERWRITE?", Button::Yes);
    next();
    EXPECT_EQ(runToTheEnd(), old);
    EXPECT_EQ(companyOf(old), "NEW FILE");
    EXPECT_FALSE(QFile::exists(old + ".B6A"));
    EXPECT_TRUE(QFile::exists(old + ".XLSX"));
}

TEST_F(NewClientWizard, SelectsTheClientThoughTheFileListingIsInUse) {
    openFileList();
    const tables::Table inUse(FileListTable::path(), {.exclusive = true});
    next();
    EXPECT_EQ(runToTheEnd(), stem("NEW FILE"));
}

TEST_F(NewClientWizard, ReplacesNothingButWhatWasAgreedTo) {
    // The second time there is one from the start, which the colleague replaces by his own.
    for (const bool isAgreed : {false, true}) {
        if (isAgreed) answers.expect("DUPLICATE FILE!  OK TO OVERWRITE?", Button::Yes);
        next();
        then([&](a_form&) {
            user.makeClient("NEW FILE", "A colleague's");
            answers.expect("DUPLICATE FILE!  OK TO OVERWRITE?", Button::No);
            answers.expect("ENTER NEW FILE NAME!");
            then([&](a_form& again) {
                EXPECT_EQ(again.objectName(), "FILE_NEW1");
                press("cmdCancel");
            });
            press("cmdNext");
        });
        EXPECT_EQ(file_new(), "");
        ASSERT_EQ(companyOf(stem("NEW FILE")), "A colleague's");
    }
    // Nor one that comes after the last question.
    EXPECT_THROW(makeClientFile(NewClient()), tables::TableError);
    EXPECT_EQ(companyOf(stem("NEW FILE")), "A colleague's");
}

TEST_F(NewClientWizard, NumbersAreCheckedBeforeAnyAccountIsWritten) {
    const QString made = user.makeClient("PARTNERS");
    FILE_NEW_DEFAULT_COA screen(made, "P", 3);
    in(screen, [&] {
        const auto refuses = [&](const char* box, const char* typed, const char* title) {
            control<classes::a_textbox>(box)->put(typed);
            answers.expect(title);
            press("cmdOK");
            EXPECT_EQ(accounts(made), QStringList());
        };
        refuses("txtPartners", "0", "NOT ENOUGH PARTNERS");
        refuses("txtPartners", "999999999999999", "TOO MANY PARTNERS");
        refuses("txtPartners", "50", "DUPLICATE ACCOUNT NUMBER");
        EXPECT_THAT(answers.texts.back().toStdString(),
                    testing::ContainsRegex("401 .* Income and .* Equity"));
        type("txtPartners", "3");
        refuses("txtInventory", "", "STARTING NUMBER NOT ENTERED");

        const int place = control("txtInventory")->y();
        press("chkInventory");
        QCoreApplication::processEvents();
        EXPECT_EQ(control("txtFixedAssets")->y(), place);
        type("\t007\t998\t");
        press("cmdOK");
    });
    EXPECT_EQ(accounts(made).mid(0, 2), QStringList({"007 Cash in Bank", "8 Petty Cash"}));
    EXPECT_EQ(accounts(made, "Fixed")[2], "1000 Machinery and Equipment");
    EXPECT_EQ(accounts(made, "Inventory") + accounts(made, "Cost of Goods"), QStringList());
    EXPECT_EQ(accounts(made).back(), "307 Drawing - Partner 3");
}

TEST_F(NewClientWizard, TheChartStaysEmptyWithoutTheSampleOrWhenCancelled) {
    const QString made = user.makeClient("EMPTY");
    answers.expect("ACCOUNT LENGTH LIMITED");
    FILE_NEW_DEFAULT_COA screen(made, "S", 18);
    in(screen, [&] {
        EXPECT_EQ(text("txtInventory"), "100000000000021");
        for (Button answer : {Button::No, Button::Yes}) {
            answers.expect("CONFIRM CANCELLATION", answer);
            press("cmdCancel");
            EXPECT_EQ(screen.isReleased(), answer == Button::Yes);
        }
    });
    platform::setProgramFolder(user.path("elsewhere"));
    answers.expect("SAMPLE CHART OF ACCOUNTS NOT AVAILABLE!");
    EXPECT_TRUE(FILE_NEW_DEFAULT_COA(made, "S", 4).isReleased());
    EXPECT_EQ(accounts(made), QStringList());
}

TEST_F(NewClientWizard, OnlyOKSwitchesTheWorkflowPageOff) {
    FILE_NEW_ZRV_WORKFLOW first, second;
    in(first, [&] { press("chkNoWorkFlow"), press("cmdDetails"); });
    EXPECT_EQ(desktop.asked, QStringList("open " + platform::programFolder() + "ZRV_WORKFLOW.HTM"));
    EXPECT_TRUE(FILE_NEW_ZRV_WORKFLOW::isWanted());
    in(second, [&] { press("chkNoWorkFlow"), press("cmdOK"); });
    next(), next();
    answers.expect("FILE_CLIENT_INFORMATION");
    EXPECT_EQ(file_new(), stem("NEW FILE"));
}

TEST(NewClientScreens, HaveRoomForAll) {
    NewUser user;
    Answers answers;
    core::MAKE_CFG();
    NewClient client;
    classes::Wizard wizard(2);
    expectRoomForAll([&] { return std::make_unique<FILE_NEW1>(wizard, client); });
    wizard.lnFormNo = 2;
    expectRoomForAll([&] { return std::make_unique<FILE_NEW2>(wizard, client); });
    expectRoomForAll([] { return std::make_unique<FILE_NEW_DEFAULT_COA>("", "P", 15); });
    expectRoomForAll([] { return std::make_unique<FILE_NEW_ZRV_WORKFLOW>(); });
}

}  // namespace
}  // namespace clientfiles
