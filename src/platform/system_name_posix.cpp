#include <QDir>
#include <QFile>
#include <QStorageInfo>
#include <QSysInfo>

#include "platform/system_name.h"

namespace platform {

QString CONV_OS() { return QSysInfo::prettyProductName(); }
QString servicePack() { return QSysInfo::kernelType() + ' ' + QSysInfo::kernelVersion(); }

QString processor() {
    QFile facts("/proc/cpuinfo");
    if (facts.open(QIODevice::ReadOnly))
        for (const QString& line : QString::fromUtf8(facts.readAll()).split('\n'))
            if (line.startsWith("model name")) return line.section(':', 1).simplified();
    return QSysInfo::currentCpuArchitecture();
}

QStringList cdDrives() {
    QStringList roots;
    for (const QStorageInfo& disc : QStorageInfo::mountedVolumes())
        if (disc.fileSystemType() == "iso9660" || disc.fileSystemType() == "udf")
            roots += disc.rootPath() + '/';
    return roots;
}

QString currentDrive() { return QStorageInfo(QDir::currentPath()).rootPath(); }

}  // namespace platform
