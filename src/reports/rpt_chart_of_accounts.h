// The accounts with their types, and with the beginning or adjusted balances of a book, or none.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_CHART_OF_ACCOUNTS : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_CHART_OF_ACCOUNTS(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;

    classes::a_optiongroup* opgInclBalances;
};

}  // namespace reports
