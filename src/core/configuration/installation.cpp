#include "core/configuration/installation.h"

#include <QSettings>

#include "core/configuration/settings.h"
#include "platform/folders.h"
#include "tables/file.h"

namespace core {

QString installationSetting(const QString& name) {
    for (const QString& folder : {settings().gcSysFiles, platform::programFolder()}) {
        if (folder.isEmpty()) continue;  // the splash asks before the system folder is known
        const QSettings file(tables::actualPath(folder + "ZRV_SETTINGS.INI"), QSettings::IniFormat);
        // Qt takes a text with commas for a list.
        if (file.contains(name)) return file.value(name).toStringList().join(", ");
    }
    return {};
}

}  // namespace core
