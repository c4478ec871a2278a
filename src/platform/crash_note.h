// A crash leaves no time for tables or windows. It leaves a few lines in a file, of which the next start
// can make something.
#pragma once

#include <QString>
#include <optional>

namespace platform {

struct Crash {
    QString kind;  // "Segmentation fault"
    QString
        calls;  // the innermost first, as far as they are known: "ZRV+0x1a2b3c libc.so.6+0x27249"
};

// From now on. The process still ends as it would have.
void noteCrashesIn(const QString& file);
std::optional<Crash> crashNotedIn(const QString& file);

}  // namespace platform
