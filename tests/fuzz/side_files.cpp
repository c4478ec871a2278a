// What a broken-off unit of work left behind, damaged in ways that its checksum does not show. Whoever
// opens the table undoes it without a crash, touches nothing outside the folder, and finds the indexes
// in step.
//
// An input is the state of the unit (1 byte) and what follows the head of the side file.
#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "tables/storage/table_file.h"
#include "tables/structure.h"
#include "tables/unit.h"
#include "tables/units/side_file.h"

using namespace tables;

namespace {

[[noreturn]] void wrong(const char* what) {
    std::fprintf(stderr, "%s\n", what);
    std::abort();
}

// A table of its own, with a few records, copied anew for each input.
class Original {
   public:
    Original() {
        const QString path = folder_.filePath("t.dbf");
        createTable(path, *Layout::parse("ACNO C(6), AMT N(9,2)"), {{"ACNO", "ACNO"}});
        const Table table(path);
        Unit::run(table, [&](Unit& unit) {
            for (int n = 1; n <= 5; ++n) {
                Record record = table.newRecord();
                record.set(table.field("ACNO"), QString::number(1000 + n));
                record.set(table.field("AMT"), Money::fromUnits(n));
                unit.append(table, record);
            }
        });
    }
    void copyTo(const QDir& folder) const {
        for (const QString& file : QDir(folder_.path()).entryList(QDir::Files))
            if (!QFile::copy(folder_.filePath(file), folder.filePath(file))) wrong("no room");
    }

   private:
    const QTemporaryDir folder_{"/dev/shm/fuzz-XXXXXX"};
};

QByteArray sideFile(const std::uint8_t* data, std::size_t size) {
    const QByteArray content(reinterpret_cast<const char*>(data) + 1, qsizetype(size - 1));
    // The marks at the end are in no checksum: one for the one table.
    const std::size_t length = std::size_t(std::max<qsizetype>(0, content.size() - 1));
    const auto number = [](std::uint64_t value, int bytes) {
        return QByteArray(reinterpret_cast<const char*>(&value), bytes);
    };
    return "ZVUNIT1\n" + QByteArray(1, char(data[0])) + number(length, 4) +
           number(SideFile::checksum(content.constData(), length), 8) + content;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    File::withoutFlush = true;
    static const Original original;
    static const QTemporaryDir outer("/dev/shm/fuzz-XXXXXX");
    const QDir folder(outer.filePath("client"));
    QDir(folder).removeRecursively();
    if (!folder.mkpath(".")) wrong("no room");
    original.copyTo(folder);
    QFile other(outer.filePath("other"));
    if (!other.open(QFile::WriteOnly)) wrong("no room");
    other.close();
    QFile side(folder.filePath(".t.dbf.unit"));
    if (!side.open(QFile::WriteOnly)) wrong("no room");
    side.write(sideFile(data, size));
    side.close();

    try {
        const Table table(folder.filePath("t.dbf"));
        for (const auto& index : table.file().indexes()) {
            index->check();
            AllRecords records(table.file());
            RecordNumber number;
            const char* bytes;
            while (records.next(number, bytes))
                if (!index->holds(number, bytes)) wrong("an index lacks a record");
        }
    } catch (const TableError&) {
    }
    const auto all = QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot;
    if (QDir(outer.path()).entryList(all, QDir::Name) != QStringList{"client", "other"})
        wrong("a side file reached outside its folder");
    return 0;
}
