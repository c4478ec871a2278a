#include "housekeeping/new_year/unreset_archives.h"

#include <QLocale>
#include <algorithm>
#include <utility>

#include "core/client/client_files.h"
#include "core/dates.h"

namespace housekeeping {

QString unresetArchiveOf(const QString& stem, const QDate& yearEnd) {
    return stem + '_' + core::SayDate(yearEnd, 8) + "__.ZRX";
}

std::vector<UnresetArchive> unresetArchivesOf(const QString& stem) {
    std::vector<UnresetArchive> archives;
    for (const QString& path : core::unresetArchivesOf(stem)) {
        const QString date = path.section('_', -3, -3);
        const QDate yearEnd = QLocale::c().toDate(date, "d-MMM-yyyy");
        if (yearEnd.isValid()) archives.push_back({path, date, yearEnd});
    }
    return archives;
}

int closedLast(const std::vector<UnresetArchive>& archives, const QDate& yearEnd) {
    const auto last = std::ranges::max_element(archives, {}, [&](const UnresetArchive& archive) {
        return std::pair(archive.yearEnd < yearEnd, archive.yearEnd);
    });
    return int(last - archives.begin());
}

}  // namespace housekeeping
