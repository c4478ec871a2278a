#include "platform/sound/speaker.h"

#include <utility>

namespace platform {

namespace {

Speaker* anotherSpeaker = nullptr;

}  // namespace

Speaker& speaker() { return anotherSpeaker ? *anotherSpeaker : systemSpeaker(); }

Speaker* setSpeaker(Speaker* other) { return std::exchange(anotherSpeaker, other); }

}  // namespace platform
