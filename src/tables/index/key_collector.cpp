#include "tables/index/key_collector.h"

#include <QFileInfo>
#include <algorithm>
#include <cstring>

#include "tables/error.h"

namespace tables {

namespace {

constexpr std::size_t SortingBytes = 40;  // per record, for the one tag that is being sorted
constexpr std::size_t ReadAhead = 1024;   // keys of one run at a time

std::string_view view(const QByteArray& text) { return {text.data(), std::size_t(text.size())}; }

}  // namespace

KeyCollector::KeyCollector(const File& index, const std::shared_ptr<const Layout>& layout,
                           const std::vector<TagSpec>& tags, std::size_t memory)
    : index_(index.path()) {
    std::size_t perRecord = SortingBytes;
    for (const TagSpec& spec : tags) {
        auto key = KeyExpression::compile(view(spec.key), layout);
        std::optional<KeyExpression> filter;
        if (!spec.filter.isEmpty()) filter = KeyExpression::compile(view(spec.filter), layout);
        if (!key || (filter ? filter->type() != KeyType::Logical : !spec.filter.isEmpty()))
            throw TableError(
                Trouble::UnknownKind, index_,
                "the key of tag " + QString::fromLatin1(spec.name) + " is not understood");
        perRecord += std::size_t(key->length()) + sizeof(RecordNumber);
        tags_.push_back({std::move(*key), std::move(filter), spec.unique});
    }
    most_ = std::max<std::size_t>(memory / perRecord, 1);
}

void KeyCollector::read(IndexFile::Source& records) {
    most_ = std::clamp<std::size_t>(records.atMost(), 1, most_);
    // Memory that is not written to costs nothing.
    for (Tag& tag : tags_) {
        tag.keys.reset(new char[most_ * std::size_t(tag.key.length())]);
        tag.records.reset(new RecordNumber[most_]);
    }
    RecordNumber number;
    const char* bytes;
    while (records.next(number, bytes)) {
        if (read_++ == most_) {
            spill();
            read_ = 1;
        }
        for (Tag& tag : tags_) {
            if (tag.filter && !tag.filter->isTrue(bytes)) continue;
            tag.key.evaluate(bytes, tag.keys.get() + tag.count * std::size_t(tag.key.length()));
            tag.records[tag.count++] = number;
        }
    }
}

void KeyCollector::fail() const {
    throw TableError(
        spilled_->error() == QFileDevice::ResourceError ? Trouble::Full : Trouble::Failed,
        spilled_->fileName(), spilled_->errorString());
}

void KeyCollector::spill() {
    if (!spilled_) {
        spilled_ = std::make_unique<QTemporaryFile>(QFileInfo(index_).absolutePath() +
                                                    "/~index-XXXXXX.tmp");
        if (!spilled_->open()) fail();
    }
    std::vector<char> keys;
    std::vector<RecordNumber> records;
    for (Tag& tag : tags_) {
        if (tag.count == 0) continue;
        const std::size_t length = std::size_t(tag.key.length());
        const std::vector<std::uint32_t> order = keyOrder(tag.keys.get(), length, tag.count);
        tag.runs.push_back({spilled_->pos(), tag.count});
        records.clear();
        for (std::size_t next = 0; next < order.size();) {
            keys.clear();
            for (std::size_t i = 0; i < ReadAhead && next < order.size(); ++i, ++next) {
                const char* key = tag.keys.get() + order[next] * length;
                keys.insert(keys.end(), key, key + length);
                records.push_back(tag.records[order[next]]);
            }
            if (spilled_->write(keys.data(), qint64(keys.size())) != qint64(keys.size())) fail();
        }
        const qint64 bytes = qint64(records.size() * sizeof(RecordNumber));
        if (spilled_->write(reinterpret_cast<const char*>(records.data()), bytes) != bytes) fail();
        tag.count = 0;
    }
}

// A run of sorted keys, read piece by piece.
class KeyCollector::RunReader {
   public:
    RunReader(QTemporaryFile& file, Run run, std::size_t keyLength)
        : file_(file), run_(run), keyLength_(keyLength) {}

    const char* key() const { return keys_.data() + at_ * keyLength_; }
    RecordNumber record() const { return records_[at_]; }
    // False at the end of the run; throws what the file says.
    bool next(const KeyCollector& collector) {
        if (++at_ < records_.size()) return true;
        done_ += records_.size();
        const std::size_t count = std::min(ReadAhead, run_.count - done_);
        if (count == 0) return false;
        // The last key is still wanted by whoever compares the next one with it.
        std::swap(keys_, before_);
        keys_.resize(count * keyLength_);
        records_.resize(count);
        read(collector, run_.start + std::int64_t(done_ * keyLength_), keys_.data(), keys_.size());
        read(collector,
             run_.start + std::int64_t(run_.count * keyLength_ + done_ * sizeof(RecordNumber)),
             reinterpret_cast<char*>(records_.data()), count * sizeof(RecordNumber));
        at_ = 0;
        return true;
    }

   private:
    void read(const KeyCollector& collector, std::int64_t start, char* bytes, std::size_t length) {
        if (!file_.seek(start) || file_.read(bytes, qint64(length)) != qint64(length))
            collector.fail();
    }

    QTemporaryFile& file_;
    Run run_;
    std::size_t keyLength_;
    std::size_t at_ = 0, done_ = 0;
    std::vector<char> keys_, before_;
    std::vector<RecordNumber> records_;
};

KeyCollector::~KeyCollector() = default;

void KeyCollector::merge(Tag& tag, const Visit& visit) {
    const std::size_t length = std::size_t(tag.key.length());
    std::vector<std::unique_ptr<RunReader>> readers;
    for (const Run& run : tag.runs) {
        readers.push_back(std::make_unique<RunReader>(*spilled_, run, length));
        readers.back()->next(*this);
    }
    // The smallest on top.
    const auto isBehind = [length](const auto& a, const auto& b) {
        const int order = std::memcmp(a->key(), b->key(), length);
        return order != 0 ? order > 0 : a->record() > b->record();
    };
    std::make_heap(readers.begin(), readers.end(), isBehind);
    while (!readers.empty()) {
        std::pop_heap(readers.begin(), readers.end(), isBehind);
        visit(readers.back()->key(), readers.back()->record());
        if (readers.back()->next(*this))
            std::push_heap(readers.begin(), readers.end(), isBehind);
        else
            finished_ = std::move(readers.back()), readers.pop_back();
    }
}

void KeyCollector::inOrder(std::size_t place, const Visit& visitAll) {
    Tag& tag = tags_[place];
    const std::size_t length = std::size_t(tag.key.length());
    // Any number of equal keys may pass before the next one that counts.
    std::size_t visited = 0;
    const Visit visitFirst = [&](const char* key, RecordNumber record) {
        if (visited > 0 && std::memcmp(visited_[visited % 2].data(), key, length) == 0) return;
        std::string& kept = visited_[++visited % 2];
        kept.assign(key, length);
        visitAll(kept.data(), record);
    };
    const Visit& visit = tag.isUnique ? visitFirst : visitAll;

    if (!spilled_) {
        for (const std::uint32_t i : keyOrder(tag.keys.get(), length, tag.count))
            visit(tag.keys.get() + i * length, tag.records[i]);
        return;
    }
    spill();
    merge(tag, visit);
}

}  // namespace tables
