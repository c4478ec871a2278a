// Which tables are written together, and who may write them now.
#pragma once

#include <memory>
#include <optional>

#include "tables/storage/table_file.h"
#include "tables/table_rules.h"

namespace tables {

// What the table rules say, or the table alone.
TableSet setOf(const QString& table);
bool hasSideFile(const TableSet& set);

// Held for one unit of work, or for the undoing of one. It stands on bytes of the owner table that no
// other program uses, so that these go on writing, and it ends with the process.
class SetLock {
   public:
    // Waits for a limited time, then throws InUse.
    static SetLock take(const TableSet& set);
    // Nothing while somebody else has it.
    static std::optional<SetLock> tryTake(const TableSet& set);
    // Does this process have it, so that a side file is its own?
    static bool isHeldHere(const TableSet& set);

    SetLock(SetLock&&) = default;
    SetLock& operator=(SetLock&&) = delete;
    ~SetLock();

   private:
    // The owner table's file: this process's own, where it has the table open, or one just for this.
    struct Owner {
        explicit Owner(const TableSet& set);
        File* operator->() const { return table ? &table->file() : file.get(); }
        std::shared_ptr<TableFile> table;
        std::unique_ptr<File> file;
    };
    SetLock(const TableSet& set, std::optional<Owner> owner, File::Lock lock);

    std::optional<Owner> owner_;  // none: there is no such table (yet)
    File::Lock lock_;
    std::unique_ptr<QString> sideFile_;
};

}  // namespace tables
