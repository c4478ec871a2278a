// Reading several tables of a client file, or one from end to end, so that what a colleague posts
// meanwhile is there whole or not at all.
#pragma once

#include <QString>
#include <functional>

namespace core {

// Figures of the selected client are those of the year that is shown, or nothing is read (follow_profile.h).
//
// Colleagues wait while `read` runs, so it asks, prints and writes nothing. When a table is busy, the
// person is asked once they wait no longer, and `read` runs again. Calls may be nested.
void atOneMoment(const QString& stem, const std::function<void()>& read);

}  // namespace core
