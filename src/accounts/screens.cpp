#include "accounts/screens.h"

#include "classes/screens.h"

namespace accounts {

void nameScreens() {}

}  // namespace accounts
