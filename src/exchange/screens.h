#pragma once

namespace exchange {

void nameScreens();  // see classes/screens.h

}  // namespace exchange
