#include "platform/end_signals.h"

namespace platform {

EndSignals::EndSignals(QObject* parent) : QObject(parent) {}
EndSignals::~EndSignals() = default;

}  // namespace platform
