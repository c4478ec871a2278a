// The journals, those of cash with their bank accounts.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_JOURNALS_LISTING : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_JOURNALS_LISTING(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;
};

}  // namespace reports
