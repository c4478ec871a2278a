#include "tables/storage/table_file.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QUuid>
#include <algorithm>
#include <map>
#include <thread>

#include "tables/table_rules.h"
#include "tables/unit.h"

namespace tables {

namespace {

// Lock bytes that all programs on these tables know; see lock() below.
constexpr std::int64_t LowLocks = File::FirstLockByte;
constexpr std::int64_t HighLocks = File::LastLockByte;
constexpr std::int64_t LargestSize = LowLocks;  // the data may not reach the lock bytes

constexpr auto Patience = std::chrono::seconds(5);
constexpr auto OpeningPatience = std::chrono::milliseconds(100);
constexpr auto Pause = std::chrono::milliseconds(2);

constexpr char EndMark = 0x1A;

// What a program of another kind leaves that is stopped while it appends.
constexpr std::int64_t FewUncounted = 3;

// More than most charts of accounts have. So many are compared with an index when it is first met.
constexpr RecordNumber Compared = 1000;

constexpr std::size_t RememberedChanges = 1 << 16;

struct OpenFile {
    std::pair<std::uint64_t, std::uint64_t> identity;
    std::weak_ptr<TableFile> file;
};
std::vector<OpenFile>& openFiles() {
    static std::vector<OpenFile> files;
    return files;
}

// The shortest one that holds every record; -1 when there is none.
int completeTagOf(const IndexFile& index) {
    int found = -1;
    for (int i = 0; i < int(index.tags().size()); ++i) {
        const IndexFile::Tag& tag = index.tags()[std::size_t(i)];
        if (!tag.isUnderstood() || tag.spec.unique || !tag.spec.filter.isEmpty()) continue;
        if (found < 0 || tag.keyLength < index.tags()[std::size_t(found)].keyLength) found = i;
    }
    return found;
}

// Indexes that had an entry for each record, as they stood then: a table that is opened again costs no
// second look at them.
struct Complete {
    std::uint32_t changeCounter;
    RecordNumber records;
    bool operator==(const Complete&) const = default;
};
using KnownFile = std::pair<QString, File::Identity>;  // which a new file may have from an old one
std::map<KnownFile, Complete>& completeIndexes() {
    static std::map<KnownFile, Complete> indexes;
    return indexes;
}

// Two texts of a tag mean the same when only blanks and letter case differ.
QByteArray plain(const QByteArray& text) { return text.toUpper().replace(' ', ""); }

bool isSameTag(const TagSpec& a, const TagSpec& b) {
    return a.name.compare(b.name, Qt::CaseInsensitive) == 0 && plain(a.key) == plain(b.key) &&
           plain(a.filter) == plain(b.filter) && a.descending == b.descending &&
           a.unique == b.unique;
}

// Others open tables exclusively for a moment, to see whether they are free, or to build an index.
std::unique_ptr<File> openPatiently(const QString& path, File::Access access, File::Sharing sharing,
                                    std::chrono::milliseconds patience) {
    const auto end = std::chrono::steady_clock::now() + patience;
    for (;;) {
        try {
            return File::open(path, access, sharing);
        } catch (const TableError& error) {
            if (error.trouble != Trouble::InUse || std::chrono::steady_clock::now() >= end) throw;
        }
        std::this_thread::sleep_for(Pause);
    }
}

}  // namespace

AllRecords::AllRecords(const TableFile& table)
    : table_(table),
      length_(std::size_t(table.layout()->recordLength())),
      room_(RecordNumber(Buffer::Size / length_)) {}

bool AllRecords::next(RecordNumber& number, const char*& bytes) {
    if (!count_) count_ = table_.count();
    if (next_ > *count_) return false;
    if (next_ >= first_ + many_) {
        const RecordNumber many = std::min(room_, *count_ - next_ + 1);
        table_.read(next_, many, block_.data());
        first_ = next_;
        many_ = many;
    }
    number = next_++;
    bytes = block_.data() + (number - first_) * length_;
    return true;
}

QString structuralIndexOf(const QString& table) {
    const QString old = QFileInfo(table).suffix();
    const QString index = old == old.toLower() ? ".cdx" : ".CDX";
    return table.chopped(old.isEmpty() ? 0 : old.size() + 1) + index;
}

std::shared_ptr<TableFile> TableFile::findOpen(const QString& path, const OpenOptions& options,
                                               std::shared_ptr<Changes>& changes) {
    std::vector<OpenFile>& files = openFiles();
    if (files.empty()) return nullptr;
    const auto identity = File::identify(path);
    if (!identity) return nullptr;
    for (const OpenFile& open : files) {
        if (open.identity != *identity) continue;
        const std::shared_ptr<TableFile> file = open.file.lock();
        if (!file) continue;
        if (options.exclusive || file->file_->isExclusive())
            throw TableError(Trouble::InUse, file->path(), "this program has the table open");
        changes = file->changes_;
        if (file->file_->isWritable() != options.readOnly) return file;
    }
    return nullptr;
}

std::shared_ptr<TableFile> TableFile::openHere(const QString& path) {
    const auto identity = File::identify(path);
    for (const OpenFile& open : openFiles())
        if (identity && open.identity == *identity)
            if (const auto file = open.file.lock(); file && file->file_->isWritable()) return file;
    return nullptr;
}

QStringList TableFile::openPaths() {
    QStringList paths;
    for (const OpenFile& open : openFiles())
        if (const auto file = open.file.lock()) paths += file->path();
    paths.removeDuplicates();
    return paths;
}

QString TableFile::pathOf(const Layout& layout) {
    for (const OpenFile& open : openFiles())
        if (const auto file = open.file.lock(); file && file->layout_.get() == &layout)
            return file->path();
    return {};
}

std::shared_ptr<TableFile> TableFile::open(const QString& path, const OpenOptions& options,
                                           bool recoverFirst) {
    if (recoverFirst)
        recover(path);
    else if (std::shared_ptr<TableFile> file = openHere(path); file && file->file_->isExclusive())
        return file;
    std::shared_ptr<Changes> changes;
    std::shared_ptr<TableFile> table = findOpen(path, options, changes);
    if (!table) {
        table.reset(new TableFile);
        table->file_ = openPatiently(
            path, options.readOnly ? File::Access::Read : File::Access::ReadWrite,
            options.exclusive ? File::Sharing::Exclusive : File::Sharing::Shared, OpeningPatience);
        table->changes_ = changes ? std::move(changes) : std::make_shared<Changes>();
        table->layout_ = Layout::read(*table->file_, tableRules().codesOf(path));
        if (table->layout_->hasMemos()) table->openMemos();
        openFiles().push_back({table->file_->identity(), table});
    }
    if (options.withIndex && !table->withIndexes_) table->openIndexes();
    return table;
}

TableFile::~TableFile() {
    std::erase_if(openFiles(), [](const OpenFile& open) { return open.file.expired(); });
    indexes_.clear();
    replaced_.clear();
    for (const QString& path : aside_)
        QFile::remove(path);
}

// A file that belongs to the table, opened in the same way.
std::unique_ptr<File> TableFile::openCompanion(const QString& path) const {
    return openPatiently(path, file_->isWritable() ? File::Access::ReadWrite : File::Access::Read,
                         file_->isExclusive() ? File::Sharing::Exclusive : File::Sharing::Shared,
                         Patience);
}

void TableFile::forgetOpenFiles() { openFiles().clear(); }

void TableFile::openMemos() {
    try {
        memos_ = std::make_shared<MemoFile>(openCompanion(MemoFile::pathFor(path(), *layout_)),
                                            MemoFile::kindOf(*layout_));
    } catch (const TableError& error) {
        if (error.trouble != Trouble::NotFound) throw;
        memosMissing_ = true;
    }
}

void TableFile::openIndexes() {
    indexes_.clear();  // of an attempt that failed
    const std::optional<TableRules::Index> ruled = tableRules().indexOf(path());
    if (layout_->hasStructuralIndex()) {
        const QString structural = structuralIndexOf(path());
        if (!ruled || QFileInfo(ruled->path)
                              .fileName()
                              .compare(QFileInfo(structural).fileName(), Qt::CaseInsensitive) != 0)
            openIndex(structural, nullptr);
    }
    if (ruled) openIndex(ruled->path, &ruled->tags);
    // The order in which their locks are taken.
    std::ranges::sort(indexes_, {}, [](const auto& index) { return index->file().path(); });
    withIndexes_ = true;
}

// With `wanted`, the index is made to have at least these tags; without, it is taken as it is.
void TableFile::openIndex(const QString& path, const std::vector<TagSpec>* wanted) {
    std::unique_ptr<IndexFile> index;
    try {
        index = IndexFile::open(openCompanion(path), layout_);
    } catch (const TableError& error) {
        if (error.trouble != Trouble::NotFound && error.trouble != Trouble::Damaged) throw;
        if (!wanted) {
            if (error.trouble == Trouble::Damaged) indexesUsable_ = false;  // what was in it?
            return;
        }
        indexes_.push_back(file_->isWritable() ? buildIndex(path, *wanted) : buildAside(*wanted));
        return noteTested(*indexes_.back());
    }

    bool isRight = true;
    std::vector<TagSpec> tags;
    if (wanted) {
        tags = *wanted;
        for (const TagSpec& tag : tags) {
            const int found = index->find(tag.name);
            if (found < 0 || !isSameTag(index->tags()[std::size_t(found)].spec, tag))
                isRight = false;
        }
    }
    for (const IndexFile::Tag& tag : index->tags()) {
        const auto isThis = [&](const TagSpec& other) {
            return other.name.compare(tag.spec.name, Qt::CaseInsensitive) == 0;
        };
        if (std::ranges::any_of(tags, isThis)) continue;
        if (tag.isUnderstood())
            tags.push_back(tag.spec);  // other programs may walk it
        else if (wanted)
            isRight = false;
        else
            indexesUsable_ = false;
    }
    if (!isRight || isStale(*index)) {
        if (isReadOnly()) {
            index = buildAside(tags);
        } else {
            const File::Lock table = lockTable();
            // Another program may have been in the middle of a write.
            if (!isRight || isStale(*index)) {
                AllRecords records(*this);
                index->rebuild(tags, records);
            }
        }
        noteTested(*index);
    }
    indexes_.push_back(std::move(index));
}

// In the place of a missing or damaged one.
std::unique_ptr<IndexFile> TableFile::buildIndex(const QString& path,
                                                 const std::vector<TagSpec>& tags) {
    try {
        File::create(path, this->path());
    } catch (const TableError& error) {
        if (error.trouble != Trouble::Failed) throw;  // it is there
    }
    const File::Lock table = lockTable();
    AllRecords records(*this);
    return IndexFile::renew(openCompanion(path), layout_, tags, records);
}

// For a table that may not be written: an index of this process alone, of the records that it has now.
std::unique_ptr<IndexFile> TableFile::buildAside(const std::vector<TagSpec>& tags) {
    const QString path = QDir::temp().filePath(QUuid::createUuid().toString(QUuid::Id128) + ".cdx");
    std::unique_ptr<File> file = File::create(path);
    aside_.append(path);
    AllRecords records(*this);
    IndexFile::build(*file, layout_, tags, records);
    return IndexFile::open(std::move(file), layout_);
}

// A program that does not know of the index leaves it behind: then the last record is missing in it, or
// others in front of it that were appended since with the index. One tag tells. The others, which may lack a
// key when a program was killed, are tested when they are first used. Records that were changed, and an index
// that belongs to another table of the same size, show only when keys are compared: once, as that costs reading.
bool TableFile::isStale(IndexFile& index) {
    lastAtOpening_ = lastIndexed_ = count();
    const int tag = completeTagOf(index);
    return tag >= 0 && !(isCurrent(index, tag) && isComplete(index, tag));
}

bool TableFile::isComplete(IndexFile& index, int tag) const {
    const Complete now{index.changeCounter(), lastAtOpening_};
    const KnownFile file(index.file().path(), index.file().identity());
    const auto known = completeIndexes().find(file);
    if (known != completeIndexes().end() && known->second == now) return true;
    try {
        if (index.entries(tag) < lastAtOpening_) return false;
        AllRecords records(*this);
        const bool isNew = known == completeIndexes().end() ||
                           known->second.records > lastAtOpening_;  // another table in its place
        if (isNew && !index.holdsFirst(std::min(lastAtOpening_, Compared), records)) return false;
    } catch (const TableError& error) {
        if (error.trouble != Trouble::Damaged) throw;
        return false;
    }
    completeIndexes()[file] = now;
    return true;
}

void TableFile::noteTested(const IndexFile& index) {
    for (const IndexFile::Tag& tag : index.tags())
        testedTags_.append(tag.spec.name);
}

bool TableFile::isCurrent(IndexFile& index, int tag) {
    try {
        bool isCurrent = false;
        if (lastAtOpening_ == 0) {
            isCurrent = !TagWalk(index, tag).first();
        } else {
            std::string bytes(std::size_t(layout_->recordLength()), '\0');
            read(lastAtOpening_, 1, bytes.data());
            isCurrent = index.holds(tag, lastAtOpening_, bytes.data());
        }
        if (isCurrent) testedTags_.append(index.tags()[std::size_t(tag)].spec.name);
        return isCurrent;
    } catch (const TableError& error) {
        if (error.trouble != Trouble::Damaged) throw;
        return false;
    }
}

TableFile::UsedTag TableFile::useTag(QByteArrayView name) {
    for (const auto& index : indexes_) {
        const int found = index->find(name);
        if (found < 0) continue;
        const IndexFile::Tag& tag = index->tags()[std::size_t(found)];
        if (!tag.isUnderstood())
            throw TableError(Trouble::UnknownKind, index->file().path(),
                             "the key of tag " + QString::fromLatin1(name));
        if (testedTags_.contains(tag.spec.name) || isCurrent(*index, found)) return {*index, found};
        rebuildIndex(*index);
        return useTag(name);
    }
    throw TableError(Trouble::Damaged, path(), "no tag " + QString::fromLatin1(name));
}

bool TableFile::isBehind(IndexFile& index, int tag, RecordNumber number) const {
    const auto end = std::chrono::steady_clock::now() + OpeningPatience;
    std::string bytes(std::size_t(layout_->recordLength()), '\0');
    for (;;) {
        read(number, 1, bytes.data());
        if (index.holds(tag, number, bytes.data())) return false;
        if (std::chrono::steady_clock::now() >= end) return true;
        std::this_thread::sleep_for(Pause);
    }
}

TableFile::Counts TableFile::counts() const {
    std::uint8_t bytes[4];
    file_->read(4, bytes, 4);
    const std::uint32_t told = std::uint32_t(bytes[0]) | std::uint32_t(bytes[1]) << 8 |
                               std::uint32_t(bytes[2]) << 16 | std::uint32_t(bytes[3]) << 24;
    const std::int64_t room = std::max<std::int64_t>(0, file_->size() - layout_->headerLength()) /
                              layout_->recordLength();
    return {told, room};
}

RecordNumber TableFile::count() const {
    const auto [told, room] = counts();
    return RecordNumber(std::min<std::int64_t>(told, room));
}

bool TableFile::hasUncounted(RecordNumber known) const {
    const auto [told, room] = counts();
    if (room - told <= known + FewUncounted) return false;
    // Some programs fill the file up with end marks, and a machine that is stopped leaves zeros.
    char block[4096];
    for (std::int64_t at = offsetOf(told + 1);;) {
        const std::size_t length = file_->readSome(at, block, sizeof block);
        const auto isFilling = [](char byte) { return byte == '\0' || byte == EndMark; };
        if (!std::all_of(block, block + length, isFilling)) return true;
        if (length < sizeof block) return false;
        at += std::int64_t(length);
    }
}

// A unit writes its records before their count, under the header's lock; it may be killed in between.
bool TableFile::keepsUncounted() {
    for (int look = 0; look < 2; ++look) {
        if (!hasUncounted()) return false;
        recover(path());
        const Locks appending = lockHeader();
        if (!hasUncounted()) return false;
    }
    return true;
}

void TableFile::refuseUncounted() {
    if (keepsUncounted())
        throw TableError(Trouble::Damaged, path(), "it holds more records than its header counts");
}

bool TableFile::isWhole() {
    if (keepsUncounted()) return false;
    // Another program may be appending, and write the new count first.
    const auto end = std::chrono::steady_clock::now() + OpeningPatience;
    for (;;) {
        const auto [told, room] = counts();
        if (told <= room) return true;
        if (std::chrono::steady_clock::now() >= end) return false;
        std::this_thread::sleep_for(Pause);
    }
}

std::int64_t TableFile::offsetOf(RecordNumber number) const {
    return layout_->headerLength() + std::int64_t(number - 1) * layout_->recordLength();
}

void TableFile::read(RecordNumber first, RecordNumber many, char* bytes) const {
    file_->read(offsetOf(first), bytes, std::size_t(many) * std::size_t(layout_->recordLength()));
}

void TableFile::read(RecordNumber number, Record& record) const {
    prepare(record, number);
    std::string& bytes = record.bytes_.renew();
    bytes.resize(std::size_t(layout_->recordLength()));
    read(number, 1, bytes.data());
}

void TableFile::readBack(RecordNumber number, Record& record) const {
    try {
        Record written;
        read(number, written);
        record = std::move(written);
    } catch (const TableError&) {
        record.number_ = number;
    }
}

void TableFile::fill(Record& record, RecordNumber number, const char* bytes) const {
    prepare(record, number);
    record.bytes_.renew().assign(bytes, std::size_t(layout_->recordLength()));
}

void TableFile::lend(Record& record, RecordNumber number, const char* bytes) const {
    prepare(record, number);
    record.bytes_.lend({bytes, std::size_t(layout_->recordLength())});
}

void TableFile::prepare(Record& record, RecordNumber number) const {
    if (record.layout_ != layout_ || record.memoFile_ != memos_) {
        record.layout_ = layout_;
        record.memoFile_ = memos_;
    }
    record.number_ = number;
    record.memos_.clear();
}

// Tables of our own family, and all with a structural index, have record n at one place, older ones
// at another. For those of our own family without structural index programs disagree: both are taken.
std::optional<TableFile::Locks> TableFile::tryLock(const LockBytes& bytes) {
    Locks locks;
    if (file_->isExclusive()) return locks;
    const auto isHad = [&](File::Lock& lock, std::int64_t start, std::int64_t length) {
        lock = file_->tryLock(start, length, File::LockKind::Exclusive);
        return bool(lock);
    };
    const bool needsHigh = layout_->isOwnFamily() || layout_->hasStructuralIndex();
    const bool needsLow = !layout_->hasStructuralIndex();
    if (needsHigh && !isHad(locks.high, bytes.high, bytes.highLength)) return {};
    if (needsLow && !isHad(locks.low, bytes.low, bytes.lowLength)) return {};
    return locks;
}

TableFile::Locks TableFile::lock(const LockBytes& bytes) {
    const auto end = std::chrono::steady_clock::now() + Patience;
    for (;;) {
        if (std::optional<Locks> locks = tryLock(bytes)) return *std::move(locks);
        if (std::chrono::steady_clock::now() >= end)
            throw TableError(Trouble::InUse, path(), "another program holds a lock");
        std::this_thread::sleep_for(Pause);
    }
}

TableFile::LockBytes TableFile::lockBytesOf(RecordNumber first, RecordNumber many) const {
    const std::int64_t last = std::int64_t(first) + many - 1;
    return {HighLocks - last, many, LowLocks + offsetOf(first),
            offsetOf(RecordNumber(last)) - offsetOf(first) + 1};
}

TableFile::Locks TableFile::lockRecords(RecordNumber first, RecordNumber many) {
    return lock(lockBytesOf(first, many));
}

std::optional<TableFile::Locks> TableFile::tryLockRecords(RecordNumber first, RecordNumber many) {
    return tryLock(lockBytesOf(first, many));
}

TableFile::Locks TableFile::lockHeader() { return lock({HighLocks, 1, LowLocks, 1}); }

void TableFile::write(RecordNumber first, RecordNumber many, const char* bytes) {
    noteChanges(first, many);
    file_->write(offsetOf(first), bytes, std::size_t(many) * std::size_t(layout_->recordLength()));
}

void TableFile::append(RecordNumber many, const char* bytes) {
    const RecordNumber before = count();
    const std::int64_t start = offsetOf(before + 1);
    const std::size_t length = std::size_t(many) * std::size_t(layout_->recordLength());
    const std::int64_t end = start + std::int64_t(length) + 1;
    if (end > LargestSize) throw TableError(Trouble::Full, path(), "the table has no more room");

    std::string block;
    block.reserve(length + 1);
    block.append(bytes, length).push_back(EndMark);
    try {
        file_->write(start, block.data(), block.size());
        if (file_->size() > end) file_->truncate(end);  // what someone left behind the last record
        writeHead(before + many);
        noteChanges(before + 1, many);
    } catch (...) {
        // A full disk: the table ends again where it ended before.
        try {
            file_->write(start, &EndMark, 1);
            file_->truncate(start + 1);
        } catch (const TableError&) {
        }
        throw;
    }
}

// Date and number of records stand side by side.
void TableFile::writeHead(std::optional<RecordNumber> count) {
    const QDate today = QDate::currentDate();
    if (!count && today == dated_) return;
    char bytes[7] = {char(today.year() % 100), char(today.month()), char(today.day())};
    if (count)
        for (int i = 0; i < 4; ++i)
            bytes[3 + i] = char(*count >> (8 * i));
    file_->write(1, bytes, count ? 7 : 3);
    dated_ = today;
}

void TableFile::updateIndexes(std::span<const IndexFile::Change> changes) {
    // A record that another program has appended without the indexes would never be missed there, once
    // there are others behind it.
    const bool areAppended = !changes.empty() && !changes.front().before;
    const RecordNumber previous = areAppended ? changes.front().number - 1 : 0;
    const auto lacksPrevious = [&](IndexFile& index) {
        const int tag = previous == 0 || previous == lastIndexed_ ? -1 : completeTagOf(index);
        return tag >= 0 && isBehind(index, tag, previous);
    };
    for (const auto& index : indexes_) {
        try {
            lacksPrevious(*index) ? buildAgain(*index) : index->update(changes);
        } catch (const TableError& error) {
            if (error.trouble != Trouble::Damaged) throw;
            buildAgain(*index);
        }
    }
    if (areAppended) lastIndexed_ = changes.back().number;
    writeHead();
}

// Keeps writers away while an index is built. Someone may hold a record for long; what he writes
// proves the index damaged then, and has it built again.
File::Lock TableFile::lockTable() {
    if (file_->isExclusive()) return {};
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(1);
    for (;;) {
        File::Lock lock =
            file_->tryLock(LowLocks, HighLocks - LowLocks + 1, File::LockKind::Exclusive);
        if (lock || std::chrono::steady_clock::now() >= end) return lock;
        std::this_thread::sleep_for(Pause);
    }
}

void TableFile::rebuildIndexes() {
    for (std::size_t i = 0; i < indexes_.size(); ++i)
        rebuildIndex(*indexes_[i]);
}

void TableFile::rebuildIndex(IndexFile& index) {
    if (!isReadOnly()) {
        const File::Lock table = lockTable();
        return buildAgain(index);
    }
    const auto place =
        std::ranges::find(indexes_, &index, [](const auto& one) { return one.get(); });
    if (place == indexes_.end()) return;  // another cursor was first
    std::vector<TagSpec> tags;
    for (const IndexFile::Tag& tag : index.tags())
        if (tag.isUnderstood()) tags.push_back(tag.spec);
    std::unique_ptr<IndexFile> fresh = buildAside(tags);
    noteTested(*fresh);
    std::swap(*place, fresh);
    replaced_.push_back(std::move(fresh));  // cursors may still stand in it
}

void TableFile::buildAgain(IndexFile& index) {
    std::vector<TagSpec> tags;
    for (const IndexFile::Tag& tag : index.tags())
        tags.push_back(tag.spec);
    AllRecords records(*this);
    index.rebuild(tags, records);
    noteTested(index);
}

void TableFile::beginFlush() {
    if (memos_) memos_->file().beginFlush();
    file_->beginFlush();
    for (const auto& index : indexes_)
        index->file().beginFlush();
}

void TableFile::flush() {
    if (memos_) memos_->file().flushChanges();
    file_->flushChanges();
    for (const auto& index : indexes_)
        index->file().flushChanges();
}

void TableFile::noteChanges(RecordNumber first, RecordNumber many) {
    changes_->made += many;
    std::deque<RecordNumber>& recent = changes_->recent;
    for (RecordNumber i = 0; i < many; ++i)
        recent.push_back(first + i);
    while (recent.size() > RememberedChanges)
        recent.pop_front();
}

bool TableFile::changedSince(std::uint64_t change, std::vector<RecordNumber>& records) const {
    const std::deque<RecordNumber>& recent = changes_->recent;
    const std::uint64_t missed = changes_->made - change;
    if (missed > recent.size()) return false;
    records.insert(records.end(), recent.end() - std::ptrdiff_t(missed), recent.end());
    return true;
}

std::uint64_t TableFile::othersChanges() const {
    std::uint64_t changes = 0;
    for (const auto& index : indexes_)
        changes += index->othersChanges();
    return changes;
}

}  // namespace tables
