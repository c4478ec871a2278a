#include "file_list_lines.h"

#include <QDir>
#include <QFileInfo>

#include "clientfiles/listing/file_list_table.h"
#include "core/client/client_files.h"
#include "core/configuration/settings.h"
#include "platform/folders.h"

namespace bench {

using core::Member;

namespace {

constexpr int Clients = 2'000;

// Profiles and charts; the list looks at nothing else.
QStringList makeClients(const QString& model, const QString& folder) {
    core::Make_ZRV_Files(model);
    QStringList stems;
    for (int n = 0; n < Clients; ++n) {
        stems += folder + QString("CLIENT %1").arg(n);
        for (const Member member : {Member::COPRO, Member::COA})
            QFile::copy(memberPath(model, member), memberPath(stems.last(), member));
    }
    return stems;
}

std::int64_t openAgain(const QString& selected) {
    clientfiles::FileListTable list = *clientfiles::openFileList();
    list.FL_QUICKREFRESH();
    const tables::RowList rows = list.rows("COMPANY");
    const tables::RowList::Row& highlighted = rows[clientfiles::firstRowOf(rows, {selected})];
    return clientfiles::ListedFile::of(highlighted).stem() == selected ? list.FL_COUNT() : 0;
}

std::int64_t readDates(const QStringList& stems) {
    return std::ranges::count_if(stems, [](const QString& stem) {
        return QFileInfo(memberPath(stem, Member::COA)).lastModified().isValid();
    });
}

}  // namespace

std::vector<Line> fileListLines(const QString& folder) {
    const QString data = core::settings().gcDataDir = platform::withSeparator(folder);
    QDir().mkpath(data);
    const QStringList stems = makeClients(data + "../model", data);
    clientfiles::openFileList();
    return {{"list 2,000 clients; beside it: their dates", 1,
             [=] { return openAgain(stems.last()); }, [=] { return readDates(stems); }}};
}

}  // namespace bench
