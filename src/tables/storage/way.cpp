#include "tables/storage/way.h"

#include <algorithm>

#include "tables/storage/table_file.h"

namespace tables {

namespace {

class EntryWay : public Way {
   public:
    explicit EntryWay(TableFile& table) : table_(table) {}

    RecordNumber first() override { return at_ = 0, next(); }
    RecordNumber last() override { return at_ = known_ = table_.count(); }
    RecordNumber next() override {
        // Nothing vanishes from a table while it is open.
        if (at_ >= known_) known_ = table_.count();
        return at_ < known_ ? ++at_ : 0;
    }
    RecordNumber previous() override { return at_ > 1 ? --at_ : 0; }
    RecordNumber ahead(int steps) const override {
        const std::int64_t there = std::int64_t(at_) + steps;
        return there >= 1 && there <= known_ ? RecordNumber(there) : 0;
    }

    void keep() override { kept_ = at_; }
    void goBack() override { at_ = kept_; }
    void placeAt(const Record& record) override { at_ = kept_ = record.number(); }

    bool setSought(const Value&, Match) override {
        throw std::logic_error("the order of entry has no keys to seek");
    }
    RecordNumber findFirst() override { return 0; }
    bool isAtSought() const override { return false; }
    bool isSought(const Record&) const override { return false; }

    bool canRepeat() const override { return false; }

   private:
    TableFile& table_;
    RecordNumber at_ = 0, kept_ = 0, known_ = 0;
};

class TagWay : public Way {
   public:
    TagWay(TableFile& table, QByteArrayView tag) : table_(table), name_(tag.toByteArray()) {
        use();
    }

    RecordNumber first() override { return end(!descending_); }
    RecordNumber last() override { return end(descending_); }
    RecordNumber next() override { return move(!descending_); }
    RecordNumber previous() override { return move(descending_); }

    RecordNumber ahead(int steps) const override {
        return isLive_ ? walk_->near(descending_ ? -steps : steps) : 0;
    }

    void keep() override {
        key_.assign(walk_->key());
        number_ = walk_->record();
    }
    void goBack() override { isLive_ = false; }
    void placeAt(const Record& record) override {
        key_.resize(std::size_t(tag().keyLength));
        tag().key->evaluate(record.bytes().data(), key_.data());
        number_ = record.number();
        isLive_ = false;
    }

    bool setSought(const Value& key, Match match) override {
        const std::optional<QByteArray> bytes = tag().key->keyFor(key);
        if (!bytes || bytes->size() > tag().keyLength) return false;
        sought_ = bytes->toStdString();
        if (match == Match::Whole) sought_.resize(std::size_t(tag().keyLength), tag().key->fill());
        return true;
    }
    RecordNumber findFirst() override {
        return came(descending_ ? walk_->findLast(sought_) : walk_->findFirst(sought_));
    }
    bool isAtSought() const override { return walk_->key().starts_with(sought_); }
    bool isSought(const Record& record) const override {
        std::string key(std::size_t(tag().keyLength), '\0');
        tag().key->evaluate(record.bytes().data(), key.data());
        return key.starts_with(sought_);
    }

    // Other programs store times that differ in their last bits.
    bool isExact() const override { return tag().key->type() != KeyType::Time; }
    bool isBehind(RecordNumber number) override {
        return table_.isBehind(*index_, index_->find(name_), number);
    }

    QString index() const override { return index_->file().path(); }
    bool repair() override {
        table_.rebuildIndex(*index_);
        use();
        return true;
    }

   private:
    const IndexFile::Tag& tag() const {
        const int place = index_->find(name_);
        if (place < 0) throw TableError(Trouble::Damaged, index(), "a tag is no longer there");
        return index_->tags()[std::size_t(place)];
    }

    void use() {
        const auto [index, place] = table_.useTag(name_);
        index_ = &index;
        descending_ = tag().spec.descending;
        walk_.emplace(index, place);
        isLive_ = false;
    }

    // Keys are stored ascending; descending tags are walked from the end.
    RecordNumber end(bool lowest) { return came(lowest ? walk_->first() : walk_->last()); }
    RecordNumber move(bool up) {
        if (isLive_) return came(up ? walk_->next() : walk_->previous());
        if (!walk_->findFrom(key_, number_)) return came(!up && walk_->last());
        if (!up) return came(walk_->previous());
        const bool isThere = walk_->record() == number_ && walk_->key() == key_;
        return came(!isThere || walk_->next());
    }
    RecordNumber came(bool moved) {
        isLive_ = moved;
        return moved ? walk_->record() : 0;
    }

    TableFile& table_;
    IndexFile* index_ = nullptr;
    const QByteArray name_;
    bool descending_ = false;
    std::optional<TagWalk> walk_;
    bool isLive_ = false;  // the walk stands on the record that it came to last
    std::string key_;      // the kept place
    RecordNumber number_ = 0;
    std::string sought_;
};

}  // namespace

std::unique_ptr<Way> wayOfEntry(TableFile& table) { return std::make_unique<EntryWay>(table); }

std::unique_ptr<Way> wayOfTag(TableFile& table, QByteArrayView tag) {
    return std::make_unique<TagWay>(table, tag);
}

}  // namespace tables
