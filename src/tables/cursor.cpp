#include "tables/cursor.h"

#include <utility>
#include <vector>

#include "tables/storage/read_ahead.h"
#include "tables/storage/table_file.h"
#include "tables/storage/way.h"

namespace tables {

struct Cursor::Place {
    explicit Place(const Table& table)
        : table(table), file(table.file()), ahead(file), current(file.layout()) {}

    Table table;
    TableFile& file;
    std::unique_ptr<Way> way;
    Filter filter;
    bool deletedShown = false;

    ReadAhead ahead;
    Record current, candidate;
    bool has = false;

    // The records met in this walk.
    std::vector<bool> met;
    bool walksForward = true;

    void use(std::unique_ptr<Way> newWay) {
        way = std::move(newWay);
        placeWay();
    }
    void placeWay() {
        met.clear();
        if (has) way->placeAt(current);
    }

    bool take(RecordNumber number, int direction, const Filter& filter);
    bool take(RecordNumber number, int direction) { return take(number, direction, filter); }
    bool walk(RecordNumber number, bool forward);
    bool step(bool forward);
    bool end(bool first);
    bool seek(const Value& key, Way::Match match);

    // A move that fails on the way has not been made: the next one begins where this one did.
    template <class Move>
    bool whole(Move& move) {
        try {
            return move();
        } catch (...) {
            way->goBack();
            throw;
        }
    }
    // An index that proves damaged on the way is built anew, once, and the move made again.
    template <class Move>
    bool mended(Move move) {
        try {
            return whole(move);
        } catch (const TableError& error) {
            const bool isIndex = error.trouble == Trouble::Damaged && error.file == way->index();
            if (!isIndex || !way->repair()) throw;
        }
        return whole(move);
    }
};

// Makes the record the current one, unless it is hidden.
bool Cursor::Place::take(RecordNumber number, int direction, const Filter& filter) {
    if (!ahead.exists(number))
        throw TableError(Trouble::Damaged, way->index(), "it names a record that is not there");
    const char* bytes = ahead.known(number);
    if (!bytes && direction != 0) bytes = ahead.read(number, *way, direction, current);
    if (!bytes)
        file.read(number, candidate);
    else if (filter)
        file.lend(candidate, number, bytes);
    if (!deletedShown && (bytes ? *bytes == '*' : candidate.isDeleted())) return false;
    if (filter && !filter(candidate)) return false;
    if (bytes)
        file.lend(current, number, bytes);
    else
        std::swap(current, candidate);
    return has = true;
}

// From this record on, to the first that is shown.
bool Cursor::Place::walk(RecordNumber number, bool forward) {
    while (number != 0) {
        const bool isMet = number < met.size() && met[number];
        if (!isMet && take(number, forward ? 1 : -1)) {
            way->keep();
            return true;
        }
        number = forward ? way->next() : way->previous();
    }
    way->goBack();
    return false;
}

bool Cursor::Place::end(bool first) {
    met.clear();
    return first ? walk(way->first(), true) : walk(way->last(), false);
}

bool Cursor::Place::step(bool forward) {
    if (!has) return end(forward);
    const RecordNumber number = current.number();
    if (way->canRepeat()) {
        if (forward != walksForward) met.clear();
        walksForward = forward;
        if (met.size() <= number) met.resize(2 * std::size_t(number));
        met[number] = true;
    }
    return walk(forward ? way->next() : way->previous(), forward);
}

bool Cursor::Place::seek(const Value& key, Way::Match match) {
    if (!way->setSought(key, match)) return false;
    bool isOther = false;  // the record has another key than the way says
    const Filter hasKey = [&](const Record& record) {
        isOther = !way->isSought(record);
        return !isOther && (!filter || filter(record));
    };
    const Filter& wanted = way->isExact() ? hasKey : filter;
    for (RecordNumber number = way->findFirst(); number != 0; number = way->next()) {
        if (!way->isAtSought()) break;
        bool isTaken = take(number, 0, wanted);
        if (std::exchange(isOther, false)) {
            // An account that another program has renumbered must not be taken for the old one.
            if (way->isBehind(number))
                throw TableError(Trouble::Damaged, way->index(), "it holds an old key of a record");
            ahead.forget();
            isTaken = take(number, 0, wanted);
            isOther = false;
        }
        if (isTaken) {
            way->keep();
            met.clear();
            return true;
        }
    }
    way->goBack();
    return false;
}

Cursor::Cursor(const Table& table, QByteArrayView tag) : place_(std::make_unique<Place>(table)) {
    setOrder(tag);
}

Cursor::~Cursor() = default;
Cursor::Cursor(Cursor&&) noexcept = default;
Cursor& Cursor::operator=(Cursor&&) noexcept = default;

void Cursor::setOrder(QByteArrayView tag) {
    place_->use(tag.isEmpty() ? wayOfEntry(place_->file) : wayOfTag(place_->file, tag));
}

void Cursor::setFilter(Filter filter) { place_->filter = std::move(filter); }
void Cursor::showDeleted(bool show) { place_->deletedShown = show; }

bool Cursor::first() {
    return place_->mended([&] { return place_->end(true); });
}
bool Cursor::last() {
    return place_->mended([&] { return place_->end(false); });
}
bool Cursor::next() {
    return place_->mended([&] { return place_->step(true); });
}
bool Cursor::previous() {
    return place_->mended([&] { return place_->step(false); });
}

bool Cursor::goTo(RecordNumber number) {
    Place& place = *place_;
    if (!place.ahead.exists(number) || !place.take(number, 0, Filter())) return false;
    place.placeWay();
    return true;
}

bool Cursor::seek(const Value& key) {
    return place_->mended([&] { return place_->seek(key, Way::Match::Beginning); });
}
bool Cursor::seekWhole(const QString& key) {
    return place_->mended([&] { return place_->seek(Value(key), Way::Match::Whole); });
}

bool Cursor::hasRecord() const { return place_->has; }
const Record& Cursor::record() const { return place_->current; }

bool Cursor::refresh() {
    Place& place = *place_;
    if (!place.has) return false;
    place.file.read(place.current.number(), place.candidate);
    std::swap(place.current, place.candidate);
    return !place.current.isDeleted();
}

const Table& Cursor::table() const { return place_->table; }

}  // namespace tables
