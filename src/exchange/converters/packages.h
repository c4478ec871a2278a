// The converters of the packages whose files have fixed columns, and which ask nothing. They throw
// Unreadable.
#pragma once

#include "exchange/import/conversion.h"

namespace exchange {

Conversion import_peachtree_csv(const QString& file);
Conversion import_peachtree_xls(const QString& file);

// Passport's trial balance has two lines for each account: its number and amounts, then its name.
Conversion import_passport_prt(const QString& file);
Conversion import_passport_csv(const QString& file);

Conversion import_csa(const QString& file);  // Trial Balance CS

Conversion import_go_system_audit(const QString& file);  // from a worksheet of 1-2-3
Conversion import_go_system_xls(const QString& file);

}  // namespace exchange
