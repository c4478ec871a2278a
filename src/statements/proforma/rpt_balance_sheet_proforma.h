// The balance sheet by itself: several years side by side, or one compiled on one page or two.
#pragma once

#include "statements/proforma/proforma_screen.h"

namespace statements {

class RPT_BALANCE_SHEET_PROFORMA : public ProformaScreen {
    Q_OBJECT

   public:
    explicit RPT_BALANCE_SHEET_PROFORMA(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;

    classes::a_spinner* spnPageNumber;
};

}  // namespace statements
