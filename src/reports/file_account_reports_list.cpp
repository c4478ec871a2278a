#include "reports/file_account_reports_list.h"

#include "classes/fields.h"
#include "classes/screens.h"
#include "core/asking.h"

namespace reports {

using namespace classes;

namespace {

constexpr struct {
    const char *box, *text, *screen, *caption;
} Offered[] = {
    {"chkReport1", "Chart of &Accounts Listing", "RPT_CHART_OF_ACCOUNTS",
     "Chart of Acounts Listing"},
    {"chkReport2", "&Beginning / Prior Year Balance Report", "RPT_BEGINNING_PRIOR_YEAR_BALANCES",
     "Beginning / Prior Year Balances Report"},
    {"chkReport3", "&Grouped Accounts Listing", "RPT_GROUPED_ACCOUNTS_LISTING",
     "Grouped Accounts Listing"},
};

}  // namespace

FILE_ACCOUNT_REPORTS_LIST::FILE_ACCOUNT_REPORTS_LIST()
    : a_form("FILE_ACCOUNT_REPORTS_LIST", "Chart of Accounts Reports") {
    auto* lines = new QVBoxLayout(this);
    for (const auto& report : Offered)
        lines->addWidget(new a_checkbox(report.box, report.text));
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    auto* cmdCancel = new a_commandbutton("cmdCancel", "&Cancel");
    lines->addLayout(new Buttons({cmdOK, cmdCancel}));
    connect(cmdOK, &QPushButton::clicked, this, &FILE_ACCOUNT_REPORTS_LIST::openTicked);
    connect(cmdCancel, &QPushButton::clicked, this, &a_form::release);
}

void FILE_ACCOUNT_REPORTS_LIST::openTicked() {
    const auto isTicked = [this](const auto& report) {
        return findChild<a_checkbox*>(report.box)->isChecked();
    };
    if (std::ranges::none_of(Offered, isTicked))
        return core::asking().tell("NO REPORT SELECTED!",
                                   "You did not select a report to print or preview!");
    const Hidden hidden(*this);
    for (const auto& report : Offered)
        if (isTicked(report) && !isReleased())  // as the system does it when it ends the program
            runScreen(report.screen, {report.caption, "false", "true"});
}

}  // namespace reports
