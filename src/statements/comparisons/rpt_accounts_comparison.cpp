#include "statements/comparisons/rpt_accounts_comparison.h"

#include "classes/controls/group_list.h"
#include "core/client/at_one_moment.h"
#include "core/client/selected_client.h"

namespace statements {

using namespace classes;

namespace {

using Include = core::AccountChoice::Include;
constexpr int TwoYearFormat = 1, MultiYearFormat = 2;

}  // namespace

RPT_ACCOUNTS_COMPARISON::RPT_ACCOUNTS_COMPARISON(const QString& caption)
    : ComparisonScreen("RPT_ACCOUNTS_COMPARISON", caption, "_Accounts_Comparison", 2) {
    addInclude();
    opgFormat = new a_optiongroup(
        "opgFormat",
        {"Two-Year Comparison   ( prints current and prior years on the same line )",
         "Multiple Year Comparison  ( prints each year on a separate line )"},
        "[  Formats Available  ]");
    opgFormat->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    fields->add(opgFormat);
    chkGroupTotals = addBox("chkGroupTotals", "Include &Group Totals");
    addLandscape();
    spnYears->changed = [this] {
        opgFormat->choose(spnYears->value() > 2 ? MultiYearFormat : TwoYearFormat);
        yearsLimited();
    };
}

void RPT_ACCOUNTS_COMPARISON::addInclude() {
    opgInclude = new a_optiongroup("opgInclude", core::AccountChoice::captions(), "Include");
    placeBesideOption(*opgInclude, int(Include::Type), {cboACType = new AccountTypeList});
    placeBesideOption(*opgInclude, int(Include::GroupCode),
                      {cboGroups = new GroupList, cboGroupCode = makeCodeList("cboGroupCode")});
    fields->add(opgInclude);
    opgInclude->changed = [this] { includeChanged(); };
    cboGroups->changed = [this] { listCodes(); };
    includeChanged();
    listCodes();
}

void RPT_ACCOUNTS_COMPARISON::includeChanged() {
    const auto include = Include(opgInclude->chosen());
    cboACType->setEnabled(include == Include::Type);
    cboGroups->setEnabled(include == Include::GroupCode);
    cboGroupCode->setEnabled(include == Include::GroupCode);
}

void RPT_ACCOUNTS_COMPARISON::listCodes() {
    cboGroupCode->clear();
    cboGroupCode->addItems(
        core::codesInUse(core::selectedClient().gcFileSelected, cboGroups->id()));
}

void RPT_ACCOUNTS_COMPARISON::yearsLimited() {
    opgFormat->setOptionEnabled(TwoYearFormat, spnYears->value() <= 2);
}

core::AccountChoice RPT_ACCOUNTS_COMPARISON::choice() const {
    return {.include = Include(opgInclude->chosen()),
            .ACTYPE = cboACType->currentText(),
            .typeMayBeLonger = true,
            .set = cboGroups->id(),
            .CODE = cboGroupCode->currentText()};
}

void RPT_ACCOUNTS_COMPARISON::gen_report(printing::ReportRun& run) {
    setHeadings(run, "ACCOUNTS COMPARISON");
    run.values.set("llShade", true);
    run.values.set("llGrpTotals", chkGroupTotals->isChecked());
    const QString byCode = choice().include == Include::GroupCode ? "_grp" : "";
    if (opgFormat->chosen() == TwoYearFormat)
        two_year(run, "accounts_comparison_2Year" + byCode);
    else
        multi_year(run, "accounts_comparison_multiYear" + byCode, choice(), core::percentChange);
}

void RPT_ACCOUNTS_COMPARISON::two_year(printing::ReportRun& run, const QString& layoutName) const {
    const QString stem = core::selectedClient().gcFileSelected;
    const tables::RowList PRINREPORT = core::atOneMoment(stem, [&] {
        return core::twoYearRows(stem, choice(), book(), year(), core::BeforeTenthYear::Itself);
    });
    run.values.set("lcCurrYear", calendarYear(year()));
    run.values.set("lcPriorYear", calendarYear(year() + 1));
    run.REPORT_FORM(layout(layoutName), PRINREPORT);
}

}  // namespace statements
