// The accounts with their codes in one of the ten groups.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_GROUPED_ACCOUNTS_LISTING : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_GROUPED_ACCOUNTS_LISTING(const QString& caption = {});

   private:
    void gen_report(printing::ReportRun& run) override;

    classes::a_combobox* cboGroups;
    classes::a_checkbox *chkSortByGroup, *chkAcctTypes;
};

}  // namespace reports
