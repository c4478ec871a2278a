// Programs of other makers, which read what ours has written.
#pragma once

#include <QFile>
#include <QProcess>
#include <QStandardPaths>
#include <string>

namespace other_programs {

struct Answer {
    bool isFine;
    QByteArray output;
    std::string errors;
};

inline Answer run(const QString& program, const QStringList& arguments) {
    QProcess process;
    process.start(program, arguments);
    const bool ended = process.waitForFinished(60000);
    return {ended && process.exitStatus() == QProcess::NormalExit && process.exitCode() == 0,
            process.readAllStandardOutput(), process.readAllStandardError().toStdString()};
}

// Debian's own interpreters have Debian's modules; others of that name often have not.
inline QString interpreter(const QString& name) {
    const QString system = "/usr/bin/" + name;
    return QFile::exists(system) ? system : QStandardPaths::findExecutable(name);
}

}  // namespace other_programs
