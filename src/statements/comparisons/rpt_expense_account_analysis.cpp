#include "statements/comparisons/rpt_expense_account_analysis.h"

#include "classes/controls/group_list.h"
#include "classes/look.h"
#include "core/client/selected_client.h"
#include "statements/comparisons/comparison_screen.h"

namespace statements {

using namespace classes;

namespace {

constexpr int ByCodeOption = 2;

}  // namespace

AnalysedAccountsBox::AnalysedAccountsBox(Names names, const QString& caption,
                                         const QStringList& options)
    : a_optiongroup(names.options, options, caption),
      sets_(new GroupList),
      codes_(makeCodeList(names.codes)) {
    sets_->setObjectName(names.sets);
    placeBesideOption(*this, ByCodeOption, {sets_, codes_});
    changed = [this] {
        sets_->setEnabled(chosen() == ByCodeOption);
        codes_->setEnabled(chosen() == ByCodeOption);
        if (chosen() == ByCodeOption) listCodes();
        accountsChanged();
    };
    sets_->changed = [this] { listCodes(), accountsChanged(); };
    codes_->changed = [this] { accountsChanged(); };
    changed();
}

void AnalysedAccountsBox::listCodes() {
    const QStringList codes = codesByType(core::selectedClient().gcFileSelected, sets_->id());
    codes_->clear();
    codes_->addItems(QStringList{"ALL GROUPS"} + codes);
    codes_->setCurrentIndex(codes.isEmpty() ? -1 : 0);
}

AnalysedAccounts AnalysedAccountsBox::accounts() const {
    using enum AnalysedAccounts::By;
    const auto byCodes = codes_->currentIndex() > 0 ? Code : AnyCode;
    return {chosen() == ByCodeOption ? byCodes : Type, sets_->id(), codes_->currentText()};
}

RPT_EXPENSE_ACCOUNT_ANALYSIS::RPT_EXPENSE_ACCOUNT_ANALYSIS(const QString& caption)
    : ReportScreen("RPT_EXPENSE_ACCOUNT_ANALYSIS", caption, "_EXPENSE_ACCOUNT_ANALYSIS") {
    addBook();
    addYear();
    addMemo();
    addSales();
    opgExpenses = new AnalysedAccountsBox(
        {"opgExpenses", "cboExpGroups", "cboExpGroupCode"}, "[  Expense Accounts  ]",
        {"Expense accounts are assigned the 'Expenses - Operating ' account type",
         "Expense accounts are assigned this Group Code"});
    opgSales->option(ByCodeOption)
        ->setMinimumWidth(opgExpenses->option(ByCodeOption)->minimumWidth());
    fields->add(opgExpenses);
    chkGroupTotals = addBox("chkGroupTotals", "Include &Group Totals");
    addPercentLimit();
    addLandscape();
    cboBook->changed = cboPeriod->changed = opgSales->accountsChanged = [this] { get_sales(); };
    if (!isReleased()) get_sales();
}

void RPT_EXPENSE_ACCOUNT_ANALYSIS::addSales() {
    opgSales = new AnalysedAccountsBox(
        {"opgSales", "cboSalesGroups", "cboSalesGroupCode"}, "[  Sales Accounts  ]",
        {"Sales accounts are assigned the 'Income - Sales' account type",
         "Sales accounts are assigned this Group Code"});
    auto* figures = new QGridLayout;
    figures->setVerticalSpacing(look::SmallGap / 2);
    int column = 0;
    const auto figure = [&](const char* name, const QString& caption) {
        auto* box = new a_numberbox(name, a_numberbox::Total);
        box->setReadOnly(true);
        figures->addWidget(new a_label_right_justified(caption), 0, column);
        figures->addWidget(box, 1, column++);
        return box;
    };
    txtPriorBal = figure("txtPriorBal", "Prior Year Balance");
    txtCurrBal = figure("txtCurrBal", "Account Balance");
    txtDolChg = figure("txtDolChg", "Dollar Change");
    txtPctChg = figure("txtPctChg", "Percent Change");
    figures->setColumnStretch(column, 1);
    static_cast<QBoxLayout*>(opgSales->layout())->addLayout(figures);
    fields->add(opgSales);
}

void RPT_EXPENSE_ACCOUNT_ANALYSIS::addPercentLimit() {
    chkPctLimit = new a_checkbox("chkPctLimit", "&Only include accounts with a percentage change");
    cboPctLimit = new a_combobox("cboPctLimit", {"GREATER", "LESS"});
    spnPctLimit = new a_spinner("spnPctLimit", 0, 100);
    spnPctLimit->setValue(10);
    fields->add("", {chkPctLimit, cboPctLimit, new a_label("than"), spnPctLimit, new a_label("%")});
    chkPctLimit->changed = [this] {
        cboPctLimit->setEnabled(chkPctLimit->isChecked());
        spnPctLimit->setEnabled(chkPctLimit->isChecked());
    };
    chkPctLimit->changed();
}

void RPT_EXPENSE_ACCOUNT_ANALYSIS::get_sales() {
    sales_ = salesOf(core::selectedClient().gcFileSelected, opgSales->accounts(), book(), year());
    txtPriorBal->setMoney(sales_.lnSalesMB);
    txtCurrBal->setMoney(sales_.lnSalesBal);
    txtDolChg->setMoney(sales_.lnSalesDChg());
    txtPctChg->setNumber(sales_.lnSalesPChg());
    for (QWidget* box : {txtDolChg, txtPctChg}) {
        QPalette colours = txtCurrBal->palette();
        if (sales_.lnSalesDChg() < tables::Money()) colours.setColor(QPalette::Text, look::Red);
        box->setPalette(colours);
    }
}

void RPT_EXPENSE_ACCOUNT_ANALYSIS::gen_report(printing::ReportRun& run) {
    get_sales();  // a colleague may have posted since they were shown
    const AnalysedAccounts chosen = opgExpenses->accounts();
    tables::RowList PRINREPORT =
        expenseRows(core::selectedClient().gcFileSelected, chosen, book(), year());
    if (chkPctLimit->isChecked()) {
        const tables::Decimal lnPctLimit(spnPctLimit->value(), 0);
        const bool wantsGreater = cboPctLimit->currentIndex() == 0;
        PRINREPORT.removeIf([&](const tables::RowList::Row& expense) {
            const tables::Decimal percent = expense.number("PCT_CHG");
            return wantsGreater ? percent <= lnPctLimit : percent >= lnPctLimit;
        });
    }
    setHeadings(run, "EXPENSE A/C ANALYSIS");
    run.values.set("llGrpTotals", chkGroupTotals->isChecked());
    run.values.set("lnSalesMB", sales_.lnSalesMB);
    run.values.set("lnSalesBal", sales_.lnSalesBal);
    run.values.set("lnSalesDChg", sales_.lnSalesDChg());
    run.values.set("lnSalesPChg", sales_.lnSalesPChg());
    run.REPORT_FORM(
        layout(chosen.by == AnalysedAccounts::By::Type ? "expense_account_analysis"
                                                       : "expense_account_analysis_grp"),
        PRINREPORT);
}

}  // namespace statements
