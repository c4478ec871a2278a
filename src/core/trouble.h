// What a person is told when a table has refused, wherever the screen has no words of its own.
#pragma once

#include "tables/error.h"

namespace core {

// That it could not be done, why, and with which file.
void tellTrouble(const tables::TableError& error);

}  // namespace core
