#include "printing/screens.h"

#include "classes/screens.h"

namespace printing {

void nameScreens() {}

}  // namespace printing
