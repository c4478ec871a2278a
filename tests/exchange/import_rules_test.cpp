#include "at_exchange.h"
#include "atb_tables.h"
#include "exchange/converters/account_types.h"
#include "exchange/import/closing.h"
#include "support/another_user.h"
#include "support/every_write.h"
#include "tables/file.h"

namespace exchange {
namespace {

using testing::HasSubstr;

struct Import : AtExchange {
    AfterImport csv(const QString& rows, ImportChoices choices = {}) {
        choices.lnImportType = ImportType::Csv;
        choices.lcImportFile = textFile("TB.CSV", "No,Name,Balance\n" + rows);
        return import_data(choices);
    }
    void agreeToLoseEntries() {
        answers.expect("DELETE CASH TRANSACTIONS AND CONTINUE?", Button::Yes);
        answers.expect("DELETE JOURNAL ENTRIES AND CONTINUE?", Button::Yes);
    }
    std::string entries() const {
        return rowsOf(stem + ".B4", "REFNO") + rowsOf(stem + ".B5", "AMT") +
               rowsOf(stem + ".B6", "REFNO") + rowsOf(stem + ".B7", "AMT");
    }
    std::string said(const char* title) const { return textOf(title).toStdString(); }
};

TEST_F(Import, EachTickedBookIsClearedAndOverwrittenAsAnswered) {
    addAccounts("ACNO BB1 TR1 EB1 BB2 JE2 EB2 TR3 EB3", "1000|1|7|8|2|7|9|4|4\n2000|3|0|3|4|0|4");
    addEntries();
    agreeToLoseEntries();
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::No);
    answers.expect("ACCOUNTS ARE IN THE FILE MORE THAN ONCE!", Button::Yes);
    expectClosing();
    csv("1000,Cash,50\n10,Till,60\n10,Again,70", {.llBook = {{true, true}}});
    EXPECT_THAT(said("ACCOUNTS ARE IN THE FILE MORE THAN ONCE!"), HasSubstr("\n\n10 - Again\n\n"));
    EXPECT_EQ(chart("ACNO BB1 TR1 EB1 BB2 JE2 EB2 TR3 EB3"),
              "1000|50|0|50|2|0|2|4|4\n2000|0|0|0|4|0|4|0|0\n10|70|0|70|60|0|60|0|0");
    EXPECT_EQ(entries(), "");
    EXPECT_THAT(said("IMPORT SUMMARY"),
                HasSubstr("added to your file.\n\nNOTE - The accounts do NOT add up to zero!  "
                          "In book 1 the debits are larger by 120.00.  In book 2 the debits "
                          "are larger by 66.00.  Compare their balances with your import "
                          "file.\n\nNOTE - The beginning balances of these accounts were "
                          "overwritten, too, and are 0 now, because your import file has none for "
                          "them:\n\n2000 - \n\nNOTE"));
    EXPECT_THAT(said("OVERWRITE BEGINNING BALANCES?"),
                HasSubstr("Book 2 - BK FINANCIAL STATEMENTS\n"));
}

TEST_F(Import, BalancesThatStayAreNotCounted) {
    addAccounts("ACNO BB1", "1000|5");
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::No);
    expectClosing();
    csv("1000,Cash,50\n1000,Till,60\n2000,Loan,-5");
    EXPECT_EQ(chart("ACNO BB1"), "1000|5\n2000|-5");
    EXPECT_THAT(said("IMPORT SUMMARY"), HasSubstr("There were 1 account balances imported."));
}

TEST_F(Import, AnAccountOnSeveralRowsIsToldBeforeItsBalanceIsGone) {
    addAccounts("ACNO BB1", "1000|5");
    for (const char* rows : {"1000,Cash,50\n1000,Till,60", "1000,Cash,50\n1000,Till,0"}) {
        answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
        answers.expect("ACCOUNTS ARE IN THE FILE MORE THAN ONCE!", Button::No);
        EXPECT_EQ(csv(rows, {.llNoBalanceNew = false}), AfterImport::Step2);
        EXPECT_EQ(chart("ACNO BB1"), "1000|5");
    }
}

TEST_F(Import, WhatDeletedEntriesLeaveInOtherBooksIsTold) {
    addAccounts("ACNO TR1 EB1 JE2 EB2", "1000|7|7|7|7");
    addEntries();
    agreeToLoseEntries();
    expectClosing(false);
    csv("1000,Cash,50");
    EXPECT_EQ(chart("EB1 JE2 EB2"), "50|7|7");
    EXPECT_THAT(said("IMPORT SUMMARY"),
                HasSubstr("\n\nNOTE - The balances of book 2 still include"));
}

TEST_F(Import, APriorYearLeavesTheEntries) {
    addAccounts("ACNO TR1 EB1", "1000|7|7");
    addEntries();
    expectClosing(false);
    csv("1000,Cash,50", {.lnYear = 11, .llBook = {{false, true}}});
    EXPECT_EQ(chart("TR1 EB1 PY101 PY102"), "7|7|0|50");
    EXPECT_EQ(entries(), "R17R17");
}

TEST_F(Import, TextsAreMadeToFit) {
    setAccountLength(4);
    addAccounts("PK ACNO", "7|a1\n9|gone");
    tables::erase(core::openMember(stem, Member::COA), 2);
    expectClosing();
    csv("A1,Same,1\nb2,\"Łódź\r\n\t😀" + QString(50, 'x') + "\",0\n,Total,1\n,Note,",
        {.llNoBalanceNew = false});
    EXPECT_EQ(chart("PK ACNO ACNA BB1"), "7|a1||1\n8|B2|?ód?  ?" + std::string(33, 'x') + "|0");
}

