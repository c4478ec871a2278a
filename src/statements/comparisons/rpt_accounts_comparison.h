// Some accounts of a book with their change from year to year: two years on one line, or a line for each
// of up to ten.
#pragma once

#include "statements/comparisons/comparison_screen.h"

namespace statements {

class RPT_ACCOUNTS_COMPARISON : public ComparisonScreen {
    Q_OBJECT

   public:
    explicit RPT_ACCOUNTS_COMPARISON(const QString& caption = {});

   private:
    void addInclude();
    void includeChanged();
    void listCodes();
    void yearsLimited() override;
    core::AccountChoice choice() const;
    void gen_report(printing::ReportRun& run) override;
    void two_year(printing::ReportRun& run, const QString& layoutName) const;

    classes::a_optiongroup *opgInclude, *opgFormat;
    classes::a_combobox *cboACType, *cboGroups, *cboGroupCode;
    classes::a_checkbox* chkGroupTotals;
};

}  // namespace statements
