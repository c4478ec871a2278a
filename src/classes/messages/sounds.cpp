#include "classes/messages/sounds.h"

#include <QApplication>
#include <QFile>

#include "core/configuration/settings.h"
#include "core/files.h"
#include "platform/folders.h"
#include "platform/sound/speaker.h"
#include "tables/error.h"
#include "tables/file.h"
#include "tables/memory_file.h"

namespace classes {

namespace {

SoundChoice readChoice(const QString& path) {
    const SoundChoice usual;
    try {
        const auto file = tables::MemoryFile::read(path);
        const auto number = [&](const char* name, int fallback, double lowest, double highest) {
            return int(qBound(lowest, file.number(name, fallback), highest));
        };
        return {number("lnSound_Choice", usual.lnSound_Choice, 0, 4),
                number("lnSound_Freq", usual.lnSound_Freq, 37, 32767),  // what Windows can beep
                number("lnSound_Dur", usual.lnSound_Dur, 0, 10000)};
    } catch (const tables::TableError&) {
        return usual;  // the message matters, not its sound
    }
}

// The copy in the system folder is played, which a user may replace by a sound that he likes.
void playShipped(const QString& name) {
    const QString& folder = core::settings().gcSysFiles;
    const QString shipped = platform::programFolder() + name;
    const QString own = tables::actualPath(folder + name);
    const bool hasOwn = !folder.isEmpty() && (QFile::exists(own) || QFile::copy(shipped, own));
    if (!platform::speaker().play(hasOwn ? own : shipped)) QApplication::beep();
}

}  // namespace

QString Bell(bool llRestore, const SoundChoice& held) {
    const QString path = core::settings().gcSysFiles + "SOUND.MEM";
    SoundChoice choice;
    if (core::exists(path)) choice = llRestore ? readChoice(path) : held;

    if (choice.lnSound_Choice == SoundChoice::Beep) {
        if (!platform::speaker().beep({choice.lnSound_Freq, choice.lnSound_Dur}))
            QApplication::beep();
    } else if (choice.lnSound_Choice == SoundChoice::Exclamation) {
        RING_BELL(1);
        core::asking().clearNotice();
    }
    return {};
}

QString RING_BELL(int lnBell) {
    playShipped(lnBell == 2 ? "criticalstop.wav" : lnBell == 3 ? "error.wav" : "exclamation.wav");
    return {};
}

void play(core::Sound sound) {
    if (sound == core::Sound::Warning) Bell();
    if (sound == core::Sound::Exclamation) RING_BELL(1);
    if (sound == core::Sound::CriticalStop) RING_BELL(2);
    if (sound == core::Sound::Error) RING_BELL(3);
}

}  // namespace classes
