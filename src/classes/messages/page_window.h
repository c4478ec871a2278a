// Pages of help that ship with the program.
#pragma once

#include <QString>

namespace classes {

// Shows the page in the browser, or in a window of ours where the system has none.
void openPage(const QString& file);

}  // namespace classes
