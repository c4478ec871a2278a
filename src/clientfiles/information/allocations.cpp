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

Allocations::Allocations(const QString& stem)
    : ACCLOSE(openMember(stem, Member::ACCLOSE)),
      COA(openMember(stem, Member::COA)),
      ACNO(ACCLOSE.field("ACNO")),
      PCT(ACCLOSE.field("PCT")) {}

RowList Allocations::rows() {
    RowList ALLOCATIONS("ACNO C(20), ACNA C(40), PCT N(8,4)");
    const tables::Field& ACNA = COA.field("ACNA");
    listed_.clear();
    for (tables::Cursor allocation(ACCLOSE); allocation.next();) {
        listed_.push_back(allocation.record());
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

bool Allocations::write(const std::function<void(Unit&, const Stored&)>& work) {
    const auto isSame = [](const Record& a, const Record& b) {
        return a.number() == b.number() && a.bytes() == b.bytes();
    };
    bool isAsListed = false;
    const tables::Written written = Unit::run(ACCLOSE, [&](Unit& unit) {
        Stored now;
        unit.each(ACCLOSE, [&](const Record& allocation) { now.push_back(allocation); });
        isAsListed = std::ranges::equal(now, listed_, isSame);
        if (isAsListed) work(unit, now);
    });
    return isAsListed && written == tables::Written::Done;
}

bool Allocations::add(const Allocation& allocation) {
    return write([&](Unit& unit, const Stored&) {
        Record record = ACCLOSE.newRecord();
        set(record, allocation);
        unit.append(ACCLOSE, record);
    });
}

bool Allocations::change(const Allocation& from, const Allocation& to) {
    return write([&](Unit& unit, const Stored& stored) {
        for (const Record& before : stored) {
            if (!holds(before, from)) continue;
            Record after = before;
            set(after, to);
            return unit.change(ACCLOSE, before, after);
        }
    });
}

bool Allocations::remove(const Allocation& allocation) {
    return write([&](Unit& unit, const Stored& stored) {
        for (const Record& record : stored)
            if (holds(record, allocation)) unit.erase(ACCLOSE, record.number());
    });
}

}  // namespace clientfiles
