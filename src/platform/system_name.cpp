#include "platform/system_name.h"

#include <QDir>

namespace platform {

QString systemTempFolder() { return QDir::toNativeSeparators(QDir::tempPath()); }
QString searchPath() { return qEnvironmentVariable("PATH"); }

QString windowsName(const QString& nameAndVersion) {
    // The first one that fits holds.
    constexpr std::pair<const char*, const char*> Names[] = {
        {"6.01", "Windows 7"},  {"6.00", "Vista"},       {"5.02", "Windows Server 2003"},
        {"5.01", "Windows XP"}, {"5.0", "Windows 2000"}, {"NT", "Windows NT 4.0"},
        {"4.0", "Windows 95"},  {"3.9", "Windows 95"},   {"4.1", "Windows 98"},
        {"4.9", "Windows ME"},  {"3.", "Windows 3.1"},
    };
    for (const auto& [part, name] : Names)
        if (nameAndVersion.contains(part)) return name;
    return "(Unknown)";
}

}  // namespace platform
