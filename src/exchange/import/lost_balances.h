// What an import would lose: balances that are no amounts, ends of account numbers, and all rows of an account but one.
#pragma once

#include "exchange/import/conversion.h"

namespace exchange {

// Each names them, if there are any, and asks whether to go on. Throws ImportStopped.
void askAboutLostBalances(const Conversion& conversion);
void askAboutCutNumbers(const QStringList& numbers, int length);
void askAboutRepeatedAccounts(const QStringList& accounts);

}  // namespace exchange
