#include "at_exchange.h"
#include "atb_tables.h"
#include "core/configuration/settings.h"
#include "exchange/import_wizard/file_accounts_import.h"
#include "exchange/import_wizard/file_accounts_import2.h"
#include "exchange/import_wizard/file_accounts_import_atb.h"
#include "exchange/import_wizard/file_accounts_import_book.h"
#include "exchange/import_wizard/file_accounts_import_instr.h"
#include "exchange/import_wizard/file_accounts_import_zrv.h"
#include "exchange/import_wizard/layout_dialogs.h"
#include "printing/preview.h"
#include "support/sizes.h"
#include "tables/memory_file.h"

namespace exchange {
namespace {

using classes::a_form;
using testing::Contains;
using testing::HasSubstr;

struct ImportWizard : AtExchange {
    // Step 2 with this file chosen.
    void inStep2(ImportChoices choices, const QString& file, const std::function<void()>& steps) {
        answers.expect("IMPORT FILE CONTAINING ACCOUNT DATA", file);
        if (choices.lnImportType >= ImportType::Csv && choices.lnImportType <= ImportType::Txt)
            answers.expect("DEFINE LAYOUT OF IMPORT DATA FILE!");
        wizard.lnFormNo = 2;
        FILE_ACCOUNTS_IMPORT2 step(wizard, choices);
        in(step, [&] { press("cmdImportFile"), steps(); });
    }
    void inLayout(const std::function<void()>& steps) {
        then([=](a_form&) { steps(); });
        press("cmdDefineLayout");
    }

