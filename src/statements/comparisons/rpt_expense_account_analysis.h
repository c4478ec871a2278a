// The expenses of a year and of the year before, each against that year's sales, which the screen shows.
#pragma once

#include "printing/report_screen.h"
#include "statements/comparisons/expense_rows.h"

namespace statements {

// Accounts are chosen by their type, or by a code of a set. The first of the codes stands for all.
class AnalysedAccountsBox : public classes::a_optiongroup {
    Q_OBJECT

   public:
    struct Names {
        const char *options, *sets, *codes;
    };
    AnalysedAccountsBox(Names names, const QString& caption, const QStringList& options);

    AnalysedAccounts accounts() const;
    std::function<void()> accountsChanged = [] {};

   private:
    void listCodes();

    classes::a_combobox *const sets_, *const codes_;
};

class RPT_EXPENSE_ACCOUNT_ANALYSIS : public printing::ReportScreen {
    Q_OBJECT

   public:
    explicit RPT_EXPENSE_ACCOUNT_ANALYSIS(const QString& caption = {});

   private:
    void addSales();
    void addPercentLimit();
    void get_sales();
    void gen_report(printing::ReportRun& run) override;

    Sales sales_;
    AnalysedAccountsBox *opgSales, *opgExpenses;
    classes::a_numberbox *txtPriorBal, *txtCurrBal, *txtDolChg, *txtPctChg;
    classes::a_checkbox *chkGroupTotals, *chkPctLimit;
    classes::a_combobox* cboPctLimit;
    classes::a_spinner* spnPctLimit;
};

}  // namespace statements
