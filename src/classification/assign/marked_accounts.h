// Accounts that are listed to be marked and then classified together, and the rules of marking them.
#pragma once

#include "accounts/listed_accounts.h"

namespace classification {

// Rows for MarkedAccounts, none of them marked. CODE is what the accounts have in that field.
tables::RowList accountsToMark(const tables::Table& COA, const QByteArray& codeField,
                               const tables::Filter& only = {});

class MarkedAccounts {
   public:
    // The widths are the room in the grid: codes are in capitals, and names give way when it shrinks.
    tables::RowList SUBSET{
        "ACNO C(20), ACNA C(52), ACTYPE C(32), CODE C(32), SEL_AC L, PK N(5), RECNO N(10)"};

    // After all three the first row is the current one and the anchor.
    void refill(tables::RowList rows);
    void append(const tables::RowList& rows);  // those that are there keep their marks
    void clear() { refill(tables::RowList(SUBSET.columns())); }

    bool isMarked(std::size_t row) const { return row < SUBSET.size() && SUBSET[row].flag(SEL_AC); }
    // After a click on the current row. With Shift, the rows from the anchor to it get the anchor's
    // mark; without, it becomes the anchor.
    void shift_click(bool withShift);
    void markAll(bool isMarked);  // the current row becomes the anchor

    bool isAnyMarked() const;
    // If asked for, with what this column shows of that field.
    std::vector<accounts::ListedAccount> marked(const QByteArray& column = {},
                                                const QByteArray& field = {}) const;
    // Shows a value for those of marked() that have got it, also where one is listed twice.
    void show(const char* column, const QString& value, const std::vector<bool>& isWritten);

   private:
    static constexpr int SEL_AC = 4;
    std::size_t last_click = 0;
};

}  // namespace classification
