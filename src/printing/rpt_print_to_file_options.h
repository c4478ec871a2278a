// Asks into which file a report is written, and whether that is opened or mailed afterwards. It begins
// with what was chosen the last time.
#pragma once

#include "printing/file_options_screen.h"

namespace printing {

class RPT_PRINT_TO_FILE_OPTIONS : public FileOptionsScreen {
    Q_OBJECT

   public:
    explicit RPT_PRINT_TO_FILE_OPTIONS(const FileOptions& proposed, bool llPDFOnly = false,
                                       bool llTextOnly = false);

    bool llContinuePrinting = false;

   private:
    void setToDataFolder();
    bool hasProgramForType();
    void confirm(bool llEmail);
};

}  // namespace printing
