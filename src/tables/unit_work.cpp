#include "tables/unit_work.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

#include "tables/undo.h"

namespace tables {

namespace {

// Other programs wait no longer than one such block takes to be written.
constexpr std::size_t LargestBlock = 1 << 18;

std::size_t firstDifference(std::string_view a, std::string_view b, std::size_t from) {
    while (from + 64 <= a.size() && std::memcmp(a.data() + from, b.data() + from, 64) == 0)
        from += 64;
    while (from < a.size() && a[from] == b[from])
        ++from;
    return from;
}

}  // namespace

TableWork::TableWork(const Table& table)
    : table_(table),
      length_(std::size_t(table.layout().recordLength())),
      count_(table.recordCount()) {
    if (table.isReadOnly())
        throw TableError(Trouble::ReadOnly, table.path(), "the table was opened for reading only");
}

Record* TableWork::appendedRecord(RecordNumber number) {
    if (number <= count_) return nullptr;
    if (number - count_ > appended_.size())
        throw TableError(Trouble::NotFound, table_.path(),
                         QString("there is no record %1").arg(number));
    return &appended_[number - count_ - 1];
}

RecordNumber TableWork::append(const Record& record) {
    appended_.push_back(record);
    return count_ + RecordNumber(appended_.size());
}

void TableWork::plan(RecordNumber number, Step step) {
    if (Record* record = appendedRecord(number)) {
        apply({std::move(step)}, *record);
    } else {
        steps_[number].push_back(std::move(step));
    }
    drawn_.clear();
    free_.clear();
}

void TableWork::change(const Record& before, const Record& after) {
    const std::string &old = before.bytes(), &fresh = after.bytes();
    for (const Field& field : table_.layout().fields()) {
        if (sameValue(before, after, field)) continue;
        const auto at = std::size_t(field.offset), width = std::size_t(field.width);
        Replace replace{
            field.index, old.substr(at, width), fresh.substr(at, width), before.isDeleted(), {}};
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

Record TableWork::record(RecordNumber number) const {
    if (number > count_) return appended_.at(number - count_ - 1);
    Record record = table_.record(number);
    if (const auto steps = steps_.find(number); steps != steps_.end()) apply(steps->second, record);
    return record;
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
            if (replace.memo) record.setMemo(field, *replace.memo);
        }
    }
    return Written::Done;
}

Written TableWork::prepare() {
    const TableFile& file = table_.file();
    const auto room = RecordNumber(std::max<std::size_t>(1, LargestBlock / length_));
    if (!steps_.empty() && steps_.rbegin()->first > file.count()) return Written::DeletedMeanwhile;
    Record record;
    for (auto next = steps_.begin(); next != steps_.end();) {
        Run run{next->first, 0, {}, {}};
        for (auto last = next;
             last != steps_.end() && last->first == run.first + run.many && run.many < room; ++last)
            ++run.many;
        run.before.resize(run.many * length_);
        file.read(run.first, run.many, run.before.data());
        run.after = run.before;
        for (RecordNumber i = 0; i < run.many; ++i, ++next) {
            char* bytes = run.after.data() + i * length_;
            file.fill(record, next->first, bytes);
            if (const Written written = apply(next->second, record); written != Written::Done)
                return written;
            std::memcpy(bytes, record.bytes().data(), length_);
            if (!record.pendingMemos().empty()) withMemos_.push_back(record);
        }
        runs_.push_back(std::move(run));
    }
    const auto isUnchanged = [this](const Run& run) {
        return run.after == run.before &&
               std::ranges::none_of(withMemos_, [&](const Record& record) {
                   return record.number() >= run.first && record.number() < run.first + run.many;
               });
    };
    std::erase_if(runs_, isUnchanged);
    return Written::Done;
}

void TableWork::writeMemos() {
    for (Record& record : withMemos_) {
        writeMemos(record);
        const auto run = std::ranges::find_if(runs_, [&](const Run& run) {
            return record.number() >= run.first && record.number() < run.first + run.many;
        });
        std::memcpy(run->after.data() + (record.number() - run->first) * length_,
                    record.bytes().data(), length_);
    }
    for (Record& record : appended_) {
        writeMemos(record);
        appendedBytes_ += record.bytes();
    }
}

void TableWork::writeMemos(Record& record) {
    const std::vector<Record::PendingMemo> memos = record.pendingMemos();
    for (const Record::PendingMemo& memo : memos)
        record.setMemoBlock(table_.layout().fields()[std::size_t(memo.field)],
                            table_.file().memos()->append(memo.text));
}

std::vector<Note::Field> TableWork::notedFields() const {
    const QList<QByteArray> names = tableRules().keyOf(table_.path());
    std::vector<Note::Field> fields{{"", 0, 1, false}};
    for (const Field& field : table_.layout().fields())
        fields.push_back({field.name, field.offset, field.width, names.contains(field.name)});
    if (const Field* nulls = table_.layout().nullFlags())
        fields.push_back({nulls->name, nulls->offset, nulls->width, false});
    return fields;
}

Note::Table TableWork::note() const {
    Note::Table note;
    note.path = table_.path();
    note.recordLength = int(length_);
    note.count = count_;
    note.fields = notedFields();
    note.appended = appendedBytes_;

    // Which field a byte belongs to.
    std::vector<int> owner(length_, -1);
    std::vector<int> naming;
    for (int i = 0; i < int(note.fields.size()); ++i) {
        const Note::Field& field = note.fields[std::size_t(i)];
        std::fill_n(owner.begin() + field.offset, field.width, i);
        if (field.namesRecord) naming.push_back(i);
    }
    for (const Run& run : runs_) {
        for (RecordNumber i = 0; i < run.many; ++i) {
            const std::string_view before(run.before.data() + i * length_, length_);
            const std::string_view after(run.after.data() + i * length_, length_);
            const auto add = [&](int index) {
                const Note::Field& field = note.fields[std::size_t(index)];
                const auto at = std::size_t(field.offset), width = std::size_t(field.width);
                note.values.push_back(
                    {run.first + i, index, before.substr(at, width), after.substr(at, width)});
            };
            std::size_t at = firstDifference(before, after, 0);
            if (at == length_) continue;
            for (const int index : naming)
                add(index);
            for (; at < length_; at = firstDifference(before, after, at)) {
                const Note::Field& field = note.fields[std::size_t(owner[at])];
                if (!field.namesRecord) add(owner[at]);
                at = std::size_t(field.offset + field.width);
            }
        }
    }
    return note;
}

bool TableWork::write(SideFile& side, std::size_t place) {
    if (!runs_.empty()) side.setBegun(place);
    for (const Run& run : runs_)
        if (!writeRun(run)) return false;
    return appended_.empty() || writeAppended(side, place);
}

bool TableWork::writeRun(const Run& run) {
    TableFile& file = table_.file();
    const TableFile::Locks lock = file.lockRecords(run.first, run.many);
    std::string disk(run.before.size(), '\0');
    file.read(run.first, run.many, disk.data());
    if (disk != run.before) return false;

    std::vector<IndexFile::Change> changes;
    for (RecordNumber i = 0; i < run.many; ++i) {
        const std::size_t at = i * length_;
        changes.push_back({run.first + i, run.before.data() + at, run.after.data() + at});
    }
    ++runsBegun_;
    indexesAreCurrent_ = false;
    file.write(run.first, run.many, run.after.data());
    file.updateIndexes(changes);
    indexesAreCurrent_ = true;
    return true;
}

bool TableWork::writeAppended(SideFile& side, std::size_t place) {
    TableFile& file = table_.file();
    const TableFile::Locks lock = file.lockHeader();
    // Numbers were drawn from what the table held then.
    if (file.count() != count_) return false;

    side.setAppended(place);
    file.append(RecordNumber(appended_.size()), appendedBytes_.data());
    isAppended_ = true;
    indexesAreCurrent_ = false;
    std::vector<IndexFile::Change> changes;
    for (RecordNumber i = 0; i < appended_.size(); ++i)
        changes.push_back({count_ + 1 + i, nullptr, appendedBytes_.data() + i * length_});
    file.updateIndexes(changes);
    indexesAreCurrent_ = true;
    return true;
}

void TableWork::limitToWritten(Note::Table& note) const {
    note.indexesAreCurrent = indexesAreCurrent_;
    note.isBegun = runsBegun_ > 0;
    note.isAppended = isAppended_;
    if (!isAppended_) note.appended = {};
    if (runsBegun_ == runs_.size()) return;
    const RecordNumber end = runs_[runsBegun_].first;
    std::erase_if(note.values, [&](const Note::Value& value) { return value.number >= end; });
}

TableWork& Unit::Work::of(const Table& table) {
    for (TableWork& work : tables)
        if (&work.table().file() == &table.file()) return work;
    if (setOf(table.path()).sideFile != set.sideFile)
        throw std::logic_error("a unit of work writes to one set of tables");
    return tables.emplace_back(table);
}

std::optional<Written> Unit::Work::write() {
    for (TableWork& table : tables)
        if (const Written written = table.prepare(); written != Written::Done) return written;
    std::erase_if(tables, [](const TableWork& table) { return !table.hasChanges(); });
    if (tables.empty()) return Written::Done;

    Note note;
    for (TableWork& table : tables) {
        table.writeMemos();
        note.tables.push_back(table.note());
    }
    SideFile side = SideFile::create(set.sideFile, note);
    const auto takeBack = [&] {
        for (std::size_t i = 0; i < tables.size(); ++i)
            tables[i].limitToWritten(note.tables[i]);
        undo(note, WrittenBy::ThisProcess);
        side.remove();
    };
    try {
        for (std::size_t i = 0; i < tables.size(); ++i) {
            if (tables[i].write(side, i)) continue;
            takeBack();
            return {};
        }
        for (TableWork& table : tables)
            table.flush();
        side.setDone();
    } catch (...) {
        try {
            takeBack();
        } catch (const std::exception&) {  // whoever needs the tables next goes on from here
        }
        throw;
    }
    try {
        side.remove();
    } catch (const TableError&) {  // all is written; the next unit tries again
    }
    return Written::Done;
}

}  // namespace tables
