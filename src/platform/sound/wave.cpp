#include "platform/sound/wave.h"

#include <QDataStream>
#include <QIODevice>
#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform {

namespace {

constexpr quint32 Rate = 22050;

int samplesOf(const Tone& tone) { return int(qint64(Rate) * tone.milliseconds / 1000); }

// It swells and fades, since a tone that begins or ends at once clicks.
qint16 sample(const Tone& tone, int n) {
    const double swelling = n / (0.005 * Rate), fading = (samplesOf(tone) - n) / (0.06 * Rate);
    const double loudness = 12000 * std::min({1.0, swelling, fading});
    return qint16(loudness * std::sin(2 * std::numbers::pi * tone.hertz * n / Rate));
}

}  // namespace

QByteArray waveOf(const std::vector<Tone>& tones) {
    quint32 size = 0;
    for (const Tone& tone : tones)
        size += 2 * quint32(samplesOf(tone));

    QByteArray bytes;
    QDataStream wave(&bytes, QIODevice::WriteOnly);
    wave.setByteOrder(QDataStream::LittleEndian);
    wave.writeRawData("RIFF", 4);
    wave << size + 36;
    wave.writeRawData("WAVEfmt ", 8);
    const quint16 plainSamples = 1, channels = 1, bytesEach = 2, bits = 16;
    wave << quint32(16) << plainSamples << channels << Rate << Rate * bytesEach << bytesEach
         << bits;
    wave.writeRawData("data", 4);
    wave << size;
    for (const Tone& tone : tones)
        for (int n = 0; n < samplesOf(tone); ++n)
            wave << sample(tone, n);
    return bytes;
}

}  // namespace platform
