#include "exchange/converters/balance_columns.h"

#include <gtest/gtest.h>

#include "exchange/readers/fixed_columns.h"
#include "exchange/readers/text_reader.h"

namespace exchange {
namespace {

// As packages of many countries write it: cash of 7.50, a bank account of 9 and a credit of 16.50.
TEST(TrialBalances, AreReadWhateverTheirColumnsAreCalled) {
    const struct {
        const char* rows;         // behind the accounts' numbers and names; lines end in "/"
        std::vector<int> chosen;  // the first column of these is 2
        const char* balances = "7.50 9.00 -16.50";
    } cases[] = {
        // Of which the person has chosen either.
        {"Debit,Credit/7.50,/9,/,16.50", {2, 3}},
        {"YTD Debit,YTD Credit/7.50,/9,/,16.50", {2, 3}},
        {"Closing Debit,Closing Credit/7.50,0.00/9,0.00/0.00,16.50", {2, 3}},
        {"DR ($),CR ($)/7.50,/9,/,16.50", {2, 3}},
        {"Debit - Year to date,Credit - Year to date/7.50,/9,/,16.50", {2, 3}},
        {"Débit,,Crédit/7.50,,/9,,/,,16.50", {2, 4}},
        {"Credit,Debit/,7.50/,9/16.50,", {2, 3}},
        {"Soll,Haben/7.50,/9,/,16.50", {2, 3}},
        {"D,C/7.50,/9,/,16.50", {2, 3}},
        {"DebitAmt,CreditAmt/7.50,/9,/,(16.50)", {2, 3}},
        {",/7.50,/9,/,16.50", {2, 3}},
        {"Balance,/7.50,/9,/,16.50", {2, 3}},
        {",/7.50,-/9,-/-,16.50", {2, 3}},
        {"2024,2024/7.50,0/9,0/0,16.50", {2, 3}},
        // Several pairs, and the one that was meant.
        {"Debit,Credit,YTD Debit,YTD Credit/1,,7.50,/,2,9,/1,,,16.50", {4, 5}},
        {"Debit,Credit,YTD Debit,YTD Credit/7.50,,1,/9,,,2/,16.50,1,", {2, 3}},
        {"Debit 2024,Debit 2023,Credit 2024,Credit 2023/7.50,1,,/9,,,2/,1,16.50,", {2, 4}},
        {"2024,,2023,/Debit,Credit,Debit,Credit/1,,7.50,/,2,9,/1,,,16.50", {4, 5}},
        {"Opening,Debit,Credit,Closing/1,2,3,7.50/1,2,3,9/-2,2,3,-16.50", {5}},
        {"Opening,Debit,Credit,Closing/7.50,2,3,1/9,2,3,1/-16.50,2,3,-2", {2}},
        {"This year,Last year/7.50,1/9,2/-16.50,-3", {2}},
        {"Debit,Credit,Balance/8.50,1,7.50/9,,9/,16.50,-16.50", {2, 3, 4}},
        {"Type,Debit,Credit/Bank,7.50,/Credit card,9,/Loan,,16.50", {3, 4}},
        // Marks behind the balance, in front of it, and beside it.
        {"Balance,/7.50,Debit/9,Debit/16.50,Credit", {2}},
        {"Balance,/7.50,D/9,D/16.50,C", {2}},
        {",Balance/Dr,7.50/Dr,9/Cr,16.50", {3}},
        {"Saldo,S\\/H/7.50,S/9,S/16.50,H", {2}},
        {"Type,Balance,Dr or Cr/Bank,7.50,/Bank,9,/Loan,16.50,Cr.", {3}},
        {"2024,,2023,/7.50,Dr,1,Cr/9,Dr,2,Cr/16.50,Cr,3,Dr", {2}},
        {"2024,,2023,/1,Cr,7.50,Dr/2,Cr,9,Dr/3,Dr,16.50,Cr", {4}},
        {"Balance/$7.50/$9.00DR/CR$16.50", {2}},
        {"Balance/7.50 D/9 D/16.50 C", {2}},
        {"Balance/7.50/9/16.50 (Cr)", {2}},
        {"Dr\\/(Cr)/7.50/9/(16.50)", {2}},
        {"Cr\\/(Dr)/(7.50)/(9)/16.50", {2}},
        // A balance with its sign is what it says, whatever stands beside it.
        {"Balance,Normal/7.50,Dr/9,Cr/-16.50,Cr", {2}},
        {"Balance,Department/7.50,A/9,C/-16.50,D", {2}},
        {"Balance,Department/7.50,C/9,D/-16.50,C", {2}},
        {"Balance,Budget/7.50,/9,/-16.50,5", {2}},
        {"Balance,Dept/7.50,D/9,C/-1,D", {2}, "7.50 9.00 -1.00"},
        {"Balance,Dept/7.50,D/9,C/1,D", {2}, "7.50 9.00 1.00"},
        {"Balance,/7.50,D/9,C/-1,D", {2}, "7.50 9.00 -1.00"},
        {"Balance,Dept,D\\/C/7.50,C,D/9,D,D/16.49,C,C", {2}, "7.50 9.00 -16.49"},
        {"Balance,Type/7.50,D/9,D/16.49,C", {2}, "7.50 9.00 -16.49"},
        // Among credits, the one with another sign is a debit.
        {"Debit,Credit/7.50,/,-9/,16.50", {2, 3}},
        {"Debit,Credit/7.50,/,9/,-16.50", {2, 3}},
        {"Debit,Credit/5,/,-2/,1", {2, 3}, "5.00 2.00 -1.00"},
        {"Debit,Credit/5,/,-2/,-1", {2, 3}, "5.00 -2.00 -1.00"},
    };
    for (const auto& [text, chosen, balances] : cases) {
        QString csv = QString("Our trial balance\n") + QString(text).replace("\\/", "|");
        QStringList lines = csv.replace('/', '\n').replace('|', '/').split('\n');
        const char* const accounts[] = {"1000,Cash", "1100,Bank", "2000,Loan"};
        for (qsizetype i = 1, titles = lines.size() - 3; i < lines.size(); ++i)
            lines[i].prepend(i < titles ? "Account,Name," : accounts[i - titles] + QString(","));
        const Sheet sheet = readCommaSeparated(lines.join('\n').toUtf8());
        for (const int column : chosen) {
            const std::vector<Sheet::Row> rows = sheet.filledRows(sheet.rowCount() - 3);
            const Balances read(rows, TrialBalanceColumns(sheet, 0, 1).balancesIn(column));
            QStringList found;
            for (const Sheet::Row& row : rows)
                found += read.with(row, {}).BB.toString();
            EXPECT_EQ(found.join(' ').toStdString(), balances) << text << ", column " << column;
        }
    }
}

// The balance stands in the characters 21 to 30.
TEST(TrialBalances, OfTextFilesAreReadLikeAllOthers) {
    const char* const files[] = {
        "Account   Name           Debit     Credit\n"
        "1000      Cash            7.50\n"
        "1100      Bank            9.00\n"
        "2000      Loan                      16.50\n"
        "          Total          16.50      16.50",

        "12/31/2024       Trial balance of the year      Page 1\n"
        "1000      Cash            7.50       0.00\n"
        "1100      Bank            9.00       0.00\n"
        "2000      Loan            0.00      16.50\n",

        "                     Month              Year to date\n"
        "                   Credit      Debit     Credit      Debit\n"
        "1000      Cash                  7.50       1.00\n"
        "1100      Bank                  9.00                  1.00\n"
        "2000      Loan      16.50\n",

        "1000      Cash            7.50 Dr\n"
        "1100      Bank            9.00 Dr\n"
        "2000      Loan           16.50 Cr\n",

        "1000      Cash            7.50\n"
        "1100      Bank            9.00\n"
        "2000      Loan           16.50CR\n",

        "Demo company                  31 December\n"
        "No   Name         Debit - Year to date     Credit - Year to date\n"
        "1000      Cash       USD 7.50                             -\n"
        "1100      Bank       USD 9.00                             -\n"
        "2000      Loan              -                   (USD 16.50)\n",

        "Name      Comment      Debit     Credit\n"
        "CASH      Cash            7.50\n"
        "BANK      Bank            9.00\n"
        "LOAN      Loan                      16.50\n",

        // Of this program: balance, receipts, entries, adjusted balance.
        "1000      Cash            7.50      0.00      0.00      7.50\n"
        "1100      Bank            9.00      0.00     -1.00      8.00\n"
        "2000      Loan          -16.50      0.00      0.00    -16.50\n",
    };
    for (const char* file : files) {
        const Sheet sheet = inColumns(readLines(file), {0, 4}, {10, 10}, {20, 10});
        const std::vector<Sheet::Row> rows = sheet.filledRows();
        const Balances read(rows, TrialBalanceColumns(sheet, 0, 11).balancesIn(21));
        QStringList found;
        for (const Sheet::Row& row : rows)
            if (const auto balance = read.with(row, {}).BB;
                !balance.isZero() && !row[0].trimmed().isEmpty())
                found += balance.toString();
        EXPECT_EQ(found.join(' ').toStdString(), "7.50 9.00 -16.50") << file;
    }
}

}  // namespace
}  // namespace exchange
