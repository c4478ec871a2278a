// The Visual Trial Balance: the accounts of one book with their balances before and after adjustments.
// It changes nothing but workpaper references; for accounts and entries it closes, and says which screen
// comes next.
#pragma once

#include "accounts/chart_run.h"
#include "accounts/trial_balance/filter_bar.h"
#include "classes/a_form.h"
#include "classes/lists/column_totals.h"
#include "classes/lists/rows_grid.h"

namespace accounts {

class FILE_ACCOUNT_ADD_EDIT_GRID : public classes::a_form {
    Q_OBJECT

   public:
    explicit FILE_ACCOUNT_ADD_EDIT_GRID(const ChartRun& run);

    ChartRun next;

   private:
    void shown() override;
    void QueryUnload() override;

    QLayout* makeSummary();
    QLayout* makeButtons();
    void restoreFilter();
    void scrollBack();
    void populate_grid(const QString& ACNO, tables::RecordNumber record);
    void showRow();
    QString currentNumber() const;
    tables::RecordNumber currentRecord() const;

    void keepFilter();
    void leaveFor(const QString& lcCallForm, const QString& lcDefaultAccount);
    void addAccount() { leaveFor(COA_ADD_EDIT, "ADD"); }
    void editAccount() { leaveFor(COA_ADD_EDIT, currentNumber()); }
    void addAdjustment();
    void editAdjustment();
    void viewDetails();
    void editReferences();
    void viewDocument();
    void print();

    const QString stem_;
    const tables::Table COA;
    bool isFilterFromFile_ = false;

    classes::a_books* const cboBook;
    FilterBar* const filter_;
    classes::RowsGrid* const gridACCOUNTS;
    classes::a_label* const lblAccountType;
    classes::ColumnTotals* const summary_;
    std::vector<std::pair<const char*, classes::a_numberbox*>> sums_;  // by their columns
    classes::a_commandbutton* cmdEditAJE;
};

}  // namespace accounts
