// A second opinion on a client's books: Python's dbfread reads the stored accounts, headers and lines, and
// hledger adds them up. Neither knows anything of our code, or looks at TR, JE and EB.
//
//     const Hledger theirs(stem, 2);
//     EXPECT_EQ(theirs.balances(), balancesIn(stem, "EB2"));
//     EXPECT_EQ(theirs.balances({"tag:kind=journal"}), balancesIn(stem, "JE2"));
//
// Queries are hledger's. An account is called SECTION:ACTNO:CASHFLOW:ACNO, "assets:10:C:1001", with "_" for
// no cash-flow code; the sections are assets, liabilities, equity, revenues and expenses. A transaction has
// REFNO as its code, PAYEE as its description, the tag jcode, and the tag kind: beginning (dated 1900),
// receipt, disbursement or journal. The first line of a cash transaction has the tag bank.
#pragma once

#include <QDate>
#include <QStringList>
#include <QTemporaryDir>
#include <map>
#include <vector>

#include "tables/money.h"

// Those that are 0 are left out.
using Sums = std::map<std::string, tables::Money>;
Sums withoutZeros(Sums sums);
Sums balancesIn(const QString& stem, const QByteArray& field);  // of the chart, by ACNO

class Hledger {
   public:
    // As the client file is now. Book 0: the posted entries of any book, without beginning balances.
    Hledger(const QString& stem, int book);

    Sums balances(const QStringList& query = {}) const;  // by ACNO
    Sums byPayee(const QStringList& query) const;
    Sums byMonth(const QStringList& query) const;  // "2025-03"
    tables::Money total(const QStringList& query) const;

    struct Posting {
        QDate DATE;
        QString REFNO, PAYEE, ACNO;
        tables::Money AMT;
    };
    std::vector<Posting> postings(const QStringList& query = {}) const;  // its register, by date

    // Any report, {"incomestatement", "--depth", "1"}, as rows of cells below its line of headings.
    QList<QStringList> report(const QStringList& arguments) const;

   private:
    QTemporaryDir folder_;
};
