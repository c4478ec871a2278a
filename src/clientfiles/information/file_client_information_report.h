// Prints the selected client's profile as it is stored, whatever Client Information holds back.
#pragma once

#include "printing/report_screen.h"

namespace clientfiles {

class FILE_CLIENT_INFORMATION_REPORT : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit FILE_CLIENT_INFORMATION_REPORT(const QString& caption);

   protected:
    void gen_report(printing::ReportRun& run) override;
};

}  // namespace clientfiles
