#pragma once

#include <QWidget>

namespace printing {

// Before an open screen reads figures: a colleague may have begun another year meanwhile. Its lists of years
// then show that one, with the same choices, and dates that were the ends of the year are those of that one.
void followYear(const QWidget& screen);
// For a screen that has followed the profile: the same for its lists of years.
void nameYears(const QWidget& screen);

}  // namespace printing
