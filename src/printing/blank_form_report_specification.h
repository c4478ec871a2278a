// The model of all report screens; its sample is the chart of accounts with the balances of one book. No
// menu opens it.
#pragma once

#include "printing/report_screen.h"

namespace printing {

class blank_form_report_specification : public ReportScreen {
    Q_OBJECT

   public:
    explicit blank_form_report_specification(const QString& caption = {}, bool llPTF = false);

   private:
    void gen_report(ReportRun& run) override;
};

}  // namespace printing
