// The computer's loudspeaker. Nobody waits for a sound to end.
#pragma once

#include <QString>

#include "platform/sound/wave.h"

namespace platform {

// The system's own, unless a test has put another one in its place. False: it can't play that.
class Speaker {
   public:
    virtual ~Speaker() = default;

    virtual bool beep(const Tone& tone) = 0;
    virtual bool play(const QString& waveFile) = 0;
};

Speaker& speaker();
Speaker* setSpeaker(Speaker* other);  // not owned; answers which it was before

Speaker& systemSpeaker();  // as the running system has it; everybody else asks speaker()

}  // namespace platform
