// Which system the program runs on, as support wants to be told.
#pragma once

#include <QString>

namespace platform {

QString CONV_OS();      // "Windows 7"; other systems as they call themselves
QString servicePack();  // "Service Pack 1"; of other systems their kernel and its version

// The name for a text such as "Windows 6.01". Versions after that one are "(Unknown)".
QString windowsName(const QString& nameAndVersion);

}  // namespace platform
