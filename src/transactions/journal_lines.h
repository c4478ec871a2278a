// The lines of a journal entry as people see and type them: an account with its name, and a debit or a
// credit. A line without either is an empty one, and is not saved.
#pragma once

#include "core/ledger/entry.h"
#include "tables/row_list.h"
#include "tables/table.h"

namespace transactions {

class JournalLines {
   public:
    enum class Side { Debit, Credit };

    // `fixedLines`: always so many; 0: as many as are needed.
    explicit JournalLines(tables::Table COA, std::size_t fixedLines = 0)
        : COA(std::move(COA)), fixedLines_(fixedLines) {}

    // OFFERED: nobody has typed the line's amount.
    tables::RowList JE_CURSOR{"ACNO C(20), ACNA C(40), DEBIT N(17,2), CREDIT N(17,2), OFFERED L"};

    void load(const std::vector<core::EntryLine>& lines);  // the first becomes the current one
    std::vector<core::EntryLine> lines() const;            // the empty ones too
    tables::Money total(Side side) const;

    // Nothing when the chart has no such account.
    std::optional<QString> nameOf(const QString& ACNO) const;
    // What a line shows: also for no account, and for an unknown one.
    QString shownName(const QString& ACNO) const;

    tables::RowList::Row& current() { return JE_CURSOR[JE_CURSOR.current()]; }
    core::EntryLine currentLine() const;  // an empty one when there is none
    // What would balance the entry on this side of the current line, while that is empty; else 0.
    tables::Money offer(Side side) const;
    // An amount was entered on this side of the current line: it takes the place of the other one. A
    // negative debit is a credit, and the other way round.
    void entered(Side side);
    void keepEmptyLine();  // to type the next one into
    // One in which nothing stands yet, a new one where there is none. Nothing: there are no more.
    std::optional<std::size_t> lineWanted();
    // Where typing goes on after the current line: in the one below it, or else in that.
    std::optional<std::size_t> nextLine();

   private:
    const tables::Table COA;
    const std::size_t fixedLines_;
};

}  // namespace transactions
