#include "housekeeping/new_year/unreset_archives.h"

#include <QLocale>

#include "core/client/client_files.h"
#include "core/dates.h"

namespace housekeeping {

QString unresetArchiveOf(const QString& stem, const QDate& yearEnd) {
    return stem + '_' + core::SayDate(yearEnd, 8) + "__.ZRX";
}

std::vector<UnresetArchive> unresetArchivesOf(const QString& stem) {
    std::vector<UnresetArchive> archives;
    for (const QString& path : core::unresetArchivesOf(stem))
        if (const QString date = path.section('_', -3, -3);
            QLocale::c().toDate(date, "d-MMM-yyyy").isValid())
            archives.push_back({path, date});
    return archives;
}

}  // namespace housekeeping
