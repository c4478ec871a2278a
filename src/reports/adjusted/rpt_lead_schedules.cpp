#include "reports/adjusted/rpt_lead_schedules.h"

#include "classes/controls/group_list.h"
#include "core/account_comparison.h"
#include "core/client/selected_client.h"

namespace reports {

using namespace classes;

namespace {

constexpr int ByGroupCode = 2, DetailFormat = 2;
constexpr int RangeOfCodes = int(LeadSchedules::Include::RangeOfCodes);

// Below the last option, where its text begins.
void addBelowOptions(a_optiongroup& options, std::initializer_list<QWidget*> controls) {
    auto* line = new QHBoxLayout;
    line->addSpacing(options.fontMetrics().height() * 3 / 2);
    for (QWidget* control : controls)
        line->addWidget(control);
    line->addStretch();
    static_cast<QBoxLayout*>(options.layout())->addLayout(line);
}

}  // namespace

RPT_LEAD_SCHEDULES::RPT_LEAD_SCHEDULES(const QString& caption)
    : ReportScreen("RPT_LEAD_SCHEDULES", caption.isEmpty() ? "Lead Schedules" : caption,
                   "_Lead_Schedules") {
    addBook();
    addMemo();
    addGrouping();
    addAccountsToInclude();
    opgFormat = new a_optiongroup(
        "opgFormat", {"Summary Format", "Detail Format  ( includes adjustments column)"}, "Format");
    opgGroupBy->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    opgFormat->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    fields->add(opgGroupBy);
    fields->add("", {opgInclude, opgFormat});
    chkNoPgBreaks =
        addBox("chkNoPgBreaks", "&No page breaks when account (or group code) changes?");
    addLandscape();
    enableControls();
}

void RPT_LEAD_SCHEDULES::addGrouping() {
    opgGroupBy = new a_optiongroup(
        "opgGroupBy",
        {"Account Type ( Accounts assigned the same account type will print on separate page)",
         "Group Code ( Accounts assigned to the same Group Code will print on separate page)"},
        "Group By");
    cboGroups = new GroupList;
    addBelowOptions(*opgGroupBy,
                    {new a_label("Group Code Options"), new a_label(" "),
                     new a_label_right_justified("Select &Group", cboGroups), cboGroups});
    opgGroupBy->changed = [this] { groupingChanged(); };
    cboGroups->changed = [this] { update_ranges(); };
}

void RPT_LEAD_SCHEDULES::addAccountsToInclude() {
    opgInclude = new a_optiongroup("opgInclude",
                                   {"Include Balance Sheet accounts only", "Include ALL accounts",
                                    "Limit accounts to those assigned this range of Group Codes:"},
                                   "Accounts");
    cboBeg = new a_combobox("cboBeg");
    cboEnd = new a_combobox("cboEnd");
    for (a_combobox* codes : {cboBeg, cboEnd})  // they are filled later
        codes->setMinimumWidth(fontMetrics().horizontalAdvance(QString(28, 'N')));
    addBelowOptions(*opgInclude, {cboBeg, new a_label("-"), cboEnd});
    opgInclude->changed = [this] {
        chkNoPgBreaks->setChecked(opgInclude->chosen() == RangeOfCodes);
        enableControls();
    };
}

void RPT_LEAD_SCHEDULES::groupingChanged() {
    if (opgGroupBy->chosen() == ByGroupCode)
        update_ranges();
    else if (opgInclude->chosen() == RangeOfCodes) {
        opgInclude->choose(int(LeadSchedules::Include::BalanceSheet));
        chkNoPgBreaks->setChecked(false);  // as when it is chosen by hand
    }
    enableControls();
}

void RPT_LEAD_SCHEDULES::enableControls() {
    cboGroups->setEnabled(opgGroupBy->chosen() == ByGroupCode);
    opgInclude->setOptionEnabled(RangeOfCodes, opgGroupBy->chosen() == ByGroupCode);
    for (a_combobox* codes : {cboBeg, cboEnd})
        codes->setEnabled(opgInclude->chosen() == RangeOfCodes);
}

void RPT_LEAD_SCHEDULES::update_ranges() {
    const QStringList GROUP_CONTENTS =
        core::codesInUse(core::selectedClient().gcFileSelected, cboGroups->id());
    for (a_combobox* codes : {cboBeg, cboEnd}) {
        codes->clear();
        codes->addItems(GROUP_CONTENTS);
        codes->setCurrentIndex(0);
    }
}

LeadSchedules RPT_LEAD_SCHEDULES::choice() const {
    return {.book = book(),
            .byGroupCode = opgGroupBy->chosen() == ByGroupCode,
            .group = cboGroups->id(),
            .include = LeadSchedules::Include(opgInclude->chosen()),
            .firstCode = cboBeg->currentText(),
            .lastCode = cboEnd->currentText(),
            .inDetail = opgFormat->chosen() == DetailFormat};
}

void RPT_LEAD_SCHEDULES::gen_report(printing::ReportRun& run) {
    const LeadSchedules wanted = choice();
    const QString grouping = wanted.byGroupCode ? "_grp" : "";
    const QString name =
        chkNoPgBreaks->isChecked() ? "lead_sch" + grouping + "_1page" : "lead_schedules" + grouping;
    setHeadings(run, "LEAD SCHEDULES");
    run.REPORT_FORM(layout(wanted.inDetail ? name + "_je" : name),
                    leadScheduleRows(core::selectedClient().gcFileSelected, wanted));
}

}  // namespace reports
