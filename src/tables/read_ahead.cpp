#include "tables/read_ahead.h"

#include <algorithm>

#include "tables/rough_time.h"
#include "tables/table_file.h"
#include "tables/way.h"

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

void ReadAhead::read(Block& block, RecordNumber first, RecordNumber many) {
    block.changes = table_.changes();
    block.readAt = roughTime();
    table_.read(first, many, block.bytes.data());
}

bool ReadAhead::isFresh(const Block& block) const {
    return block.changes == table_.changes() && roughTime() - block.readAt <= Trust;
}

const char* ReadAhead::known(RecordNumber number) const {
    if (number - first_ < many_)
        return isFresh(block_) ? block_.bytes.data() + (number - first_) * length_ : nullptr;
    const std::size_t place = (number - 1) / partRoom_;
    if (place >= parts_.size() || parts_[place].block.bytes.isEmpty()) return nullptr;
    const Block& block = parts_[place].block;
    return isFresh(block) ? block.bytes.data() + (number - 1) % partRoom_ * length_ : nullptr;
}

const char* ReadAhead::read(RecordNumber number, const Way& way, int direction) {
    if (direction != 0) {
        if (readBlock(number, way, direction))
            return block_.bytes.data() + (number - first_) * length_;
        if (const char* bytes = readPart(number)) return bytes;
    }
    single_.resize(length_);
    table_.read(number, 1, single_.data());
    return single_.data();
}

const char* ReadAhead::readPart(RecordNumber number) {
    const std::size_t place = (number - 1) / partRoom_;
    if (place >= parts_.size()) parts_.resize(place + 1);
    Part& part = parts_[place];
    if (!part.block.bytes.isEmpty()) {  // too old
        part = {};
        --partsKept_;
    }
    if (++part.visits <= WorthABlock || partsKept_ == MostParts) return nullptr;
    const RecordNumber first = RecordNumber(place) * partRoom_ + 1;
    read(part.block, first, std::min(partRoom_, known_ - first + 1));
    ++partsKept_;
    return part.block.bytes.data() + (number - first) * length_;
}

bool ReadAhead::readBlock(RecordNumber number, const Way& way, int direction) {
    int above = 1, below = 1;  // records wanted soon that a block would bring
    for (int i = 1; i <= LooksAhead; ++i) {
        const RecordNumber soon = way.ahead(i * direction);
        if (soon == 0) break;
        above += soon > number && soon - number < room_;
        below += soon < number && number - soon < room_;
    }
    if (std::max(above, below) < WorthABlock) return false;
    if (above >= below) {
        first_ = number;
        many_ = std::min(room_, known_ - number + 1);
    } else {
        first_ = number < room_ ? 1 : number - room_ + 1;
        many_ = number - first_ + 1;
    }
    read(block_, first_, many_);
    room_ = std::max(room_, std::min(2 * room_, RecordNumber(Buffer::Size / length_)));
    return true;
}

}  // namespace tables
