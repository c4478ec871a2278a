#include "housekeeping/backup/backup_contents.h"

#include <QLocale>

#include "core/progress_note.h"
#include "housekeeping/pieces.h"
#include "lookups/select.h"
#include "printing/report_form.h"

namespace housekeeping {

QString selectBackupFile(const QString& folder) {
    return lookups::SELECT({"Select Backup File", folder, lookups::FileType::ZIP});
}

tables::RowList contentsOf(const platform::ZipArchive& archive) {
    tables::RowList rows("FILENAME C(70), UNCFS N(18), DATE D, TIME C(8)");
    for (const platform::ZipArchive::Member& member : archive.members())
        rows.add(member.name.toUpper(), std::int64_t(member.size), member.time.date(),
                 QLocale::c().toString(member.time.time(), "hh:mm AP"));
    rows.sort("FILENAME");
    return rows;
}

void showContents(const QString& archive) {
    tables::RowList rows;
    QString reason = archive;
    try {
        const core::ProgressNote note(" Please Wait ... Reading contents of BACKUP file " +
                                      archive);
        rows = contentsOf(platform::ZipArchive(archive));
    } catch (const tables::TableError& error) {
        reason = reasonOf(error);
    }
    if (rows.isEmpty())
        return core::asking().tell("NO READABLE CONTENTS!",
                                   "The backup file holds no readable contents!\n\n" + reason);
    report_writer::Values values;
    values.set("lcRT_COMPANY", archive);
    printing::REPORT_FORM("ZipRpt", rows, values, "V", "Display Backup File Contents");
}

}  // namespace housekeeping
