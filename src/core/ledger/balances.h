// The balances of a chart of accounts: summed up, typed, corrected, copied to another book, carried
// into the next year. Only what is posted comes from the ledger.
//
// EB is what BB, TR and JE come to, after each of these too. What is written is written as a whole or
// not at all, and keeps what other workstations have written meanwhile.
#pragma once

#include <QHash>
#include <functional>
#include <optional>
#include <vector>

#include "core/book_fields.h"
#include "core/type_sections.h"
#include "tables/unit.h"

namespace core {

// The profit of a book, from both halves of its trial balance; a loss is negative. When the two
// differ, the book is out of balance.
struct NetIncome {
    tables::Money balanceSheet, incomeStatement;

    void add(std::int64_t ACTNO, tables::Money balance) {
        if (ACTNO < FirstIncomeType)
            balanceSheet += balance;
        else
            incomeStatement -= balance;
    }
    bool isInBalance() const { return balanceSheet == incomeStatement; }
};
// From one column of balances: EB1, PY23, ...
NetIncome netIncome(const tables::Table& accounts, const tables::Field& balances);

// Nothing where an older release, or damage, has left something that is no amount.
std::optional<tables::Money> amountIn(const tables::Record& account, const tables::Field& amount);

struct ClosingAccount {
    QString ACNO;
    tables::Decimal PCT;  // of the year's profit or loss
};

class Balances {
   public:
    Balances(const tables::Table& accounts, int bookCount);

    // Where EB is not what it has to be, in one account.
    void correct(tables::RecordNumber account);

    // What a person typed over the balance that he saw, in BB1 ... BB3 or in a prior year's column.
    struct Typed {
        tables::RecordNumber account;
        tables::Money shown, typed;
    };
    // ChangedMeanwhile: another workstation has typed something else; nothing was written. Accounts that
    // were deleted meanwhile are left out. With beginning balances, EB is corrected in all books of all
    // accounts, whether anything was typed there or not.
    tables::Written enter(const tables::Field& balances, const std::vector<Typed>& typed);

    // Into the beginning balances of another book, numbered as the screens offer them.
    enum class Kind { Beginning = 1, Trial = 2, AdjustedTrial = 3 };
    enum class PriorYears { Stay, Copy };
    // Entries that are posted to both books are in the other one's ending balance already.
    enum class SharedEntries { CountOnce, CountTwice };
    struct Copying {
        int from, to;
        Kind kind = Kind::Beginning;
        PriorYears priorYears = PriorYears::Stay;
        SharedEntries shared = SharedEntries::CountOnce;
    };
    void copy(const Copying& copying);
    bool wouldCountTwice(int fromBook, int toBook, Kind kind) const;
    bool hasBeginning(int book) const;

    // What the end of the year makes of each account of this chart. Its balance becomes the prior year's,
    // and the next year begins: with the balance sheet as it is and the profit or loss in the closing
    // accounts, or, without closing accounts, at zero. Nobody else may have the chart, and the entries of
    // the year have to go at the same moment. Throws NotFound when a closing account is missing, Failed
    // when they do not take all of the profit.
    using Change = std::function<void(tables::Record&)>;
    Change beginYear(const std::vector<ClosingAccount>& closing) const;

    // For other changes of the whole chart. `change` sets what it likes; EB follows.
    void changeAll(tables::Unit& unit, const std::function<void(tables::Record&)>& change) const;

   private:
    QHash<tables::RecordNumber, tables::Money> sharedAmounts(int fromBook, int toBook,
                                                             Kind kind) const;
    const BookFields& book(int number) const { return books_[std::size_t(number - 1)]; }
    bool settle(tables::Record& account) const;  // corrects EB; was it wrong?
    void settle(tables::Unit& unit, tables::RecordNumber account) const;
    void settleAll(tables::Unit& unit) const;
    bool canBeCorrected(tables::Record account) const;

    tables::Table accounts_;
    std::vector<BookFields> books_;  // those that the client keeps
};

}  // namespace core
