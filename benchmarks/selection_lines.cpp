#include "selection_lines.h"

#include <QFile>

#include "core/client/client_files.h"
#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "nobody.h"
#include "platform/folders.h"
#include "tables/unit.h"

namespace bench {

namespace {

constexpr char Company[] = "Miller & Sons";

// Goes from one client to the other.
std::int64_t select(const QString& stem, const QString& other) {
    const core::SelectedClient& client = core::selectedClient();
    core::SELECT_FILE(client.gcFileSelected == stem ? other : stem, false);
    return client.gcCompany == Company;
}

std::int64_t readTables(const QString& stem) {
    static QByteArray block(1 << 20, '\0');
    bool isFound = false;
    for (const core::MemberTable& table : core::memberTables()) {
        QFile file(stem + table.extension);
        if (!file.open(QFile::ReadOnly | QFile::Unbuffered)) return 0;
        for (qint64 length; (length = file.read(block.data(), block.size())) > 0;)
            if (table.member == core::Member::COPRO)
                isFound |= QByteArrayView(block.constData(), length).contains(Company);
    }
    return isFound;
}

}  // namespace

std::vector<Line> selectionLines(const QString& folder, const QString& stem) {
    static Nobody nobody;
    core::setAsking(&nobody);
    platform::setProgramFolder(SHIPPED_DATA);
    qputenv("USERPROFILE", folder.toUtf8());
    core::settings().gcSysFiles = platform::withSeparator(folder);
    core::MAKE_CFG();

    tables::Table profile = core::openMember(stem, core::Member::COPRO);
    tables::Record record = profile.newRecord();
    record.set(profile.field("COMPANY"), Company);
    record.set(profile.field("NO_BOOKS"), 1);
    tables::append(profile, record);
    profile.close();
    const QString other = stem + " 2";
    core::copyClientFile(stem, other);
    return {{"select a client; beside it: read its tables", 2, [=] { return select(stem, other); },
             [=] { return readTables(stem); }}};
}

}  // namespace bench
