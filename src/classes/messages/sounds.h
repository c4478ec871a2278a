// Warning sounds. A message names its sound (core::Message), and the box plays it as it comes up.
#pragma once

#include <QString>

#include "core/asking.h"

namespace classes {

// As SOUND.MEM in the system folder has it; the program never writes that file.
struct SoundChoice {
    enum Kind { Beep = 1, Exclamation, Silence };
    int lnSound_Choice = Beep;
    int lnSound_Freq = 600;  // hertz
    int lnSound_Dur = 200;   // milliseconds
};

// Both answer an empty text. Without `llRestore` the caller holds the user's choice.
QString Bell(bool llRestore = true, const SoundChoice& held = {});
QString RING_BELL(int lnBell = 1);  // 1 exclamation, 2 critical stop, 3 error

void play(core::Sound sound);

}  // namespace classes
