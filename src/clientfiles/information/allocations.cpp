#include "clientfiles/information/allocations.h"

#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "tables/cursor.h"

namespace clientfiles {

using core::Member;
using tables::Decimal;
using tables::Record;
using tables::RowList;
using tables::Unit;

namespace {

constexpr int Decimals = 4;
std::int64_t unitsOf(const Decimal& percent) {
    return percent.rounded(Decimals).value_or(Decimal()).units();
}

}  // namespace

Allocations::Allocations(const QString& stem, Use use)
    : ACCLOSE(openMember(stem, Member::ACCLOSE, {.exclusive = use == Use::Exclusive})),
      COA(openMember(stem, Member::COA)),
      ACNO(ACCLOSE.field("ACNO")),
      PCT(ACCLOSE.field("PCT")) {}

RowList Allocations::rows() const {
    RowList ALLOCATIONS("ACNO C(20), ACNA C(40), PCT N(8,4)");
    const tables::Field& ACNA = COA.field("ACNA");
    for (tables::Cursor allocation(ACCLOSE); allocation.next();) {
        const QString number = numberIn(allocation.record());
        const std::optional<Record> account = core::findAccount(COA, number);
        ALLOCATIONS.add(number, account ? account->text(ACNA) : QString("ACCOUNT NOT FOUND!"),
                        allocation.record().number(PCT));
    }
    return ALLOCATIONS;
}

Decimal Allocations::total(const RowList& rows) {
    std::int64_t units = 0;
    for (const RowList::Row& row : rows)
        units += unitsOf(row.number("PCT"));
    return {units, Decimals};
}

Decimal Allocations::rest(const RowList& rows) {
    return {unitsOf(Whole) - unitsOf(total(rows)), Decimals};
}

QString Allocations::numberIn(const Record& record) const {
    return core::numberInChart(COA, record.text(ACNO));
}

bool Allocations::holds(const Record& record, const Allocation& allocation) const {
    return tables::sameText(numberIn(record), allocation.lcACNO) &&
           record.number(PCT) == allocation.lnPct;
}

void Allocations::set(Record& record, const Allocation& allocation) const {
    record.set(ACNO, allocation.lcACNO);
    record.set(PCT, allocation.lnPct);
}

void Allocations::add(const Allocation& allocation) {
    Record record = ACCLOSE.newRecord();
    set(record, allocation);
    tables::append(ACCLOSE, record);
}

bool Allocations::change(const Allocation& from, const Allocation& to) {
    for (tables::Cursor stored(ACCLOSE); stored.next();) {
        if (!holds(stored.record(), from)) continue;
        Record changed = stored.record();
        set(changed, to);
        return tables::change(ACCLOSE, stored.record(), changed) == tables::Written::Done;
    }
    return false;
}

void Allocations::remove(const Allocation& allocation) {
    Unit::run(ACCLOSE, [&](Unit& unit) {
        for (tables::Cursor stored(ACCLOSE); stored.next();)
            if (holds(stored.record(), allocation)) unit.erase(ACCLOSE, stored.number());
    });
}

}  // namespace clientfiles
