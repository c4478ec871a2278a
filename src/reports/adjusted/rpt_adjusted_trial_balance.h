// Every account from its unadjusted balance to the adjusted one, in one of three formats. The format that
// the user saves is the one with which the screen opens.
#pragma once

#include "printing/report_screen.h"

namespace reports {

class RPT_ADJUSTED_TRIAL_BALANCE : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_ADJUSTED_TRIAL_BALANCE(const QString& caption = {});

   private:
    enum Format { None, Enumerated, Worksheet, Summarized };
    Format format() const { return Format(optiongrp_format->chosen()); }

    void addFormats();
    void restoreFormat();
    void saveFormat();
    void formatChanged();
    void testForDuplicates();
    void shown() override;
    void shownAgain() override { testForDuplicates(); }

    void gen_report(printing::ReportRun& run) override;
    void print_format1(printing::ReportRun& run);
    void print_format2(printing::ReportRun& run);
    void print_format3(printing::ReportRun& run);
    bool staysOpen(const printing::ReportRun&) const override { return format() == None; }

    classes::a_optiongroup* optiongrp_format;
    classes::a_checkbox *chkWPRef, *chkAccountTypes;
};

}  // namespace reports
