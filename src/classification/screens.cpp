#include "classification/screens.h"

#include "classes/screens.h"

namespace classification {

void nameScreens() {}

}  // namespace classification
