// The trial balance with the totals of one set of group codes, and then the schedules of their sub-groups.
// The comparative one has a line for each group, beside the year before.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_GROUPED_TRIAL_BALANCE : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_GROUPED_TRIAL_BALANCE(const QString& caption = {})
        : RPT_GROUPED_TRIAL_BALANCE(caption, false) {}

   protected:
    RPT_GROUPED_TRIAL_BALANCE(const QString& caption, bool isComparative);

   private:
    void roundAsTheBookDoes();
    bool printsYearBefore() const { return isComparative_ || chkPriorYear->isChecked(); }
    bool omitsZeros() const { return chkZEROBAL && chkZEROBAL->isChecked(); }
    void gen_report(printing::ReportRun& run) override;
    void setTitle(printing::ReportRun& run, const QString& ofPart) const;
    void printGroups(printing::ReportRun& run, tables::RowList PRINREPORT);
    void printSubGroups(printing::ReportRun& run, tables::RowList PRINREPORT);

    const bool isComparative_;
    classes::a_combobox* cboGroups;
    classes::a_checkbox *chkSubSchedules, *chkRound, *chkSortByGroup, *chkPriorYear = nullptr;
};

class RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE : public RPT_GROUPED_TRIAL_BALANCE {
    Q_OBJECT

   public:
    explicit RPT_GROUPED_TRIAL_BALANCE_COMPARATIVE(const QString& caption = {})
        : RPT_GROUPED_TRIAL_BALANCE(caption, true) {}
};

}  // namespace reports
