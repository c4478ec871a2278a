// The few commands of the support console. A line is never evaluated and never reaches the system: it is one
// of these, or it is answered that it is none.
#pragma once

#include <QStringList>

namespace shell {

bool isConsoleExit(const QString& line);

// Does what the line says, and answers what the console has to show. DO comes back when its screen has
// closed.
QStringList runConsoleLine(const QString& line);

}  // namespace shell
