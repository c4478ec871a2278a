// Compound indexes: whatever stands in the file, every walk through it ends, changes are taken in or
// refused, and after it was built anew all is well.
#include <QFile>
#include <QTemporaryDir>
#include <cstdlib>

#include "tables/error.h"
#include "tables/index/index_file.h"

using namespace tables;

namespace {

const auto layout = Layout::parse(
    "PK N(5), ACNO C(20), ACNA C(40), ACTNO N(3), AMT N(17,2), SETUP D, OK L, AT T, "
    "ROOMNAME C(10), FACILITY C(10), LOCATION C(10), COLOUR C(6), LENGTH N(2), WIDTH N(2), "
    "HEIGHT N(2), WEIGHT N(3), QUANTITY N(2), NAME C(20), AGE N(3), BIRTH_DATE D");

class Records : public IndexFile::Source {
   public:
    Records() {
        for (int i = 1; i <= 40; ++i) {
            Record record(layout);
            record.set(layout->field("PK"), i);
            record.set(layout->field("ACNO"), QString::number(i * 7919 % 1000));
            record.set(layout->field("ACNA"), QString(i % 41, QChar('a' + i % 3)));
            record.set(layout->field("ROOMNAME"), QString::number(i % 5));
            record.set(layout->field("AMT"), Money::fromCents(i * 997 % 500 - 250));
            record.set(layout->field("SETUP"), QDate(2020, 1, 1).addDays(i * 31 % 90));
            bytes.push_back(record.bytes());
        }
    }
    bool next(RecordNumber& number, const char*& record) override {
        if (at == bytes.size()) return false;
        record = bytes[at].data();
        number = RecordNumber(++at);
        return true;
    }

    std::vector<std::string> bytes;
    std::size_t at = 0;
};

template <class Work>
void orDamaged(Work&& work) {
    try {
        work();
    } catch (const TableError& error) {
        if (error.trouble != Trouble::Damaged && error.trouble != Trouble::UnknownKind) throw;
    }
}

void walk(IndexFile& index, int tag, std::size_t most) {
    TagWalk walk(index, tag);
    std::size_t steps = 0;
    for (bool more = walk.first(); more; more = walk.next())
        if (++steps > most) std::abort();
    std::string key(walk.isPlaced() ? walk.key() : "");
    for (bool more = walk.last(); more; more = walk.previous())
        if (++steps > 2 * most) std::abort();
    walk.findFirst(key.substr(0, 3));
    walk.findLast(key);
    walk.findFrom(key, 5);
}

void change(IndexFile& index, Records& records) {
    std::vector<IndexFile::Change> changes;
    for (std::size_t i = 0; i < records.bytes.size(); ++i)
        changes.push_back({RecordNumber(1000 + i), nullptr, records.bytes[i].data()});
    index.update({changes.data(), 1});
    index.update(changes);
    changes[0] = {1000, records.bytes[0].data(), records.bytes[1].data()};
    index.update({changes.data(), 1});
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static const QTemporaryDir folder("/dev/shm/fuzz-XXXXXX");
    const QString path = folder.filePath("damaged.cdx");
    File::withoutFlush = true;
    QFile file(path);
    if (!file.open(QFile::WriteOnly | QFile::Truncate)) std::abort();
    file.write(reinterpret_cast<const char*>(data), qint64(size));
    file.close();

    static Records records;
    std::unique_ptr<IndexFile> index;
    orDamaged([&] {
        index = IndexFile::open(File::open(path), layout);
        for (int tag = 0; tag < int(index->tags().size()); ++tag)
            orDamaged([&] { walk(*index, tag, size); });
        orDamaged([&] { index->holds(1, records.bytes[0].data()); });
        orDamaged([&] { index->check(); });
        orDamaged([&] { change(*index, records); });
        for (int tag = 0; tag < int(index->tags().size()); ++tag)
            orDamaged([&] { walk(*index, tag, size + 100'000); });
    });

    records.at = 0;
    const std::vector<TagSpec> tags = {{"ACNO", "UPPER(ACNO)"}, {"NEW", "ACNA+STR(AMT,12,2)"}};
    if (index)
        index->rebuild(tags, records);
    else
        index = IndexFile::renew(File::open(path), layout, tags, records);
    index->check();
    if (index->tags().size() != 2 || !index->holds(40, records.bytes[39].data())) std::abort();
    change(*index, records);
    index->check();
    return 0;
}
