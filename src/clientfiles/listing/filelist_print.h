// Prints the File Listing in the order in which it is shown.
#pragma once

#include "clientfiles/listing/listed_rows.h"
#include "printing/report_screen.h"

namespace clientfiles {

class FILELIST_PRINT : public printing::ReportScreen {
   public:
    FILELIST_PRINT(const tables::RowList& rows, const SortOrder& order,
                   const QString& caption = "File Listing");

   private:
    void gen_report(printing::ReportRun& run) override;
    bool staysOpen(const printing::ReportRun& run) const override { return run.wasCancelled(); }

    const tables::RowList& rows_;
    const SortOrder& order_;
    classes::a_checkbox* chkDetail;
};

}  // namespace clientfiles
