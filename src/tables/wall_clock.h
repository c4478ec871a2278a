// Times as the clock on the wall showed them, which is how tables store them. For comparing thousands:
// a QDateTime asks the system for the time zone whenever one is made.
#pragma once

#include <QString>
#include <compare>
#include <optional>

namespace tables {

class Record;
struct Field;

struct WallClock {
    qint64 day;  // Julian
    int second;  // of the day
    auto operator<=>(const WallClock&) const = default;
};

// Nothing when the field holds no time.
std::optional<WallClock> timeIn(const Record& record, const Field& field);
// Of the file with exactly this name, without opening it; nothing when there is none.
std::optional<WallClock> lastWriteOf(const QString& path);

}  // namespace tables
