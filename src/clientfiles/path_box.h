#pragma once

#include "classes/a_textbox.h"

namespace clientfiles {

// A box that can only be read, with room for a long path. A tip shows the whole of a longer one.
class PathBox : public classes::a_textbox {
   public:
    explicit PathBox(const char* name, const QString& path = {});
    void showPath(const QString& path);
};

}  // namespace clientfiles
