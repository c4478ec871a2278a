#pragma once

#include <sys/types.h>

#include <QString>
#include <string>

namespace tables {

// Another process that has the client file open from the beginning.
class Neighbour {
   public:
    explicit Neighbour(const QString& folder);
    ~Neighbour();
    // Posts an entry, and tells what is then wrong with the client file.
    std::string postAndCheck(unsigned seed);

   private:
    pid_t process_;
    int orders_[2];
    int answers_[2];
};

}  // namespace tables
