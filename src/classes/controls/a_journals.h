// A drop-down list of a client's journals for one kind of entries, by their codes; the first one is
// chosen.
#pragma once

#include "classes/controls/a_combobox.h"
#include "core/ledger/entry.h"
#include "tables/table.h"

namespace classes {

struct a_journals : a_combobox {
    a_journals(const char* name, const tables::Table& JRLS, core::EntryKind kind);
};

}  // namespace classes
