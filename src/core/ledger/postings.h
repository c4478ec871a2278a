// What a change of entries does to the balances, by account and book. For the ledger's own files.
#pragma once

#include <map>

#include "core/ledger/ledger.h"

namespace core {

class Ledger::Postings {
   public:
    void add(tables::RecordNumber account, tables::Money amount, const Entry& entry) {
        if (!entry.STATUS) return;
        for (int book = 1; book <= 3; ++book)
            if (isPostedTo(entry.POST2BOOK, book)) amounts_[account][book] += amount;
    }

    void write(tables::Unit& unit, const Ledger& ledger, bool isCash) const {
        const tables::Table& accounts = ledger.accounts_;
        for (const auto& [number, amounts] : amounts_)
            for (int book = 1; book <= ledger.bookCount(); ++book) {
                if (amounts[book].isZero()) continue;
                const BookFields& fields = ledger.books_[std::size_t(book - 1)];
                unit.add(accounts, number, isCash ? fields.TR : fields.JE, amounts[book]);
                unit.put(accounts, number, fields.EB,
                         tables::valueOf(fields.balance(unit.record(accounts, number))));
            }
    }

   private:
    std::map<tables::RecordNumber, Numbered<tables::Money, 3>> amounts_;
};

}  // namespace core
