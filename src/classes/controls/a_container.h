// Controls that belong together, in a frame or with nothing but their common place.
#pragma once

#include <QFrame>

#include "classes/controls/input.h"

namespace classes {

class a_container : public QFrame, public Input {
    Q_OBJECT

   public:
    explicit a_container(const char* name) {
        setObjectName(name);
        turn_on_off = false;
    }
};

}  // namespace classes
