#include "tables/order.h"

#include <algorithm>
#include <bit>
#include <vector>

#include "tables/storage/table_file.h"

namespace tables {

struct Order::Entries {
    struct Entry {
        RecordNumber number;
        bool isIn;  // false: deleted or filtered out since
        Value key;
    };

    Table table;
    Key key;
    Filter only;

    std::vector<Entry> list = {};             // in the order of entry
    std::vector<std::uint32_t> inOrder = {};  // places in the list
    std::uint64_t taken = 0;                  // changes of the table that are taken in
    std::uint64_t takenOfOthers = 0;
    std::uint64_t version = 0;
    Record record = {};

    void build();
    bool takeIn(RecordNumber number);

    static bool isBefore(const Value& keyA, RecordNumber a, const Value& keyB, RecordNumber b) {
        const auto order = compare(keyA, keyB);
        return order < 0 || (order == 0 && a < b);
    }
    std::size_t placeOf(const Value& wanted, RecordNumber number) const {
        const auto found = std::ranges::partition_point(inOrder, [&](std::uint32_t place) {
            return isBefore(list[place].key, list[place].number, wanted, number);
        });
        return std::size_t(found - inOrder.begin());
    }
    auto find(RecordNumber number) {
        return std::ranges::lower_bound(list, number, {}, &Entry::number);
    }
};

namespace {

// A number that never stands against the order of two keys of the same type, so that most
// comparisons while sorting need not look at the keys themselves.
std::uint64_t roughly(const Value& key) {
    if (const auto* text = std::get_if<QString>(&key)) {
        qsizetype length = text->size();
        while (length > 0 && (*text)[length - 1] == u' ')
            --length;
        std::uint64_t first = 0;
        for (qsizetype i = 0; i < 4; ++i)
            first = first << 16 | (i < length ? (*text)[i].unicode() : 0);
        return first;
    }
    if (const auto* number = std::get_if<Decimal>(&key)) {
        const auto bits = std::bit_cast<std::uint64_t>(number->toDouble() + 0.0);
        return bits >> 63 ? ~bits : bits | std::uint64_t(1) << 63;
    }
    if (const auto* date = std::get_if<QDate>(&key))
        return std::uint64_t(date->toJulianDay()) ^ std::uint64_t(1) << 63;
    return 0;
}

}  // namespace

void Order::Entries::build() {
    const TableFile& file = table.file();
    const std::uint64_t now = file.changes(), others = file.othersChanges();
    std::vector<Entry> found;
    AllRecords records(file);
    RecordNumber number;
    const char* bytes;
    while (records.next(number, bytes)) {
        if (*bytes == '*') continue;
        file.lend(record, number, bytes);
        if (!only || only(record)) found.push_back({number, true, key.compute(record)});
    }
    list = std::move(found);
    taken = now;
    takenOfOthers = others;

    struct Rough {
        std::uint64_t key;
        std::uint32_t place;
    };
    std::vector<Rough> rough(list.size());
    const bool sameType = std::ranges::all_of(
        list, [&](const Entry& entry) { return entry.key.index() == list[0].key.index(); });
    for (std::uint32_t i = 0; i < rough.size(); ++i)
        rough[i] = {sameType ? roughly(list[i].key) : 0, i};
    const auto isLess = [&](const Rough& a, const Rough& b) {
        if (a.key != b.key) return a.key < b.key;
        return isBefore(list[a.place].key, a.place, list[b.place].key, b.place);
    };
    // References and account numbers are often entered in their order.
    if (!std::ranges::is_sorted(rough, isLess)) std::ranges::sort(rough, isLess);
    inOrder.resize(rough.size());
    std::ranges::transform(rough, inOrder.begin(), &Rough::place);
}

// True when positions have changed.
bool Order::Entries::takeIn(RecordNumber number) {
    table.file().read(number, record);
    const bool belongs = !record.isDeleted() && (!only || only(record));
    Value now = belongs ? key.compute(record) : Value();

    auto entry = find(number);
    const bool isKnown = entry != list.end() && entry->number == number;
    if (isKnown && entry->isIn) {
        if (belongs && compare(entry->key, now) == 0) return false;
        inOrder.erase(inOrder.begin() + std::ptrdiff_t(placeOf(entry->key, number)));
        entry->isIn = false;
    } else if (!belongs) {
        return false;
    }
    if (!belongs) return true;

    const auto place = std::uint32_t(entry - list.begin());
    if (!isKnown) {
        list.insert(entry, {number, true, now});
        if (place + 1 < list.size())
            for (std::uint32_t& other : inOrder)
                other += other >= place;
    }
    inOrder.insert(inOrder.begin() + std::ptrdiff_t(placeOf(now, number)), place);
    list[place].isIn = true;
    list[place].key = std::move(now);
    return true;
}

Order::Order(const Table& table, Key key, Filter only)
    : entries_(new Entries{table, std::move(key), std::move(only)}) {
    entries_->build();
    entries_->version = 1;
}

Order::~Order() = default;

Order::Key Order::upperText(const Field& field) {
    return {[field](const Record& record) { return Value(record.text(field).trimmed().toUpper()); },
            true};
}

Order::Key Order::valueOf(const Field& field) {
    return [field](const Record& record) { return record.value(field); };
}

std::uint64_t Order::refresh() {
    Entries& entries = *entries_;
    const TableFile& file = entries.table.file();
    if (entries.taken == file.changes()) return entries.version;

    std::vector<RecordNumber> changed;
    bool isKnown = file.changedSince(entries.taken, changed);
    if (isKnown) {
        std::ranges::sort(changed);
        changed.erase(std::unique(changed.begin(), changed.end()), changed.end());
        isKnown = changed.size() < 100 || changed.size() < entries.list.size() / 20;
    }
    if (isKnown) {
        for (const RecordNumber number : changed)
            entries.version += entries.takeIn(number);
        entries.taken = file.changes();
    } else {
        entries.build();
        ++entries.version;
    }
    return entries.version;
}

std::uint64_t Order::catchUp() {
    if (entries_->takenOfOthers != entries_->table.file().othersChanges()) {
        entries_->build();
        ++entries_->version;
    }
    return refresh();
}

std::size_t Order::size() const { return entries_->inOrder.size(); }

RecordNumber Order::at(std::size_t position) const {
    return entries_->list[entries_->inOrder[position]].number;
}

const Value& Order::keyAt(std::size_t position) const {
    return entries_->list[entries_->inOrder[position]].key;
}

std::size_t Order::positionOf(RecordNumber number) const {
    const auto entry = entries_->find(number);
    if (entry == entries_->list.end() || entry->number != number || !entry->isIn) return size();
    return placeOf(entry->key, number);
}

std::size_t Order::placeOf(const Value& key, RecordNumber number) const {
    return entries_->placeOf(key, number);
}

Value Order::keyOf(const Record& record) const { return entries_->key.compute(record); }

Value Order::sought(const Value& key) const {
    const auto* text = std::get_if<QString>(&key);
    return text && entries_->key.isUpper ? Value(text->toUpper()) : key;
}

namespace {

std::weak_ordering compareSought(const Value& key, const Value& sought) {
    const auto* text = std::get_if<QString>(&key);
    const auto* start = std::get_if<QString>(&sought);
    if (text && start && start->size() < text->size())
        return QStringView(*text).left(start->size()).compare(*start) <=> 0;
    return compare(key, sought);
}

}  // namespace

std::size_t Order::find(const Value& sought) const {
    const auto found = std::ranges::partition_point(entries_->inOrder, [&](std::uint32_t place) {
        return compareSought(entries_->list[place].key, sought) < 0;
    });
    const std::size_t position = std::size_t(found - entries_->inOrder.begin());
    return position < size() && matches(keyAt(position), sought) ? position : size();
}

bool Order::matches(const Value& key, const Value& sought) {
    return compareSought(key, sought) == 0;
}

}  // namespace tables