TEST_F(Import, WhatWouldBeLostIsToldBeforeAnythingIsWritten) {
    const char* const title = "BALANCES CAN NOT BE IMPORTED!";
    const QString rows =
        "ACCOUNT,Name,12/31/2024\n1,Rest,5.82077E-11\n2,Cash,£7.50\n3,Date,12/31/2024\n"
        "4,Indian,\"25,00,000.00\"\n,Petty cash,3.25\n5,Fault,#REF!\n"
        "6,Loan,\"2,500,010.75 CR\"\nAccount,Name,Balance";
    answers.expect(title, Button::No);
    EXPECT_EQ(csv(rows), AfterImport::Step2);
    EXPECT_EQ(chart("ACNO"), "");
    EXPECT_THAT(said(title), testing::EndsWith("can NOT be read, and count as 0:\n\n"
                                               "Row 5 ( 3 - Date ):  12/31/2024\n"
                                               "Row 8 ( 5 - Fault ):  #REF!\n\n"
                                               "OK to proceed with importing?"));
    answers.expect(title, Button::Yes);
    expectClosing();
    csv(rows);
    EXPECT_EQ(chart("ACNO BB1"), "2|7.50\n4|2500000\n6|-2500010.75");
    EXPECT_THAT(said("IMPORT SUMMARY"),
                HasSubstr("In book 1 the credits are larger by 3.25.  Compare their balances "
                          "with your import file.  These have no account number there, and "
                          "were left out:\n\nPetty cash:  3.25"));

    answers.expect(title, Button::No);
    import_data({ImportType::Xls, workbook("No|Name|Debit|Credit\n7|Cash|=2+3\n8|Loan||=5"), 2});
    EXPECT_THAT(said(title), HasSubstr(":\n\nRow 2 ( 7 - Cash ):  #FORMULA WITHOUT RESULT!\n"
                                       "Row 3 ( 8 - Loan ):  #FORMULA WITHOUT RESULT!\n\nOK"));

    // An ordinary file has titles, dashes for zeros, and totals, perhaps of one account.
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
    expectClosing(false);
    csv("Trial Balance,,As of 12/31/2024\nAccount,Name,Balance\n2,Cash,\" $1,234 \"\n4,Till, $ -   "
        "\n"
        "6,Loan,\"(1,000)\"\n,Total Liabilities,\"(1,000)\"\n,,-\n,Total,234\n");
    EXPECT_EQ(chart("ACNO BB1"), "2|1234\n4|0\n6|-1000");
}

TEST_F(Import, TheLargestAmountsOfTheChartComeIn) {
    expectClosing();
    csv("1,A,99999999999999.99\n2,B,-9999999999999.99");
    EXPECT_EQ(chart("EB1"), "99999999999999.99\n-9999999999999.99");
}

TEST_F(Import, UnusedAccountsGoAfterwards) {
    addAccounts("ACNO PY103 EB2", "1000\n2000|5\n3000|0|5\n4000");
    addEntries();
    expectClosing(true, false);
    answers.expect("ACCOUNT DELETED");
    answers.expect("REVIEW YOUR IMPORTED DATA!");
    csv("5000,New,1", {.lnYear = 2, .llAfterImport = true});
    EXPECT_EQ(chart("ACNO"), "1000\n2000\n3000\n5000");
    EXPECT_EQ(core::openMember(stem, Member::COA).recordCount(), 4u);

    addAccounts("ACNO", "6000\n7000");
    const tables::Table inUse = core::openMember(stem, Member::COA);
    answers.expect("ACCOUNTS DELETED");
    del_no_bal();
    EXPECT_EQ(inUse.liveCount(), 4u);
}

