// A unit of work whose outcome is not known: writing failed near its end, as when a share drops, and
// neither could it be taken back nor its side file be marked. Whoever gets to the tables next keeps it
// if all of it is there.
//
// Unit::run throws InDoubt then. Before this process writes to that set again, it finds out: a unit that
// is not there is forgotten; otherwise the next one is refused, once, with WrittenAfterAll, so that
// nobody saves the same thing twice unawares. Whoever knows that it is the same asks here first.
#pragma once

#include <QString>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "tables/table_rules.h"

namespace tables {

struct Note;

class Doubt {
   public:
    enum class Outcome {
        Written,
        NotWritten,
        Unknown,  // others have written to its records since, and nobody can tell
    };

    // The one that is open in the set of this table; null when there is none.
    static std::shared_ptr<Doubt> about(const QString& table);
    // Throws InDoubt as long as the tables cannot be reached.
    Outcome findOut();

    // For the engine's own parts.
    Doubt(const TableSet& set, const Note& note);
    [[noreturn]] static void raise(const TableSet& set, const Note& note, const QString& why);
    static void settle(const TableSet& set);      // before a unit begins; throws as said above
    static void forget(const QString& sideFile);  // the tables of that set are being replaced

   private:
    // Bytes that stand at their place in a table only if the unit was written.
    struct Trace {
        RecordNumber number;
        std::size_t offset;
        std::string written, undone;
    };
    struct Traces {
        QString table;
        std::vector<Trace> appended, changed;
    };
    std::optional<Outcome> lookAt(std::vector<Trace> Traces::*kind) const;

    const TableSet set_;
    std::vector<Traces> traces_;
    std::optional<Outcome> outcome_;
};

}  // namespace tables
