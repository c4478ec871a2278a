// The steps of an exchange of files, which can be taken again after it was broken off.
#pragma once

#include <memory>
#include <vector>

#include "tables/exchange.h"
#include "tables/file.h"

namespace tables {

// The files that are to be exchanged, opened exclusively so that nobody writes into a file that is
// about to vanish. InUse when somebody has one open.
class Targets {
   public:
    // What belongs to `held` is open already.
    explicit Targets(const QStringList& files, std::vector<Table> held = {});
    // All that a broken-off exchange still has to do with.
    explicit Targets(const std::vector<Replacement>& files);

    const File* find(const QString& path) const;  // null: it is none of them
    void flush(const QString& path);
    // The note of the exchange, `sideFile`, lies beside the files as long as they can be reached.
    void exchange(const std::vector<Replacement>& files, const QString& sideFile);
    // Has exchange() begun to change anything?
    bool isBegun() const { return isBegun_; }

   private:
    void open(const QString& path);

    std::vector<Table> held_;
    std::vector<std::unique_ptr<File>> open_;
    bool isBegun_ = false;
};

}  // namespace tables
