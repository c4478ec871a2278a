// The accounts that a client's profit or loss is closed to, each with its percentage. Every change is
// written at once.
#pragma once

#include "tables/row_list.h"
#include "tables/table.h"

namespace clientfiles {

struct Allocation {
    QString lcACNO, lcACNA;
    tables::Decimal lnPct;
};

class Allocations {
   public:
    // Of this client; opens his tables, the closing accounts for this alone if that is wanted.
    enum class Use { Shared, Exclusive };
    Allocations(const QString& stem, Use use);

    static constexpr tables::Decimal Whole{100, 0};

    // ACNO, ACNA and PCT, as they are stored now, in the order of entry.
    tables::RowList rows() const;
    static tables::Decimal total(const tables::RowList& rows);
    static tables::Decimal rest(const tables::RowList& rows);  // up to the whole
    const tables::Table& accounts() const { return COA; }

    void add(const Allocation& allocation);
    // Of the records with that account and percentage the first one is changed, and all are removed.
    // False: somebody else has changed or removed it meanwhile.
    bool change(const Allocation& from, const Allocation& to);
    void remove(const Allocation& allocation);

   private:
    QString numberIn(const tables::Record& record) const;  // as the chart has it
    bool holds(const tables::Record& record, const Allocation& allocation) const;
    void set(tables::Record& record, const Allocation& allocation) const;

    const tables::Table ACCLOSE, COA;
    const tables::Field &ACNO, &PCT;
};

}  // namespace clientfiles
