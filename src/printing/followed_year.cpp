#include "printing/followed_year.h"

#include <optional>

#include "classes/controls.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/dates.h"

namespace printing {

using namespace classes;

namespace {

// How many places further on each year of `shown` stands now. A reset calls the year that it closes by its end. Where
// all prior years have kept their names, only the year-end was corrected.
std::optional<int> yearsBegun(const a_combobox& shown, const a_period& now) {
    bool haveMoved = false;
    for (int year = 1; year < now.count(); ++year)
        haveMoved |= shown.itemText(year) != now.itemText(year);
    if (!haveMoved) return 0;
    if (const int on = now.findText(shown.itemText(0)); on > 0) return on;
    if (const int back = shown.findText(now.itemText(0)); back > 0) return -back;
    return {};
}

void name(a_combobox& list, const a_combobox& now) {
    for (int place = 0; place < std::min(list.count(), now.count()); ++place)
        list.setItemText(place, now.itemText(place));
}

void eachListOfYears(const QWidget& screen, const std::function<void(a_combobox&)>& follow) {
    for (a_combobox* list : screen.findChildren<a_combobox*>())
        if (dynamic_cast<a_period*>(list)) follow(*list);
    core::asking().updateStatusPanel();
}

}  // namespace

bool followYears(const QWidget& screen) {
    const a_period now("now");
    bool areThere = true;
    eachListOfYears(screen, [&](a_combobox& list) {
        const std::optional<int> begun = yearsBegun(list, now);
        const int place = list.currentIndex() + begun.value_or(0);
        const bool isThere = begun && place >= 0 && place < now.count();
        name(list, now);
        list.setCurrentIndex(isThere ? place : 0);
        areThere &= isThere;
    });
    return areThere;
}

void nameYearsAndBooks(const QWidget& screen) {
    const a_period now("now");
    const a_books books("books");
    for (a_combobox* list : screen.findChildren<a_combobox*>())
        if (dynamic_cast<a_books*>(list)) name(*list, books);
    eachListOfYears(screen, [&](a_combobox& list) { name(list, now); });
}

void tellYearGone() {
    core::asking().tell(
        "CHANGED BY ANOTHER USER!",
        "Another user has changed this client's year-end to " +
            core::SayDate(core::selectedClient().gdYr_End, 9) +
            ", and what you have chosen is no longer there as it was; therefore, it can NOT be "
            "shown or printed!\n\nA year that has been closed keeps its adjusted balances, but "
            "neither its adjustments nor its beginning balances.  Check the year, and do it again.",
        core::Icon::Stop);
}

}  // namespace printing