TEST_F(Import, WhateverStopsItLeavesTheClientAsHeWas) {
    addAccounts("ACNO BB1 EB1", "1000|5|5");
    addEntries();
    const Content before = clientFiles();
    const auto table = [&](const char* name, const QByteArray& fields, const QString& rows) {
        return writeTable(user.path(name), fields, rows), user.path(name);
    };
    const auto sheet = [&](const char* name, const QString& rows) {
        return writeWorkbook(user.path(name), rows), user.path(name);
    };
    const QString cutOff = table("CUT.CHT", AtbChartFields, "1|A|CE|1\n2|B|CE|1");
    writeFile(cutOff, readFile(cutOff).chopped(40));
    const QString inUse = textFile("OPEN.CSV", "\n1,A,1");
    const auto held = tables::File::open(inUse, tables::File::Access::ReadWrite,
                                         tables::File::Sharing::Exclusive);

    using enum ImportType;
    const char* const unreadable = "UNABLE TO READ IMPORT FILE!";
    const struct {
        ImportType type;
        QString file;
        const char *title, *text;
        Button answer = Button::Ok;
        AfterImport then = AfterImport::Step2;
    } cases[] = {
        {Csv, inUse, unreadable, "in use"},
        {Csv, textFile("QUOTE.CSV", "\n1,A,1\n2,\"B,1"), unreadable, "QUOTE.CSV"},
        {Csv, textFile("LARGE.CSV", "\n1,A,1\n2,B,-10000000000000"), "AMOUNT TOO LARGE!", "Row 3"},
        {Csv, textFile("LONG.CSV", "\n100010,A,1\n2000,B,1"), "ACCOUNT NUMBERS ARE TOO LONG!",
         "100010 -> 1000", Button::No},
        {Xls, textFile("TEXT.XLS", "<html>"), unreadable, "Excel 97-2003"},
        {Xls, sheet("TWO.XLS", "No|Name\n1|A"), "COLUMN NOT FOUND IN EXCEL FILE!", "column C"},
        {TrialBalanceCs, user.path("TWO.XLS"), unreadable, "not a text file"},
        {Txt, textFile("SHORT.TXT", "1000"), "ASCII FILE LINE LENGTH INVALID!", "SHORTER"},
        {QuickBooksXls, sheet("QB.XLS", "\n\nWhat to do|1 · A|#1"), "ABORT IMPORTING?", "#4",
         Button::Yes},
        {QuickBooksCsv,
         textFile("NAMES.CSV",
                  "\nProfessional fees and outside services:Audit,1\n"
                  "Professional fees and outside services:Advice,2"),
         "ACCOUNTS ARE IN THE FILE MORE THAN ONCE!", "services:Advice", Button::No},
        {GoSystem, textFile("GO.WK4", "no"), unreadable, "WK3 or WK4"},
        {Atb, textFile("TEXT.CHT", "no table"), unreadable, "TEXT.CHT"},
        {Atb, cutOff, unreadable, "cut off"},
        {Atb, table("FEW.CHT", OldAtbDosFields, ""), unreadable, "no field"},
        {Atb, table("LONG.CHT", AtbChartFields, "12345|A|CE|1||||12345"),
         "CHANGE ACCOUNT LENGTH IN COMPANY INFORMATION!", "( 5).", Button::Ok, AfterImport::End},
        {Atb, table("CANCEL.CHT", AtbChartFields, "1|A|CE|1||||1"), nullptr, ""},
        {AtbDos, textFile("B1.DBF", ""), "IMPORT FILE NOT FOUND!", "C1.DBF"},
        {ClientFile, table("OTHER.DBF", "ACNO C(20)", "1"), unreadable, "no field ACNA"},
    };
    const ImportDialogs dialogs = {.mapAtb = [](AtbMapping&) { return false; },
                                   .clientFile = {[] { return ClientFileOptions(); }}};
    for (const auto& stop : cases) {
        SCOPED_TRACE(stop.file.toStdString());
        answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
        if (stop.title) answers.expect(stop.title, stop.answer);
        EXPECT_EQ(import_data({stop.type, stop.file, 1, true}, dialogs), stop.then);
        EXPECT_THAT(answers.messages.back().text.toStdString(), HasSubstr(stop.text));
        EXPECT_TRUE(clientFiles() == before);
    }

    answers.expect("IMPORT FILE NO LONGER THERE!");
    import_data({Csv, user.path("GONE.CSV"), 1, true});
    answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::No);
    answers.expect("IMPORTING ABORTED!");
    csv("1,A,1", {.llDeleteAll = true});
    answers.expect("DELETE CASH TRANSACTIONS AND CONTINUE?", Button::Yes);
    answers.expect("DELETE JOURNAL ENTRIES AND CONTINUE?", Button::No);
    answers.expect("IMPORTING ABORTED!");
    csv("1,A,1");
    answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
    expectClosing(false);
    csv("1,Nothing is taken,0", {.llDeleteAll = true, .llAfterImport = true});
    EXPECT_THAT(said("IMPORT SUMMARY"), HasSubstr("were 0 account"));
    // Before the questions: he may have it open while he waits for what the import holds.
    for (const Member inUseElsewhere : {Member::JTD, Member::JRLS, Member::ACCLOSE}) {
        const auto colleague = tables::File::open(core::memberPath(stem, inUseElsewhere));
        answers.expect("ERROR ENCOUNTERED!");
        EXPECT_EQ(csv("1,A,1"), AfterImport::Step2);
    }
    EXPECT_TRUE(clientFiles() == before);
}

TEST_F(Import, AnotherClientsAccountsComeWithoutBalances) {
    const QString chartFile = user.path("OTHER.DBF");
    writeTable(chartFile, "ACNO C(20), ACNA C(40), ACTYPE C(35), ACTNO N(3)", "1000|Cash||10");
    expectClosing();
    import_data({ImportType::ClientFile, chartFile},
                {.clientFile = {[] { return ClientFileOptions(); }}});
    EXPECT_EQ(chart("ACNO BB1"), "1000|0");
    EXPECT_THAT(said("IMPORT SUMMARY"), testing::StartsWith("There were 1 accounts imported.  Of"));
}

TEST_F(Import, NewAccountsWithoutTypeAreNamed) {
    writeFile(user.path("TB.CSV"), "1,Sales,Income,False,-5\n2,Odd,Sundry,False,5");
    expectClosing(true, false), answers.expect("REVIEW YOUR IMPORTED DATA!");
    import_data({ImportType::PeachtreeCsv, user.path("TB.CSV")});
    EXPECT_EQ(chart("ACNO ACTNO"), "1|130\n2|0");
    EXPECT_THAT(textOf("IMPORT SUMMARY").toStdString(),
                testing::EndsWith("under Current Assets:\n\n2 - Odd"));
}

TEST_F(Import, AYearOfWhichNothingCameInIsOfferedAgain) {
    answers.expect("IMPORT SUMMARY");
    answers.expect("IMPORT ANOTHER YEAR?", Button::Yes);
    EXPECT_EQ(import_data({ImportType::Xls, workbook("No|Name|Type|Balance\n1|A||#5")}),
              AfterImport::Step2);
}

TEST_F(Import, BehindTheLastKeyTheLowestFreeOnesAreGivenOut) {
    addAccounts("PK ACNO", "99998|1\n2|2");
    expectClosing();
    csv("3,A,1\n4,B,1\n5,C,1");
    EXPECT_EQ(chart("PK ACNO"), "99998|1\n2|2\n99999|3\n1|4\n3|5");
}

