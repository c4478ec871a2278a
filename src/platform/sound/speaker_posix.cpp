// By the player that comes with the desktop's sound system.
#include <QCoreApplication>
#include <QFileInfo>
#include <QProcess>
#include <QStandardPaths>
#include <QTemporaryFile>

#include "platform/sound/speaker.h"

namespace platform {

namespace {

// The process goes when it has played; nothing where there is no player.
QProcess* startPlayer(const QString& waveFile) {
    for (const char* name : {"pw-play", "paplay", "aplay"}) {
        const QString player = QStandardPaths::findExecutable(name);
        if (player.isEmpty()) continue;
        auto* process = new QProcess(QCoreApplication::instance());
        QObject::connect(process, &QProcess::stateChanged, process, [process](auto state) {
            if (state == QProcess::NotRunning) process->deleteLater();
        });
        process->start(player, {QFileInfo(waveFile).absoluteFilePath()});
        return process;
    }
    return nullptr;
}

struct Player : Speaker {
    bool beep(const Tone& tone) override {
        auto file = std::make_unique<QTemporaryFile>();
        if (!file->open() || file->write(waveOf({tone})) < 0 || !file->flush()) return false;
        QProcess* process = startPlayer(file->fileName());
        if (process) file.release()->setParent(process);
        return process;
    }

    bool play(const QString& waveFile) override {
        return QFileInfo(waveFile).isReadable() && startPlayer(waveFile);
    }
};

}  // namespace

Speaker& systemSpeaker() {
    static Player player;
    return player;
}

}  // namespace platform
