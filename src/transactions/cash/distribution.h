// How the amount of a receipt or a disbursement is spread over accounts, while it is typed. What is not
// distributed yet stands in a last line without an account: the remainder line. Amounts are as on the
// cheque, whatever their side in the books.
#pragma once

#include <functional>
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

    // The entry's amount was entered, for a new entry or for a stored one.
    void amountEntered(tables::Money AMT, bool isNew);
    // The entry's memo was left. A single line takes it; where that has no account yet, one is guessed from a
    // changed memo, which is completed to its name. Answers the memo as it shall stand.
    QString memoEntered(const QString& memo, bool isChanged);
    // Another account has taken the place of the one to whose name the memo was completed: it is again what was
    // typed, in the line too.
    std::function<void(const QString& ACNA, const QString& typed)> memoTakenBack = [](auto...) {};
    void replaceMemo(const QString& memo, const QString& by);  // in each line that has it

    // What a person means: the account with this number, else the first whose name begins so, else the
    // first whose number does.
    std::optional<Account> accountMeant(const QString& typed) const;
    void setAccount(const Account& account);  // of the current line, if there is one

    // The current line's amount was entered. True: there is a remainder, and its line is the current one.
    bool lineAmountEntered(tables::Money AMT);
    // By a click below the last line, or where all have been deleted. True: there is one to fill in, and it is the
    // current one.
    bool lineWanted(tables::Money AMT);
    void deleteLine(tables::Money AMT);  // the current one

    // The first line whose account is unknown, else the first with the bank's, else the current one.
    std::size_t refusedLine() const;

   private:
    std::optional<Account> firstNamed(const QString& beginning, const QString& except = {}) const;
    tables::Money total() const { return CT_CURSOR.sum("DEBIT"); }
    void addLine(const QString& memo, tables::Money amount);
    bool addRemainder(tables::Money AMT, const QString& memo);
    bool hasAnother(const tables::RowList::Row& line) const;
    void takeMemoBack();

    const tables::Table COA;
    bool hadLines_ = false;
    struct Completed {
        QString typed;
        Account to;
    };
    std::optional<Completed>
        completed_;  // the entry's memo, to the name of the account that was guessed
};

}  // namespace transactions