// Typed, imported by an older release, and a number that really stands both ways.
TEST_F(Import, NumbersMeetTheirAccountsWhateverTheirSeparators) {
    setAccountFormat("9999-99");
    addAccounts("ACNO ACNA BB1 EB1", "1000-|Cash|9|9\n120010|Till|9|9\n2000-|A|9|9\n2000|B|9|9");
    const char* const files[] = {
        "1000,,1\n1200-10,,2\n2000-,,3\n2000,,4\n3000,New,5\n300010,New,6",
        "1000-,,1\n120010,,2\n2000,,4\n2000-,,3\n3000-,New,5\n3000-10,New,6"};
    for (const char* file : files) {
        answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
        expectClosing(file == files[0]);
        csv(file);
        EXPECT_EQ(chart("ACNO BB1"), "1000-|1\n120010|2\n2000-|3\n2000|4\n3000-|5\n3000-10|6");
    }
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
    answers.expect("ACCOUNTS ARE IN THE FILE MORE THAN ONCE!", Button::No);
    csv("400010,A,1\n4000-10,B,2");
    EXPECT_THAT(said("ACCOUNTS ARE IN THE FILE MORE THAN ONCE!"), HasSubstr("\n4000-10 - B\n"));
}

TEST_F(Import, ANumberWithEmptyPartsIsTheOneThatIsTyped) {
    setAccountFormat("999-999-99");
    addAccounts("ACNO BB1 EB1", "100-   -|9|9\n200--|9|9\n300|9|9");
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
    expectClosing();
    csv("100--,,1\n200,,2\n300--,,3\n400--,New,-6");
    EXPECT_EQ(chart("ACNO BB1"), "100-   -|1\n200--|2\n300|3\n400-   -|-6");
}

TEST_F(Import, NumbersWithoutRoomInTheFormatAreTold) {
    setAccountFormat("9999-99");
    answers.expect("NEW ACCOUNTS LONGER THAN MAXIMUM SET!");
    answers.expect("ACCOUNT NUMBERS DO NOT FIT THE FORMAT!");
    expectClosing();
    csv("1000001,Long,1\n10-100,Other,2\n4000.20,Point,3");
    EXPECT_EQ(chart("ACNO"), "1000001\n10-100\n4000.20");
    EXPECT_THAT(said("NEW ACCOUNTS LONGER THAN MAXIMUM SET!"), HasSubstr("is 7, however"));
    EXPECT_THAT(said("NEW ACCOUNTS LONGER THAN MAXIMUM SET!"), HasSubstr("length of 8 char"));
    EXPECT_THAT(said("ACCOUNT NUMBERS DO NOT FIT THE FORMAT!"),
                HasSubstr("\n\n10-100 - Other\n4000.20 - Point\n\n"));

    setAccountFormat("9999999");
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
    answers.expect("ACCOUNT NUMBERS DO NOT FIT THE FORMAT!");
    expectClosing();
    csv("10A0,Letter,1");
    EXPECT_THAT(said("ACCOUNT NUMBERS DO NOT FIT THE FORMAT!"), HasSubstr("\n10A0 - Letter\n"));
}

// Department 12's balance would land in department 1's account, and the books would still balance.
TEST_F(Import, NumbersThatAreTooLongAreToldBeforeTheyAreCut) {
    setAccountFormat("9999-99");
    addAccounts("ACNO ACNA", "1000-01|Cash");
    using enum ImportType;
    const struct {
        ImportType type;
        QString file, told;
    } cases[] = {
        {Csv, textFile("TB.CSV", "\n2000-013,Loan,-5\n1000-012,Till,3\n3000-02,A,2"),
         "longer than 7 characters, and will be cut:\n\n"
         "2000-013 -> 2000-01\n1000-012 -> 1000-01\n\nOK to proceed"},
        {Txt, textFile("TB.TXT", "1000-012  Till   5\n2000-01   Loan  -5\n3000-01|  Tax   -1"),
         "cut:\n\n1000-012 -> 1000-01\n\nOK"},
        {PassportPrt, textFile("TB.PRT", QString("0200-000-9").leftJustified(128) + "5.00\nCash"),
         "8 characters, and will be cut:\n\n0200-000-9 -> 0200-000\n"},
        {PassportCsv, textFile("PASSPORT.CSV", "\n0200-000-9,,,,,,5\nCash"), "-9 -> 0200-000\n"},
        {QuickBooksCsv, textFile("QB.CSV", "\n01-1000-100-200-300-A · A,5"), "A -> 01-1000-100-"},
        {GoSystem, workbook("ACCOUNT\n\n01-1000-100-200-300-A|A" + QString(17, '|') + "#5"),
         "20 characters, and will be cut:\n\n01-1000-100-200-300-A -> 01-1000-100-200-300-\n"},
    };
    const char* const title = "ACCOUNT NUMBERS ARE TOO LONG!";
    const FileLayouts layouts = {.txt = {1, 7, 11, 4, 16, 3}};
    for (const auto& [type, file, told] : cases) {
        SCOPED_TRACE(file.toStdString());
        answers.expect(title, Button::No);
        EXPECT_EQ(import_data({.lnImportType = type, .lcImportFile = file, .layouts = layouts}),
                  AfterImport::Step2);
        EXPECT_THAT(said(title), HasSubstr(told.toStdString()));
        EXPECT_EQ(chart("ACNO BB1"), "1000-01|0");
    }
    answers.expect(title, Button::Yes);
    expectClosing();
    import_data({Csv, cases[0].file});
    EXPECT_EQ(chart("ACNO BB1"), "1000-01|3\n2000-01|-5\n3000-02|2");
}

