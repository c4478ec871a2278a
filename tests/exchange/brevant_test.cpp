#include "at_exchange.h"
#include "exchange/brevant/transfer_to_bv.h"
#include "folders.h"
#include "support/every_write.h"
#include "support/other_programs.h"
#include "support/sizes.h"
#include "support/worked_year.h"
#include "tables/cursor.h"
#include "tables/structure.h"

namespace exchange {
namespace {

using testing::HasSubstr;

QStringList figureFields() {
    QStringList fields;
    for (const BrevantFigure& figure : brevantFigures())
        fields += figure.field;
    return fields + QStringList{"WOR_CAP", "STK_EQU", "GRO_PRO", "NI_BT", "NI_AT"};
}

struct BrevantFolder {
    explicit BrevantFolder(const NewUser& user) : folder(user.path("Brevant/")) {}

    void make(const QString& name, const QString& fields, const QStringList& rows) {
        QDir().mkpath(folder);
        QFile::remove(folder + name);
        const auto answer = other_programs::run(
            other_programs::interpreter("perl"),
            QStringList{TEST_DATA "/../exchange/make_table.pl", folder + name, fields} + rows);
        ASSERT_TRUE(answer.isFine) << answer.errors;
    }

    // Two clients have the sample's name. The second has 2024 by the month and as a whole.
    void makeTables(const QString& key = "C 5", const QStringList& fields = figureFields(),
                    const QString& type = " N 14 2") {
        const QString company = core::selectedClient().gcCompany;
        make("bv_clients.dbf", "PK_CLIENT " + key + ",COMPANY C 40,CONTACT C 20",
             {"1|" + company, "2|" + company, "3||aaron"});
        make(
            "bv_rdata.dbf",
            "PK_CLIENT " + key + ",YEAR C 4,MONTH C 2,REMARK C 8," + fields.join(type + ",") + type,
            {"1|2024||other|11", "2|2024|12|month|12", "2|2024||keep|13", "2|2025|01|",
             "2|2023||"});
    }

    const QString folder, ratios = folder + "bv_rdata.dbf";
};

struct Brevant : AtExchange, BrevantFolder {
    Brevant() : BrevantFolder(user) { selectSample(); }

