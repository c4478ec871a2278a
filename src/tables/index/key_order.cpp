// Sorts keys of one length that stand side by side, eight bytes at a time.
#include <QtEndian>
#include <algorithm>
#include <array>
#include <cstring>

#include "tables/index/key_collector.h"

namespace tables {

namespace {

constexpr std::size_t Window = 8;
constexpr std::size_t FewItems = 256;  // sorted by comparing

struct Item {
    std::uint64_t window;  // bytes of the key, as a number
    std::uint32_t key;     // its place
};

class Sorter {
   public:
    Sorter(const char* keys, std::size_t length, std::size_t count)
        : keys_(keys), length_(length), items_(count), spare_(count) {}

    std::vector<std::uint32_t> run() {
        for (std::size_t i = 0; i < items_.size(); ++i)
            items_[i].key = std::uint32_t(i);
        sort(items_.data(), items_.size(), 0);
        std::vector<std::uint32_t> order(items_.size());
        std::transform(items_.begin(), items_.end(), order.begin(),
                       [](const Item& item) { return item.key; });
        return order;
    }

   private:
    // Items that agree in the bytes before `from` and stand in their first order.
    void sort(Item* items, std::size_t count, std::size_t from) {
        for (; from < length_; from += Window) {
            const std::uint64_t differing = load(items, count, from);
            if (differing == 0) continue;  // all the same: on to the next bytes
            if (count <= FewItems)
                sortFew(items, count);
            else
                sortByBytes(items, count, differing);
            if (from + Window < length_) sortEqual(items, count, from + Window);
            return;
        }
    }

    void sortEqual(Item* items, std::size_t count, std::size_t from) {
        for (std::size_t start = 0; start < count;) {
            std::size_t end = start + 1;
            while (end < count && items[end].window == items[start].window)
                ++end;
            if (end - start > 1) sort(items + start, end - start, from);
            start = end;
        }
    }

    // Answers which bits are not the same in all items.
    std::uint64_t load(Item* items, std::size_t count, std::size_t from) const {
        const std::size_t length = std::min(Window, length_ - from);
        std::uint64_t differing = 0;
        for (std::size_t i = 0; i < count; ++i) {
            char bytes[Window] = {};
            std::memcpy(bytes, keys_ + items[i].key * length_ + from, length);
            items[i].window = qFromBigEndian<quint64>(bytes);
            differing |= items[i].window ^ items[0].window;
        }
        return differing;
    }

    static void sortFew(Item* items, std::size_t count) {
        std::sort(items, items + count, [](const Item& a, const Item& b) {
            return a.window != b.window ? a.window < b.window : a.key < b.key;
        });
    }

    // From the last byte to the first, each time keeping the order of equal ones.
    void sortByBytes(Item* items, std::size_t count, std::uint64_t differing) {
        Item* from = items;
        Item* to = spare_.data();
        for (int shift = 0; shift < 64; shift += 8) {
            if ((differing >> shift & 0xFF) == 0) continue;
            std::array<std::uint32_t, 256> places = {};
            for (std::size_t i = 0; i < count; ++i)
                ++places[from[i].window >> shift & 0xFF];
            std::uint32_t sum = 0;
            for (std::uint32_t& place : places)
                sum += std::exchange(place, sum);
            for (std::size_t i = 0; i < count; ++i)
                to[places[from[i].window >> shift & 0xFF]++] = from[i];
            std::swap(from, to);
        }
        if (from != items) std::copy_n(from, count, items);
    }

    const char* keys_;
    std::size_t length_;
    std::vector<Item> items_;
    std::vector<Item> spare_;
};

}  // namespace

std::vector<std::uint32_t> keyOrder(const char* keys, std::size_t keyLength, std::size_t count) {
    return Sorter(keys, keyLength, count).run();
}

}  // namespace tables
