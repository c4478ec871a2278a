#include "tables/edit.h"

#include <algorithm>
#include <vector>

#include "tables/storage/table_file.h"

namespace tables {

namespace {

bool isSame(const Record& a, const Record& b) {
    if (a.bytes() == b.bytes() && a.pendingMemos().empty() && b.pendingMemos().empty()) return true;
    return std::ranges::all_of(a.layout().fields(),
                               [&](const Field& field) { return sameValue(a, b, field); });
}

// Ends a unit before it has written anything.
struct Overtaken {
    Written how;
};

}  // namespace

Edit::Edit(Table table) : table_(std::move(table)) {}

Record& Edit::record(RecordNumber number) {
    auto held = held_.find(number);
    if (held == held_.end()) {
        const Record stored = table_.record(number);
        held = held_.insert({number, {stored, stored}}).first;
    } else if (!differs(*held)) {
        held->second.before = held->second.after = table_.record(number);
    }
    return held->second.after;
}

Record& Edit::append() {
    const Record empty = table_.newRecord();
    Held& held = held_[nextNew_];
    held = {empty, empty};
    table_.file().fill(held.after, nextNew_++, empty.bytes().data());
    return held.after;
}

const Record& Edit::before(RecordNumber number) const { return held_.at(number).before; }

void Edit::markDeleted(RecordNumber number) {
    record(number);
    held_.at(number).deleted = true;
}

bool Edit::differs(const Records::value_type& held) {
    return isNew(held.first) || held.second.deleted ||
           !isSame(held.second.before, held.second.after);
}

bool Edit::isChanged() const { return std::ranges::any_of(held_, differs); }

bool Edit::isChanged(RecordNumber number) const {
    const auto held = held_.find(number);
    return held != held_.end() && differs(*held);
}

Written Edit::save(Against others) {
    std::vector<RecordNumber> numbers;
    for (const auto& held : held_)
        if (differs(held)) numbers.push_back(held.first);
    return save(numbers, others);
}

Written Edit::save(RecordNumber number, Against others) {
    return isChanged(number) ? save(std::vector{number}, others) : Written::Done;
}

Written Edit::save(const std::vector<RecordNumber>& numbers, Against others) {
    if (numbers.empty()) return Written::Done;
    std::vector<RecordNumber> writtenAs;
    const auto write = [&](Unit& unit) {
        writtenAs = numbers;
        for (RecordNumber& number : writtenAs) {
            const Held& held = held_.at(number);
            if (isNew(number)) {
                if (!held.deleted) number = unit.append(table_, held.after);
                continue;
            }
            const Record stored = unit.record(table_, number);
            if (others == Against::Check) {
                if (stored.isDeleted()) throw Overtaken{Written::DeletedMeanwhile};
                if (held.deleted && !isSame(stored, held.before))
                    throw Overtaken{Written::ChangedMeanwhile};
            }
            if (held.deleted) {
                unit.erase(table_, number);
            } else if (others == Against::Check) {
                unit.change(table_, held.before, held.after);
            } else {
                if (stored.isDeleted()) unit.recall(table_, number);
                for (const Field& field : table_.layout().fields())
                    if (!sameValue(held.before, held.after, field))
                        unit.put(table_, number, field, held.after.value(field));
            }
        }
    };
    try {
        const Written written = Unit::run(table_, write);
        if (written != Written::Done) return written;
    } catch (const Overtaken& overtaken) {
        return overtaken.how;
    }
    for (std::size_t i = 0; i < numbers.size(); ++i)
        settle(numbers[i], writtenAs[i]);
    return Written::Done;
}

// The record is on disk now. Whoever holds a reference to it sees it as it stands there.
void Edit::settle(RecordNumber number, RecordNumber writtenAs) {
    if (isNew(writtenAs)) {  // deleted before it was ever written
        held_.erase(number);
        return;
    }
    auto node = held_.extract(number);
    node.key() = writtenAs;
    Held& held = held_.insert(std::move(node)).position->second;
    table_.file().readBack(writtenAs, held.after);
    held.before = held.after;
    held.deleted = false;
}

const Record* Edit::pending(RecordNumber number) const {
    const auto held = held_.find(number);
    return held != held_.end() && differs(*held) ? &held->second.after : nullptr;
}

bool Edit::isMarkedDeleted(RecordNumber number) const {
    const auto held = held_.find(number);
    return held != held_.end() && held->second.deleted;
}

RecordNumber Edit::heldFrom(RecordNumber number) const {
    const auto held = std::find_if(held_.lower_bound(number), held_.end(), differs);
    return held == held_.end() ? 0 : held->first;
}

RecordNumber Edit::heldDownFrom(RecordNumber number) const {
    const std::reverse_iterator from(held_.upper_bound(number));
    const auto held = std::find_if(from, held_.rend(), differs);
    return held == held_.rend() ? 0 : held->first;
}

}  // namespace tables
