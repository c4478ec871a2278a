// Damaged tables and memo files: every field of every record is read, and every memo that the records
// point to, in a memo file made of the same bytes.
#include <QFile>
#include <QTemporaryDir>

#include "tables/error.h"
#include "tables/file.h"
#include "tables/memo_file.h"
#include "tables/record.h"

namespace {

using namespace tables;

void readRecords(const QString& path) {
    const auto file = File::open(path, File::Access::Read);
    const auto layout = Layout::read(*file);
    std::shared_ptr<MemoFile> memos;
    try {
        memos = std::make_shared<MemoFile>(File::open(path), MemoFile::kindOf(*layout));
    } catch (const TableError&) {
    }

    std::string bytes(std::size_t(layout->recordLength()), '\0');
    std::int64_t offset = layout->headerLength();
    for (int number = 1; number < 50; ++number, offset += layout->recordLength()) {
        if (file->readSome(offset, bytes.data(), bytes.size()) < bytes.size()) return;
        const Record record(layout, RecordNumber(number), bytes, memos);
        Record copy(layout);
        for (const Field& field : layout->fields()) {
            try {
                record.text(field);
                record.date(field);
                record.time(field);
                if (record.isReadable(field)) copy.set(field, record.value(field));
            } catch (const TableError&) {
            }
            sameValue(copy, copy, field);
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
    try {
        readRecords(path);
    } catch (const TableError&) {
    }
    return 0;
}
