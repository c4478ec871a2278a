#include "tables/units/undo.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "tables/storage/table_file.h"
#include "tables/table_rules.h"
#include "tables/unit.h"

namespace tables {

namespace {

constexpr std::int64_t Sector = 512;
constexpr std::size_t LargestUndoBlock = 1 << 18;

// Is this what stands at an offset of the file where `before` was being replaced by `after`? When the
// machine stopped, each sector on the disk is still the old or already the new one.
bool isOneOf(std::string_view disk, std::string_view before, std::string_view after,
             std::int64_t offset) {
    for (std::size_t from = 0; from < disk.size();) {
        const std::size_t to = std::min(
            disk.size(), from + std::size_t(Sector - (offset + std::int64_t(from)) % Sector));
        const std::string_view part = disk.substr(from, to - from);
        if (part != before.substr(from, part.size()) && part != after.substr(from, part.size()))
            return false;
        from = to;
    }
    return true;
}

class TableUndo {
   public:
    TableUndo(const Note::Table& noted, WrittenBy writer)
        : noted_(noted),
          file_(TableFile::open(noted.path, {.ask = false}, false)),
          length_(std::size_t(file_->layout()->recordLength())),
          mayBePacked_(writer == WrittenBy::Unknown),
          needsIndexes_(!noted.indexesAreCurrent) {}

    // Is everything there that the unit was to write? Once it had written all, others may have changed
    // that since.
    bool isWritten(bool othersMayHaveChanged) {
        if (int(length_) != noted_.recordLength) return false;
        const RecordNumber count = file_->count();
        const RecordNumber last = noted_.count + RecordNumber(noted_.appended.size() / length_);
        if (count < last) return false;
        othersWrote_ = count > last;
        for (RecordNumber number = noted_.count + 1; number <= last; ++number)
            if (!isThere(number, othersMayHaveChanged)) return false;
        return forEachRecord([&](Values values) {
            const RecordNumber number = locate(values);
            if (number == 0) return false;
            const std::string disk = read(number);
            return std::ranges::all_of(values, [&](const Note::Value& value) {
                if (value.before == value.after) return true;
                const bool isUnits = fieldOf(value, disk) == value.after;
                if (!isUnits && (!othersMayHaveChanged || couldBeUnits(value, disk, number)))
                    return false;
                (isUnits ? undone_ : overwritten_).push_back(placeOf(value, number));
                return true;
            });
        });
    }

    void takeBack() {
        undone_.clear();
        overwritten_.clear();
        // Another program has given the table other fields since: nothing can be found in it again.
        if (int(length_) != noted_.recordLength) {
            othersWrote_ = true;
            return;
        }
        if (noted_.isBegun)
            forEachRecord([this](Values values) {
                takeBack(values);
                return true;
            });
        markAppended();
    }
    void finish() {
        if (needsIndexes_) file_->rebuildIndexes();
        // Also what others have written: the unit, or somebody who was undoing it before.
        file_->file().flush();
        for (const auto& index : file_->indexes())
            index->flush();
    }

    // Values that another program has overwritten, and all others that the unit was to change.
    const std::vector<Overwritten>& overwritten() const { return overwritten_; }
    const std::vector<Overwritten>& undone() const { return undone_; }
    // Records have come, gone or moved since: a value that looks like the unit's may be another's.
    bool othersWrote() const { return othersWrote_; }

   private:
    using Values = std::span<const Note::Value>;

    // Ends at the first record for which the work says no.
    template <class Work>
    bool forEachRecord(Work&& work) {
        for (auto first = noted_.values.begin(); first != noted_.values.end();) {
            const auto last = std::find_if(
                first, noted_.values.end(),
                [&](const Note::Value& value) { return value.number != first->number; });
            if (!work(Values{first, last})) return false;
            first = last;
        }
        return true;
    }

    const Note::Field& fieldOf(const Note::Value& value) const {
        return noted_.fields[std::size_t(value.field)];
    }
    std::string_view fieldOf(const Note::Value& value, const std::string& record) const {
        return {record.data() + fieldOf(value).offset, value.before.size()};
    }
    Overwritten placeOf(const Note::Value& value, RecordNumber number) const {
        return {file_->path(), number, fieldOf(value).name};
    }
    bool couldBeUnits(const Note::Value& value, const std::string& disk,
                      RecordNumber number) const {
        return isOneOf(fieldOf(value, disk), value.before, value.after,
                       offsetOf(number) + fieldOf(value).offset);
    }

