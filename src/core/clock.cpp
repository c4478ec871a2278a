#include "core/clock.h"

namespace core {

namespace {
QDateTime stoppedAt;
}

QDateTime now() { return stoppedAt.isValid() ? stoppedAt : QDateTime::currentDateTime(); }
QDate today() { return now().date(); }
void stopClockAt(const QDateTime& time) { stoppedAt = time; }

}  // namespace core
