#include <windows.h>
// It needs what windows.h declares.
#include <mmsystem.h>

#include <thread>

#include "platform/sound/speaker.h"

namespace platform {

namespace {

struct WindowsSpeaker : Speaker {
    bool beep(const Tone& tone) override {
        std::thread([tone] { Beep(DWORD(tone.hertz), DWORD(tone.milliseconds)); }).detach();
        return true;
    }

    bool play(const QString& waveFile) override {
        return PlaySoundW(waveFile.toStdWString().c_str(), nullptr, SND_FILENAME | SND_ASYNC);
    }
};

}  // namespace

Speaker& systemSpeaker() {
    static WindowsSpeaker speaker;
    return speaker;
}

}  // namespace platform
