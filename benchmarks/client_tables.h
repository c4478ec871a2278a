// The chart of accounts of the client in client.h, as both sides keep it.
#pragma once

#include <vector>

#include "client.h"
#include "core/client/client_tables.h"
#include "sqlite.h"

namespace bench {

void fillChart(const tables::Table& chart, const std::vector<Account>& accounts);
// Makes the table `coa`: natural column types, an index for each tag, and the database's defaults for
// everything that makes a transaction last.
void fillChart(Database& database, const std::vector<Account>& accounts);

}  // namespace bench