    classes::Wizard wizard{2};
};

TEST_F(ImportWizard, RemembersTypeAndFolder) {
    const QString file = textFile("TB.CSV", "");
    onScreens({[&] {
                   EXPECT_FALSE(answers.isStatusPanelShown);
                   press("opgImportApplication_9"), press("cmdNext");
               },
               [&] {
                   answers.expect("IMPORT FILE CONTAINING ACCOUNT DATA", file);
                   press("cmdImportFile"), press("chkDeleteAll"), press("cmdPrior");
               },
               [&] {
                   answers.expect("FIX YOUR EXCEL FILE!");
                   press("opgImportApplication_15"), press("cmdNext");
               },
               [&] {
                   EXPECT_EQ(text("txtImportFile"), "");
                   EXPECT_TRUE(isTicked("chkDeleteAll"));
                   answers.expect("IMPORT FILE CONTAINING ACCOUNT DATA", Button::Cancel);
                   press("cmdImportFile"), press("cmdCancel");
               }},
              [] { file_accounts_import(); });
    EXPECT_TRUE(answers.isStatusPanelShown);
    EXPECT_EQ(answers.files.back().folder, user.folder.path() + "/");
    EXPECT_EQ(answers.files.back().filters.front().description, "Peachtree (XLS files)");
    EXPECT_EQ(lastImportType(), ImportType::PeachtreeXls);

    tables::MemoryFile wrong;
    wrong.set("lnImportType", 17);
    wrong.write(core::settings().gcSysFiles + "LAST_IMPORTTYPE.MEM");
    EXPECT_EQ(lastImportType(), ImportType::ClientFile);
}

TEST_F(ImportWizard, TheCursorStandsWhereTheNextKeyGoes) {
    const QString file = textFile("TB.CSV", "");
    onScreens({[&] {
                   EXPECT_EQ(cursor(), "opgImportApplication_4");
                   press("cmdNext");
               },
               [&] {
                   key(Qt::Key_Y, Qt::AltModifier);
                   EXPECT_EQ(cursor(), "cboYear");
                   answers.expect("IMPORT FILE CONTAINING ACCOUNT DATA", file);
                   answers.expect("DEFINE LAYOUT OF IMPORT DATA FILE!");
                   press("cmdImportFile");
                   EXPECT_EQ(cursor(), "cmdDefineLayout");
                   inLayout([&] { control<QSpinBox>("spnBB")->setValue(7), press("cmdOK"); });
                   EXPECT_EQ(cursor(), "cmdNext");
                   press("cmdPrior");
               },
               [&] { press("cmdNext"); },
               [&] {
                   EXPECT_TRUE(control("cmdDefineLayout")->isEnabled());
                   inLayout([&] {
                       EXPECT_EQ(control<QSpinBox>("spnBB")->value(), 7);
                       press("cmdOK");
                   });
                   press("cmdCancel");
               }},
              [] { file_accounts_import({ImportType::Csv}); });
}

TEST_F(ImportWizard, ASpreadsheetGivesOneYearAfterTheOther) {
    inStep2(
        {.lnImportType = ImportType::Xls, .llAfterImport = true},
        workbook("#1000|Cash|#5|#6|Asset\n#4000|Sales|#-5|#-6|revenue"), [&] {
            answers.expect("WARNING - REVIEW ACCOUNT TYPES!");
            answers.expect("COLUMN NOT ENTERED FOR ACCOUNT TYPE!");
            inLayout([&] {
                EXPECT_EQ(cursor(), "txtCOL_ACNO");
                press("chkSkipLine1"), press("chkImportTypes"), press("cmdOK");
                EXPECT_EQ(cursor(), "txtCOL_AT");
                type("e"), press("cmdOK");
            });
            press("cmdSelectAll");
            answers.expect("OK TO IMPORT DATA?", Button::Yes);
            answers.expect("IMPORT SUMMARY");
            answers.expect("VIEW NEW ACCOUNTS?", Button::Yes);
            thenInPreview([](printing::Preview&) {});
            answers.expect("ACCOUNTS DELETED");
            answers.expect("IMPORT ANOTHER YEAR?", Button::Yes);
            press("cmdNext");
            EXPECT_THAT(
                textOf("OK TO IMPORT DATA?").toStdString(),
                HasSubstr("TX INCOME TAXES\nBK FINANCIAL STATEMENTS\n\nImport file layout is as "
                          "follows:\n\nAccount Number column is:  A: 1000\n\n"));
            EXPECT_FALSE(isTicked("chkAfterImport"));

            inLayout([&] {
                EXPECT_FALSE(control("chkImportTypes")->isEnabled());
                control<QLineEdit>("txtCOL_BB")->selectAll();
                type("txtCOL_BB", "d"), press("cmdOK");
            });
            answers.expect("OK TO IMPORT DATA?", Button::Yes);
            answers.expect("IMPORT SUMMARY");
            answers.expect("IMPORT ANOTHER YEAR?", Button::No);
            answers.expect("REVIEW YOUR IMPORTED DATA!");
            press("cmdNext");
        });
    EXPECT_EQ(wizard.lnFormNo, 0);
    EXPECT_EQ(chart("ACNO ACTYPE BB1 BB2 PY11 PY12 BB3"),
              "1000|Assets - Current|5|5|6|6|0\n4000||-5|-5|-6|-6|0");
}

TEST_F(ImportWizard, ALayoutIsCheckedHoweverItsDialogWasClosed) {
    inStep2({ImportType::Csv}, textFile("TB.CSV", ""), [&] {
        answers.expect("ACCOUNT NAME AND BEGINNING BALANCE HAVE SAME FIELD!");
        inLayout([&] {
            type("spnBB", "2"), press("cmdOK");
            EXPECT_EQ(cursor(), "spnACNA");
            type("spnACNO", "2"), key(Qt::Key_Escape);
        });
        answers.expect("ACCOUNT NUMBER AND NAME HAVE SAME FIELD!");
        press("cmdNext");
    });
    inStep2({ImportType::Txt}, textFile("TB.TXT", ""), [&] {
        answers.expect("STARTING LOCATION NOT ENTERED FOR BEGINNING BALANCE!");
        answers.expect("INVALID LENTH ENTERED FOR ACCOUNT NUMBER!");
        inLayout([&] {
            type("txtSTART_BB", "0"), type("txtLEN_ACNO", "5"), press("cmdOK");
            EXPECT_EQ(cursor() + text("txtLEN_ACNO") + " " + text("txtSTART_BB"),
                      "txtLEN_ACNO4 61");
            press("cmdOK");
        });
        answers.expect("OK TO IMPORT DATA?", Button::No);
        press("cmdNext");
        EXPECT_THAT(textOf("OK TO IMPORT DATA?").toStdString(),
                    HasSubstr("is:  61 and length is 17"));
    });
}

TEST_F(ImportWizard, TheSelectedClientIsNotHisOwnSource) {
    inStep2({}, {}, [&] {
        answers.expect("IMPORT FILE CONTAINING ACCOUNT DATA",
                       QFileInfo(stem).path() + "/../ZRVDATA/abc.b2");
        answers.expect("INVALID ZRV FILE SELECTED!");
        answers.expect("IMPORT FILE NOT SELECTED!");
        press("cmdImportFile"), press("cmdNext");
        EXPECT_FALSE(control("chkNoBalanceNew")->isEnabled());
    });
}

struct FromAnotherClient : ImportWizard {
    FromAnotherClient() {
        setAccountLength(4);
        addAccounts("ACNO ACNA G1 BB1 EB1 CASHFLOW", "a1|Mine|OLD|5|5|O\n2|Mine\n3|Mine\n4|Mine");
        addEntries();
        addRows(stem, Member::LUPS, "FTYPE CODE", "G1|CASH");
        addRows(other, Member::COA, "ACNO ACNA G1 G1S G2S BB1 CASHFLOW",
                "A1|Other|CASH|TILL|LOOSE|9|C\n2|Other|CASH|TILL\n3|Other\n4|Other\nb5|Other|LOAN||"
                "||F");
    }

