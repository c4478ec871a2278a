// Damaged tables and memo files: every field of every record is read, and every memo that the records
// point to, in a memo file made of the same bytes.
#include <QFile>
#include <QTemporaryDir>

#include "tables/cursor.h"

namespace {

using namespace tables;

void readRecords(const QString& path) {
    const Table table(path, {.readOnly = true, .ask = false, .withIndex = false});
    Cursor cursor(table);
    cursor.showDeleted();
    for (int i = 0; i < 50 && cursor.next(); ++i) {
        const Record& record = cursor.record();
        Record copy = table.newRecord();
        for (const Field& field : table.layout().fields()) {
            try {
                record.text(field);
                record.date(field);
                record.time(field);
                if (record.isReadable(field)) copy.set(field, record.value(field));
                sameValue(copy, record, field);
            } catch (const TableError&) {
            }
        }
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const QTemporaryDir folder;
    const QString path = folder.filePath("table.dbf");
    QFile::remove(path);
    QFile file(path);
    if (!file.open(QFile::WriteOnly)) return 0;
    file.write(reinterpret_cast<const char*>(data), qint64(size));
    file.close();
    for (const char* memos : {"table.fpt", "table.dbt"})
        QFile::link(path, folder.filePath(memos));
    try {
        readRecords(path);
    } catch (const TableError&) {
    }
    return 0;
}
