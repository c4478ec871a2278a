#include "accounts/summary/file_account_summary.h"

#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/lists/column_totals.h"
#include "core/client/selected_client.h"
#include "core/percent.h"
#include "printing/report_run.h"

namespace accounts {

using namespace classes;
using Include = core::AccountChoice::Include;

namespace {

enum Column { Number, Name, Year, YearBefore, DollarChange, PercentChange };

}  // namespace

FILE_ACCOUNT_SUMMARY::FILE_ACCOUNT_SUMMARY()
    : a_form("FILE_ACCOUNT_SUMMARY", "Account Summary"),
      stem_(core::selectedClient().gcFileSelected),
      cboBook(new a_books("cboBook")),
      cboYear(new a_period("cboYear")),
      cboInclude(new a_combobox("cboInclude", core::AccountChoice::captions())),
      cboACType(new AccountTypeList),
      cboGroups(new GroupList),
      cboGroupCode(new a_combobox("cboGroupCode")),
      grdSummary(new RowsGrid(
          "grdSummary",
          {{"ACNO", "Account No.", std::clamp(core::selectedClient().gnACLEN + 4, 14, 24)},
           {"ACNA", "Account Name", 52},
           {"CURR_BAL", "", 19},
           {"PRIOR_BAL", "", 19},
           {"DOL_CHG", "Dollar Change", 19},
           {"PCT_CHG", "Pct Change", 19}},
          14)) {
    auto* cmdPrint = makeButton("cmdPrint", "&Print", [this] { print(); });
    auto* cmdOK = makeButton("cmdOK", "&OK", [this] { release(); });

    auto* parts = new QVBoxLayout(this);
    parts->addLayout(makeChoices());
    parts->addWidget(grdSummary, 1);
    parts->addWidget(makeTotals());
    parts->addLayout(new Buttons({cmdPrint, cmdOK}));

    for (a_combobox* list :
         std::initializer_list<a_combobox*>{cboBook, cboYear, cboInclude, cboACType, cboGroupCode})
        list->changed = [this] { filter(); };
    cboGroups->changed = [this] { listCodes(), filter(); };
    listCodes();
    filter();
}

QLayout* FILE_ACCOUNT_SUMMARY::makeChoices() {
    auto* fields = new Fields;
    fields->add("&Book", cboBook);
    fields->add("&Year", cboYear);
    fields->nextColumn();
    fields->add("&Include", cboInclude);

    // The type's list and those of a group take turns in one place.
    cboGroupCode->setMinimumContentsLength(25);
    auto* which = new a_container("cntWhich");
    auto* place = new QGridLayout(which);
    place->setContentsMargins(0, 0, 0, 0);
    place->addWidget(cboACType, 0, 0, 1, 2, Qt::AlignLeft);
    place->addWidget(cboGroups, 0, 0);
    place->addWidget(cboGroupCode, 0, 1);
    fields->add(which);
    fields->addStretch();
    return fields;
}

QWidget* FILE_ACCOUNT_SUMMARY::makeTotals() {
    auto* totals = new ColumnTotals(*grdSummary, "Total");
    txtCurrent = totals->add(Year, "txtCurrent");
    txtPrior = totals->add(YearBefore, "txtPrior");
    txtDollarChange = totals->add(DollarChange, "txtDollarChange");
    txtPctChange = totals->add(PercentChange, "txtPctChange");
    return totals;
}

core::AccountChoice FILE_ACCOUNT_SUMMARY::choice() const {
    return {.include = Include(cboInclude->currentIndex() + 1),
            .ACTYPE = cboACType->currentText(),
            .set = cboGroups->id(),
            .CODE = cboGroupCode->currentText()};
}

QString FILE_ACCOUNT_SUMMARY::yearText(int yearsBefore) const {
    return QString::number(core::selectedClient().gdYr_End.year() - cboYear->currentIndex() -
                           yearsBefore);
}

void FILE_ACCOUNT_SUMMARY::listCodes() {
    cboGroupCode->clear();
    cboGroupCode->addItems(core::codesInUse(stem_, cboGroups->id()));
}

void FILE_ACCOUNT_SUMMARY::filter() {
    const core::AccountChoice chosen = choice();
    cboACType->setVisible(chosen.include == Include::Type);
    cboGroups->setVisible(chosen.include == Include::GroupCode);
    cboGroupCode->setVisible(chosen.include == Include::GroupCode);

    grdSummary->setRows(core::twoYearRows(stem_, chosen, cboBook->id(), cboYear->currentIndex(),
                                          core::BeforeTenthYear::Zero));
    grdSummary->setCaption(Year, yearText(0));
    grdSummary->setCaption(YearBefore, yearText(1));

    const tables::RowList& ACSUMMARY = grdSummary->rows();
    const tables::Money now = ACSUMMARY.sum("CURR_BAL"), before = ACSUMMARY.sum("PRIOR_BAL");
    const tables::Decimal percent =
        core::percentOf(now - before, before).value_or(tables::Decimal());
    txtCurrent->setMoney(now);
    txtPrior->setMoney(before);
    txtDollarChange->setMoney(now - before);
    txtPctChange->setNumber(percent);
    txtPctChange->setVisible(percent != tables::Decimal());
}

void FILE_ACCOUNT_SUMMARY::print() {
    printing::ReportRun report(printing::Output::Printer, "_Account_Summary");
    report.setHeadings("ACCOUNT SUMMARY", cboBook->currentText());
    report.values.set("llShade", true);
    report.values.set("isAccountSummary", true);
    report.values.set("lcCurrYear", yearText(0));
    report.values.set("lcPriorYear", yearText(1));
    report.REPORT_FORM(choice().include == Include::GroupCode ? "accounts_comparison_2Year_grp"
                                                              : "accounts_comparison_2Year",
                       grdSummary->rows());
    report.finish();
    grdSummary->goToRow(0);
}

}  // namespace accounts
