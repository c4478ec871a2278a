#include "classes/queued_options.h"

#include <QList>

namespace classes {

namespace {

QList<OptionCode> queued;

}  // namespace

void queueOption(OptionCode code) { queued += code; }

std::optional<OptionCode> takeQueuedOption() {
    if (queued.isEmpty()) return {};
    return queued.takeFirst();
}

}  // namespace classes
