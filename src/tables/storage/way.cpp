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
    RecordNumber findLast() override { return 0; }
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
    RecordNumber findFirst() override { return find(!descending_); }
    RecordNumber findLast() override { return find(descending_); }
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
    RecordNumber find(bool lowest) {
        return came(lowest ? walk_->findFirst(sought_) : walk_->findLast(sought_));
    }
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

class OrderWay : public Way {
   public:
    explicit OrderWay(std::shared_ptr<Order> order) : order_(std::move(order)) {}

    RecordNumber first() override {
        version_ = order_->refresh();
        return came(0);
    }
    RecordNumber last() override {
        version_ = order_->refresh();
        return came(order_->size() - 1);
    }
    RecordNumber next() override {
        const bool isThere = findPlace();
        return came(isThere ? at_ + 1 : at_);
    }
    RecordNumber previous() override {
        findPlace();
        return came(at_ - 1);
    }
    RecordNumber ahead(int steps) const override {
        const std::size_t there = at_ + std::size_t(std::ptrdiff_t(steps));
        return there < order_->size() ? order_->at(there) : 0;
    }

    void keep() override {
        key_ = order_->keyAt(at_);
        number_ = order_->at(at_);
    }
    void goBack() override { version_ = 0; }
    void placeAt(const Record& record) override {
        key_ = order_->keyOf(record);
        number_ = record.number();
        version_ = 0;
    }

    bool setSought(const Value& key, Match match) override {
        sought_ = order_->sought(key);
        match_ = match;
        return !isMissing(sought_);
    }
    RecordNumber findFirst() override {
        version_ = order_->refresh();
        const std::size_t found = order_->find(sought_, match_ == Match::Beginning, false);
        return found < order_->size() ? came(found) : 0;
    }
    RecordNumber findLast() override {
        version_ = order_->refresh();
        const std::size_t found = order_->find(sought_, match_ == Match::Beginning, true);
        return found < order_->size() ? came(found) : 0;
    }
    bool isAtSought() const override {
        return Order::matches(order_->keyAt(at_), sought_, match_ == Match::Beginning);
    }
    bool isSought(const Record& record) const override {
        return Order::matches(order_->keyOf(record), sought_, match_ == Match::Beginning);
    }

   private:
    // Takes in what was written since; true when the place still has its record.
    bool findPlace() {
        const std::uint64_t version = order_->refresh();
        if (version == version_) return true;
        version_ = version;
        at_ = order_->placeOf(key_, number_);
        return at_ < order_->size() && order_->at(at_) == number_;
    }
    RecordNumber came(std::size_t position) {
        if (position >= order_->size()) return 0;  // below 0, too
        at_ = position;
        return order_->at(at_);
    }

    std::shared_ptr<Order> order_;
    std::uint64_t version_ = 0;  // of the order in which at_ is the place; 0: none
    std::size_t at_ = 0;
    Value key_;  // the kept place
    RecordNumber number_ = 0;
    Value sought_;
    Match match_ = Match::Beginning;
};

}  // namespace

std::unique_ptr<Way> wayOfEntry(TableFile& table) { return std::make_unique<EntryWay>(table); }

std::unique_ptr<Way> wayOfTag(TableFile& table, QByteArrayView tag) {
    return std::make_unique<TagWay>(table, tag);
}

std::unique_ptr<Way> wayOfOrder(std::shared_ptr<Order> order) {
    return std::make_unique<OrderWay>(std::move(order));
}

}  // namespace tables
