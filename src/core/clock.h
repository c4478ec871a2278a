// Today and now, for everything that shows, stores or compares them.
#pragma once

#include <QDateTime>

namespace core {

QDateTime now();  // local time
QDate today();

// For tests alone: time stands still. An invalid time lets it go on.
void stopClockAt(const QDateTime& time);

}  // namespace core
