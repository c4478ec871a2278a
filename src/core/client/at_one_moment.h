// Reading several tables of a client file, or one from end to end, so that what a colleague posts
// meanwhile is there whole or not at all.
//
//     const RowList chart = atOneMoment(stem, [&] { return tables::select(COA, columns); });
#pragma once

#include <QString>
#include <functional>
#include <optional>

namespace core {

void readAtOneMoment(const QString& stem, const std::function<void()>& read);

// Figures of the selected client are those of the year that is shown, or nothing is read (follow_profile.h).
//
// Colleagues wait while `read` runs, so it asks, prints and writes nothing. When a table is busy, the
// person is asked once they wait no longer, and `read` runs again: all that it leaves is its answer. Calls
// may be nested.
template <class Read>
auto atOneMoment(const QString& stem, const Read& read) {
    std::optional<decltype(read())> answer;
    readAtOneMoment(stem, [&] { answer.emplace(read()); });
    return *std::move(answer);
}

}  // namespace core
