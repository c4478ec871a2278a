#include "printing/followed_year.h"

#include "classes/controls.h"
#include "core/asking.h"

namespace printing {

using namespace classes;

void nameYears(const QWidget& screen) {
    const a_period now("now");
    for (a_combobox* list : screen.findChildren<a_combobox*>()) {
        if (!dynamic_cast<a_period*>(list)) continue;
        for (int year = 0; year < now.count(); ++year)
            list->setItemText(year, now.itemText(year));
    }
    core::asking().updateStatusPanel();
}

}  // namespace printing
