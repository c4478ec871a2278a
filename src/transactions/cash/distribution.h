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
    void guessSeen();
    // The account that the memo has found and nobody has seen yet, unless the memo is its whole name, and no other
    // one's.
    std::optional<Account> unseenGuess() const;
    // A memo is completed only for an account that it has found and that the person leaves there. Whoever types or
    // picks one has the memo as he typed it, in the lines too.
    void takeMemoBack();
    std::function<void(const QString& ACNA, const QString& typed)> memoTakenBack = [](auto...) {};
    void replaceMemo(const QString& memo, const QString& by);  // in each line that has it
    bool areAllFor(const QString& memo) const;                 // no line has one of its own

    // What a person means: the account with this number, else the first whose name begins so, else the only
    // one whose number does.
    std::optional<Account> accountMeant(const QString& typed) const;
    // To the line that an account from elsewhere is for: a single one, else one that has none yet. False: all of
    // several have theirs.
    bool goToFreeLine();
    void setAccount(const Account& account);  // of the current line, if there is one
    void pick(const Account& account);        // the same, by the person

    // The current line's amount was entered. True: there is a remainder, and its line is the current one.
    bool lineAmountEntered(tables::Money AMT);
    // By a click below the last line, or where all have been deleted. Where nothing is left to distribute, it begins
    // with 0.00. True: there is one to fill in, and it is the current one.
    bool lineWanted(tables::Money AMT);
    void deleteLine(tables::Money AMT);  // the current one
    // Before a save, which may come while the cursor is still in the amount that has balanced the lines again. A line
    // in which something was typed stays.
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
    // Answers the memo for its successor: its own, where one was typed there.
    QString removeRemainder(const QString& memo);
    bool isUntouched() const;
    bool goToRemainder();  // false: there is none

    const tables::Table COA;
    bool hadLines_ = false;
    QString given_;              // the memo with which the last line began
    tables::Money givenAmount_;  // and the amount
    tables::Money whole_;        // the amount of a new entry, as its first line got it
    struct Guess {
        QString memo, ACNA;
        bool isSeen = false;
    };
    std::optional<Guess> guess_;  // found by the memo, until the person enters an account
};

}  // namespace transactions