    void takeBack(Values values) {
        const RecordNumber number = locate(values);
        if (number == 0) {
            othersWrote_ = true;
            return;
        }
        const TableFile::Locks lock = file_->lockRecords(number, 1);
        const std::string disk = read(number);
        std::string undone = disk;
        for (const Note::Value& value : values) {
            if (value.before == value.after) continue;
            if (!couldBeUnits(value, disk, number)) {
                overwritten_.push_back(placeOf(value, number));
                continue;
            }
            undone.replace(std::size_t(fieldOf(value).offset), value.before.size(), value.before);
            undone_.push_back(placeOf(value, number));
        }
        if (undone == disk) return;
        file_->write(number, 1, undone.data());
        if (needsIndexes_) return;
        const IndexFile::Change change{number, disk.data(), undone.data()};
        file_->updateIndexes({&change, 1});
    }

    // By its number, or where that is another record now, by the fields that name it.
    RecordNumber locate(Values values) {
        const RecordNumber number = values.front().number;
        if (number <= file_->count()) {
            const std::string disk = read(number);
            const bool isIt = std::ranges::all_of(values, [&](const Note::Value& value) {
                const std::string_view here = fieldOf(value, disk);
                return !fieldOf(value).namesRecord || here == value.before || here == value.after;
            });
            if (isIt) return number;
        }
        std::string before, after;
        for (const Note::Value& value : values) {
            if (!fieldOf(value).namesRecord) continue;
            before += value.before;
            after += value.after;
        }
        for (const std::string& name : {after, before})
            if (const auto found = records().find(name); found != records().end())
                return found->second;
        return 0;
    }

    bool isThere(RecordNumber number, bool othersMayHaveChanged) const {
        const std::string disk = read(number);
        const std::string ours(appended(number));
        return disk == ours || (othersMayHaveChanged && !couldBeUnits(disk, ours, number) &&
                                nameOf(disk.data()) == nameOf(ours.data()));
    }

    // Behind the end of the table there was nothing, or the end mark.
    bool couldBeUnits(std::string_view disk, std::string_view ours, RecordNumber number) const {
        std::string nothing(length_, '\0');
        nothing[0] = disk[0] == '\x1A' ? '\x1A' : '\0';
        return isOneOf(disk, nothing, ours, offsetOf(number));
    }

    void markAppended() {
        const auto many = RecordNumber(noted_.appended.size() / length_);
        if (many > 0) completeEnd(many);
        const RecordNumber count = file_->count();
        const RecordNumber last = noted_.count + many;
        if (count > last) othersWrote_ = true;

        std::vector<std::string_view> elsewhere;
        const auto blockMany = RecordNumber(std::max<std::size_t>(1, LargestUndoBlock / length_));
        for (RecordNumber first = noted_.count + 1; first <= std::min(count, last);) {
            const RecordNumber here = std::min(blockMany, std::min(count, last) - first + 1);
            markBlock(first, here, elsewhere);
            first += here;
        }
        if (!elsewhere.empty()) othersWrote_ = true;
        for (RecordNumber number = std::max(count, noted_.count) + 1; number <= last; ++number)
            elsewhere.push_back(appended(number));
        if (noted_.isAppended && mayBePacked_ && !elsewhere.empty() && isNamed())
            markMoved(elsewhere);
    }

    void markBlock(RecordNumber first, RecordNumber many,
                   std::vector<std::string_view>& elsewhere) {
        const TableFile::Locks lock = file_->lockRecords(first, many);
        std::string disk(many * length_, '\0');
        file_->read(first, many, disk.data());
        std::string marked = disk;
        std::vector<IndexFile::Change> changes;
        for (RecordNumber i = 0; i < many; ++i) {
            const std::size_t at = i * length_;
            const std::string_view here(disk.data() + at, length_);
            std::string ours(appended(first + i));
            ours[0] = here[0] == '*' ? '*' : ours[0];
            if (!noted_.isAppended || !couldBeUnits(here, ours, first + i)) {
                elsewhere.push_back(appended(first + i));
                continue;
            }
            ours[0] = '*';
            marked.replace(at, length_, ours);
            if (here != ours) changes.push_back({first + i, disk.data() + at, marked.data() + at});
        }
        if (changes.empty()) return;
        file_->write(first, many, marked.data());
        if (!needsIndexes_) file_->updateIndexes(changes);
    }

    // A program that dies while it appends leaves a file that does not end behind its last record,
    // which others take for damaged. What is missing is put there, marked deleted.
    void completeEnd(RecordNumber many) {
        const TableFile::Locks lock = file_->lockHeader();
        const RecordNumber count = file_->count();
        const RecordNumber last = noted_.count + many;
        if (count < noted_.count || count >= last || endsBehind(count)) return;
        if (file_->hasUncounted(last - count)) return;  // more than the unit can have put there
        std::string rest(noted_.appended.substr((count - noted_.count) * length_));
        for (std::size_t at = 0; at < rest.size(); at += length_)
            rest[at] = '*';
        file_->append(last - count, rest.data());
        needsIndexes_ = true;
    }