// Of other programs, and of people who see what a spreadsheet shows.
TEST_F(Import, RowsOfSpreadsheetsAreTakenAsTheyLook) {
    setAccountLength(5);
    expectClosing();
    csv("'0100,Cash,'7.50\n\u200B2000\u2011,Loan,5.25 Cr\n300,Tax,-1.25\nTotal,,1\n"
        "TOTAL,Total Energies,9\nNet Income,,-3\nNotes,See below,");
    EXPECT_EQ(chart("ACNO BB1"), "0100|7.50\n2000-|-5.25\n300|-1.25\nTOTAL|9");
    EXPECT_THAT(said("IMPORT SUMMARY"),
                HasSubstr("were left out:\n\nTotal:  1.00\nNet Income:  -3.00\n\nNOTE"));

    const struct {
        const char* rows;
        std::vector<int> chosen;  // whichever of the two
        const char* balances;
    } columns[] = {
        {"Débit,Crédit\n1,Cash,7.50,\n2,Bank,9,10\n3,Tax,,6.50\nTotal,,16.50,16.50",
         {3, 4},
         "1|7.50\n2|-1\n3|-6.50"},
        {"DR,CR\n1,Cash,7.50,\n2,Bank,9,(10)\n3,Tax,,(6.50)\nTotal,,16.50,(16.50)",
         {3, 4},
         "1|7.50\n2|-1\n3|-6.50"},
        {"2024,2023\n1,Cash,7.50,1", {3}, "1|7.50"},
        {"Debit,,Credit\n1,Cash,7.50\n2,Bank,9,,10\n3,Tax,,,6.50", {3, 5}, "1|7.50\n2|-1\n3|-6.50"},
    };
    for (const auto& [rows, chosen, balances] : columns)
        for (const int column : chosen) {
            const QString file = textFile("DC.CSV", QString("Miller Ltd\nNo,Name,") + rows);
            answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
            expectClosing();
            import_data({.lnImportType = ImportType::Csv,
                         .lcImportFile = file,
                         .llDeleteAll = true,
                         .layouts = {.csv = {.loc_bb = column}}});
            EXPECT_EQ(chart("ACNO BB1"), balances) << rows << column;
        }

    setAccountLength(10);
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
    expectClosing();
    import_data({ImportType::PeachtreeXls, workbook("#36526@mmm\\-yy|1-2000|#5")});
    EXPECT_THAT(chart("ACNO BB1"), testing::EndsWith("\n01/01/2000|5"));
}

// With all options off, which brings every row that has a number.
TEST_F(Import, TitlesAndWhatStandsAboveThemAreNoAccounts) {
    setAccountLength(10);
    expectClosing(true, false);
    answers.expect("IMPORT ANOTHER YEAR?", Button::No);
    answers.expect("REVIEW YOUR IMPORTED DATA!");
    import_data({.lnImportType = ImportType::Xls,
                 .lcImportFile = workbook("Miller Ltd\nAs at 30 June 2024\n||#2024||#2023\n"
                                          "Account|Name|Dr|Cr|Dr|Cr\nCASH|Cash|#2000\n"
                                          "1500|Suspense\nAccount|Name|Dr|Cr|Dr|Cr\n"
                                          "2000|Loan||#2000||#7"),
                 .llNoBalanceNew = false});
    EXPECT_EQ(chart("ACNO BB1"), "CASH|2000\n1500|0\n2000|-2000");

    answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
    expectClosing();
    const QString peachtree =
        "Trial Balance|Miller Ltd\nAccount ID|Description|Debit Amt|Credit Amt\n";
    import_data({.lnImportType = ImportType::PeachtreeXls,
                 .lcImportFile = workbook(peachtree + "1000|Cash|#5\n2000|Loan||#5\n|Total:|#5|#5"),
                 .llDeleteAll = true,
                 .llNoBalanceNew = false});
    EXPECT_EQ(chart("ACNO BB1"), "1000|5\n2000|-5");
}

TEST_F(Import, QuickBooksNumbersThatAreMadeUpHaveTheClientsFormat) {
    setAccountFormat("9999-99");
    addAccounts("ACNO ACNA", "1000-01|Taken");
    expectClosing();
    import_data(
        {ImportType::QuickBooksCsv, textFile("QB.CSV", "\nFirst,1\n2100-10 · Loan,1\nNext,1")});
    EXPECT_EQ(chart("ACNO ACNA"), "1000-01|Taken\n1000-02|First\n2100-10|Loan\n2100-11|Next");
}

TEST_F(Import, StoppedAtAnyWriteIsWholeOrNothing) {
    addAccounts("ACNO BB1 EB1", "1000|5|5");
    addEntries();
    const auto import = [&] {
        ImportTarget target(stem);
        target.removeAccountsAndEntries();
        writeAccounts({{{0, "2000", "Loan", tables::Money::fromUnits(9)}}}, {}, target);
        target.write();
    };
    expectAllOrNothing(
        QFileInfo(stem).path(), [&] { return toldBy(import); },
        [&] {
            const bool isFound =
                core::findAccount(core::openMember(stem, Member::COA), "2000").has_value();
            return chart("ACNO EB1") + entries() + (isFound ? " found" : "");
        });
    EXPECT_EQ(chart("ACNO EB1") + entries(), "2000|9");
}

