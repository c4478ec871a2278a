#include <QSysInfo>

#include "platform/system_name.h"

namespace platform {

QString CONV_OS() { return QSysInfo::prettyProductName(); }
QString servicePack() { return QSysInfo::kernelType() + ' ' + QSysInfo::kernelVersion(); }

}  // namespace platform
