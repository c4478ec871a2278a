// A report of one book over several years, from a chosen one back.
#pragma once

#include "printing/report_screen.h"

namespace statements {

class YearsScreen : public printing::ReportScreen {
    Q_OBJECT

   protected:
    using ReportScreen::ReportScreen;

    // "No. of Years ... beginning with ...". No more can be asked for than `mostFrom` allows for the first
    // year; where that is less than `least`, it is the only number.
    void addYears(int least, int usual, const std::function<int(int year)>& mostFrom);
    virtual void yearsLimited() {}  // after the first year was changed

    classes::a_spinner* spnYears = nullptr;
};

}  // namespace statements