TEST_F(Import, QuickBooksAccountsWithoutNumberGetTheNextFreeOne) {
    addAccounts("ACNO ACNA", "2101|Taken\n21020|Begins like it");
    answers.expect("NEW ACCOUNTS LONGER THAN MAXIMUM SET!");
    expectClosing();
    import_data(
        {ImportType::QuickBooksCsv,
         textFile("QB.CSV", "\nFirst,1\n2100 · Loan,1\nA,1\nZero,0\nB,1\n0099 · Low,1\nC,1")});
    EXPECT_EQ(
        chart("ACNO ACNA"),
        "2101|Taken\n21020|Begins like it\n1002|First\n2100|Loan\n2103|A\n2104|B\n0099|Low\n101|C");
}

TEST_F(Import, AQuickBooksAccountWithoutNumberTakesNoOthersPlace) {
    expectClosing();
    import_data(
        {ImportType::QuickBooksCsv,
         textFile("QB.CSV",
                  "\n400 · Sales,1\n400 · Sales:Parts,2\n401 · Fees,3\nOther:410 · Rent,4")});
    EXPECT_EQ(chart("ACNO ACNA BB1"),
              "400|Sales|1\n402|400 · Sales:Parts|2\n401|Fees|3\n410|Rent|4");
}

TEST_F(Import, AQuickBooksAccountWithoutNumberKeepsTheOneItWasGiven) {
    const auto trialBalance = [&](const QString& rows) {
        import_data({ImportType::QuickBooksCsv, textFile("QB.CSV", "\n" + rows)});
        return chart("ACNO ACNA BB1");
    };
    expectClosing();
    EXPECT_EQ(trialBalance("400 · Sales,1\nAsk,2\nAsk,3\n401 · Fees,0"),
              "400|Sales|1\n402|Ask|2\n403|Ask|3");
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
    expectClosing();
    EXPECT_EQ(trialBalance("400 · Sales,4\nAsk,5\n401 · Fees,6"),
              "400|Sales|4\n402|Ask|5\n403|Ask|0\n401|Fees|6");
}

TEST_F(Import, QuickBooksOnlineHasABlankBehindItsNumbers) {
    setAccountLength(8);
    expectClosing();
    import_data({ImportType::QuickBooksCsv,
                 textFile("QB.CSV", "\n1000 Bank,1\n1000 Bank:1010 Till,2\nEquity,,3")});
    EXPECT_EQ(chart("ACNO ACNA BB1"), "1000|Bank|1\n1010|Till|2\n1011|Equity|-3");
    answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
    expectClosing();
    import_data(
        {ImportType::QuickBooksCsv, textFile("QB.CSV", "\nBank,1\n2024 Accruals,,1"), 1, true});
    EXPECT_EQ(chart("ACNO ACNA BB1"), "10000001|Bank|1\n10000002|2024 Accruals|-1");
}

TEST_F(Import, OnlyATotalEndsAQuickBooksList) {
    const QString accounts = "|Débit|Crédit\nBanque|#70\nTotal Care Insurance|#50\nVentes||#120\n";
    expectClosing();
    import_data({ImportType::QuickBooksXls,
                 workbook("Bilan\n\n" + accounts + "TOTAL|#120|#120\n\n\n\nComptabilité|#9")});
    const char* const chartThen = "Banque|70\nTotal Care Insurance|50\nVentes|-120";
    EXPECT_EQ(chart("ACNA BB1"), chartThen);
    answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
    expectClosing();
    import_data(
        {ImportType::QuickBooksCsv,
         textFile("QB.CSV", QString(accounts).remove('#').replace('|', ',') + "TOTAL,120,120"), 1,
         true});
    EXPECT_EQ(chart("ACNA BB1"), chartThen);
}

TEST_F(Import, AQuickBooksAccountMayBeCalledLikeATotal) {
    const char* const accounts = "Bank|#70\nTill|#50\nTotal Care Insurance|#120\nSales||#240\n";
    for (const char* total : {"", "TOTAL|#240|#240\n"}) {
        const QString rows = QString("|Debit|Credit\n") + accounts + total;
        for (const bool isWorkbook : {true, false}) {
            const QString file =
                isWorkbook ? workbook(rows)
                           : textFile("QB.CSV", QString(rows).remove('#').replace('|', ','));
            answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
            expectClosing();
            import_data({isWorkbook ? ImportType::QuickBooksXls : ImportType::QuickBooksCsv, file,
                         1, true});
            EXPECT_EQ(chart("ACNA BB1"), "Bank|70\nTill|50\nTotal Care Insurance|120\nSales|-240");
        }
    }
}

// With its headings and its end, and all options off.
TEST_F(Import, AQuickBooksReportHasOnlyItsAccounts) {
    const char* const reports[] = {
        "Miller Ltd\nTrial Balance\nAs of December 31|\n\n|DEBIT|CREDIT\nDebit card|#7\nSales||#7\n"
        "TOTAL|#7|#7\n\n\n\nMonday, Jan 06, 2025 10:10 AM - Accrual Basis",
        "|Miller Ltd\n||Dec 31, 24\n||Debit||Credit\n|Debit card|#7\n|Sales|||#7\nTOTAL||#7||#7"};
    for (const QString report : reports) {
        answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
        expectClosing();
        import_data({.lnImportType = ImportType::QuickBooksXls,
                     .lcImportFile = workbook(report),
                     .llDeleteAll = true,
                     .llNoBalanceNew = false});
        EXPECT_EQ(chart("ACNA BB1"), "Debit card|7\nSales|-7");
    }
    answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
    expectClosing();
    import_data({.lnImportType = ImportType::QuickBooksCsv,
                 .lcImportFile = textFile(
                     "QB.CSV", QString(reports[0]).remove('#').remove(',').replace('|', ',')),
                 .llDeleteAll = true,
                 .llNoBalanceNew = false});
    EXPECT_EQ(chart("ACNA BB1"), "Debit card|7\nSales|-7");
}

