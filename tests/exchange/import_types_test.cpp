// One trial balance in the layout of each type: a large debit on an account that exists, a credit on a
// new one whose name has a comma and an accent, and a zero.
#include "at_exchange.h"
#include "atb_tables.h"

namespace exchange {
namespace {

struct Layout {
    const char* name;
    ImportType type;
    QString file, content;
    int ACTNO = 0;                // of the new account
    const char* oldName = "Old";  // of the one that exists, afterwards
    bool hasYearBefore = false;   // 11 and -22
    QByteArray fields = {};       // of a table
    const char* newNumber = "0200-000";
};

void PrintTo(const Layout& layout, std::ostream* out) { *out << layout.name; }

QString printed(const QString& number, const QString& amount, const QString& name) {
    return number.leftJustified(116) + amount.rightJustified(16) + "\r\n" + name + "\r\n";
}

QString goSystemRows() {
    return "0100-000|Cash|A|C|C||||||||#11||||||#1234567890.12\n"
           "0200-000|Café, Ltd|L|N|L||||||||(22)||||||#-250.5\n"
           "0300-000|Unused|E";
}

const Layout Layouts[] = {
    {"PassportPrt", ImportType::PassportPrt, "TB.PRT",
     "TRIAL BALANCE\r\n" + printed("0100-000", "1234567,890.12  ", "Cash") +
         printed("0200-000-9", "250.50CR", "Café, Ltd") +
         printed("0300-000", ".00  ", "0400-000 is a name")},
    {"PassportCsv", ImportType::PassportCsv, "TB.CSV",
     "0999-000,,,,,,1\n0100-000,,1,2,3,4,\"1,234,567,890.12\"\nCash\n0200-000,,,,,,250.50-\n"
     "\"Café, Ltd\"\n0300-000,,,,,,0"},
    {"Csv", ImportType::Csv, "TB.CSV",
     "0999-000,Title,1\n0100-000,Cash,1234567890.12\n\n 0200-000 ,\" Café, "
     "Ltd\",-250.5\n0300-000,Unused,0"},
    {"Xls", ImportType::Xls, "TB.XLS",
     "No|Name|#1\n0100-000|Cash|#1234567890.12\n\n0200-000|Café, Ltd|(250.50)\n0300-000|Unused|#0"},
    {"Txt", ImportType::Txt, "TB.TXT",
     "0100-000Cash      1,234,567,890.12\r\n0300-000Unused\r\n0200-000Café, Ltd -250.50"},
    {"QuickBooksCsv", ImportType::QuickBooksCsv, "TB.CSV",
     ",Debit,Credit\n0100-000 · Cash,1234567890.12,7\n\"2 · Debts that are due within the year:20 "
     "· "
     "Trade:0200-000 · Café, Ltd\",,250.50\n0300-000 · Unused,0.00,\nTotal,9,9",
     0, "Cash"},
    {"QuickBooksDesktop", ImportType::QuickBooksXls, "TB.XLS",
     "||Debit|Credit\n|0100-000 · Cash|#1234567890.12\n|0200-000 · Café, Ltd||#250.5\n"
     "|0300-000 · Unused|#0\nTOTAL||#9|#9"},
    {"QuickBooksDesktopWithSpacer", ImportType::QuickBooksXls, "TB.XLS",
     "||Debit||Credit\n|0100-000 · Cash|#1234567890.12\n|0200-000 · Café, Ltd|||#250.5\n"
     "|0300-000 · Unused|#0"},
    {"QuickBooksOnlineWithoutNumbers",
     ImportType::QuickBooksXls,
     "TB.XLS",
     "Miller|#5\n\n|Debit|Credit\nOld|#1234567890.12\nCafé, "
     "Ltd||#250.5\nUnused|#0\nTOTAL|#9|#9\n\n\n"
     "\nAccrual Basis|#2025",
     0,
     "Old",
     false,
     {},
     "10000001"},
    {"QuickBooksTypes", ImportType::QuickBooksTypes, "TB.CSV",
     ",Account,Type,Balance\n,0100-000 · Cash,Bank,1234567890.12\n,\"0200-000 · Café, Ltd\",Long "
     "Term Liability,-250.50\n,0300-000 · Unused,Expense,0",
     60, "Cash"},
    {"PeachtreeCsv", ImportType::PeachtreeCsv, "TB.CSV",
     "0100-000,Cash,0,False,1234567890.12\n0200-000,\"Café, Ltd\",16,True,-250.50\n"
     "0300-000,Unused,24,FALSE,0\n0400-000,Inactive,0,TRUE,5",
     90},
    {"PeachtreeXls", ImportType::PeachtreeXls, "TB.XLS",
     "ID|Description|Debit|Credit\n0100-000|Cash|#1234567890.12|#7\n0200-000|Café, Ltd||#250.5\n"
     "0300-000|Unused\n|Total:|#9|#9"},
    {"TrialBalanceCs", ImportType::TrialBalanceCs, "TB.ASC",
     "H,1\nH,1\nH,2,,,,,,,,,,,,,8\nA,0100-000,,,,,,A,,Cash,,,1,12/31/2025,1234567890.12\n"
     "A,0200-000,,,,,,LC,,\"Café, "
     "Ltd\",,,1,12/31/2025,(250.50)\nA,0300-000,,,,,,E,,Unused,,,1,,0\n",
     50},
    {"TrialBalanceCsSecondLayout", ImportType::TrialBalanceCs, "TB.ASC",
     "H,1\nH,1\nH,2\nA,0100-000,,,,,,A,,Cash,,,12/31/2024,1,12/31/2025,1234567890.12\n"
     "A,0200-000,,,,,,R,,\"Café, "
     "Ltd\",,,,1,12/31/2025,(250.50)\nA,0300-000,,,,,,E,,Unused,,,,1,,0\n",
     130},
    {"GoSystemXls", ImportType::GoSystem, "TB.XLS",
     "Accounting & Co\nACCOUNT\nNUMBER||||||||||||#1\n" + goSystemRows(), 60, "Old", true},
    {"GoSystemLotus", ImportType::GoSystem, "TB.wk4",
     "\n\n\n\n\n\n7||||||||||||#1\n" + goSystemRows(), 60, "Old", true},
    {"Atb", ImportType::Atb, "TB.CHT",
     "0100-000|Cash|CE|1234567890.12|1|2|3|0100000\n0200-000|Café, "
     "Ltd|LT|-250.5\n0300-000|Unused|OC|0|4",
     60, "Old", false, AtbChartFields},
    {"AtbDos", ImportType::AtbDos, "CTB.DBF",
     "0100-000|Cash||1234567890.12|1\n0200-000|Café, Ltd|AP|-250.5\n0300-000|Unused|OC|0|0|4", 50,
     "Old", false, AtbDosFields},
    {"OldAtbDos", ImportType::AtbDos, "CTB.DBF",
     "0100-000|Cash|XX|1234567890.12\n0200-000|Café, Ltd|OEQ|-250.5\n0300-000|Unused|OC|0", 90,
     "Old", false, OldAtbDosFields},
};

struct EachType : AtExchange, testing::WithParamInterface<Layout> {
    void importInto(int lnYear) {
        const Layout& layout = GetParam();
        setAccountLength(8);
        addAccounts("ACNO ACNA ACTNO BB1 EB1 PY11 PY21 PY31", "0100-000|Old|40|5|5|1|2|3");
        const QString path = user.path(layout.file);
        if (!layout.fields.isEmpty())
            writeTable(path, layout.fields, layout.content);
        else if (path.endsWith("XLS"))
            writeWorkbook(path, layout.content);
        else if (path.endsWith("wk4"))
            writeLotus(path, layout.content);
        else
            writeFile(path, layout.content.toLatin1());

        if (lnYear == 1) answers.expect("OVERWRITE BEGINNING BALANCES?", Button::Yes);
        if (layout.content.contains("0200-000-9"))
            answers.expect("ACCOUNT NUMBERS ARE TOO LONG!", Button::Yes);
        expectClosing(true, false);
        if (layout.type == ImportType::Xls) answers.expect("IMPORT ANOTHER YEAR?", Button::No);
        if (layout.type != ImportType::QuickBooksTypes)
            answers.expect("REVIEW YOUR IMPORTED DATA!");
        EXPECT_EQ(import_data({.lnImportType = layout.type,
                               .lcImportFile = path,
                               .lnYear = lnYear,
                               .layouts = {.txt = {1, 8, 9, 10, 19, 16}}},
                              {.mapAtb = [](AtbMapping&) { return true; }}),
                  AfterImport::End);

        EXPECT_THAT(textOf("IMPORT SUMMARY").toStdString(),
                    testing::ContainsRegex("^There were 2 account balances imported.  Of .* 1 "));
        EXPECT_EQ(chart("PK ACNO ACNA ACTNO"), QString("1|0100-000|%1|40\n2|%2|Café, Ltd|%3")
                                                   .arg(layout.oldName, layout.newNumber)
                                                   .arg(layout.ACTNO)
                                                   .toStdString());
        EXPECT_TRUE(core::findAccount(core::openMember(stem, Member::COA), layout.newNumber));
    }
};

TEST_P(EachType, GivesBeginningBalances) {
    importInto(1);
    EXPECT_EQ(chart("BB1 EB1 PY21"), "1234567890.12|1234567890.12|2\n-250.50|-250.50|0");
    EXPECT_EQ(chart("PY11"), GetParam().hasYearBefore ? "11\n-22" : "1\n0");
}

TEST_P(EachType, GivesAPriorYear) {
    importInto(3);
    EXPECT_EQ(chart("BB1 EB1 PY11 PY21"), "5|5|1|1234567890.12\n0|0|0|-250.50");
    EXPECT_EQ(chart("PY31"), GetParam().hasYearBefore ? "11\n-22" : "3\n0");
}

INSTANTIATE_TEST_SUITE_P(Import, EachType, testing::ValuesIn(Layouts),
                         [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace exchange