    // What is done in the options, and in each question about a duplicate.
    void takeAccounts(const Steps& dialogs) {
        inStep2({.lnYear = lnYear}, other + ".B2", [&] {
            answers.expect("IMPORT DATA?", Button::Yes);
            if (lnYear == 1) {
                answers.expect("DELETE CASH TRANSACTIONS AND CONTINUE?", Button::Yes);
                answers.expect("DELETE JOURNAL ENTRIES AND CONTINUE?", Button::Yes);
            } else {
                if (replacesAll)
                    answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
                expectClosing();
            }
            onScreens(dialogs, [&] { press("cmdNext"); });
        });
        EXPECT_EQ(wizard.lnFormNo, 0);
    }

    const QString other = user.makeClient("OTHER");
    int lnYear = 2;
    bool replacesAll = false;
};

TEST_F(FromAnotherClient, HisAccountsReplaceOurs) {
    replacesAll = true;
    takeAccounts({[&] { press("cmdOK"); }});
    EXPECT_EQ(chart("PK ACNO G1 EB1 CASHFLOW"), "5|A1||0|C\n6|2||0|\n7|3||0|\n8|4||0|\n9|b5||0|F");
    EXPECT_EQ(rowsOf(stem + ".B7", "AMT") + rowsOf(stem + ".B3", "CODE"), "CASH");
}

TEST_F(FromAnotherClient, DuplicatesAreAskedAboutAndCodesRegistered) {
    takeAccounts({[&] { press("chkZapB4Import"), press("chkImportGroups"), press("cmdOK"); },
                  [&] { press("cmdUpdate"); }, [&] { key(Qt::Key_Escape); },
                  [&] { press("cmdUpdateAll"); }});
    EXPECT_EQ(chart("ACNO ACNA G1 EB1 CASHFLOW"),
              "a1|Other|CASH|5|O\n2|Mine|CASH|0|\n3|Other||0|\n4|Other||0|\nb5|Other|LOAN|0|F");
    EXPECT_EQ(rowsOf(stem + ".B3", "FTYPE CODE SCODE"), "G1|CASH|\nG1S|CASH|TILL\nG1|LOAN|");
    EXPECT_EQ(rowsOf(stem + ".B7", "AMT"), "7");
}

TEST_F(FromAnotherClient, CancelEndsTheWizardAndCostsNothing) {
    const Content before = clientFiles();
    lnYear = 1;
    takeAccounts({[&] { key(Qt::Key_Escape); }});
    EXPECT_TRUE(clientFiles() == before);
}

TEST_F(ImportWizard, AtbIsMappedAsTheScreenShowsIt) {
    writeTable(user.path("A.CHT"), AtbChartFields, "1|Cash|CE|1|2|3|4|1|WP|GA|GB");
    inStep2({.lnImportType = ImportType::Atb, .llBook = {{true, true}}}, user.path("A.CHT"), [&] {
        answers.expect("OK TO IMPORT DATA?", Button::Yes);
        then([&](a_form&) { key(Qt::Key_Escape); });
        press("cmdNext");
        EXPECT_EQ(chart("ACNO"), "");
        EXPECT_TRUE(control("cmdNext")->isVisible());

        answers.expect("OK TO IMPORT DATA?", Button::Yes);
        expectClosing();
        then([&](a_form&) {
            EXPECT_EQ(control<QComboBox>("cboG3")->currentText(), "ATB Group 3 - EMPTY");
            pick("cboG3", 1), press("chkWPREF2"), press("cmdOK");
        });
        press("cmdNext");
    });
    EXPECT_EQ(chart("BB1 BB2 G3 WPREF1 WPREF2"), "2|4|GB||WP");
}

TEST_F(ImportWizard, ABookIsCopiedIntoAnother) {
    addAccounts("ACNO BB1 TR1 JE1 EB1 BB2 TR2 JE2 EB2",
                "1|100|25|-40|85|0|10|-5|5\n2|0|0|0|0|300|0|0|300");
    addRows(stem, Member::CTH, "HTNO POST2BOOK", "    1|110\n    2|100");
    addRows(stem, Member::CTD, "HTNO ACNO AMT", "    1|1|10\n    2|1|15");
    then([&](a_form&) {
        answers.expect("IMPORT FROM AND IMPORT INTO CAN NOT BE THE SAME BOOK!");
        press("cmdNext");
        pick("cboInto", 1), press("opgBalances_2");
        EXPECT_EQ(text("txtInto"), "FINANCIAL STATEMENTS");
        for (const Button answer : {Button::Cancel, Button::Yes}) {
            EXPECT_EQ(chart("BB2"), "0\n300");
            answers.expect("READY TO IMPORT BALANCES?", Button::Yes);
            answers.expect("ENTRIES POSTED TO BOTH BOOKS!", answer);
            if (answer == Button::Yes) answers.expect("IMPORTING COMPLETED!");
            press("cmdNext");
        }
    });
    file_accounts_import({ImportType::Book}, 2);
    EXPECT_EQ(chart("BB2 EB2 EB1"), "115|120|85\n0|0|0");
}

TEST_F(ImportWizard, EachTypeHasInstructionsThatCanBePrinted) {
    for (int type = 1; type <= ImportTypes; ++type) {
        FILE_ACCOUNTS_IMPORT_INSTR screen{ImportType(type)};
        in(screen, [&] {
            EXPECT_TRUE(
                control<QPlainTextEdit>("edtInstructions")->toPlainText().contains("\n4.  "))
                << type;
            if (ImportType(type) != ImportType::QuickBooksXls) return;
            press("cmdPrint");
            then([&](a_form&) { press("cmdPTF"); });
            press("cmdPrintToFile");
            EXPECT_EQ(cursor(), "cmdClose");
        });
    }
    EXPECT_THAT(printers.jobs.at(0).lines,
                Contains(HasSubstr("4.  In the export screen, UNCHECK")));
    EXPECT_TRUE(QFile::exists(QFileInfo(stem).path() + "/ZRV_IMPORT_INSTRUCTIONS.pdf"));
}

TEST(ImportScreens, HaveRoomForAll) {
    NewUser user;
    selectClient(user.makeClient("ABC"));
    for (QString& prompt : core::selectedClient().gcGPrompt)
        prompt = "Tax Return Line Code";
    classes::Wizard wizard(2);
    ImportChoices choices{ImportType::Csv};
    FileLayouts layouts;
    AtbMapping mapping;
    expectRoomForAll([&] { return std::make_unique<FILE_ACCOUNTS_IMPORT1>(wizard, choices); });
    wizard.lnFormNo = 2;
    expectRoomForAll([&] { return std::make_unique<FILE_ACCOUNTS_IMPORT2>(wizard, choices); });
    expectRoomForAll([&] { return std::make_unique<FILE_ACCOUNTS_IMPORT_BOOK>(wizard, choices); });
    expectRoomForAll(
        [] { return std::make_unique<FILE_ACCOUNTS_IMPORT_INSTR>(ImportType::QuickBooksXls); });
    expectRoomForAll([&] { return std::make_unique<FILE_ACCOUNTS_IMPORT_CSV>(layouts.csv); });
    expectRoomForAll(
        [&] { return std::make_unique<FILE_ACCOUNTS_IMPORT_XLS>(layouts.xls, false); });
    expectRoomForAll([&] { return std::make_unique<FILE_ACCOUNTS_IMPORT_TXT>(layouts.txt); });
    expectRoomForAll(
        [&] { return std::make_unique<FILE_ACCOUNTS_IMPORT_ATB>(mapping, choices.llBook); });
    expectRoomForAll([] { return std::make_unique<FILE_ACCOUNTS_IMPORT_ZRV>(); });
    expectRoomForAll([] {
        return std::make_unique<FILE_ACCOUNTS_IMPORT_DUPE>("1000 - Cash - Assets - Current",
                                                           "1000 - Cash & <Bank> - Assets - Other");
    });
}

}  // namespace
}  // namespace exchange
