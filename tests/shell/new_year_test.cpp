// The sample client goes into his next year and comes back: in the real windows, by keyboard alone.
#include <gmock/gmock.h>

#include <QDir>

#include "at_keyboard.h"
#include "core/accounts.h"
#include "core/client/client_files.h"
#include "support/other_programs.h"

namespace {

using core::Member;

struct YearAfterYear : AtKeyboard {
    void resets(bool withBackup);
    void worksInTheNewYear();
    void unresets();

    void expectTheNewYear() const;
    Content tables() const {
        Content bytes;
        for (const core::MemberTable& table : core::memberTables())
            bytes[table.extension] = readFile(stem + table.extension);
        return bytes;
    }
    std::string balance(const char* ACNO, const char* column) const {
        const tables::Table COA = openMember(stem, Member::COA);
        return core::findAccount(COA, ACNO)->money(COA.field(column)).toString().toStdString();
    }
    void choosesInHousekeeping(const QString& item) {
        types("{Alt+K}");
        goesDownInMenuTo(item);
        types("\r");
    }

    const QString stem = user.path("ZRVDATA/ABC");
    Content beforeTheReset;
};

void YearAfterYear::resets(bool withBackup) {
    choosesInHousekeeping("Reset for New Year");
    isIn("CAUTION ... DID YOU BACKUP YOUR FILE?");
    if (withBackup) {
        looksAt("caution");
        types("\r");
        isIn("Backup / Restore Wizard");
        types("{Alt+N}{Alt+S}");
        looksAt("backup");
        types("{Alt+B}");
        isTold("The file(s) you selected have been backed up!");
        types("\r");
    } else {
        types("{Alt+S}");
    }
    isIn("Reset Wizard");
    then([this] { beforeTheReset = tables(); });
    // No keeps the box ticked, and the cursor on it.
    types(" ");
    isTold("CONFIRM:  Do NOT carry over beginning balances?");
    types("\r");
    expects([] { return QApplication::focusWidget()->objectName(); }, "chkSaveBB",
            Place::current());
    looksAt("reset wizard");
    types("{Alt+R}");
    isTold("You elected to not remove workpaper reference numbers.");
    types("\r");
    isTold("OK TO PROCEED WITH RESETTING FOR NEXT YEAR?");
    types("y");
    isTold("Reset for new year completed!");
    looksAt("reset completed");
    types("\r");
    isIn("December 31, 2025");
    looksAt("the new year");
    then([this] { expectTheNewYear(); });
}

void YearAfterYear::expectTheNewYear() const {
    EXPECT_TRUE(QFile::exists(stem + "_31-Dec-2024__.ZRX"));
    const core::SelectedClient& client = core::selectedClient();
    EXPECT_EQ(client.gdYr_End, QDate(2025, 12, 31));
    EXPECT_EQ(client.gcPYPrompt[1], "12/31/2024");
    EXPECT_EQ(client.gcPYPrompt[2], "12/31/2023");
    for (const auto& [ACNO, column, amount] : {std::tuple("3003", "BB1", "-28000.00"),
                                               {"3003", "BB2", "-27500.00"},
                                               {"1001", "BB1", "29000.00"},
                                               {"4001", "EB1", "0.00"},
                                               {"4001", "PY11", "-50000.00"},
                                               {"4001", "PY21", "-40000.00"}})
        EXPECT_EQ(balance(ACNO, column), amount) << ACNO << ' ' << column;
    EXPECT_EQ(tables::Table(stem + ".B6A").recordCount(), 5u);  // the first one marks the year
    for (const Member entries : {Member::CTH, Member::CTD, Member::JTH, Member::JTD})
        EXPECT_EQ(openMember(stem, entries).recordCount(), 0u);
}

void YearAfterYear::worksInTheNewYear() {
    types("{Alt+T}j");
    isIn("Journal Entries");
    types("{Alt+A}\rFirst of the year\r013125\r\r\r6014\r120.45\r2001\r\r\r{Alt+S}");
    reads("txtRefNo", "AJE001"), reads("cmdAdd", "&Add");
    looksAt("first entry");
    types("{Alt+C}");
    isIn("December 31, 2025");
    then([this] { EXPECT_EQ(balance("6014", "EB1"), "120.45"); });

    types("{Alt+R}w{Alt+F}{Alt+P}");
    isIn("Print to File / Email Options");
    goesDownTo("PDF");
    types("\rNew{Alt+P}");
    isIn("ZORVANE");
}

void YearAfterYear::unresets() {
    choosesInHousekeeping("UnReset to Prior Year");
    isIn("UnReset Wizard");
    looksAt("unreset wizard");
    types("{Alt+U}{Alt+S}");
    isTold("OK TO PROCEED WITH UNRESETTING TO 31-Dec-2024 ?");
    types("y");
    isTold("File has been successfully UNRESET");
    types("\r");
    isIn("Client Information");
    types("{Esc}");
    isIn("December 31, 2024");
    looksAt("the old year again");
    then([this] { EXPECT_TRUE(tables() == beforeTheReset); });
}

}  // namespace

TEST_F(YearAfterYear, TheSampleIsBackedUpResetAndBroughtBack) {
    spends([&] {
        resets(true);
        worksInTheNewYear();
        unresets();
        resets(false);
    });

    EXPECT_EQ(QDir(user.path("ZRVDATA/BACKUPS")).entryList({"ABC_BACKUP_*.ZIP"}).size(), 1);
    const QString printed =
        other_programs::run("pdftotext", {"-layout", user.path("ZRVDATA/New.pdf"), "-"}).output;
    EXPECT_THAT(printed.simplified().toStdString(),
                testing::AllOf(testing::HasSubstr("Dec. 31, 2025"),
                               testing::HasSubstr("Retained Earnings (28,000.00)"),
                               testing::HasSubstr("Total 0.00 0.00 0.00 0.00")));
}
