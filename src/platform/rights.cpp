#include "platform/rights.h"

namespace platform {

bool CheckDirectoryRights(const QString& tcName, const QString& tuAccess) {
    quint32 rights = 0;
    for (const auto& [letter, right] : {std::pair('R', 1), {'W', 2}, {'A', 4}, {'D', 64}})
        if (tuAccess.contains(letter, Qt::CaseInsensitive)) rights |= quint32(right);
    return CheckDirectoryRights(tcName, rights);
}

}  // namespace platform