// "Balance Total" includes that of the sub-accounts.
TEST_F(Import, QuickBooksAccountsGetWhatTheirSubAccountsLeave) {
    const QString rows =
        "\n,1500 · Assets,Fixed Asset,50000\n,1500 · Assets:1510 · Cars,Fixed Asset,25000\n"
        ",1500 · Assets:1510 · Cars:1511 · Vans,Fixed Asset,20000\n"
        ",1500 · Assets:Closed:1520 · Tools,Fixed Asset,-5000\n,1600 · Total Care,Other "
        "Asset,30000";
    const std::pair<const char*, const char*> columns[] = {
        {"Balance Total", "1500|30000\n1510|5000\n1511|20000\n1520|-5000\n1600|30000"},
        {"Balance", "1500|50000\n1510|25000\n1511|20000\n1520|-5000\n1600|30000"}};
    for (const auto& [title, balances] : columns) {
        answers.expect("DELETE ALL ACCOUNTS BEFORE IMPORTING?", Button::Yes);
        expectClosing(true, false);
        import_data({ImportType::QuickBooksTypes,
                     textFile("QB.CSV", QString(",Account,Type,") + title + rows), 1, true});
        EXPECT_EQ(chart("ACNO BB1"), balances);
    }
}

TEST_F(Import, QuickBooksAccountsAreKnownByTheirExactNames) {
    setAccountLength(16);
    addAccounts("ACNO ACNA", "100000000000001|Cash");
    answers.expect("ACCOUNT SIZE LIMITATION EXCEEDED");
    answers.expect("ACCOUNTS ARE IN THE FILE MORE THAN ONCE!", Button::Yes);
    expectClosing();
    import_data({ImportType::QuickBooksCsv, textFile("QB.CSV", "\nCASH,1\nCash,2\nCASH,3")});
    EXPECT_EQ(chart("ACNO ACNA BB1"), "100000000000001|Cash|2\n100000000000002|CASH|1");
    EXPECT_THAT(said("IMPORT SUMMARY"), HasSubstr("were 2 account"));  // the third was not written
}

TEST_F(Import, AtbBringsPriorYearsCodesAndReferences) {
    setAccountLength(8);
    addAccounts("ACNO G1 BB1 EB1 PY41", "1000|MINE|0|0|9\n3000||5|5|9");
    writeTable(user.path("a.Cht"), AtbChartFields,
               "1000-10|Branch|INVENTORY|1|2|3|4|1000|W1|GA|GB\n1000|Cash|CE|1|5|3|0|1000|W2|GA\n"
               "2000|Closed|ce\n3000|Kept|CE|1|6|||3000|W3\n4000|Never used");
    writeTable(user.path("A.pri"), AtbPriorFields,
               "2023-12-31||9|9|9|9\n2024-12-31|1000|0|10|0|11\n2024-12-31|1000-10|0|20|0|21\n"
               "2023-12-31|1000|0|30\n2022-12-31|20000|0|0|0|40");
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::No);
    answers.expect("IMPORT DEPARTMENT NUMBERS?", Button::No);
    answers.expect("PRIOR YEAR BALANCE FILE FOUND", Button::Yes);
    expectClosing();
    const auto map = [](AtbMapping& mapping) {
        EXPECT_TRUE(mapping.llG[2] && !mapping.llG[3]);
        mapping.lnBK_ATB2ZRV = {{2, 4, 1}};
        mapping.lnG_ATB2ZRV[1] = 2;
        return mapping.llWPREF[1] = true;
    };
    import_data({.lnImportType = ImportType::Atb,
                 .lcImportFile = user.path("a.Cht"),
                 .llBook = {{true, true}}},
                {.mapAtb = map});
    EXPECT_EQ(chart("ACNO ACTNO G1 WPREF1 BB1 PY11 PY21 PY41 BB2 PY12 PY32"),
              "1000|0|MINE|W2|5|10|30|0|0|0|0\n3000|0|||5|0|0|9|0|0|0\n"
              "1000-10|20|GB|W1|2|20|30|0|4|21|0\n2000|0|||0|0|0|0|0|0|40");
    EXPECT_THAT(said("IMPORT SUMMARY"),
                HasSubstr("were 3 account balances imported.  Of these, there were 2"));
}

TEST_F(Import, AtbNumbersAreTrimmedAtTheChosenSide) {
    setAccountLength(20);
    writeTable(user.path("A.CHT"), AtbChartFields,
               "ab345678901234567890yz|A||1||||ab345678901234567890yz");
    for (const Button fromLeft : {Button::Yes, Button::No}) {
        answers.expect("TRIM ACCOUNT NUMBERS FROM THE LEFT SIDE?", fromLeft);
        expectClosing();
        import_data({ImportType::Atb, user.path("A.CHT"), 2},
                    {.mapAtb = [](AtbMapping&) { return true; }});
    }
    EXPECT_EQ(chart("ACNO"), "345678901234567890YZ\nAB345678901234567890");

    writeTable(
        user.path("A.CHT"), AtbChartFields,
        "12345678901234567890-1|A||1||||12345678901234567890-1\n12345678901234567890-2|B||1");
    answers.expect("TRIM ACCOUNT NUMBERS FROM THE LEFT SIDE?", Button::No);
    answers.expect("ACCOUNTS ARE IN THE FILE MORE THAN ONCE!", Button::No);
    import_data({ImportType::Atb, user.path("A.CHT"), 2},
                {.mapAtb = [](AtbMapping&) { return true; }});
}

