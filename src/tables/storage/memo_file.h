// The memo file beside a table (.fpt; .dbt of older tables is read only).
//
// .fpt, numbers big-endian: next free block (4), 0 (2), block size (2), up to byte 512. A memo: kind
// (4; 1 is text), length (4), data, filled up to whole blocks.
#pragma once

#include <QByteArray>
#include <cstdint>
#include <memory>

#include "tables/layout.h"

namespace tables {

class File;

class MemoFile {
   public:
    enum class Kind { Fpt, DbtThree, DbtFour };
    // By the table's version, and the file that goes with a table: .fpt or .dbt in place of its
    // extension, .tbk beside a .bak so that a table and its copy do not share their memos.
    static Kind kindOf(const Layout& layout);
    static QString pathFor(const QString& table, const Layout& layout);

    MemoFile(std::unique_ptr<File> file, Kind kind);
    ~MemoFile();
    static std::unique_ptr<File> create(const QString& path,
                                        const QString& belongsTo = {});  // empty, block size 64

    // Empty for block 0. Blocks and lengths that point outside the file throw Damaged.
    QByteArray read(std::uint32_t block) const;
    // Writes a memo at the next free blocks and answers its first one; an empty text is block 0. What
    // a record held before stays where it is, so that a unit of work can go back to it; packing the
    // table drops it. Takes the memo file's lock for the moment.
    enum class Content { Picture = 0, Text = 1, Object = 2 };
    std::uint32_t append(const QByteArray& text, Content content = Content::Text);
    File& file() { return *file_; }

   private:
    std::unique_ptr<File> file_;
    Kind kind_;
    int blockSize_ = 64;
};

}  // namespace tables
