#pragma once

#include <QWidget>

namespace printing {

// Before an open screen reads figures: a colleague may have begun another year meanwhile. Its lists of years
// then show that one, with the same choices.
void followYear(const QWidget& screen);

}  // namespace printing
