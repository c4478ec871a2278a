// Starts the tutorial, on the maker's site or from the program's folder, and copies the sample client with
// which it works.
#pragma once

#include "classes/a_form.h"
#include "platform/system_name.h"

namespace shell {

class tutorial_options : public classes::a_form {
    Q_OBJECT

   public:
    tutorial_options();

    // For a tutorial whose videos come on a disc: the only drive, or the first of several that has them.
    static QString videoDrive(const QStringList& drives = platform::cdDrives());

   private:
    void copySampleFiles();
};

}  // namespace shell
