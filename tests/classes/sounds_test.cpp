#include "classes/messages/sounds.h"

#include <gtest/gtest.h>

#include <QFile>

#include "platform/sound/speaker.h"
#include "support/answers.h"
#include "support/client.h"
#include "tables/memory_file.h"

namespace {

struct Sounds : testing::Test, platform::Speaker {
    Sounds() { platform::setSpeaker(this); }
    ~Sounds() override { platform::setSpeaker(nullptr); }

    bool beep(const platform::Tone& tone) override {
        heard += QString("%1 Hz %2 ms").arg(tone.hertz).arg(tone.milliseconds);
        return true;
    }
    bool play(const QString& waveFile) override {
        QFile file(waveFile);
        file.open(QFile::ReadOnly);
        heard += waveFile + ' ' + file.read(4);
        return true;
    }
    void choose(int choice) {
        tables::MemoryFile file;
        file.set("lnSound_Choice", choice);
        file.set("lnSound_Freq", 440);
        file.set("lnSound_Dur", 50);
        file.write(own + "SOUND.MEM");
    }

    NewUser user;
    Answers answers;
    const QString own = core::settings().gcSysFiles;
    QString heard;
};

TEST_F(Sounds, TheWarningIsWhatTheUserHasChosen) {
    const QString expected[] = {"600 Hz 200 ms", "440 Hz 50 ms", own + "exclamation.wav RIFF", ""};
    for (int choice = 0; choice <= 3; ++choice) {
        if (choice) choose(choice);
        classes::play(core::Sound::Warning);
        EXPECT_EQ(std::exchange(heard, {}), expected[choice]) << choice;
    }
    classes::Bell(false, {1, 880, 10});
    EXPECT_EQ(heard, "880 Hz 10 ms");
}

TEST_F(Sounds, AShippedOneIsCopiedOnlyWhereItIsMissing) {
    QFile mine(own + "error.wav");
    ASSERT_TRUE(mine.open(QFile::WriteOnly) && mine.write("MINE") && mine.flush());
    classes::play(core::Sound::Error);
    classes::play(core::Sound::CriticalStop);
    EXPECT_EQ(heard, own + "error.wav MINE" + own + "criticalstop.wav RIFF");
}

}  // namespace
