// Why a table, its memo file, its index or a memory file could not do what was asked.
#pragma once

#include <QString>
#include <source_location>
#include <stdexcept>

namespace tables {

enum class Trouble {
    InUse,        // another program has the file, or holds the lock that is needed
    Denied,       // no rights to the file or its folder
    NotFound,     // no such file, or no such folder
    NotATable,    // the file is something else than a table
    UnknownKind,  // a table (field, index key) of a kind that is not read here
    Damaged,      // counts, lengths or links contradict each other
    Full,         // the disk, or the file at its largest size
    ReadOnly,     // the table was opened for reading only, or its memo file is missing
    DoesNotFit,   // a value that its field cannot hold; nothing was written
    Failed,       // any other answer of the system
    Outdated,     // what was about to be written goes by what no longer holds (TableRules::admit)
    // Only these two do not mean that nothing was written (doubt.h); `detail` tells the person more.
    InDoubt,          // writing broke off so late that all of it may be there
    WrittenAfterAll,  // what was in doubt is there; what was asked for now is not
};

// Is something wrong with the file itself, rather than with who may use it at present?
inline bool isDamage(Trouble trouble) {
    using enum Trouble;
    return trouble == NotATable || trouble == UnknownKind || trouble == Damaged;
}

// Thrown for everything that is not an expected outcome. `file` is the full path of the file that
// refused, so that a message can name it; `thrownAt` is for support.
class TableError : public std::runtime_error {
   public:
    TableError(Trouble trouble, QString file, QString detail,
               const std::source_location& thrownAt = std::source_location::current());

    // Then nobody may say that nothing was saved, or that it should simply be tried again.
    bool mayBeWritten() const {
        return trouble == Trouble::InDoubt || trouble == Trouble::WrittenAfterAll;
    }

    const Trouble trouble;
    const QString file;
    const QString detail;
    const std::source_location thrownAt;
};

// The one place where a person is asked whether to try a busy file again. The program sets it once;
// it answers true to try again and throws to abandon the running command. The engine asks only
// while it holds no lock and has no unit of work open. Without one, a busy file throws at once.
using BusyQuestion = bool (*)(const TableError& error);
void setBusyQuestion(BusyQuestion question);

// Runs `work`; when it fails because a file is in use or denied, asks, and runs it again on "yes".
template <class Work>
auto retrying(Work&& work);

// While one lives, nobody is asked: a unit of work is open, or what is done on the side must not end
// the command. The error goes on to whoever made it.
class NoQuestions {
   public:
    NoQuestions();
    ~NoQuestions();
    NoQuestions(const NoQuestions&) = delete;
    NoQuestions& operator=(const NoQuestions&) = delete;
};

namespace detail {
bool askBusy(const TableError& error);  // false: nobody to ask, "no", or not now
}  // namespace detail

template <class Work>
auto retrying(Work&& work) {
    for (;;) {
        try {
            return work();
        } catch (const TableError& error) {
            if (error.trouble != Trouble::InUse && error.trouble != Trouble::Denied) throw;
            if (!detail::askBusy(error)) throw;
        }
    }
}

}  // namespace tables
