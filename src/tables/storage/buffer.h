// Memory for a block of records on its way from a file or to it. Whoever comes next uses it again:
// fresh memory can cost more than reading a file into it.
#pragma once

#include <cstddef>
#include <memory>

namespace tables {

class Buffer {
   public:
    static constexpr std::size_t Size = 1 << 18;

    Buffer() = default;
    Buffer(Buffer&&) noexcept = default;
    Buffer& operator=(Buffer&& other) noexcept;
    ~Buffer() { giveBack(); }

    // Empty until it is asked for its bytes.
    bool isEmpty() const { return !bytes_; }
    char* data();
    const char* data() const { return bytes_.get(); }

   private:
    void giveBack();
    std::unique_ptr<char[]> bytes_;
};

}  // namespace tables
