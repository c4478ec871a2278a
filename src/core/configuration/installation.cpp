#include "core/configuration/installation.h"

#include <QSettings>

#include "core/configuration/settings.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace core {

namespace {

// The one that comes first, first.
QStringList installationFiles(const QString& systemFolder) {
    QStringList files;
    for (const QString& folder : {systemFolder, platform::programFolder()})
        if (!folder.isEmpty())  // the splash asks before the system folder is known
            files += tables::actualPath(folder + "ZRV_SETTINGS.INI");
    return files;
}

}  // namespace

QString installationSetting(const QString& name) {
    return installationSetting(name, settings().gcSysFiles);
}

QString installationSetting(const QString& name, const QString& systemFolder) {
    for (const QString& path : installationFiles(systemFolder)) {
        const QSettings file(path, QSettings::IniFormat);
        // Qt takes a text with commas for a list.
        if (file.contains(name)) return file.value(name).toStringList().join(", ");
    }
    return {};
}

QStringList installationSettingNames() {
    QStringList names;
    for (const QString& path : installationFiles(settings().gcSysFiles))
        names += QSettings(path, QSettings::IniFormat).allKeys();
    names.removeDuplicates();
    names.sort();
    return names;
}

}  // namespace core
