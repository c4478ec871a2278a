#include "reports/screens.h"

#include "classes/screens.h"

namespace reports {

void nameScreens() {}

}  // namespace reports
