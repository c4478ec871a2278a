// Says in seven lines what the reset for a new year does.
#pragma once

#include "classes/a_form.h"

namespace housekeeping {

struct HOUSEKEEPING_RESET_NEW_YR_INFO : classes::a_form {
    HOUSEKEEPING_RESET_NEW_YR_INFO();
};

}  // namespace housekeeping
