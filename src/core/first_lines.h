// A message has no room for a list of any length.
#pragma once

#include <QStringList>

namespace core {

inline QString firstLines(const QStringList& lines, qsizetype most = 10) {
    const QString first = lines.mid(0, most).join('\n');
    return lines.size() <= most ? first
                                : first + QString("\n... and %1 more").arg(lines.size() - most);
}

}  // namespace core
