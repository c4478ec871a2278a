// The income statement by itself: several years side by side, or the summary of one with its schedules.
#pragma once

#include "statements/proforma/proforma_screen.h"

namespace statements {

class RPT_INCOME_STATEMENT_PROFORMA : public ProformaScreen {
    Q_OBJECT

   public:
    explicit RPT_INCOME_STATEMENT_PROFORMA(const QString& caption = {});

   private:
    void addGrouping();
    void formatChanged() override;
    void groupingChanged();
    void gen_report(printing::ReportRun& run) override;
    void printCompilation(printing::ReportRun& run);
    bool staysOpen(const printing::ReportRun&) const override { return wasStopped_; }

    classes::a_spinner *spnPageNoStmt, *spnPageNoSchs;
    classes::a_checkbox *chkGroup, *chkPrimaryAsGroupCode;
    classes::a_combobox* cboGroups;
    bool wasStopped_ = false;  // the last run, at the warning
};

}  // namespace statements
