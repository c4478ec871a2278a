#include "statements/years_screen.h"

#include "classes/controls/labels.h"

namespace statements {

void YearsScreen::addYears(int least, int usual, const std::function<int(int)>& mostFrom) {
    spnYears = new classes::a_spinner("spnYears", least, mostFrom(0));
    spnYears->setValue(usual);
    cboPeriod = new classes::a_period("cboPeriod");
    fields->add("No. of &Years",
                {spnYears, classes::captionInLine("beginning &with ", cboPeriod), cboPeriod});
    cboPeriod->changed = [=, this] {
        const int most = mostFrom(year());
        spnYears->setRange(std::min(least, most), most);
        yearsLimited();
    };
}

}  // namespace statements
