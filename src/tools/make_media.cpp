// Makes the sounds and the splash picture that ship with the program:
//
//     make_media SPLASH.png FOLDER
#include <QCoreApplication>
#include <QDir>
#include <QImage>
#include <QSaveFile>
#include <cstdio>

#include "platform/sound/wave.h"

namespace {

bool writeWave(const QString& path, const std::vector<platform::Tone>& tones) {
    QSaveFile file(path);
    return file.open(QFile::WriteOnly) && file.write(platform::waveOf(tones)) > 0 && file.commit();
}

}  // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    const QDir folder(arguments.value(2));
    if (arguments.size() == 3 &&
        QImage(arguments[1]).save(folder.filePath("Splash.JPG"), "JPG", 95) &&
        writeWave(folder.filePath("exclamation.wav"), {{659, 110}, {880, 220}}) &&
        writeWave(folder.filePath("criticalstop.wav"), {{523, 130}, {392, 130}, {262, 280}}) &&
        writeWave(folder.filePath("error.wav"), {{330, 140}, {330, 220}}))
        return 0;
    std::fputs("make_media SPLASH.png FOLDER: the files could not be made\n", stderr);
    return 1;
}
