// A table that is written beside the place where it will stand. Nobody sees anything of it before it
// is whole, and whatever goes wrong on the way, its files vanish again.
#pragma once

#include <memory>
#include <vector>

#include "tables/exchange.h"
#include "tables/table.h"

namespace tables {

class File;
class MemoFile;

class NewTable {
   public:
    // `header` is that of the table it replaces, where everything but the records stays.
    NewTable(const QString& path, std::shared_ptr<const Layout> layout, QByteArray header = {});
    ~NewTable();

    // A record of this layout, with its memos wherever they are now.
    void append(Record record);
    void addIndex(const QString& path, const std::vector<TagSpec>& tags);
    void dropFile(const QString& path);  // one that the old table had

    // In the place of `old`, which is open exclusively; without one, the place must be free.
    void putInPlace(Table old = {});

   private:
    struct Files : std::vector<Replacement> {
        ~Files();  // removes what does not stand in its place yet
    };

    QString madeFor(const QString& target);
    void writeBlock();

    const QString path_, belongsTo_;
    const std::shared_ptr<const Layout> layout_;
    QByteArray header_;
    Files files_;
    std::unique_ptr<File> file_;
    std::unique_ptr<MemoFile> memos_;
    struct Index {
        QString path;
        std::vector<TagSpec> tags;
    };
    std::vector<Index> indexes_;
    std::string block_;
    std::int64_t end_;
    RecordNumber count_ = 0;
};

}  // namespace tables
