// Settings of the installation, which no screen changes. They ship in ZRV_SETTINGS.INI beside the program;
// what stands in a file of that name in the system folder comes first, and outlasts updates.
#pragma once

#include <QStringList>

namespace core {

// By section and name: "Secrets/Key". Empty where neither file has it.
QString installationSetting(const QString& name);
// As the user has it whose system folder this is; without a folder, as it is shipped.
QString installationSetting(const QString& name, const QString& systemFolder);
QStringList installationSettingNames();

}  // namespace core
