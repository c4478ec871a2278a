#pragma once

#include <QtGlobal>

namespace platform {

bool isRunning(qint64 process);  // by its number

}  // namespace platform
