// A text that runs over several lines.
#pragma once

#include "classes/controls.h"

namespace classes {

// So many characters wide, and high enough for it in every size of its screen.
a_label* makeParagraph(const QString& text, int characters = 80, const char* name = "");

}  // namespace classes
