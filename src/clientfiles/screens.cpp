#include "clientfiles/screens.h"

#include "classes/screens.h"

namespace clientfiles {

void nameScreens() {}

}  // namespace clientfiles
