// All cash transactions or journal entries of a client file at once.
#pragma once

#include <QString>
#include <functional>
#include <initializer_list>
#include <vector>

#include "core/ledger/entry.h"
#include "tables/unit.h"

namespace core {

// Removes all receipts and disbursements, or all journal entries, with what they have posted in all
// three books; their numbers begin anew. Nothing is changed when a table is missing or in use.
void removeAllEntries(const QString& stem, EntryKind kind);

// Empties these tables, headers together with their lines, where more has to go with it: `rest` does that
// in the same unit of work, and gets the tables while they are still full. Nobody else may have one of
// them open: throws InUse, and nothing has happened.
using WithoutEntries = std::function<void(tables::Unit&, const std::vector<tables::Table>&)>;
void removeEntries(const QString& stem, std::initializer_list<Member> members,
                   const WithoutEntries& rest);

// Asks for a client file and removes its cash transactions.
void del_ct();

}  // namespace core
