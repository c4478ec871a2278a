// What an index should hold, computed from its records, and what it does hold.
#pragma once

#include <QFile>
#include <QFileInfo>
#include <QTemporaryDir>
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "tables/index/index_file.h"

namespace tables {

// Records in memory, all of one layout.
class Records : public IndexFile::Source {
   public:
    bool next(RecordNumber& number, const char*& bytes) override {
        if (at_ == all.size()) return false;
        bytes = all[at_].data();
        number = RecordNumber(++at_);
        return true;
    }
    void rewind() { at_ = 0; }

    std::vector<std::string> all;

   private:
    std::size_t at_ = 0;
};

// Every record that belongs into a tag, in its order, with the key that its fields give.
using Entries = std::vector<std::pair<std::string, RecordNumber>>;
template <class Table>
Entries expected(const IndexFile::Tag& tag, Table&& recordAt, RecordNumber count) {
    Entries entries;
    for (RecordNumber number = 1; number <= count; ++number) {
        const char* record = recordAt(number);
        if (tag.filter && !tag.filter->isTrue(record)) continue;
        std::string key(std::size_t(tag.keyLength), '\0');
        tag.key->evaluate(record, key.data());
        entries.emplace_back(key, number);
    }
    std::sort(entries.begin(), entries.end());
    return entries;
}

inline Entries stored(IndexFile& index, int tag) {
    Entries entries;
    TagWalk walk(index, tag);
    for (bool more = walk.first(); more; more = walk.next())
        entries.emplace_back(walk.key(), walk.record());
    return entries;
}

// Of a sample, which stays as it is.
inline std::unique_ptr<IndexFile> openCopy(const QTemporaryDir& folder, const QString& path,
                                           const std::shared_ptr<const Layout>& layout) {
    const QString copy = folder.filePath(QFileInfo(path).fileName());
    QFile::copy(path, copy);
    QFile::setPermissions(copy, QFile::ReadOwner | QFile::WriteOwner);
    return IndexFile::open(File::open(copy), layout);
}

}  // namespace tables
