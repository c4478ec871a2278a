#include "tables/table.h"

#include <algorithm>

#include "tables/storage/table_file.h"

namespace tables {

namespace {

std::shared_ptr<TableFile> openFile(const QString& path, const OpenOptions& options) {
    if (!options.ask) return TableFile::open(path, options);
    return retrying([&] { return TableFile::open(path, options); });
}

}  // namespace

Table::Table(const QString& path, const OpenOptions& options)
    : file_(openFile(path, options)), readOnly_(options.readOnly || !options.withIndex) {}

std::vector<Table> Table::openAll(const QStringList& paths, const OpenOptions& options) {
    OpenOptions each = options;
    each.ask = false;  // nothing stays open while a person thinks about the busy one
    const auto openThem = [&] {
        std::vector<Table> tables;
        for (const QString& path : paths)
            tables.emplace_back(path, each);
        return tables;
    };
    return options.ask ? retrying(openThem) : openThem();
}

QStringList Table::openPaths() { return TableFile::openPaths(); }

bool Table::isFree(const QString& path) {
    try {
        TableFile::open(path, {.exclusive = true, .ask = false, .withIndex = false});
        return true;
    } catch (const TableError& error) {
        if (error.trouble == Trouble::InUse) return false;
        throw;
    }
}

const QString& Table::path() const { return file_->path(); }
const Layout& Table::layout() const { return *file_->layout(); }
bool Table::isReadOnly() const { return readOnly_ || file_->isReadOnly(); }
bool Table::isMemoFileMissing() const { return file_->areMemosMissing(); }

std::vector<TagSpec> Table::tags() const {
    std::vector<TagSpec> tags;
    for (const auto& index : file_->indexes())
        for (const IndexFile::Tag& tag : index->tags())
            tags.push_back(tag.spec);
    return tags;
}

RecordNumber Table::recordCount() const { return file_->count(); }

RecordNumber Table::liveCount() const {
    AllRecords records(*file_);
    RecordNumber number, live = 0;
    const char* bytes;
    while (records.next(number, bytes))
        live += *bytes != '*';
    return live;
}

bool Table::isWhole() const { return file_->isWhole(); }

QDateTime Table::lastWrite() const { return file_->file().lastWrite(); }

Record Table::newRecord() const { return Record(file_->layout()); }

Record Table::record(RecordNumber number) const {
    if (number == 0 || number > file_->count())
        throw TableError(Trouble::NotFound, path(), QString("there is no record %1").arg(number));
    Record record;
    file_->read(number, record);
    return record;
}

void Table::rebuildIndexes() { file_->rebuildIndexes(); }

bool Table::mendIndex(QByteArrayView tag) const {
    const auto [index, place] = file_->useTag(tag);
    const RecordNumber records = file_->count();
    if (index.entries(place) >= records) return false;
    file_->rebuildIndex(index);
    return true;
}

}  // namespace tables
