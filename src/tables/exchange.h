// Replaces a set of files at once: all or none, also when the program is killed in between.
#pragma once

#include <QString>
#include <vector>

#include "tables/table.h"
#include "tables/table_rules.h"

namespace tables {

struct Replacement {
    QString target;  // may not exist yet
    QString source;  // complete, in the same folder; empty: the target is removed
};

// The exchange is noted in the set's side file first; whoever opens one of its tables next finishes
// it (see recover()). The caller has the targets closed and has made sure that nobody else uses them;
// a table that must not change until it is replaced stays open, exclusively, and is handed over.
void exchangeFiles(const TableSet& set, const std::vector<Replacement>& files, Table held = {});

}  // namespace tables
