// The accounts with the documents that support them.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_DOCUMENTS : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_DOCUMENTS(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;

    classes::a_checkbox *chkExclude, *chkNotes;
};

}  // namespace reports
