// The steps of an exchange of files, which can be taken again after it was broken off.
#pragma once

#include <memory>
#include <vector>

#include "tables/exchange.h"
#include "tables/file.h"

namespace tables {

// The files that are to be replaced, opened exclusively so that nobody writes into a file that is
// about to vanish. InUse when somebody has one open.
class Targets {
   public:
    // What belongs to `held` is open already.
    explicit Targets(const std::vector<Replacement>& files, Table held = {});
    void exchange(const std::vector<Replacement>& files);

   private:
    Table held_;
    std::vector<std::unique_ptr<File>> open_;
};

}  // namespace tables
