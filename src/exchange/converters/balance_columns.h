// What the columns of a trial balance are, and the balances that they give its accounts.
#pragma once

#include <map>

#include "core/debit_credit.h"
#include "exchange/import/conversion.h"
#include "exchange/readers/amounts.h"

namespace exchange {

// The balances of one date.
struct BalanceColumns {
    int debit = -1;  // also both sides, with their signs or marks
    int credit = -1;
    int mark = -1;  // "Dr" and "Cr"
    // Of a row with both sides the debit alone counts, not the difference.
    bool isDebitEnough = false;
};

// Known by the words of their titles, wherever these stand, and without titles by what the rows hold.
class TrialBalanceColumns {
   public:
    // The accounts' numbers and names stand where the person says.
    TrialBalanceColumns(const Sheet& sheet, int number, int name);

    // Of which the person has named one.
    BalanceColumns balancesIn(int chosen) const;
    // A sentence for the person, where he may have meant another column.
    QString doubtAbout(int chosen) const;
    // The titles and what stands above them, also where a page repeats them.
    bool isHeading(const Sheet::Row& row) const;
    // Where an account has its number stands "Total", or, in a file that has numbers, "Net Income".
    bool isComputed(const Sheet::Row& row) const;
    std::vector<Sheet::Row> accounts() const;  // without totals

   private:
    struct Column {
        bool isMark() const { return hasMarks && !hasAmounts && !hasTexts; }
        bool isText() const { return hasTexts && !hasAmounts; }
        bool isCalledMark() const;  // "Dr/Cr", "S/H"
        bool hasBalances(core::AmountSide which) const {
            return side == which && !isMark() && !isText();
        }

        core::AmountSide side = core::AmountSide::None;  // of which its title speaks
        QString title = {}, about = {};  // all of it, and its other words: "YTD", "2024"
        bool hasAmounts = false, hasMarks = false, hasTexts = false;
    };
    const Column& columnAt(int place) const;
    void readTitle(Column& column, const QString& title) const;
    int partnerOf(int chosen, const std::function<bool(const Column&)>& isPartner) const;
    bool areDebitAndCredit(int debit, int credit) const;
    int marksOf(int chosen) const;
    bool areMarks(int balance, int letters) const;

    const Sheet& sheet_;
    int number_, name_;
    std::map<int, Column> columns_;  // but for numbers and names
    int titles_ = -1;                // their row
    QString titleOfNumbers_;
    int accounts_ = 0, numbers_ = 0, namesWithDigits_ = 0;
};

// What is no amount counts as 0, and the account keeps its text, so that it can be told.
class Balances {
   public:
    // By these rows it goes where an amount could mean two things.
    Balances(const std::vector<Sheet::Row>& rows, const BalanceColumns& columns);

    tables::Money read(const Sheet::Row& row, ImportRow& account) const;
    ImportRow with(const Sheet::Row& row, ImportRow account) const;

   private:
    void findSignOfCredits(const std::vector<Sheet::Row>& rows);
    tables::Money amountIn(const Cell& cell, ImportRow& account) const;
    bool isMarkedCredit(const Sheet::Row& row) const;

    BalanceColumns columns_;
    Amounts amounts_;
    bool haveCreditsTheirSign_ = false, areDebitsAmongThemSure_ = true;
};

}  // namespace exchange
