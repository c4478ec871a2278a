// What the engine is told about tables it cannot know by itself: which ones belong together, where
// their indexes lie, what names a record. The program installs one object at its start; tables it
// says nothing about stand alone and use the index that their header announces.
#pragma once

#include <QList>
#include <QString>
#include <optional>
#include <vector>

#include "tables/index/index_file.h"

namespace tables {

class Table;
class Repair;

// Tables that change together. One unit of work at a time is open on a set; its owner holds a lock
// in the owner table.
struct TableSet {
    QString owner;     // full path of the table that carries the lock
    QString sideFile;  // full path of the note of an open unit; its folder is that of the tables
};

// A value that the undoing of a broken-off unit found changed by another program since, or that may
// be: it looks like the unit's, but others have appended records meanwhile.
struct Overwritten {
    QString table;
    RecordNumber number;
    QByteArray field;
};

// What a unit of work is about to do to one table.
struct Planned {
    QString table;
    QByteArrayList fields = {};  // that get other values, in appended records more than zeros
    bool appends = false;
    bool erases = false;  // or brings back
};

class TableRules {
   public:
    virtual ~TableRules() = default;

    // Nothing: the table is a set of its own.
    virtual std::optional<TableSet> setOf(const QString& table) const;

    // The same for files that are no tables, but are replaced, renamed and erased with a set.
    virtual std::optional<TableSet> setOfCompanion(const QString& file) const;

    // An index that the header does not announce, and the tags it must have. It is opened with the
    // table, and built when it is missing, stale or damaged.
    struct Index {
        QString path;
        std::vector<TagSpec> tags;
    };
    virtual std::optional<Index> indexOf(const QString& table) const;

    // The fields that name a record whatever its number, for the case that another program has
    // packed the table meanwhile. None: the number alone.
    virtual QList<QByteArray> keyOf(const QString& table) const;

    // The fields that hold codes, which are the same in any letter case: they are read and written in
    // capitals. Keys of indexes and the bytes of a record keep what is stored.
    virtual QList<QByteArray> codesOf(const QString& table) const;

    // Called by each unit of work before it writes, while nobody else can begin a unit on these tables. What
    // it throws ends the unit, and nothing is written.
    virtual void admit(const std::vector<Planned>& work) const;

    // Called at the end of such an undoing, before the note is removed: computes anew what depends
    // on the values in `found`. It may run twice.
    virtual void settle(Repair& repair, const std::vector<Overwritten>& found) const;
};

void setTableRules(const TableRules* rules);  // not owned; null for none
const TableRules& tableRules();

}  // namespace tables
