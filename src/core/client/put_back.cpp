#include "core/client/put_back.h"

#include <QFile>

#include "core/files.h"
#include "tables/set_lock.h"
#include "tables/unit.h"

namespace core {

namespace {

// A unit of work that was broken off cannot be undone in a damaged table, and its side file would keep
// everybody from the client file for good. It stands aside meanwhile, and goes with the old tables.
class HopelessUnit {
   public:
    explicit HopelessUnit(const QString& stem)
        : side_(tables::setOf(memberPath(stem, Member::COPRO)).sideFile) {
        try {
            tables::recover(memberPath(stem, Member::COPRO));
        } catch (const tables::TableError& error) {
            if (!isDamage(error.trouble)) throw;
            tables::renameOver(side_, aside_ = side_ + "~");
        }
    }
    ~HopelessUnit() {
        if (aside_.isEmpty()) return;
        // Another side file there is that of an exchange which has begun.
        if (isOver || !QFile::rename(aside_, side_)) QFile::remove(aside_);
    }
    HopelessUnit(const HopelessUnit&) = delete;

    bool isOver = false;

   private:
    const QString side_;
    QString aside_;
};

}  // namespace

bool putBack(const QString& stem, const QString& source, NewClientFile::Others others,
             const AskedClientFile& replaced, const std::function<bool(NewClientFile&)>& bring) {
    HopelessUnit brokenOff(stem);
    NewClientFile made(stem);
    replaced.requireUnchanged();
    if (!bring(made)) return false;
    requireWholeClientFile(made.stem(), source);
    // Older releases know one closing account, which stands in the profile. Those of today are another year's.
    if (!exists(memberPath(made.stem(), Member::ACCLOSE))) Make_B(Member::ACCLOSE, made.stem());
    made.putInPlace(others);
    return brokenOff.isOver = true;
}

}  // namespace core
