#include "platform/other_users.h"

#include <QDir>
#include <algorithm>

#include "platform/folders.h"
#include "platform/rights.h"
#include "tables/file.h"

namespace platform {

std::vector<OtherUser> otherUsers() {
    QDir profiles(userFolder());
    if (!profiles.cdUp() || !CheckDirectoryRights(profiles.path(), "R")) return {};
    const QStringList homes = homesOfAccounts();
    const auto isProfile = [&](const QString& folder) {
        return QFileInfo::exists(tables::actualPath(folder + "NTUSER.DAT")) ||
               std::ranges::any_of(homes, [&](auto& home) { return isSameFile(home, folder); });
    };

    std::vector<OtherUser> users;
    for (const QString& name : profiles.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
        const QString folder = withSeparator(QDir::toNativeSeparators(profiles.filePath(name)));
        const bool isEverybodys = name.toUpper() == "PUBLIC" || name.toUpper() == "ALL USERS";
        if (!isEverybodys && !isSameFile(folder, userFolder()) &&
            CheckDirectoryRights(folder, "R") && isProfile(folder))
            users.push_back({name, folder});
    }
    return users;
}

}  // namespace platform
