// Paths on screens: shown, not typed.
#pragma once

#include "classes/controls.h"

namespace clientfiles {

// A box that can only be read, with room for a long path. A tip shows the whole of a longer one.
class PathBox : public classes::a_textbox {
   public:
    explicit PathBox(const char* name, const QString& path = {});
    void showPath(const QString& path);
};

// The small "..." beside it, which opens a chooser.
class ChooserButton : public classes::a_commandbutton {
   public:
    explicit ChooserButton(const char* name, const QString& toolTip = {});

   protected:
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }
};

}  // namespace clientfiles
