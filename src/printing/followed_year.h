#pragma once

#include <QWidget>

namespace printing {

// In a screen that has followed a colleague into another year: its lists of years show that one, with the same
// choices. So does the main window's title.
void nameYears(const QWidget& screen);

}  // namespace printing
