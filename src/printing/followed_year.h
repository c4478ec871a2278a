#pragma once

#include <QWidget>

namespace printing {

// Before an open screen reads figures: a colleague may have begun another year meanwhile. Its lists of years
// then show that one, with the same choices.
void followYear(const QWidget& screen);
// The same for a screen that has followed the profile.
void nameYears(const QWidget& screen);

}  // namespace printing
