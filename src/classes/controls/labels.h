// Texts that stand out from the captions of a screen, or behind them.
#pragma once

#include "classes/controls.h"

namespace classes {

a_label* makeHeading(const QString& text,
                     const char* name = "lblHeading");  // over a step or a page
a_label* makeHint(const QString& text);  // beside or below the field that it explains
// Of a field that follows another one in the same line of `Fields`.
a_label* captionInLine(const QString& text, QWidget* field);

}  // namespace classes
