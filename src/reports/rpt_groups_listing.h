// The codes of one of the ten groups, and how many accounts have each.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_GROUPS_LISTING : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_GROUPS_LISTING(const QString& caption = {}, int group = 1);

   private:
    void gen_report(printing::ReportRun& run) override;

    classes::a_combobox* cboGroups;
};

}  // namespace reports
