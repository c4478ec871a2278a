// The lines of a receipt or a disbursement as debits and credits, while they are typed. The bank's line is
// one of them, and changes only with the entry's amount. Another one may be taken out to be changed: it
// stays as it is until it is written back, but the totals are without it.
#pragma once

#include <optional>

#include "core/ledger/entry.h"
#include "tables/row_list.h"
#include "tables/table.h"

namespace superseded {

class CashLines {
   public:
    CashLines(tables::Table COA, core::EntryKind kind) : COA(std::move(COA)), kind_(kind) {}

    tables::RowList CT_CURSOR{
        "ACNO C(20), ACNA C(40), DESC C(40), DEBIT N(17,2), CREDIT N(17,2), BANK L"};

    // `bankLine` is the bank's, or the number of lines. It is, or will be, on `cash_account`.
    void load(const core::Entry& entry, std::size_t bankLine, const QString& cash_account);
    std::vector<core::EntryLine> lines() const;  // the bank's first
    core::EntryLine line(std::size_t row) const;
    const QString& cash_account() const { return cash_account_; }
    bool isBank(std::size_t row) const { return CT_CURSOR[row].flag("BANK"); }

    // The bank's line follows the entry's amount and description, or comes into being with `firstMemo`.
    // Answers its row.
    std::size_t update_cash(tables::Money AMT, const QString& DESC, const QString& firstMemo);
    bool isBankBehind(tables::Money AMT) const;  // it is missing, or of another amount
    void takeBank(const QString& cash_account);  // in the place of the one so far

    // In the place of the line that was taken, or else behind the others. Answers its row.
    std::size_t write(const core::EntryLine& line);
    void take(std::size_t row) { taken_ = row; }
    void putBack() { taken_.reset(); }
    bool editing_ct_cursor() const { return taken_.has_value(); }
    void remove(std::size_t row);

    tables::Money total(const char* side) const;  // DEBIT or CREDIT
    // Of the line that would balance them; debits are positive.
    tables::Money missing() const { return total("CREDIT") - total("DEBIT"); }

   private:
    void put(std::size_t row, const core::EntryLine& line);
    std::size_t bankRow() const;  // none: the number of rows

    const tables::Table COA;
    const core::EntryKind kind_;
    QString cash_account_;
    tables::Money prior_amt;  // the amount that the bank's line has followed last
    std::optional<std::size_t> taken_;
};

}  // namespace superseded
