#pragma once

#include <QWidget>

namespace printing {

// In a screen that has followed a colleague into another year: its lists of years show that one. So does the main
// window's title. What is chosen there is a year, which a reset moves one place on, and an un-reset back again.
// False: one that was chosen is not there any more.
bool followYears(const QWidget& screen);
void tellYearGone();
// The same for a screen that holds what was typed for a place in the list: that stays chosen. So do its books.
void nameYearsAndBooks(const QWidget& screen);

}  // namespace printing
