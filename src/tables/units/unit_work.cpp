#include "tables/units/unit_work.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <stdexcept>
#include <utility>

#include "tables/doubt.h"
#include "tables/storage/buffer.h"
#include "tables/units/undo.h"

namespace tables {

namespace {

// Other programs wait no longer than one such block takes to be written, or a larger one where that is
// done in no time.
constexpr std::size_t LargestBlock = Buffer::Size, LargestQuickBlock = 8 * LargestBlock;
constexpr auto ShortWait = std::chrono::milliseconds(5);
// So many bytes more cost less than another read or write, by far so on a network share.
constexpr std::size_t WorthACall = 1 << 14;
constexpr std::size_t FewValues = 256;
// A part of a table is read as a whole when so many of its records were wanted.
constexpr std::size_t PartSize = LargestBlock / 2;
constexpr int WorthAPart = 4;

std::size_t firstDifference(std::string_view a, std::string_view b, std::size_t from) {
    while (from + 64 <= a.size() && std::memcmp(a.data() + from, b.data() + from, 64) == 0)
        from += 64;
    while (from < a.size() && a[from] == b[from])
        ++from;
    return from;
}

// The deletion mark comes first.
std::vector<Note::Field> notedFields(const Table& table) {
    const QList<QByteArray> names = tableRules().keyOf(table.path());
    std::vector<Note::Field> fields{{"", 0, 1, false}};
    for (const Field& field : table.layout().fields())
        fields.push_back({field.name, field.offset, field.width, names.contains(field.name)});
    if (const Field* nulls = table.layout().nullFlags())
        fields.push_back({nulls->name, nulls->offset, nulls->width, false});
    return fields;
}

// In any of these records.
bool isFilledIn(std::string_view records, std::size_t length, const Note::Field& field) {
    for (auto at = std::size_t(field.offset); at < records.size(); at += length)
        if (records.substr(at, std::size_t(field.width)).find_first_not_of(" 0.") != records.npos)
            return true;
    return false;
}

template <class Step>
bool succeeds(Step&& step) {
    try {
        step();
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

}  // namespace

TableWork::TableWork(const Table& table)
    : table_(table),
      length_(std::size_t(table.layout().recordLength())),
      count_(table.recordCount()) {
    if (table.isReadOnly())
        throw TableError(Trouble::ReadOnly, table.path(), "the table was opened for reading only");
}

std::size_t TableWork::placeOfAppended(RecordNumber number) const {
    if (number - count_ > appended_.size())
        throw TableError(Trouble::NotFound, table_.path(),
                         QString("there is no record %1").arg(number));
    return number - count_ - 1;
}

RecordNumber TableWork::append(const Record& record) {
    appended_.push_back(record);
    return count_ + RecordNumber(appended_.size());
}

void TableWork::plan(RecordNumber number, Step step) {
    if (number > count_)
        apply({std::move(step)}, appended_[placeOfAppended(number)]);
    else
        steps_[number].push_back(std::move(step));
    drawn_.clear();
    free_.clear();
}

void TableWork::change(const Record& before, const Record& after) {
    const std::string &old = before.bytes(), &fresh = after.bytes();
    for (const Field& field : table_.layout().fields()) {
        if (sameValue(before, after, field)) continue;
        const auto at = std::size_t(field.offset), width = std::size_t(field.width);
        Replace replace{
            field.index,        old.substr(at, width),           fresh.substr(at, width),
            before.isDeleted(), after.nullFlag(field.lengthBit), {}};
        for (const Record::PendingMemo& memo : after.pendingMemos())
            if (memo.field == field.index) replace.memo = memo.text;
        plan(before.number(), std::move(replace));
    }
}

void TableWork::put(RecordNumber number, const Field& field, const Value& value) {
    plan(number, Put{field.index, value});
}

void TableWork::add(RecordNumber number, const Field& field, Money amount) {
    plan(number, Add{field.index, amount});
}

void TableWork::mark(RecordNumber number, char deletion) { plan(number, Mark{deletion}); }

void TableWork::fill(Record& record, RecordNumber number, const char* seen) const {
    table_.file().fill(record, number, seen);
    if (const auto steps = steps_.find(number); steps != steps_.end()) apply(steps->second, record);
}

// A work that wants many records, in whatever order, gets those that lie near each other at one time.
const char* TableWork::stored(RecordNumber number) const {
    if (number == 0) throw TableError(Trouble::NotFound, table_.path(), "there is no record 0");
    const auto room = RecordNumber(std::max<std::size_t>(1, PartSize / length_));
    const std::size_t place = (number - 1) / room;
    if (place >= parts_.size()) parts_.resize(place + 1);
    Part& part = parts_[place];
    const auto read = [this](RecordNumber first, RecordNumber many) {
        char* const bytes = static_cast<char*>(seenBytes_.allocate(many * length_, 1));
        table_.file().read(first, many, bytes);
        return bytes;
    };
    if (!part.bytes && ++part.visits <= WorthAPart) return read(number, 1);
    const RecordNumber first = RecordNumber(place) * room + 1;
    if (!part.bytes) part.bytes = read(first, std::min(room, count_ - first + 1));
    return part.bytes + (number - first) * length_;
}

Record TableWork::record(RecordNumber number) const {
    if (number > count_) return appended_[placeOfAppended(number)];
    auto seen = seen_.lower_bound(number);
    if (seen == seen_.end() || seen->first != number)
        seen = seen_.emplace_hint(seen, number, stored(number));
    Record record;
    fill(record, number, seen->second);
    return record;
}

void TableWork::each(const std::function<void(const Record&)>& work) const {
    AllRecords all(table_.file());
    RecordNumber number;
    const char* bytes;
    Record record;
    while (all.next(number, bytes) && number <= count_) {
        const auto [seen, isNew] = seen_.try_emplace(number, nullptr);
        if (isNew) {
            char* const kept = static_cast<char*>(seenBytes_.allocate(length_, 1));
            seen->second = std::copy_n(bytes, length_, kept) - length_;
        }
        fill(record, number, seen->second);
        if (!record.isDeleted()) work(record);
    }
}

Written TableWork::apply(const std::vector<Step>& steps, Record& record) const {
    const std::vector<Field>& fields = table_.layout().fields();
    bool isErasedHere = false;
    for (const Step& step : steps) {
        if (const auto* put = std::get_if<Put>(&step)) {
            record.set(fields[std::size_t(put->field)], put->value);
        } else if (const auto* add = std::get_if<Add>(&step)) {
            const Field& field = fields[std::size_t(add->field)];
            record.set(field, record.money(field) + add->amount);
        } else if (const auto* mark = std::get_if<Mark>(&step)) {
            if (mark->deletion == '*' && record.isDeleted() && !isErasedHere)
                return Written::DeletedMeanwhile;
            isErasedHere = mark->deletion == '*';
            record.bytes_.own()[0] = mark->deletion;
        } else {
            const Replace& replace = std::get<Replace>(step);
            const Field& field = fields[std::size_t(replace.field)];
            if (record.isDeleted() && !replace.wasDeleted) return Written::DeletedMeanwhile;
            if (record.bytes_.own().compare(std::size_t(field.offset), replace.before.size(),
                                            replace.before) != 0)
                return Written::ChangedMeanwhile;
            record.bytes_.own().replace(std::size_t(field.offset), replace.after.size(),
                                        replace.after);
            record.setNullFlag(field.nullBit, false);
            record.setNullFlag(field.lengthBit, replace.isNotFull);
            if (replace.memo) record.setMemo(field, *replace.memo);
        }
    }
    return Written::Done;
}

const char* TableWork::seenOf(RecordNumber number, Seen::const_iterator& from) const {
    while (from != seen_.end() && from->first < number)
        ++from;
    return from != seen_.end() && from->first == number ? from->second : nullptr;
}

std::optional<Written> TableWork::prepare() {
    // Some systems let an open file be deleted or replaced; what is written to it then is lost.
    if (File::identify(table_.path()) != table_.file().file().identity())
        throw TableError(Trouble::NotFound, table_.path(),
                         "the file was removed or replaced while it was open");
    if (!appended_.empty()) table_.file().refuseUncounted();
    note_.path = table_.path();
    note_.recordLength = int(length_);
    note_.count = count_;
    note_.fields = notedFields(table_);
    owner_.assign(length_, 0);
    for (int i = 0; i < int(note_.fields.size()); ++i) {
        const Note::Field& field = note_.fields[std::size_t(i)];
        std::fill_n(owner_.begin() + field.offset, field.width, i);
        if (i == 0 || field.namesRecord) naming_.push_back(i);
    }

    const TableFile& file = table_.file();
    const auto room = RecordNumber(std::max<std::size_t>(1, LargestBlock / length_)),
               between = RecordNumber(WorthACall / length_);
    if (!steps_.empty() && steps_.rbegin()->first > file.count()) return Written::DeletedMeanwhile;
    Buffer block;
    Record record;
    auto seen = seen_.cbegin();
    std::vector<const char*> known;
    for (auto next = steps_.begin(); next != steps_.end();) {
        // Records near each other, all of which the work has seen, or none.
        const RecordNumber first = next->first;
        RecordNumber many = 0;
        known.clear();
        for (auto also = next; also != steps_.end(); ++also) {
            const RecordNumber place = also->first - first;
            if (place > many + between || place >= room) break;
            const char* const bytes = seenOf(also->first, seen);
            if (!known.empty() && !bytes != !known.front()) break;
            known.push_back(bytes);
            many = place + 1;
        }
        const bool areSeen = known.front();
        if (!areSeen) file.read(first, many, block.data());
        const auto begin = next;
        bool areAllNoted = true;
        for (const char* const bytes : known) {
            const char* const before =
                areSeen ? bytes : block.data() + (next->first - first) * length_;
            file.fill(record, next->first, before);
            if (const Written written = apply(next->second, record); written != Written::Done)
                return written;
            writeMemos(record);
            areAllNoted &= noteRecord(next->first, {before, length_}, record.bytes());
            ++next;
        }
        // What is noted is compared with the disk when it is written.
        if (!areSeen || areAllNoted) continue;
        file.read(first, many, block.data());
        auto step = begin;
        for (const char* const bytes : known)
            if (std::memcmp(block.data() + (step++->first - first) * length_, bytes, length_) != 0)
                return {};
    }
    for (Record& added : appended_) {
        writeMemos(added);
        appendedBytes_ += added.bytes();
    }
    appended_.clear();
    note_.appended = appendedBytes_;
    return Written::Done;
}

Planned TableWork::planned() const {
    Planned planned{.table = note_.path, .appends = !note_.appended.empty()};
    std::vector<bool> isChanged(note_.fields.size());
    for (const Note::Value& value : note_.values)  // those that name a record are noted in any case
        if (value.before != value.after) isChanged[std::size_t(value.field)] = true;
    planned.erases = isChanged[0];
    for (std::size_t field = 1; field < isChanged.size(); ++field)
        if (isChanged[field] || isFilledIn(note_.appended, length_, note_.fields[field]))
            planned.fields += note_.fields[field].name;
    return planned;
}

void TableWork::writeMemos(Record& record) {
    const std::vector<Record::PendingMemo> memos = record.pendingMemos();
    for (const Record::PendingMemo& memo : memos)
        record.setMemoBlock(table_.layout().fields()[std::size_t(memo.field)],
                            table_.file().memos()->append(memo.text));
}

bool TableWork::noteRecord(RecordNumber number, std::string_view before, std::string_view after) {
    const auto add = [&](int index) {
        const Note::Field& field = note_.fields[std::size_t(index)];
        const auto at = std::size_t(field.offset), width = std::size_t(field.width);
        char* const kept = static_cast<char*>(values_.allocate(2 * width, 1));
        before.copy(kept, width, at);
        after.copy(kept + width, width, at);
        note_.values.push_back({number, index, {kept, width}, {kept + width, width}});
    };
    std::size_t at = firstDifference(before, after, 0);
    if (at == length_) return false;
    for (const int index : naming_)
        add(index);
    for (; at < length_; at = firstDifference(before, after, at)) {
        const Note::Field& field = note_.fields[std::size_t(owner_[at])];
        if (owner_[at] != 0 && !field.namesRecord) add(owner_[at]);
        at = std::size_t(field.offset + field.width);
    }
    return true;
}

TableWork::Run TableWork::runFrom(std::size_t from, RecordNumber room, RecordNumber between) const {
    const std::vector<Note::Value>& values = note_.values;
    const RecordNumber first = values[from].number;
    std::size_t to = from;
    for (RecordNumber last = first; to < values.size(); last = values[to++].number)
        if (values[to].number > last + between + 1 || values[to].number - first >= room) break;
    return {values.data() + from, to - from};
}

bool TableWork::write(SideFile& side, std::size_t place) {
    const std::vector<Note::Value>& values = note_.values;
    TableFile& file = table_.file();
    auto room = RecordNumber(std::max<std::size_t>(1, LargestBlock / length_));
    // Where few records change, nobody is kept from those that lie between them.
    const auto between = RecordNumber(values.size() > FewValues ? WorthACall / length_ : 0);
    const auto recordsOf = [](Run run) { return run.back().number - run.front().number + 1; };
    if (!values.empty()) side.setBegun(place);
    for (std::size_t from = 0; from < values.size();) {
        const auto begin = std::chrono::steady_clock::now();
        Run run = runFrom(from, room, between);
        std::optional<TableFile::Locks> lock;
        if (between > 0) lock = file.tryLockRecords(run.front().number, recordsOf(run));
        if (!lock) {
            run = runFrom(from, room, 0);
            lock = file.lockRecords(run.front().number, recordsOf(run));
        }
        if (!writeRun(run)) return false;
        lock.reset();
        from += run.size();
        if (recordsOf(run) + between < room || from == values.size()) continue;
        file.file().beginFlush();
        // An index takes in the keys of many records for little more than those of a few.
        if (room * length_ < LargestQuickBlock &&
            std::chrono::steady_clock::now() - begin < ShortWait)
            room *= 2;
    }
    return note_.appended.empty() || writeAppended(side, place);
}

bool TableWork::writeRun(Run values) {
    TableFile& file = table_.file();
    const RecordNumber first = values.front().number, many = values.back().number - first + 1;
    before_.resize(many * length_);
    file.read(first, many, before_.data());
    after_ = before_;
    std::vector<IndexFile::Change> changes;
    Seen::const_iterator seen = seen_.lower_bound(first);
    for (const Note::Value& value : values) {
        const std::size_t record = (value.number - first) * length_;
        if (changes.empty() || changes.back().number != value.number) {
            const char* const bytes = seenOf(value.number, seen);
            if (bytes && before_.compare(record, length_, bytes, length_) != 0) return false;
            changes.push_back({value.number, before_.data() + record, after_.data() + record});
        }
        const std::size_t at = record + std::size_t(note_.fields[std::size_t(value.field)].offset);
        if (before_.compare(at, value.before.size(), value.before) != 0) return false;
        value.after.copy(after_.data() + at, value.after.size());
    }

    valuesBegun_ = std::size_t(values.data() + values.size() - note_.values.data());
    indexesAreCurrent_ = false;
    file.write(first, many, after_.data());
    file.updateIndexes(changes);
    indexesAreCurrent_ = true;
    return true;
}

bool TableWork::writeAppended(SideFile& side, std::size_t place) {
    TableFile& file = table_.file();
    const TableFile::Locks lock = file.lockHeader();
    // Numbers were drawn from what the table held then.
    if (file.count() != count_ || file.hasUncounted()) return false;

    const auto many = RecordNumber(appendedBytes_.size() / length_);
    side.setAppended(place);
    isAppended_ = true;  // a write that fails may have arrived
    file.append(many, appendedBytes_.data());
    indexesAreCurrent_ = false;
    std::vector<IndexFile::Change> changes;
    changes.reserve(many);
    for (RecordNumber i = 0; i < many; ++i)
        changes.push_back({count_ + 1 + i, nullptr, appendedBytes_.data() + i * length_});
    file.updateIndexes(changes);
    indexesAreCurrent_ = true;
    return true;
}

bool TableWork::hasBegunLastWrite() const {
    return note_.appended.empty() ? valuesBegun_ == note_.values.size() : isAppended_;
}

std::optional<Note::Table> TableWork::written() const {
    if (valuesBegun_ == 0 && !isAppended_) return {};
    Note::Table note = note_;
    note.values.resize(valuesBegun_);
    if (!isAppended_) note.appended = {};
    note.isBegun = valuesBegun_ > 0;
    note.isAppended = isAppended_;
    note.indexesAreCurrent = indexesAreCurrent_;
    return note;
}

TableWork& Unit::Work::of(const Table& table) {
    for (TableWork& work : tables)
        if (&work.table().file() == &table.file()) return work;
    if (setOf(table.path()).sideFile != set.sideFile)
        throw std::logic_error("a unit of work writes to one set of tables");
    return tables.emplace_back(table);
}

std::optional<Written> Unit::Work::write(Flush flush) {
    Note note;
    std::vector<TableWork*> changed;
    for (TableWork& table : tables) {
        if (const auto written = table.prepare(); written != Written::Done) return written;
        if (!table.hasChanges()) continue;
        changed.push_back(&table);
        note.tables.push_back(table.note());
    }
    if (changed.empty()) return Written::Done;
    std::vector<Planned> planned;
    for (const TableWork* table : changed)
        planned.push_back(table->planned());
    tableRules().admit(planned);

    // Records that reach the disk must find their memos there.
    for (const TableWork* table : changed)
        if (const auto& memos = table->table().file().memos()) memos->file().flushChanges();
    SideFile side = SideFile::create(set, note, flush);
    bool isTakenBack = false;
    const auto takeBack = [&] {
        Note begun;
        for (const TableWork* table : changed)
            if (auto written = table->written()) begun.tables.push_back(*std::move(written));
        undo(begun, WrittenBy::ThisProcess);
        isTakenBack = true;
        side.remove();
    };
    // False: whoever needs the tables next goes on from here, and does not know that it has failed.
    const auto giveUp = [&] {
        const bool isMarked = succeeds([&] { side.setFailed(); });
        succeeds(takeBack);
        return isMarked || isTakenBack;
    };
    try {
        for (std::size_t i = 0; i < changed.size(); ++i) {
            if (changed[i]->write(side, i)) continue;
            takeBack();
            return {};
        }
        side.setState(Note::State::Written);
        // Started together, they need fewer writes of the file system's own records.
        if (flush == Flush::Now) {
            for (const TableWork* table : changed)
                table->table().file().beginFlush();
            for (const TableWork* table : changed)
                table->table().file().flush();
        }
    } catch (const TableError& error) {
        // What was not written to its end is undone in any case.
        if (isTakenBack || giveUp() || !changed.back()->hasBegunLastWrite()) throw;
        if (flush == Flush::Later) throw;  // nobody would miss it, or mind it
        Doubt::raise(set, note, error.detail);
    } catch (...) {
        if (!isTakenBack) giveUp();
        throw;
    }
    try {
        side.remove();
    } catch (const TableError&) {  // all is written; the next unit tries again
    }
    return Written::Done;
}

}  // namespace tables
