#include "housekeeping/new_year/unreset_archives.h"

#include <QDir>
#include <QLocale>
#include <QRegularExpression>

#include "core/dates.h"
#include "core/files.h"

namespace housekeeping {

QString unresetArchiveOf(const QString& stem, const QDate& yearEnd) {
    return stem + '_' + core::SayDate(yearEnd, 8) + "__.ZRX";
}

std::vector<UnresetArchive> unresetArchivesOf(const QString& stem) {
    const QRegularExpression form("\\A" + QRegularExpression::escape(QFileInfo(stem).fileName()) +
                                      R"(_(\d\d?-[a-z]{3}-\d{4})__\.ZRX\z)",
                                  QRegularExpression::CaseInsensitiveOption);
    const QString folder = core::folderOf(stem);
    std::vector<UnresetArchive> archives;
    for (const QString& name : QDir(folder).entryList(QDir::Files, QDir::Name | QDir::IgnoreCase))
        if (const QString date = form.match(name).captured(1);
            QLocale::c().toDate(date, "d-MMM-yyyy").isValid())
            archives.push_back({folder + name, date});
    return archives;
}

}  // namespace housekeeping
