// Small tables for tests, written as another program would leave them.
#pragma once

#include <QFileInfo>
#include <QTemporaryDir>
#include <functional>
#include <vector>

#include "tables/index/index_file.h"
#include "tables/layout.h"
#include "tables/record.h"
#include "tables/storage/memo_file.h"
#include "tables/storage/table_file.h"
#include "tables/table_rules.h"

namespace tables {

using Rows = std::vector<std::function<void(Record&)>>;

// A row with these values in the table's first fields.
template <class... Values>
std::function<void(Record&)> row(Values... values) {
    return [=](Record& record) {
        auto field = record.layout().fields().begin();
        (record.set(*field++, values), ...);
    };
}

class RowBytes : public IndexFile::Source {
   public:
    RowBytes(const std::string& bytes, std::size_t length) : bytes_(bytes), length_(length) {}
    bool next(RecordNumber& number, const char*& bytes) override {
        if (number_ * length_ >= bytes_.size()) return false;
        bytes = bytes_.data() + number_ * length_;
        number = ++number_;
        return true;
    }

   private:
    const std::string& bytes_;
    const std::size_t length_;
    RecordNumber number_ = 0;
};

// With its memo file, and with a structural index when there are tags.
inline QString makeTable(const QString& path, std::string_view fields, const Rows& rows,
                         const std::vector<TagSpec>& tags = {},
                         Layout::Kind kind = Layout::Kind::Own) {
    const auto layout = Layout::parse(fields, kind);
    std::string records;
    for (const auto& fill : rows) {
        Record record(layout);
        fill(record);
        records += record.bytes();
    }
    const QByteArray header = layout->headerBytes(std::uint32_t(rows.size()), !tags.empty());
    const auto file = File::create(path);
    file->write(0, header.data(), std::size_t(header.size()));
    file->write(header.size(), (records + '\x1A').data(), records.size() + 1);
    if (layout->hasMemos()) MemoFile::create(MemoFile::pathFor(path, *layout));
    if (!tags.empty()) {
        const QFileInfo info(path);
        const auto index = File::create(info.path() + '/' + info.completeBaseName() + ".cdx");
        RowBytes source(records, std::size_t(layout->recordLength()));
        IndexFile::build(*index, layout, tags, source);
    }
    return path;
}

// An index that the header does not announce, for every table of one extension.
class IndexRules : public TableRules {
   public:
    IndexRules(const char* table, const char* index, std::vector<TagSpec> tags)
        : table_(table), index_(index), tags_(std::move(tags)) {
        setTableRules(this);
    }
    ~IndexRules() override { setTableRules(nullptr); }

    std::optional<Index> indexOf(const QString& table) const override {
        if (!table.endsWith(table_, Qt::CaseInsensitive)) return {};
        return Index{table.chopped(table_.size()) + index_, tags_};
    }

   private:
    const QString table_, index_;
    const std::vector<TagSpec> tags_;
};

// Writes as a program does that keeps the indexes current.
inline void append(TableFile& file, const Record& record) {
    const auto lock = file.lockHeader();
    const RecordNumber number = file.count() + 1;
    file.append(1, record.bytes().data());
    const IndexFile::Change change{number, nullptr, record.bytes().data()};
    file.updateIndexes({&change, 1});
}

inline void change(TableFile& file, const Record& record) {
    const auto lock = file.lockRecords(record.number(), 1);
    Record before;
    file.read(record.number(), before);
    file.write(record.number(), 1, record.bytes().data());
    const IndexFile::Change change{record.number(), before.bytes().data(), record.bytes().data()};
    file.updateIndexes({&change, 1});
}

}  // namespace tables
