#include "reports/file_account_reports_list.h"

#include "classes/fields.h"
#include "core/asking.h"
#include "reports/rpt_beginning_prior_year_balances.h"
#include "reports/rpt_chart_of_accounts.h"
#include "reports/rpt_grouped_accounts_listing.h"

namespace reports {

using namespace classes;

namespace {

template <class Screen>
void openReport(const char* caption) {
    Screen(caption).run();
}

constexpr struct {
    const char *box, *text;
    void (*open)(const char* caption);
    const char* caption;
} Offered[] = {
    {"chkReport1", "Chart of &Accounts Listing", openReport<RPT_CHART_OF_ACCOUNTS>,
     "Chart of Acounts Listing"},
    {"chkReport2", "&Beginning / Prior Year Balance Report",
     openReport<RPT_BEGINNING_PRIOR_YEAR_BALANCES>, "Beginning / Prior Year Balances Report"},
    {"chkReport3", "&Grouped Accounts Listing", openReport<RPT_GROUPED_ACCOUNTS_LISTING>,
     "Grouped Accounts Listing"},
};

}  // namespace

FILE_ACCOUNT_REPORTS_LIST::FILE_ACCOUNT_REPORTS_LIST()
    : a_form("FILE_ACCOUNT_REPORTS_LIST", "Chart of Accounts Reports") {
    auto* lines = new QVBoxLayout(this);
    for (const auto& report : Offered)
        lines->addWidget(new a_checkbox(report.box, report.text));
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    lines->addLayout(dialogButtons({cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, &FILE_ACCOUNT_REPORTS_LIST::openTicked);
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
            report.open(report.caption);
}

}  // namespace reports
