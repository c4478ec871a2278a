// A table with its memo file and its index, any of them damaged. Whatever stands in them, they are
// read, searched and written without a crash; an index that was built anew is right, and stays right.
//
// An input is a table alone, or all three: 'P', the kind of index ('c' one that the table announces,
// 'x' one with an extension of its own), 6 bytes unused, the lengths of index and memo file (4 bytes
// each, little-endian), then index, memo file and table.
#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "tables/cursor.h"
#include "tables/storage/table_file.h"
#include "tables/structure.h"
#include "tables/unit.h"

using namespace tables;

namespace {

[[noreturn]] void wrong(const char* what) {
    std::fprintf(stderr, "%s\n", what);
    std::abort();
}

class Rules : public TableRules {
   public:
    std::optional<Index> indexOf(const QString& table) const override {
        if (!table.endsWith(".b2")) return {};
        return Index{table + "x",
                     {{"ACNO", "UPPER(ACNO)"}, {"AMT", "AMT"}, {"NAME", "UPPER(ALLTRIM(NAME))"}}};
    }
};

void write(const QString& path, std::span<const std::uint8_t> bytes) {
    QFile file(path);
    if (!file.open(QFile::WriteOnly)) wrong("no room for the files");
    file.write(reinterpret_cast<const char*>(bytes.data()), qint64(bytes.size()));
}

// Answers the path of the table.
QString unpack(const QDir& folder, std::span<const std::uint8_t> input) {
    if (input.size() < 16 || input[0] != 'P') {
        write(folder.filePath("t.dbf"), input);
        return folder.filePath("t.dbf");
    }
    const bool announced = input[1] == 'c';
    auto rest = input.subspan(16);
    const auto part = [&](int lengthAt) {
        std::uint32_t length;
        std::memcpy(&length, input.data() + lengthAt, sizeof length);
        const auto part = rest.first(std::min<std::size_t>(length, rest.size()));
        rest = rest.subspan(part.size());
        return part;
    };
    write(folder.filePath(announced ? "t.cdx" : "t.b2x"), part(8));
    write(folder.filePath("t.fpt"), part(12));
    const QString table = folder.filePath(announced ? "t.dbf" : "t.b2");
    write(table, rest);
    return table;
}

// Damage is answered by a TableError, and the rest is tried all the same.
template <class Work>
bool succeeds(Work&& work) {
    try {
        work();
        return true;
    } catch (const TableError&) {
        return false;
    }
}

void readEverything(const Table& table) {
    Cursor cursor(table);
    cursor.showDeleted();
    for (bool more = cursor.first(); more; more = cursor.next())
        for (const Field& field : table.layout().fields())
            succeeds([&] { cursor.record().value(field); });
}

void walkAndSeek(const Table& table, const TagSpec& tag) {
    Cursor cursor(table, tag.name);
    const RecordNumber most = table.recordCount();
    RecordNumber met = 0;
    for (bool more = cursor.first(); more; more = cursor.next())
        if (++met > most) wrong("more entries than records");
    met = 0;
    for (bool more = cursor.last(); more; more = cursor.previous())
        if (++met > most) wrong("more entries than records");
    cursor.seek("1");
    cursor.seek(Value(Decimal(100, 0)));
}

void change(const Table& table) {
    if (table.recordCount() == 0) return;
    const RecordNumber number = table.recordCount() / 2 + 1;
    Record record = table.record(number);
    const Record before = record;
    for (const Field& field : table.layout().fields())
        succeeds([&] {
            if (field.isText() || field.isMemo())
                record.set(field, "Changed");
            else
                record.set(field, 7);
        });
    succeeds([&] { tables::change(table, before, record); });
    succeeds([&] { append(table, record); });
    succeeds([&] { erase(table, number); });
}

// Every tag holds every record under its key, in order.
void expectRight(IndexFile& index, int place, const std::vector<std::string>& records) {
    const IndexFile::Tag& tag = index.tags()[std::size_t(place)];
    if (!tag.isUnderstood() || tag.spec.unique) return;
    std::vector<std::pair<std::string, RecordNumber>> expected;
    RecordNumber number = 0;
    for (const std::string& record : records) {
        ++number;
        if (tag.filter && !tag.filter->isTrue(record.data())) continue;
        std::string key(std::size_t(tag.keyLength), '\0');
        tag.key->evaluate(record.data(), key.data());
        expected.emplace_back(key, number);
    }
    std::sort(expected.begin(), expected.end());
    TagWalk walk(index, place);
    std::size_t met = 0;
    for (bool more = walk.first(); more; more = walk.next(), ++met)
        if (met >= expected.size() || expected[met].first != walk.key() ||
            expected[met].second != walk.record())
            wrong("an index that was built anew has another order than its table");
    if (met != expected.size()) wrong("an index that was built anew lacks records");
}

void expectRightIndexes(const Table& table) {
    std::vector<std::string> records;
    AllRecords all(table.file());
    RecordNumber number;
    const char* bytes;
    while (all.next(number, bytes))
        records.emplace_back(bytes, std::size_t(table.layout().recordLength()));
    for (const auto& index : table.file().indexes()) {
        try {
            index->check();
            for (int tag = 0; tag < int(index->tags().size()); ++tag)
                expectRight(*index, tag, records);
        } catch (const TableError& error) {
            wrong(error.what());
        }
    }
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const QTemporaryDir folder("/dev/shm/fuzz-XXXXXX");
    static const Rules rules;
    setTableRules(&rules);
    File::withoutFlush = true;
    const QDir files(folder.path());
    for (const QString& old : files.entryList(QDir::Files))
        QFile::remove(files.filePath(old));
    const QString path = unpack(files, {data, size});
    succeeds([&] {
        const Table table(path);
        succeeds([&] { readEverything(table); });
        for (const TagSpec& tag : table.tags())
            succeeds([&] { walkAndSeek(table, tag); });
        succeeds([&] { change(table); });
        if (!succeeds([&] { table.file().rebuildIndexes(); })) return;
        expectRightIndexes(table);
        succeeds([&] { change(table); });
        expectRightIndexes(table);
    });
    succeeds([&] {
        packTable(path);
        expectRightIndexes(Table(path));
    });
    return 0;
}
