// The balances of one book and year beside those of the year before, for a choice of accounts. Every
// choice shows at once, and what is shown can be printed.
#pragma once

#include "classes/a_form.h"
#include "classes/controls/group_list.h"
#include "classes/lists/rows_grid.h"
#include "core/account_comparison.h"

namespace accounts {

class FILE_ACCOUNT_SUMMARY : public classes::a_form {
    Q_OBJECT

   public:
    FILE_ACCOUNT_SUMMARY();

   private:
    void shown() override { grdSummary->setFocus(); }
    QLayout* makeChoices();
    QWidget* makeTotals();
    core::AccountChoice choice() const;
    QString yearText(int yearsBefore) const;  // the chosen one
    void listCodes();
    void filter();
    void print();

    const QString stem_;
    classes::a_books* const cboBook;
    classes::a_period* const cboYear;
    classes::a_combobox* const cboInclude;
    classes::AccountTypeList* const cboACType;
    classes::GroupList* const cboGroups;
    classes::a_combobox* const cboGroupCode;
    classes::RowsGrid* const grdSummary;
    classes::a_numberbox *txtCurrent, *txtPrior, *txtDollarChange, *txtPctChange;
};

}  // namespace accounts
