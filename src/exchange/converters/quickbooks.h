// The converters of QuickBooks' files. These have no column for the account number: it stands before a
// middle dot in the account's text, "400 · Sales", or there is none. Then accounts are known by their
// names, and new ones get a number that the chart does not have. They throw Unreadable and ImportStopped.
#pragma once

#include "exchange/chart/working_chart.h"
#include "exchange/import/conversion.h"
#include "exchange/import/import_choices.h"

namespace exchange {

Conversion import_quickbooks_csv(const ImportChoices& choices, const WorkingChart& chart);
Conversion import_quickbooks_xls(const ImportChoices& choices, const WorkingChart& chart);
Conversion import_quickbooks_types_csv(const ImportChoices& choices, const WorkingChart& chart);

}  // namespace exchange
