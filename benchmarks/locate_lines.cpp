#include "locate_lines.h"

#include <QDir>
#include <QProcess>
#include <QThread>

#include "clientfiles/locate/data_file_scan.h"

namespace bench {

namespace {

constexpr int Folders = 4'000, FilesInEach = 50;

// Three levels deep, with a client file in every second folder.
void makeTree(const QString& top) {
    if (QFileInfo::exists(top)) return;
    for (int n = 0; n < Folders; ++n) {
        const QString folder = top + QString("/%1/%2/%3/").arg(n / 200).arg(n / 10).arg(n);
        QDir().mkpath(folder);
        for (int file = 0; file < FilesInEach; ++file) {
            const QString name =
                file + n % 2 == 0 ? "CLIENT.B1" : QString("Letter %1.pdf").arg(file);
            QFile(folder + name).open(QFile::WriteOnly);
        }
    }
}

std::int64_t locate(const QString& top) {
    const clientfiles::DataFileScan scan(top, true);
    while (!scan.hasEnded())
        QThread::msleep(1);
    return std::int64_t(scan.found().size());
}

std::int64_t find(const QString& top) {
    QProcess process;
    process.start("find", {top, "-iname", "*.b1", "-printf", "%p %T@\\n"});
    process.waitForFinished(-1);
    return process.readAllStandardOutput().count('\n');
}

Work timed(const QString& top, std::int64_t (*search)(const QString&)) {
    return [=] {
        makeTree(top);
        startClock();
        const std::int64_t found = search(top);
        stopClock();
        return found;
    };
}

}  // namespace

std::vector<Line> locateLines(const QString& folder) {
    return {{"locate among 200,000 files; beside it: find", 1.5, timed(folder, locate),
             timed(folder, find)}};
}

}  // namespace bench
