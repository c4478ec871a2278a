// What an import would lose: balances that are no amounts, and accounts without a number or a name.
#pragma once

#include "exchange/import/conversion.h"

namespace exchange {

// Names them, if there are any, and asks whether to go on. Throws ImportStopped.
void askAboutLostBalances(const Conversion& conversion);

}  // namespace exchange