TEST_F(Import, AtbForDosFillsEveryBookAndReplacesCodes) {
    addAccounts("ACNO ACTNO G1 G2 BB2 EB2", "140|10|OLD|OLD|7|7");
    writeTable(user.path("c1.dbf"), AtbDosFields,
               "40|Known|NS|1|2|3|250|1|W1|NEW\n40|Even||100|-100");
    answers.expect("IMPORT DEPARTMENT NUMBERS?", Button::Yes);
    answers.expect("IMPORTED ADJUSTED BALANCES?", Button::Yes);
    expectClosing();
    import_data({ImportType::AtbDos, textFile("B1.DBF", "")});
    EXPECT_EQ(chart("ACNO ACTNO G1 G2 BB1 BB2 BB3 WPREF2 WPREF3"),
              "140|130|NEW||251|7|0|W1|\n40|0|||100|-100|0||");
}

TEST_F(Import, OtherPackagesTablesNeedNoRightToWriteNorTheirIndexOrMemos) {
    const QString folder = user.path("ATB/");
    QDir().mkpath(folder);
    const auto table = [&](const char* name, const QByteArray& fields, const QString& rows) {
        writeTable(folder + name, fields + ", MEMO C(10)", rows);
        QByteArray bytes = readFile(folder + name);
        bytes[0] = char(0x83), bytes[28] = 1;  // it has memos, and an index
        bytes[bytes.indexOf("MEMO") + 11] = 'M';
        writeFile(folder + name, bytes);
    };
    table("A.CHT", AtbChartFields, "1000|Cash|CE|1|2|3|4|1000");
    table("A.PRI", AtbPriorFields, "2024-12-31|1000|5");
    table("C1.DBF", OldAtbDosFields, "2000|Loan|LT|-6");
    const auto allow = [](const QString& place, int toFolder, int toFiles) {
        for (const QFileInfo& file : QDir(place).entryInfoList(QDir::Files))
            QFile::setPermissions(file.filePath(), QFile::Permissions(toFiles));
        QFile::setPermissions(place, QFile::Permissions(toFolder));
    };
    allow(user.folder.path(), 0x7755, 0x6644);
    allow(QFileInfo(stem).path(), 0x7777, 0x6666);
    allow(folder, 0x5555, 0x4444);
    {
        const AnotherUser withoutRights;
        EXPECT_FALSE(QFile(folder + "NEW").open(QFile::WriteOnly));
        answers.expect("PRIOR YEAR BALANCE FILE FOUND", Button::Yes);
        expectClosing();
        import_data({ImportType::Atb, folder + "A.CHT"},
                    {.mapAtb = [](AtbMapping&) { return true; }});
        expectClosing();
        import_data({ImportType::AtbDos, folder + "C1.DBF", 2});
    }
    allow(folder, 0x7755, 0x6644);
    EXPECT_EQ(chart("ACNO BB1 PY11"), "1000|1|5\n2000|0|-6");
}

TEST_F(Import, GoSystemGivesCodesToNewAccountsOnly) {
    addAccounts("ACNO BB1 EB1 PY11", "1000|5|5|6");
    answers.expect("OVERWRITE BEGINNING BALANCES?", Button::No);
    expectClosing();
    const QString rest = "|A|A|C||WP|LEAD||One|TWO|TAX||#3||||||#4";
    import_data({ImportType::GoSystem, workbook("ACCOUNT\n\n#1000" + rest + "\n 1000" + rest)});
    EXPECT_EQ(chart("ACNO ACTNO G1 G2 G3 G4 WPREF1 BB1 PY11"),
              "1000|0||||||5|6\n 1000|40|ONE|TWO|TAX|LEAD|WP|4|3");
}

TEST(AccountTypesOfPackages, FollowTheFirstLineThatMatches) {
    for (const auto& [category, ACTNO] :
         {std::pair{"BD", 170}, {"BDX", 0}, {"INT", 170}, {"ITX", 190}, {" OCA", 10}, {"", 0}})
        EXPECT_EQ(import_atb_acct_types(category), ACTNO) << category;
    for (const auto& [code, ACTNO] : {std::pair{"EDO", 170},
                                      {"ERC", 160},
                                      {"EP ", 180},
                                      {"LNO", 70},
                                      {"CP ", 110},
                                      {"RI ", 140},
                                      {"aca", 0}})
        EXPECT_EQ(goSystemType(code), ACTNO) << code;
    for (const auto& [text, ACTNO] : {std::pair{"Expense", 170},
                                      {"E", 170},
                                      {"Equity", 0},
                                      {"EQUITY - Capital", 0},
                                      {"asset", 0}})
        EXPECT_EQ(typeOfLetter(text), ACTNO) << text;
    for (const auto& [text, ACTNO] : {std::pair{"", 10},
                                      {"16", 90},
                                      {"3", 0},
                                      {"Fixed Assets", 30},
                                      {"accounts payable", 50},
                                      {"Long-Term Liabilities", 60},
                                      {"Equity-doesn't close", 90},
                                      {"Equity-Retained Earnings", 110},
                                      {"Cost of Sales", 150},
                                      {"Expense", 170},
                                      {"Income Taxes", 0}})
        EXPECT_EQ(get_account_type(text), ACTNO) << text;
    EXPECT_EQ(import_quickbooks_types_map("Other Current Assets"), 10);
    EXPECT_EQ(import_quickbooks_types_map("other expense"), 180);
}

}  // namespace
}  // namespace exchange
