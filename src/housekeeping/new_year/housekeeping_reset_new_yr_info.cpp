#include "housekeeping/new_year/housekeeping_reset_new_yr_info.h"

#include <QGroupBox>

#include "classes/fields.h"
#include "housekeeping/pieces.h"

namespace housekeeping {

using namespace classes;

HOUSEKEEPING_RESET_NEW_YR_INFO::HOUSEKEEPING_RESET_NEW_YR_INFO()
    : a_form("HOUSEKEEPING_RESET_NEW_YR_INFO", "Reset for New Year") {
    QGroupBox* steps = framed("  Reset for New Year will do the following", {});
    for (const char* step : {
             "1.  An UNRESET file will be created that allows you to return to the current period, "
             "if necessary.",
             "2.  Current year balances will be copied to the prior year balances field.",
             "3.  If cash transactions have been entered and the option below is selected, the "
             "ending balance will be copied to the beginning balance for all balance sheet "
             "accounts.  All profit & loss accounts will be reset to zero.",
             "4.  Journal entries will be archived.",
             "5.  Cash  transactions and journal entries will be removed.",
             "6.  The year-end will be incremented by one year.",
             "7.  Remove workpaper reference numbers (OPTIONAL)",
         })
        steps->layout()->addWidget(makeParagraph(step, 98));
    auto* cmdOK = new a_commandbutton("cmdOK", "&OK");
    auto* lines = new QVBoxLayout(this);
    lines->addWidget(steps);
    lines->addLayout(new Buttons({cmdOK}));
    connect(cmdOK, &QPushButton::clicked, this, &a_form::release);
}

}  // namespace housekeeping
