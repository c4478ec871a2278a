// One kind of work, done by our engine and by another program side by side.
//
// A new line is an entry in a list of these (see tables_lines.cpp) and is measured, checked and
// printed like the others.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace bench {

// Does the work once and answers something that depends on all of it: a sum, or a Trail of what was
// read in its order. Both sides must answer the same, so that no line measures less than it says.
using Work = std::function<std::int64_t()>;

// Within work that has to get ready first, or to clear away afterwards: the time between these counts.
void startClock();
void stopClock();

// In the place of an aim, for work that must read a whole table, beside the same with a small table.
constexpr double ReadsAll = 0;

struct Line {
    std::string name;
    double aim;  // our time divided by the other's should not be above this
    Work ours;
    Work theirs;
    // For work that leaves files, which take too long to read within the measured time.
    std::function<bool()> haveLeftTheSame = {};
};

// What was met on a walk, and in which order.
class Trail {
   public:
    void add(std::string_view text) { add(std::int64_t(std::hash<std::string_view>()(text))); }
    void add(std::int64_t number) {
        value_ = (value_ ^ std::uint64_t(number)) * 0x9E3779B97F4A7C15 + (value_ >> 29);
    }
    std::int64_t value() const { return std::int64_t(value_); }

   private:
    std::uint64_t value_ = 0;
};

// Measures all lines, alternating between the two sides, within `seconds` altogether, and prints each
// one with the medians. False when a pair did not answer the same.
bool compare(const std::vector<Line>& lines, double seconds);

}  // namespace bench
