// Adds up client files into one whose beginning balances are the sums of their ending balances, in all
// three books. The sources are only read, each in one state; the target changes as a whole or not at all.
#pragma once

#include <QStringList>
#include <vector>

#include "core/client/client_files.h"

namespace exchange {

struct Consolidation {
    enum class Mode {
        Create,     // there is no such client file
        Overwrite,  // it becomes a copy of the primary file without its entries
        Update,     // it keeps all but its beginning balances
    };

    QString primary;
    QStringList listed;
    QString target;
    Mode mode = Mode::Create;
    core::AskedClientFile replaced = {};  // the target, if there is one
};

// An account that is on the balance sheet in one file and on the income statement in another. It is added
// all the same.
struct InconsistentAccount {
    QString source;  // the stem
    QString ACNO, ACNA, ACTYPE;
    QString typeBefore;
};

// A file that has to be converted first, or needs a newer program. Nothing was written.
struct OtherRelease {
    QString stem;
};

struct Consolidated {
    std::vector<InconsistentAccount> inconsistent;
    bool hasAdded = false;  // accounts that the target did not have
};

// Throws TableError, which names the file, and OtherRelease.
Consolidated consolidate(const Consolidation& what);

}  // namespace exchange
