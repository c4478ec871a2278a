// All cash transactions or journal entries of a client file at once.
#pragma once

#include <QString>

#include "core/entry.h"

namespace core {

// Removes all receipts and disbursements, or all journal entries, with what they have posted in all
// three books; their numbers begin anew. Nothing is changed when a table is missing or in use.
void removeAllEntries(const QString& stem, EntryKind kind);

// Asks for a client file and removes its cash transactions.
void del_ct();

}  // namespace core
