// The older, smaller way to ask for a report's file: without mail, and without what was chosen the last
// time. No screen opens it.
#pragma once

#include "printing/file_options_screen.h"

namespace printing {

class GEN_REPORT_PTF : public FileOptionsScreen {
    Q_OBJECT

   public:
    explicit GEN_REPORT_PTF(const FileOptions& proposed);

    std::optional<bool> llOk2Continue;  // the close box leaves it as the caller has it

   private:
    void giveUp() override;
};

}  // namespace printing
