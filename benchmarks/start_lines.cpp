#include "start_lines.h"

#include <QDir>
#include <QProcess>

namespace bench {

namespace {

// Answers 0 when it came up as it should, else `failure`.
Work starting(const QString& program, const QString& profile, int failure) {
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("USERPROFILE", profile);
    environment.insert("ALLUSERSPROFILE", profile);
    const auto has = [&](const char* name) { return !environment.value(name).isEmpty(); };
    if (!has("QT_QPA_PLATFORM") && !has("DISPLAY") && !has("WAYLAND_DISPLAY"))
        environment.insert("QT_QPA_PLATFORM", "offscreen");
    return [=] {
        QProcess process;
        process.setProcessEnvironment(environment);
        process.start(program, {});
        const bool hasEnded =
            process.waitForFinished() && process.exitStatus() == QProcess::NormalExit;
        return hasEnded && process.exitCode() == 0 ? 0 : failure;
    };
}

}  // namespace

std::vector<Line> startLines(const QString& programs, const QString& folder) {
    const QString profile = folder + "/profile";
    QDir().mkpath(profile);
    return {{"start, beside an empty Qt window", 2.0,
             starting(programs + "/start_program", profile, 1),
             starting(programs + "/start_empty_window", profile, 2)}};
}

}  // namespace bench