    // Book 2 and the folder, and then these steps.
    void transfer(Steps steps) {
        steps.insert(steps.begin(), {[&] { pick("cboBook", 1), press("cmdNext"); },
                                     [&] {
                                         answers.expect("SELECT DATA FOLDER", folder);
                                         press("cmdBVData"), press("cmdNext");
                                     }});
        onScreens(steps, [] { transfer_to_bv(2); });
    }
    std::function<void()> chooses(int year) {
        return [=, this] { pick("cboClient", 2), pick("cboYear", year), press("cmdNext"); };
    }
    const std::function<void()> cancels = [this] { press("cmdCancel"); };
};

struct EachKindOfKey : Brevant, testing::WithParamInterface<const char*> {};

TEST_P(EachKindOfKey, OneRowGetsTheSamplesFigures) {
    makeTables(GetParam());
    const QByteArray before = readFile(ratios);
    transfer({[&] {
                  EXPECT_EQ(control<QComboBox>("cboClient")->itemText(0), "AARON");
                  EXPECT_EQ(control<QComboBox>("cboClient")->currentIndex(), 1);
                  chooses(1)();
              },
              [&] { press("cmdBack"); }, [&] { press("cmdNext"); },
              [&] {
                  EXPECT_EQ(text("txtNewCASH") + " " + text("txtOldCASH"), "29,000.00 13.00");
                  answers.expect("OVERWRITE DATA?", Button::No);
                  press("cmdNext");
              },
              [&] {
                  answers.expect("OVERWRITE DATA?", Button::Yes);
                  answers.expect("DATA TRANSFERRED");
                  press("cmdNext");
              }});
    EXPECT_THAT(rowsOf(ratios, "REMARK TOT_ASS TOT_LIA STK_EQU NI_BT NI_AT UD20"),
                HasSubstr("\nkeep|72000|29500|42500|7000|6500|0\n"));

    const tables::Table table(ratios);
    const int row = table.layout().headerLength() + 2 * table.layout().recordLength();
    const auto allButFigures = [&](const QByteArray& bytes) {
        return bytes.mid(4, row + table.field("CASH").offset - 4) +
               bytes.mid(row + table.layout().recordLength());
    };
    EXPECT_EQ(allButFigures(readFile(ratios)), allButFigures(before));
    EXPECT_EQ(contentOf(folder).size(), 2u);
}

INSTANTIATE_TEST_SUITE_P(Brevant, EachKindOfKey, testing::Values("C 5", "N 6"));

TEST_F(Brevant, CodesAndTypesAreSummedWhole) {
    selectNewClient("NEW");
    addRows(core::selectedClient().gcFileSelected, Member::COA, "ACNO ACTNO G10 PY103",
            "1|10|CASH|1\n2|10|Cash|2\n3|50|ACCTS PAYABLE|-4\n4|70|ACCOUNTS "
            "PAYABLE|-8\n5|140|UD07|-16\n"
            "6|180|UD07|64");
    QStringList figures;
    for (const auto& [field, amount] : summedForBrevant(10, "PY103"))
        if (!amount.isZero()) figures += field + " " + QString::number(amount.cents() / 100);
    EXPECT_EQ(
        figures.join(", ").toStdString(),
        "ACC_PAY 12, CASH 3, CUR_ASS 3, CUR_LIA 4, TOT_ASS 3, TOT_EXP 48, TOT_LIA 12, UD7 48");

    core::selectedClient().gcGPrompt[3] = core::selectedClient().gcGPrompt[7] = "Brevant Codes";
    EXPECT_EQ(BrevantTransfer().groupSet, 7);
}

TEST_F(Brevant, AFolderNeedsBothTablesAndAClient) {
    make("bv_clients.dbf", "PK_CLIENT C 5,COMPANY C 40,CONTACT C 20", {});
    onScreens({[&] {
                   answers.expect("SELECT DATA FOLDER", folder);
                   answers.expect("NOT A BREVANT DATA FOLDER");
                   press("cmdBVData");
                   EXPECT_FALSE(control("cmdNext")->isEnabled());
                   make("bv_rdata.dbf", "PK_CLIENT C 5,YEAR C 4,MONTH C 2", {});
                   answers.expect("SELECT DATA FOLDER", folder);
                   answers.expect("NO BREVANT CLIENTS FOUND");
                   press("cmdBVData"), press("cmdNext");
               },
               [&] {
                   writeFile(ratios, "no table"), answers.expect("ERROR ENCOUNTERED!"),
                       press("cmdNext");
               },
               cancels},
              [] { transfer_to_bv(3); });
}

TEST_F(Brevant, OnlyAYearlyRowOfTheAgreedYearIsWritten) {
    makeTables();
    const QByteArray before = readFile(ratios);
    answers.expect("SELECT DATA FOLDER", folder);
    answers.expect("NO YEARLY DATA IN BREVANT");
    answers.expect("YEAR END CONFLICT", Button::No);
    onScreens({[&] { press("cmdBVData"), press("cmdNext"); }, chooses(0), chooses(2), cancels},
              [] { transfer_to_bv(3); });
    EXPECT_THAT(textOf("YEAR END CONFLICT").toStdString(), HasSubstr("2024 for Zorvane and 2023"));
    EXPECT_EQ(readFile(ratios), before);
}

TEST_F(Brevant, AFigureWithoutRoomOrFieldLeavesTheRow) {
    for (const auto& [fields, type, named] : {std::tuple{figureFields(), " N 7 2", "no room"},
                                              {figureFields().mid(0, 41), " N 14 2", "NI_AT"}}) {
        makeTables("C 5", fields, type);
        const QByteArray before = readFile(ratios);
        transfer({chooses(1), [&] {
                      answers.expect("OVERWRITE DATA?", Button::Yes);
                      answers.expect("ERROR ENCOUNTERED!");
                      press("cmdNext"), press("cmdCancel");
                  }});
        EXPECT_THAT(textOf("ERROR ENCOUNTERED!").toStdString(), HasSubstr(named));
        EXPECT_EQ(readFile(ratios), before);
    }
}

TEST_F(Brevant, ItsIndexStaysInStepAndWhatItWroteMeanwhileIsNotLost) {
    makeTables();
    QFile::remove(ratios);
    const QString fields =
        "PK_CLIENT C(5), YEAR C(4), MONTH C(2), " + figureFields().join(" N(14,2), ");
    tables::createTable(ratios, *tables::Layout::parse(fields.toStdString() + " N(14,2)"),
                        {{"CASH", "CASH"}});
    {
        const tables::Table table(ratios);
        tables::Record row = table.newRecord();
        tables::append(table, row);
        BrevantData data(folder);
        tables::Record theirs = row;
        theirs.set(table.field("UD3"), 1);
        tables::change(table, row, theirs);
        EXPECT_EQ(data.write(row, summedForBrevant(1, "EB1")), tables::Written::ChangedMeanwhile);
    }
    const BrevantAmounts amounts = summedForBrevant(1, "EB1");
    const auto write = [&] { BrevantData(folder).write(tables::Table(ratios).record(1), amounts); };
    expectAllOrNothing(
        folder, [&] { return toldBy(write); },
        [&] {
            const bool isFound =
                tables::Cursor(tables::Table(ratios), "CASH").seek(tables::valueOf(29000));
            return rowsOf(ratios, "CASH UD3 NI_AT") + (isFound ? " found" : "");
        });
    EXPECT_TRUE(tables::Cursor(tables::Table(ratios), "CASH").seek(tables::valueOf(29000)));
}

// A sample's index over name, age and day of birth serves, with the age taken for the inventory.
TEST_F(Brevant, AnIndexThatAnotherProgramMadeStaysInStep) {
    const QString sample = SHARED_SAMPLES "/codebase-for-dbf/INFO", index = folder + "bv_rdata.cdx";
    if (!QFile::exists(sample + ".CDX")) GTEST_SKIP() << "the samples are not here";
    makeTables();
    QStringList others = figureFields();
    others.removeOne("INV");
    QStringList rows =
        QString::fromStdString(rowsOf(sample + ".DBF", "NAME AGE BIRTH_DATE")).split('\n');
    rows[1] += "|2|2024";
    make("bv_rdata.dbf",
         "NAME C 20,INV N 14 2,BIRTH_DATE D 8,PK_CLIENT C 5,YEAR C 4,MONTH C 2," +
             others.join(" N 14 2,") + " N 14 2",
         rows);
    writeFile(ratios, readFile(ratios).replace(28, 1, "\1"));  // it has an index
    writeFile(index, readFile(sample + ".CDX").replace("age", "inv"));

    BrevantAmounts amounts = summedForBrevant(1, "EB1");
    amounts["INV"] = tables::Money::fromCents(3050);  // from 21, the least
    {
        BrevantData data(folder);
        EXPECT_EQ(data.write(data.yearlyRow(data.clients()[2], "2024").value(), amounts),
                  tables::Written::Done);
    }
    const auto walked =
        other_programs::run(other_programs::interpreter("perl"),
                            {TEST_DATA "/../tables/other_programs/walk.pl", index, "INF_AGE", "N"});
    EXPECT_EQ(walked.output.simplified().toStdString(), "3 4 5 6 2 7 8 9 10 11 12 13 14 15 1 16 17")
        << walked.errors;
}

TEST_F(Brevant, ItsPageNamesEveryCodeAndType) {
    onScreens({[&] { press("cmdGroupSetup"), cancels(); }}, [] { transfer_to_bv(); });
    const QString page = readFile(desktop.asked.value(0).mid(5));
    for (const BrevantFigure& figure : brevantFigures()) {
        if (figure.page >= BrevantFigure::FirstUserDefined) continue;
        const QString line = page.section("<tr><td>" + figure.label, 1, 1).section('\n', 0, 0);
        QStringList names = figure.codes;
        for (const int ACTNO : figure.types)
            names += core::accountTypes()[std::size_t(ACTNO / 10 - 1)].ACTYPE;
        for (const QString& name : names)
            EXPECT_TRUE(line.contains(name)) << qPrintable(figure.label + ": " + name);
    }
}

TEST(BrevantScreens, HaveRoomForAll) {
    NewUser user;
    selectSampleClient();
    BrevantFolder brevant(user);
    brevant.makeTables();
    classes::Wizard wizard(5);
    BrevantTransfer transfer;
    transfer.data.emplace(brevant.folder);
    transfer.amounts = summedForBrevant(1, "EB1");
    transfer.row = transfer.data->yearlyRow(transfer.data->clients()[1], "2024").value();
    expectRoomForAll([&] { return std::make_unique<TRANSFER_TO_BV_1>(wizard); });
    expectRoomForAll(
        [&] { return wizard.lnFormNo = 2, std::make_unique<TRANSFER_TO_BV_2>(wizard, transfer); });
    expectRoomForAll(
        [&] { return wizard.lnFormNo = 3, std::make_unique<TRANSFER_TO_BV_3>(wizard, transfer); });
    expectRoomForAll(
        [&] { return wizard.lnFormNo = 4, std::make_unique<TRANSFER_TO_BV_4>(wizard, transfer); });
    expectRoomForAll(
        [&] { return wizard.lnFormNo = 5, std::make_unique<TRANSFER_TO_BV_5>(wizard, transfer); });
}

}  // namespace
}  // namespace exchange
