#include "platform/crash_note.h"

#include <QFile>
#include <QRegularExpression>

namespace platform {

// The kind stands in the first line, and a call in each of the others: "/opt/ZRV(+0x1a2b3c)[0x55d0]".
std::optional<Crash> crashNotedIn(const QString& file) {
    static const QRegularExpression call(R"(([^/\\\n]*)\(([^()\n]*)\)(\[\w+\])?$)",
                                         QRegularExpression::MultilineOption);
    QFile note(file);
    if (!note.open(QIODevice::ReadOnly)) return {};
    const QString kind = QString::fromUtf8(note.readLine(256)).trimmed();
    QStringList calls;
    for (const auto& match : call.globalMatch(QString::fromUtf8(note.read(1 << 16)))) {
        const QString place = match.captured(2);  // names of functions can be very long
        calls += place.startsWith('+') ? match.captured(1) + place : place.left(32);
    }
    return Crash{kind, calls.join(' ')};
}

}  // namespace platform