    bool endsBehind(RecordNumber count) const {
        std::uint8_t told[4];
        file_->file().read(4, told, 4);
        for (int i = 0; i < 4; ++i)
            if (told[i] != std::uint8_t(count >> (8 * i))) return false;
        const std::int64_t behind = file_->file().size() - offsetOf(count + 1);
        return behind == 0 || behind == 1;
    }

    // Another program may have packed the table: then the unit's records stand further up. Those that it
    // was to replace can be the same byte for byte, and stay.
    void markMoved(const std::vector<std::string_view>& missing) {
        std::unordered_set<RecordNumber> older;
        forEachRecord([&](Values values) {
            older.insert(locate(values));
            return true;
        });
        for (const std::string_view record : missing) {
            const auto [from, to] = records().equal_range(nameOf(record.data()));
            for (auto found = from; found != to; ++found) {
                const RecordNumber number = found->second;
                if (older.contains(number)) continue;
                const TableFile::Locks lock = file_->lockRecords(number, 1);
                const std::string disk = read(number);
                if (disk != record || disk[0] == '*') continue;
                std::string marked = disk;
                marked[0] = '*';
                file_->write(number, 1, marked.data());
                othersWrote_ = needsIndexes_ = true;
            }
        }
    }

    bool isNamed() const {
        return std::ranges::any_of(noted_.fields,
                                   [](const auto& field) { return field.namesRecord; });
    }
    std::string nameOf(const char* record) const {
        std::string name;
        for (const Note::Field& field : noted_.fields)
            if (field.namesRecord) name.append(record + field.offset, std::size_t(field.width));
        return name;
    }
    const std::unordered_multimap<std::string, RecordNumber>& records() {
        if (records_.empty() && isNamed()) {
            AllRecords all(*file_);
            RecordNumber number;
            const char* bytes;
            while (all.next(number, bytes))
                records_.emplace(nameOf(bytes), number);
        }
        return records_;
    }

    std::string read(RecordNumber number) const {
        std::string bytes(length_, '\0');
        file_->read(number, 1, bytes.data());
        return bytes;
    }
    std::string_view appended(RecordNumber number) const {
        return noted_.appended.substr((number - noted_.count - 1) * length_, length_);
    }
    std::int64_t offsetOf(RecordNumber number) const { return file_->offsetOf(number); }

    const Note::Table& noted_;
    const std::shared_ptr<TableFile> file_;
    const std::size_t length_;
    const bool mayBePacked_;
    bool needsIndexes_;
    bool othersWrote_ = false;
    std::vector<Overwritten> overwritten_;
    std::vector<Overwritten> undone_;
    std::unordered_multimap<std::string, RecordNumber> records_;  // by name
};

class DirectRepair : public Repair {
   public:
    Table open(const QString& path) override {
        // The set's lock is held here, so nobody looks for a side file.
        return tables_.emplace_back(path, OpenOptions{.ask = false});
    }
    void put(const Table& table, RecordNumber number, const Field& field,
             const Value& value) override {
        TableFile& file = table.file();
        const TableFile::Locks lock = file.lockRecords(number, 1);
        Record record;
        file.read(number, record);
        const std::string before = record.bytes();
        record.set(field, value);
        if (record.bytes() == before) return;
        file.write(number, 1, record.bytes().data());
        const IndexFile::Change change{number, before.data(), record.bytes().data()};
        file.updateIndexes({&change, 1});
    }
    void flush() {
        for (const Table& table : tables_)
            table.file().flush();
    }

   private:
    std::vector<Table> tables_;
};

}  // namespace

void undo(const Note& note, WrittenBy writer) {
    std::vector<std::unique_ptr<TableUndo>> tables;
    for (const Note::Table& noted : note.tables) {
        try {
            tables.push_back(std::make_unique<TableUndo>(noted, writer));
        } catch (const TableError& error) {
            if (error.trouble != Trouble::NotFound) throw;  // erased since
        }
    }
    const bool isWhole = writer == WrittenBy::Unknown && note.state != Note::State::Failed &&
                         tables.size() == note.tables.size() &&
                         std::ranges::all_of(tables, [&](const auto& table) {
                             return table->isWritten(note.state == Note::State::Written);
                         });
    for (const auto& table : tables) {
        if (!isWhole) table->takeBack();
        table->finish();
    }

    const bool isDoubtful =
        writer == WrittenBy::Unknown &&
        std::ranges::any_of(tables, [](const auto& table) { return table->othersWrote(); });
    std::vector<Overwritten> found;
    for (const auto& table : tables) {
        found.insert(found.end(), table->overwritten().begin(), table->overwritten().end());
        if (isDoubtful) found.insert(found.end(), table->undone().begin(), table->undone().end());
    }
    if (found.empty()) return;
    DirectRepair repair;
    tableRules().settle(repair, found);
    repair.flush();
}

}  // namespace tables
