#include "tables/unit.h"

#include <stdexcept>

#include "tables/doubt.h"
#include "tables/units/undo.h"
#include "tables/units/unit_work.h"

namespace tables {

namespace {

constexpr int Attempts = 20;

bool isUnitOpen = false;

struct OpenUnit {
    OpenUnit() { isUnitOpen = true; }
    ~OpenUnit() { isUnitOpen = false; }
    const NoQuestions noQuestions;
};

}  // namespace

Written Unit::run(const Table& table, const std::function<void(Unit&)>& work, Flush flush) {
    if (isUnitOpen) throw std::logic_error("a unit of work within a unit of work");
    const TableSet set = setOf(table.path());
    Doubt::settle(set);
    return retrying([&] {
        const OpenUnit open;
        const SetLock lock = lockSet(set);
        for (int i = 0; i < Attempts; ++i) {
            Work asked(set);
            Unit unit(asked);
            work(unit);
            if (const std::optional<Written> written = asked.write(flush)) return *written;
        }
        throw TableError(Trouble::InUse, table.path(), "another program keeps writing to it");
    });
}

Record Unit::record(const Table& table, RecordNumber number) {
    return work_.of(table).record(number);
}
void Unit::each(const Table& table, const std::function<void(const Record&)>& work) {
    work_.of(table).each(work);
}
RecordNumber Unit::append(const Table& table, const Record& record) {
    return work_.of(table).append(record);
}
void Unit::change(const Table& table, const Record& before, const Record& after) {
    work_.of(table).change(before, after);
}
void Unit::put(const Table& table, RecordNumber number, const Field& field, const Value& value) {
    work_.of(table).put(number, field, value);
}
void Unit::add(const Table& table, RecordNumber number, const Field& field, Money amount) {
    work_.of(table).add(number, field, amount);
}
void Unit::erase(const Table& table, RecordNumber number) { work_.of(table).mark(number, '*'); }
void Unit::recall(const Table& table, RecordNumber number) { work_.of(table).mark(number, ' '); }
std::int64_t Unit::highest(const Table& table, const Field& field, Deleted deleted) {
    return work_.of(table).highest(field, deleted);
}
std::int64_t Unit::lowestFree(const Table& table, const Field& field, std::int64_t limit) {
    return work_.of(table).lowestFree(field, limit);
}

Written append(const Table& table, Record& record) {
    RecordNumber number = 0;
    const Written written =
        Unit::run(table, [&](Unit& unit) { number = unit.append(table, record); });
    if (written == Written::Done) record = appended(table, number, record);
    return written;
}

Record appended(const Table& table, RecordNumber number, const Record& record) {
    Record written = record;
    table.file().readBack(number, written);
    return written;
}

Written change(const Table& table, const Record& before, const Record& after) {
    return Unit::run(table, [&](Unit& unit) { unit.change(table, before, after); });
}

Written erase(const Table& table, RecordNumber number) {
    return Unit::run(table, [&](Unit& unit) { unit.erase(table, number); });
}

}  // namespace tables
