// Takes back what a unit of work wrote to its tables, as far as it came. May be broken off at any
// point and run again.
//
// A field goes back only while it holds the unit's value; what another program wrote since stays, and
// TableRules::settle computes anew what depends on it. Appended records are marked deleted.
//
// A unit that is there as a whole stays: its program was stopped in the last moment. Or it had ended,
// and the machine stopped before the removal of the side file was on the disk.
#pragma once

#include "tables/set_lock.h"
#include "tables/units/side_file.h"

namespace tables {

enum class WrittenBy {
    ThisProcess,  // the note holds nothing that this process has not begun to write
    Unknown,      // nobody knows how far the unit came
};

// When this returns, the tables are on the disk. The caller has the set's lock.
void undo(const Note& note, WrittenBy writer);

// The set's lock, with nothing left to undo or to finish. Throws InUse when others are at work for
// long.
SetLock lockSet(const TableSet& set);

}  // namespace tables
