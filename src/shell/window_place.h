// Where the main window stood at the program's end, kept in SCREENPOS.MEM for the next start.
#pragma once

class QWidget;

namespace shell {

void savePlace(const QWidget& window);
// Before it is shown. Maximized when no place is known, or that place is on no screen any more.
enum class Displays { All, Primary };
void restorePlace(QWidget& window, Displays displays = Displays::All);

}  // namespace shell
