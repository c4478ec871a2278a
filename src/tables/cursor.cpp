#include "tables/cursor.h"

#include <utility>
#include <vector>

#include "tables/edit.h"
#include "tables/storage/read_ahead.h"
#include "tables/storage/table_file.h"
#include "tables/storage/way.h"

namespace tables {

struct Cursor::Place {
    Place(const Table& table, const Edit* edit)
        : table(table), file(table.file()), edit(edit), ahead(file), current(file.layout()) {}

    Table table;
    TableFile& file;
    const Edit* edit;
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
        met.clear();
        if (has) standAtCurrent();
    }
    void standAtCurrent() {
        met.clear();
        if (current.number() >= Edit::FirstPending) return;
        // Walks go by the values on the disk.
        const bool isPending = edit && edit->pending(current.number());
        way->placeAt(isPending ? edit->before(current.number()) : current);
    }

    bool take(RecordNumber number, int direction, const Filter& filter);
    bool take(RecordNumber number, int direction) { return take(number, direction, filter); }
    bool walk(RecordNumber number, bool forward);
    bool walkNew(RecordNumber number, bool forward);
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
    if (const Record* pending = edit ? edit->pending(number) : nullptr) {
        if (!deletedShown && (pending->isDeleted() || edit->isMarkedDeleted(number))) return false;
        if (filter && !filter(*pending)) return false;
        current = *pending;
    } else {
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
    }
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

// Among the new records of the edit.
bool Cursor::Place::walkNew(RecordNumber number, bool forward) {
    if (!edit) return false;
    while ((number = forward ? edit->heldFrom(number) : edit->heldDownFrom(number)) >=
           Edit::FirstPending) {
        if (take(number, 0)) return true;
        number += forward ? 1 : -1;
    }
    return false;
}

bool Cursor::Place::end(bool first) {
    met.clear();
    if (first) return walk(way->first(), true) || walkNew(Edit::FirstPending, true);
    return walkNew(~RecordNumber(0), false) || walk(way->last(), false);
}

bool Cursor::Place::step(bool forward) {
    if (!has) return end(forward);
    const RecordNumber number = current.number();
    if (number >= Edit::FirstPending) {
        if (walkNew(forward ? number + 1 : number - 1, forward)) return true;
        return !forward && walk(way->last(), false);
    }
    if (way->canRepeat()) {
        if (forward != walksForward) met.clear();
        walksForward = forward;
        if (met.size() <= number) met.resize(2 * std::size_t(number));
        met[number] = true;
    }
    if (walk(forward ? way->next() : way->previous(), forward)) return true;
    return forward && walkNew(Edit::FirstPending, true);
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
        // What an edit has given another key is not found under the old one.
        const Record* pending = edit ? edit->pending(number) : nullptr;
        if (pending && !way->isSought(*pending)) continue;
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
    if (!edit) return false;
    for (RecordNumber number = 0; (number = edit->heldFrom(number + 1)) != 0;)
        if (way->isSought(*edit->pending(number)) && take(number, 0)) {
            standAtCurrent();
            return true;
        }
    return false;
}

Cursor::Cursor(const Table& table, QByteArrayView tag)
    : place_(std::make_unique<Place>(table, nullptr)) {
    setOrder(tag);
}

Cursor::Cursor(const Edit& edit, QByteArrayView tag)
    : place_(std::make_unique<Place>(edit.table(), &edit)) {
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
    const bool exists = number >= Edit::FirstPending ? place.edit && place.edit->pending(number)
                                                     : place.ahead.exists(number);
    if (!exists) return false;
    if (!place.take(number, 0, Filter())) return false;
    place.standAtCurrent();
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
    const RecordNumber number = place.current.number();
    const Record* pending = place.edit ? place.edit->pending(number) : nullptr;
    if (pending) {
        place.current = *pending;
    } else {
        if (number >= Edit::FirstPending) return false;  // saved or dropped
        place.file.read(number, place.candidate);
        std::swap(place.current, place.candidate);
    }
    return !place.current.isDeleted() && !(place.edit && place.edit->isMarkedDeleted(number));
}

const Table& Cursor::table() const { return place_->table; }

}  // namespace tables
