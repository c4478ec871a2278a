// The balances of one book and one year while a person types them: a copy of the chart, in the order of
// its numbers, with a debit and a credit for each account. Only what he has changed is written, so what
// other workstations save meanwhile stays.
#pragma once

#include <QStringList>

#include "core/ledger/balances.h"
#include "tables/row_list.h"

namespace classification {

class TypedBalances {
   public:
    explicit TypedBalances(tables::Table COA);  // of the selected client

    // ACNO, ACNA, ACTYPE, D_AMT, C_AMT and ACTNO; D_AMT and C_AMT are changed by type().
    tables::RowList ACCOUNTS;

    // Year 0 is this year's beginning, 1 to 10 are the prior years. What was typed is dropped.
    void load(int book, int year);
    // Numbers of accounts whose balance could not be read. It stays until another one is typed over the 0.
    const QStringList& unreadable() const { return unreadable_; }
    int book() const { return book_; }
    int year() const { return year_; }

    struct Totals {
        tables::Money debits, credits;
        core::NetIncome income;
        void add(std::int64_t ACTNO, tables::Money debit, tables::Money credit);
    };
    const Totals& totals() const { return totals_; }
    void type(const char* column, tables::Money amount);  // into the current row; totals follow
    bool accounts_changed() const;

    // The account of the current row as it is now; nothing when its number is no longer in the chart.
    std::optional<tables::Record> currentAccount() const;
    // An account that was added, or that of the current row after an edit. Its row is the current one.
    void add(const tables::Record& account);
    void edited(const tables::Record& account);

    // A balance that both this person and another have changed.
    struct Overtaken {
        std::size_t row;
        tables::Money stored;
    };
    struct Saved {
        std::vector<Overtaken> overtaken;  // any: nothing was written
        QStringList gone;                  // numbers and names of accounts that could not be saved
    };
    Saved save();
    enum class Whose { Typed, Stored };
    void keep(Whose whose, const std::vector<Overtaken>& overtaken);  // for the next save

   private:
    using Row = tables::RowList::Row;
    const tables::Field& balances() const;
    std::optional<tables::Record> accountOf(const Row& row) const;
    Row& insertInOrder(const tables::Record& account);
    // Notes what stands in their way.
    std::vector<core::Balances::Typed> changes(Saved& saved) const;
    void countAll();

    const tables::Table COA;
    int book_ = 1, year_ = 0;
    Totals totals_;
    QStringList unreadable_;
};

}  // namespace classification
