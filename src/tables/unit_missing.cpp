// Units of work are still being written. This file goes when they are there.
#include <stdexcept>

#include "tables/unit.h"

namespace tables {

namespace {
[[noreturn]] void missing() { throw std::logic_error("units of work are not there yet"); }
}  // namespace

void recover(const QString&) {}  // nobody leaves side files yet
Written Unit::run(const Table&, const std::function<void(Unit&)>&) { missing(); }
Record Unit::record(const Table&, RecordNumber) { missing(); }
RecordNumber Unit::append(const Table&, const Record&) { missing(); }
void Unit::change(const Table&, const Record&, const Record&) { missing(); }
void Unit::put(const Table&, RecordNumber, const Field&, const Value&) { missing(); }
void Unit::erase(const Table&, RecordNumber) { missing(); }
void Unit::recall(const Table&, RecordNumber) { missing(); }

}  // namespace tables
