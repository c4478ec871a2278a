// Two adjusted trial balances with their differences: any book and year against any other.
#pragma once

#include "printing/report_screen.h"

namespace statements {

class RPT_TB_COMPARISON : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_TB_COMPARISON(const QString& caption = {});

   private:
    struct Side {
        classes::a_books* cboBook;
        classes::a_period* cboPeriod;
    };
    static QWidget* makeSide(const QString& caption, const Side& side);
    void gen_report(printing::ReportRun& run) override;

    const Side first_, second_;
    classes::a_checkbox* chkAcctType;
};

}  // namespace statements
