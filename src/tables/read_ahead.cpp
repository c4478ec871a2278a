#include "tables/read_ahead.h"

#include <algorithm>

#include "tables/rough_time.h"
#include "tables/table_file.h"
#include "tables/way.h"

namespace tables {

namespace {

constexpr std::size_t SmallBlock = 1 << 14, LargeBlock = 1 << 18;
// A block costs as much as a few single records.
constexpr int WorthABlock = 4;
constexpr int LooksAhead = 24;

}  // namespace

ReadAhead::ReadAhead(TableFile& table)
    : table_(table),
      length_(std::size_t(table.layout()->recordLength())),
      room_(RecordNumber(SmallBlock / length_ + 1)) {}

bool ReadAhead::exists(RecordNumber number) {
    return number != 0 && (number <= known_ || number <= (known_ = table_.count()));
}

const char* ReadAhead::known(RecordNumber number) const {
    const bool isHere =
        number - first_ < many_ && changes_ == table_.changes() && roughTime() - readAt_ <= Trust;
    return isHere ? block_.data() + (number - first_) * length_ : nullptr;
}

const char* ReadAhead::read(RecordNumber number, const Way& way, int direction) {
    if (direction != 0 && readBlock(number, way, direction))
        return block_.data() + (number - first_) * length_;
    single_.resize(length_);
    table_.read(number, 1, single_.data());
    return single_.data();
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
    block_.resize(std::max(block_.size(), many_ * length_));
    changes_ = table_.changes();
    readAt_ = roughTime();
    table_.read(first_, many_, block_.data());
    room_ = std::max(room_, std::min(2 * room_, RecordNumber(LargeBlock / length_)));
    return true;
}

}  // namespace tables
