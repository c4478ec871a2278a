// The comparison over several years for the whole balance sheet, and for the whole income statement. No
// menu opens them.
#pragma once

#include "statements/comparisons/comparison_screen.h"

namespace statements {

class RPT_BALANCE_SHEET_COMPARISON : public ComparisonScreen {
    Q_OBJECT

   public:
    explicit RPT_BALANCE_SHEET_COMPARISON(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;
};

class RPT_PL_ANNUAL_COMPARISON : public ComparisonScreen {
    Q_OBJECT

   public:
    explicit RPT_PL_ANNUAL_COMPARISON(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;
};

}  // namespace statements
