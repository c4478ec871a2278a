#include "transactions/screens.h"

#include "classes/screens.h"

namespace transactions {

void nameScreens() {}

}  // namespace transactions
