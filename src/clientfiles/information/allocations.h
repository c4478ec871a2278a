// The accounts that a client's profit or loss is closed to, each with its percentage. Every change is
// written at once, unless a colleague has changed any of them since they were listed: together they have to
// come to the whole.
#pragma once

#include <functional>
#include <vector>

#include "tables/row_list.h"
#include "tables/table.h"
#include "tables/unit.h"

namespace clientfiles {

struct Allocation {
    QString lcACNO, lcACNA;
    tables::Decimal lnPct;
};

class Allocations {
   public:
    explicit Allocations(const QString& stem);  // opens his tables

    static constexpr tables::Decimal Whole{100, 0};

    // ACNO, ACNA and PCT, as they are stored now, in the order of entry.
    tables::RowList rows();
    static tables::Decimal total(const tables::RowList& rows);
    static tables::Decimal rest(const tables::RowList& rows);  // up to the whole
    const tables::Table& accounts() const { return COA; }

    // False: they are no longer as rows() has listed them, and nothing was written. Of the records with that
    // account and percentage the first one is changed, and all are removed.
    bool add(const Allocation& allocation);
    bool change(const Allocation& from, const Allocation& to);
    bool remove(const Allocation& allocation);

   private:
    using Stored = std::vector<tables::Record>;
    bool write(const std::function<void(tables::Unit&, const Stored&)>& work);
    QString numberIn(const tables::Record& record) const;  // as the chart has it
    bool holds(const tables::Record& record, const Allocation& allocation) const;
    void set(tables::Record& record, const Allocation& allocation) const;

    const tables::Table ACCLOSE, COA;
    const tables::Field &ACNO, &PCT;
    Stored listed_;
};

}  // namespace clientfiles
