// Alt with a letter presses a control. Where that is switched off, Qt would type the letter into the box
// with the cursor instead.
#pragma once

#include <QWidget>

namespace classes {

void takesNoAccessKeys(QWidget* box);

}  // namespace classes
