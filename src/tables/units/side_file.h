// The side file of a set of tables: what an open unit of work is about to write, or which files are
// being exchanged. It is on the disk before the first table is touched and gone when nothing is left
// to undo or to finish.
//
// Numbers are little-endian; a text has its length (2 bytes) in front.
//
//     0  "ZVUNIT1\n"
//     8  'O' open, 'W' everything is written though perhaps not on the disk, 'F' it failed and is to be
//        undone
//     9  length of all that follows (4) and its checksum (8). They do not fit a half-written file:
//        no table had been touched then.
//    21  number of tables (4); for each one
//            file name, record length (4), records before the unit (4)
//            number of fields (2): name, offset (2), width (2), 1 if it helps to name a record (1)
//            number of values (4): record number (4), field (2), bytes before, bytes after
//            number of appended records (4) and their bytes
//        number of files to exchange (4): name of the target, name of the source
//   end  for each table how far the unit came: '-' nowhere, 'C' it changes records, 'A' it appends the
//        new ones. Whoever undoes it settles that where it is in doubt: 'n' and 'c' stand for '-' and
//        'C' then. These bytes are in no checksum.
//
// Fields that name a record are noted for each record that is changed, whether they change or not.
// The deletion mark is a field without a name at offset 0.
#pragma once

#include <QByteArray>
#include <QString>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "tables/exchange.h"
#include "tables/file.h"
#include "tables/record.h"

namespace tables {

// What a side file says, with full paths. The bytes belong to the note's maker, or to the side file it
// was read from.
struct Note {
    struct Field {
        QByteArray name;
        int offset;
        int width;
        bool namesRecord;
    };
    struct Value {  // of one field in one record; those of a record stand together
        RecordNumber number;
        int field;
        std::string_view before;
        std::string_view after;
    };
    struct Table {
        QString path;
        int recordLength = 0;
        RecordNumber count = 0;  // before the unit
        std::vector<Field> fields;
        std::vector<Value> values;
        std::string_view appended;

        bool isBegun = false;     // records may have been changed
        bool isAppended = false;  // the new ones may be there
        bool isDecided = false;   // by somebody who undid the unit in part
        // Not noted: the indexes are in step with the records and need not be built anew.
        bool indexesAreCurrent = false;
    };
    enum class State : char { Open = 'O', Written = 'W', Failed = 'F' };
    State state = State::Open;
    std::vector<Table> tables;
    std::vector<Replacement> exchange;
};

class SideFile {
   public:
    // Returns when the note would outlast a stopped machine, unless that is for later. On failure there
    // is no side file.
    static SideFile create(const TableSet& set, const Note& note, Flush flush = Flush::Now);
    // Says something else from now on. Nobody reads half of it.
    void renew(const Note& note);
    void clear();  // says nothing any more; works on a full disk
    // The one that somebody left; nothing when there is none any more. InUse while its maker lives.
    static std::optional<SideFile> open(const QString& path);

    // Nothing when it was not written to its end: no table had been touched then.
    const std::optional<Note>& note() const { return note_; }
    const QByteArray& content() const { return content_; }  // as it was when it was opened
    const File& file() const { return *file_; }

    // How far the unit came with a table.
    void setBegun(std::size_t table) { mark(table, 'C'); }
    void setAppended(std::size_t table) { mark(table, 'A'); }
    // Settles for each table whether the unit has appended its records, and flushes that: nobody who
    // goes on after us decides it again.
    void decide(const std::vector<bool>& isAppended);

    void setState(Note::State state);
    void setFailed();  // when this returns, nobody will keep the unit
    static std::uint64_t checksum(const char* bytes, std::size_t length);
    void remove();

   private:
    explicit SideFile(std::unique_ptr<File> file) : file_(std::move(file)) {}
    void mark(std::size_t table, char progress);

    std::unique_ptr<File> file_;  // opened exclusively: the mark ends with the process
    QByteArray content_;
    std::int64_t marksAt_ = 0;
    std::optional<Note> note_;
};

}  // namespace tables
