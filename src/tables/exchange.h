// Replaces a set of files at once: all or none, also when the program is killed in between.
#pragma once

#include <QString>
#include <QStringList>
#include <memory>
#include <vector>

#include "tables/table.h"
#include "tables/table_rules.h"

namespace tables {

struct Replacement {
    QString target;  // may not exist yet
    QString source;  // complete, in the same folder; empty: the target is removed
};

class File;
class SideFile;
class Targets;

// An exchange that takes a while to prepare. From its beginning on whoever wants to open a table of
// these sets waits until it is over. Broken off at any moment, it leaves either the old files or the
// new ones to whoever opens one of the tables next: the sets' side files tell him what to finish, or
// what to throw away (see recover()). Names are given as they stand on the disk; all lie in one folder.
class Exchange {
   public:
    // `made` may be written beside the tables, and vanishes unless it is put in its place.
    explicit Exchange(const std::vector<TableSet>& sets, const QStringList& made = {});
    ~Exchange();
    Exchange(const Exchange&) = delete;
    Exchange& operator=(const Exchange&) = delete;

    // Opens the files that will be replaced, renamed or removed, exclusively. Tables among them that
    // this process has open already, exclusively too, are handed over. Throws InUse, naming the file
    // that somebody else has open.
    void hold(const QStringList& files, std::vector<Table> held = {});
    // One of those, which cannot be opened a second time. Null for any other file.
    const File* held(const QString& path) const;

    // In this order. Once. The first file tells later whether it was begun: its source is gone then, or
    // the file itself where it was to be removed.
    void finish(const std::vector<Replacement>& files);

   private:
    void claim(const TableSet& set);
    void throwAwayMade();
    void close();

    const QStringList made_;
    std::vector<std::unique_ptr<SideFile>> sides_;
    std::unique_ptr<Targets> targets_;
};

// The same where everything is prepared.
void exchangeFiles(const TableSet& set, std::vector<Replacement> files, Table held = {});

}  // namespace tables
