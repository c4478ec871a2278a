#include "platform/rights.h"

namespace platform {

bool CheckDirectoryRights(const QString& tcName, const QString& tuAccess) {
    quint32 rights = 0;
    for (const auto& [letter, right] : {std::pair('R', Read), std::pair('W', Write),
                                        std::pair('A', Append), std::pair('D', Delete)})
        if (tuAccess.contains(letter, Qt::CaseInsensitive)) rights |= right;
    return CheckDirectoryRights(tcName, rights);
}

}  // namespace platform
