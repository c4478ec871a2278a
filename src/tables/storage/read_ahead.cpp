#include "tables/storage/read_ahead.h"

#include <algorithm>

#include "tables/storage/rough_time.h"
#include "tables/storage/table_file.h"
#include "tables/storage/way.h"

namespace tables {

namespace {

constexpr std::size_t SmallBlock = 1 << 14;
// A block costs as much as a few single records.
constexpr int WorthABlock = 4;
constexpr int LooksAhead = 24;
constexpr int MostParts = 32;

}  // namespace

ReadAhead::ReadAhead(TableFile& table)
    : table_(table),
      length_(std::size_t(table.layout()->recordLength())),
      room_(RecordNumber(std::min(SmallBlock / length_ + 1, Buffer::Size / length_))),
      partRoom_(RecordNumber(Buffer::Size / length_)) {}

bool ReadAhead::exists(RecordNumber number) {
    return number != 0 && (number <= known_ || number <= (known_ = table_.count()));
}

const char* ReadAhead::read(Block& block, RecordNumber first, RecordNumber many,
                            RecordNumber wanted) {
    block.many = 0;  // until they are there
    const std::uint64_t changes = table_.changes();
    const auto readAt = roughTime();
    table_.read(first, many, block.bytes.data());
    block.first = first;
    block.many = many;
    block.changes = changes;
    block.readAt = readAt;
    return block.bytes.data() + (wanted - first) * length_;
}

// Null when it is not there, or somebody may have written since.
const char* ReadAhead::find(const Block& block, RecordNumber number) const {
    const bool isGood = number - block.first < block.many && block.changes == table_.changes() &&
                        roughTime() - block.readAt <= Trust;
    return isGood ? block.bytes.data() + (number - block.first) * length_ : nullptr;
}

const char* ReadAhead::known(RecordNumber number) const {
    if (const char* bytes = find(block_, number)) return bytes;
    const std::size_t place = (number - 1) / partRoom_;
    return place < parts_.size() ? find(parts_[place].block, number) : nullptr;
}

// The bytes stay: the record in use may have been lent them.
void ReadAhead::forget() {
    block_.many = 0;
    for (Part& part : parts_)
        part.block.many = 0;
}

const char* ReadAhead::read(RecordNumber number, const Way& way, int direction, Record& inUse) {
    if (const char* bytes = readBlock(number, way, direction, inUse)) return bytes;
    return readPart(number, inUse);
}

const char* ReadAhead::readPart(RecordNumber number, Record& inUse) {
    const std::size_t place = (number - 1) / partRoom_;
    if (place >= parts_.size()) parts_.resize(place + 1);
    Part& part = parts_[place];
    if (!part.block.bytes.isEmpty()) {  // too old
        inUse.bytes();
        part = {};
        --partsKept_;
    }
    if (++part.visits <= WorthABlock || partsKept_ == MostParts) return nullptr;
    const RecordNumber first = RecordNumber(place) * partRoom_ + 1;
    ++partsKept_;
    return read(part.block, first, std::min(partRoom_, known_ - first + 1), number);
}

const char* ReadAhead::readBlock(RecordNumber number, const Way& way, int direction,
                                 Record& inUse) {
    int above = 1, below = 1;  // records wanted soon that a block would bring
    for (int i = 1; i <= LooksAhead; ++i) {
        const RecordNumber soon = way.ahead(i * direction);
        if (soon == 0) break;
        above += soon > number && soon - number < room_;
        below += soon < number && number - soon < room_;
    }
    if (std::max(above, below) < WorthABlock) return nullptr;

    inUse.bytes();
    const RecordNumber room = room_;
    room_ = std::max(room_, std::min(2 * room_, partRoom_));
    if (above >= below) return read(block_, number, std::min(room, known_ - number + 1), number);
    const RecordNumber first = number < room ? 1 : number - room + 1;
    return read(block_, first, number - first + 1, number);
}

}  // namespace tables
