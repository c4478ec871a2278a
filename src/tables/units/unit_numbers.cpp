// Numbers for new records: what the table holds, and what the unit itself has asked for so far.
#include <algorithm>

#include "tables/units/unit_work.h"

namespace tables {

namespace {

// A text counts when it is digits from end to end, as numbers are stored in texts.
std::optional<std::int64_t> numberIn(const Record& record, const Field& field) {
    if (record.isBlank(field) || !record.isReadable(field)) return {};
    if (!field.isText()) return record.integer(field);
    const std::string_view digits = record.stored(field);
    if (digits.size() != std::size_t(field.width)) return {};
    std::int64_t number = 0;
    for (const char digit : digits) {
        if (digit < '0' || digit > '9' || number > 99'999'999'999'999'999) return {};
        number = number * 10 + (digit - '0');
    }
    return number;
}

// A tag whose order is that of the field's numbers.
std::optional<TagWalk> walkBy(TableFile& file, const Field& field) {
    for (const auto& index : file.indexes()) {
        for (int i = 0; i < int(index->tags().size()); ++i) {
            const TagSpec& tag = index->tags()[std::size_t(i)].spec;
            const QByteArray key = tag.key.toUpper().replace(' ', "");
            if (tag.filter.isEmpty() && !tag.unique &&
                (key == field.name || (field.isText() && key.startsWith(field.name + '+')))) {
                const TableFile::UsedTag used = file.useTag(QByteArray(tag.name));
                return TagWalk(used.index, used.place);
            }
        }
    }
    return {};
}

}  // namespace

std::int64_t TableWork::highest(const Field& field, Unit::Deleted deleted) {
    const auto known = std::ranges::find_if(drawn_, [&](const Drawn& drawn) {
        return drawn.field == field.index && drawn.deleted == deleted;
    });
    Drawn& drawn =
        known != drawn_.end()
            ? *known
            : drawn_.emplace_back(Drawn{field.index, deleted, highestStored(field, deleted), 0});
    for (; drawn.appendedSeen < appended_.size(); ++drawn.appendedSeen) {
        const Record& record = appended_[drawn.appendedSeen];
        if (record.isDeleted() && deleted == Unit::Deleted::Ignore) continue;
        drawn.highest = std::max(drawn.highest, numberIn(record, field).value_or(0));
    }
    return drawn.highest;
}

// Older releases append an empty record and fill it under its own lock.
void TableWork::awaitNumber(const Field& field) const {
    for (RecordNumber last = count_; last > 0 && table_.record(last).isBlank(field); --last)
        table_.file().lockRecords(last, 1);
}

std::int64_t TableWork::highestStored(const Field& field, Unit::Deleted deleted) const {
    const auto numberOf = [&](const Record& record) {
        return record.isDeleted() && deleted == Unit::Deleted::Ignore ? std::nullopt
                                                                      : numberIn(record, field);
    };
    awaitNumber(field);
    std::int64_t highest = 0;
    for (const auto& [number, steps] : steps_)
        highest = std::max(highest, numberOf(this->record(number)).value_or(0));

    TableFile& file = table_.file();
    Record record;
    if (std::optional<TagWalk> walk = walkBy(file, field)) {
        for (bool more = walk->last(); more; more = walk->previous()) {
            if (steps_.contains(walk->record())) continue;
            file.read(walk->record(), record);
            if (const auto number = numberOf(record)) return std::max(highest, *number);
        }
        return highest;
    }
    AllRecords all(file);
    RecordNumber number;
    const char* bytes;
    while (all.next(number, bytes)) {
        if (steps_.contains(number)) continue;
        file.fill(record, number, bytes);
        highest = std::max(highest, numberOf(record).value_or(0));
    }
    return highest;
}

std::int64_t TableWork::lowestFree(const Field& field, std::int64_t limit) {
    const auto known = std::ranges::find_if(free_, [&](const Free& free) {
        return free.field == field.index && std::int64_t(free.taken.size()) == limit + 1;
    });
    const bool isNew = known == free_.end();
    Free& free = !isNew ? *known
                        : free_.emplace_back(
                              Free{field.index, std::vector<bool>(std::size_t(limit) + 1), 1, 0});
    const auto take = [&](const Record& record) {
        if (record.isDeleted()) return;
        const std::int64_t number = numberIn(record, field).value_or(0);
        if (number > 0 && number <= limit) free.taken[std::size_t(number)] = true;
    };
    if (isNew) {
        awaitNumber(field);
        for (const auto& [number, steps] : steps_)
            take(this->record(number));
        AllRecords all(table_.file());
        Record record;
        RecordNumber number;
        const char* bytes;
        while (all.next(number, bytes)) {
            if (steps_.contains(number)) continue;
            table_.file().fill(record, number, bytes);
            take(record);
        }
    }
    for (; free.appendedSeen < appended_.size(); ++free.appendedSeen)
        take(appended_[free.appendedSeen]);
    while (free.lowest <= limit && free.taken[std::size_t(free.lowest)])
        ++free.lowest;
    return free.lowest <= limit ? free.lowest : 0;
}

}  // namespace tables
