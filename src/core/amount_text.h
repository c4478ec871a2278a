#pragma once

#include "tables/money.h"

namespace core {

// As people read it: 1234567.5 is "1,234,567.50".
QString amountText(tables::Money amount);

}  // namespace core
