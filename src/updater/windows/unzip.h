// The two jobs on a package. The form itself is never shown; an extraction has a window with Cancel.
#pragma once

#include "updater/package/package.h"
#include "updater/windows/updater_base.h"

namespace updater {

class UNZIP : public xfrm {
   public:
    UNZIP(QWidget* parent, const QString& programName) : xfrm(parent), programName_(programName) {}

    bool extract(const Package& package, const QString& programFolder);  // see installFiles()
    // Of the program member, to the minute; nothing when there is none. This package is unchecked.
    std::optional<QDateTime> ltDT(const QString& package) const;

   private:
    const QString programName_;
};

}  // namespace updater
