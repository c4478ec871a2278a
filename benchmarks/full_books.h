// The client of client.h with one book, and with as many lines of both kinds as there can be, on both
// sides. Each entry has three lines and balances; none is posted yet.
#pragma once

#include "client_tables.h"

namespace bench {

void makeBooks(const QString& stem, const std::vector<Account>& chart);
// The tables `coa`, `cth`, `ctd`, `jth` and `jtd`.
void makeBooks(Database& database, const std::vector<Account>& chart);

}  // namespace bench
