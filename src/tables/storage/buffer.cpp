#include "tables/storage/buffer.h"

#include <utility>
#include <vector>

namespace tables {

namespace {

constexpr std::size_t MostSpare = 40;  // 10 MB

// Never destroyed: tables may still be open when the program ends.
std::vector<std::unique_ptr<char[]>>& spare() {
    static auto& buffers = *new std::vector<std::unique_ptr<char[]>>;
    return buffers;
}

}  // namespace

Buffer& Buffer::operator=(Buffer&& other) noexcept {
    std::swap(bytes_, other.bytes_);
    return *this;
}

char* Buffer::data() {
    if (bytes_) return bytes_.get();
    if (spare().empty()) {
        bytes_ = std::make_unique_for_overwrite<char[]>(Size);
    } else {
        bytes_ = std::move(spare().back());
        spare().pop_back();
    }
    return bytes_.get();
}

void Buffer::giveBack() {
    if (bytes_ && spare().size() < MostSpare) spare().push_back(std::move(bytes_));
}

}  // namespace tables
