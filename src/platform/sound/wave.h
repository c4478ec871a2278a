// Tones as the bytes of a wave file: one channel, 16 bits, 22,050 samples a second.
#pragma once

#include <QByteArray>
#include <vector>

namespace platform {

struct Tone {
    int hertz;
    int milliseconds;
};

QByteArray waveOf(const std::vector<Tone>& tones);  // one after the other

}  // namespace platform
