// How the amount of a receipt or a disbursement is spread over accounts, while it is typed. What is not
// distributed yet stands in a last line without an account: the remainder line. Amounts are as on the
// cheque, whatever their side in the books.
#pragma once

#include <optional>

#include "core/ledger/entry.h"
#include "tables/row_list.h"
#include "tables/table.h"

namespace transactions {

class Distribution {
   public:
    struct Account {
        QString ACNO, ACNA;
    };
    static constexpr int MemoWidth = 40;

    explicit Distribution(tables::Table COA) : COA(std::move(COA)) {}

    tables::RowList CT_CURSOR{"ACNO C(20), ACNA C(40), DESC C(40), DEBIT N(17,2)"};
    QString cash_account;  // of the entry's bank line; no line may have it

    void load(const std::vector<core::EntryLine>& lines);  // the first becomes the current one
    std::vector<core::EntryLine> lines() const;
    tables::RowList::Row& current() { return CT_CURSOR[CT_CURSOR.current()]; }

    // The entry's amount was entered, for a new entry or for a stored one. A single line without an account follows it.
    void amountEntered(tables::Money AMT, bool isNew);
    // The account that a single line without one gets from the entry's memo: the first whose name begins so.
    std::optional<Account> accountFor(const QString& memo) const;
    // The entry's memo has changed. Lines that have none, or had the same, take it.
    void takeMemo(const QString& before, const QString& memo);

    // What a person means: the account with this number, else the first whose name begins so, else the only
    // one whose number does.
    std::optional<Account> accountMeant(const QString& typed) const;
    // To the line that an account from elsewhere is for: a single one, else one that has none yet. False: all of
    // several have theirs.
    bool goToFreeLine();
    void setAccount(const Account& account);  // of the current line, if there is one

    // The current line's amount was entered. True: there is a remainder, and its line is the current one.
    bool lineAmountEntered(tables::Money AMT);
    // By a click below the last line, or where all have been deleted. Where nothing is left to distribute, it begins
    // with 0.00. True: there is one to fill in, and it is the current one.
    bool lineWanted(tables::Money AMT);
    void deleteLine(tables::Money AMT);  // the current one
    // Before a save: a last line without an account goes if the others come to the amount.
    void dropNeedlessRemainder(tables::Money AMT);

    // The first line whose account is unknown, else the first with the bank's, else the current one.
    std::size_t refusedLine() const;

   private:
    std::optional<Account> firstNamed(const QString& beginning, const QString& except = {}) const;
    std::optional<Account> onlyNumbered(const QString& beginning) const;
    std::size_t last() const { return CT_CURSOR.size() - 1; }
    tables::Money total() const { return CT_CURSOR.sum("DEBIT"); }
    void addLine(const QString& memo, tables::Money amount);
    bool addRemainder(tables::Money AMT, const QString& memo);

    const tables::Table COA;
    bool hadLines_ = false;  // since the entry was begun or read
};

}  // namespace transactions
