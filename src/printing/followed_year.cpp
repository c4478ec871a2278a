#include "printing/followed_year.h"

#include "classes/controls.h"
#include "core/client/follow_profile.h"
#include "core/client/selected_client.h"
#include "core/ledger/entry.h"

namespace printing {

using namespace classes;

void followYear(const QWidget& screen) {
    const QDate& yearEnd = core::selectedClient().gdYr_End;
    const QDate before = yearEnd;
    if (!core::followYearEnd()) return;
    nameYears(screen);
    for (a_cntdatepicker* box : screen.findChildren<a_cntdatepicker*>()) {
        if (box->date() == before)
            box->setDate(yearEnd);
        else if (box->date() == core::firstDayOfYear(before))
            box->setDate(core::firstDayOfYear(yearEnd));
    }
}

void nameYears(const QWidget& screen) {
    const a_period now("now");
    for (a_combobox* list : screen.findChildren<a_combobox*>()) {
        if (!dynamic_cast<a_period*>(list)) continue;
        for (int year = 0; year < now.count(); ++year)
            list->setItemText(year, now.itemText(year));
    }
}

}  // namespace printing
