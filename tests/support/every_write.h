// Stops a command at each of its writes in turn: by a kill, by a write that is torn, and by writes that
// fail from there on, as on a full disk. Disturbs its reads, too, each of the first and a spread of the others:
// by a share that drops, and by one read that fails. Who is told then that nothing was changed tries again, in
// the same process.
//
// Try it with data that changes and with data that stays the same.
//
//     expectAllOrNothing(user.folder.path(),
//                        [&] { return toldBy([&] { closeYear(stem); }); },
//                        [&] { return entriesAndBalancesOf(stem); });
//
// The command runs in a process of its own, which is a fork: no table may be open when these are called,
// and what the command expects of itself is not reported. Only what goes through tables::File is seen.
#pragma once

#include <QString>
#include <functional>
#include <string>

// What the person was told.
enum class Told { Done, NothingChanged, NotKnown, Nothing /* the program was killed */ };
Told toldBy(const std::function<void()>& work);  // of work that tells by throwing TableError

enum class Stop { Kill, TornWrite, FailingWrites, FailingRead, LostShare };
struct Stopped {
    Stop by;
    int at;  // which change of a file, or which read, from 1
    Told told;
};

// Calls `check` on what each stop has left, until a check fails. Before each run all below `folder` is
// put back as it was; at the end it is as the undisturbed command leaves it. Answers how many changes
// of files that one makes.
int atEveryWrite(const QString& folder, const std::function<Told()>& command,
                 const std::function<void(const Stopped&)>& check);

// The usual check: `state`, which opens the tables and describes what matters, is that of before or
// that of after the command, and it is what the person was told.
int expectAllOrNothing(const QString& folder, const std::function<Told()>& command,
                       const std::function<std::string()>& state);

// In this process, for what a screen does next: while it lives, every change of a file fails from that
// one on.
class FailingWrites {
   public:
    explicit FailingWrites(int from);
    ~FailingWrites();
    FailingWrites(const FailingWrites&) = delete;

    bool hasFailed() const { return left_ <= 0; }  // else the command makes fewer changes

   private:
    int left_;
};

// The same from a read on: that one alone fails, or nothing can be read or written any more.
class FailingReads {
   public:
    enum How { Once, FromThenOn };
    FailingReads(int from, How how);
    ~FailingReads();
    FailingReads(const FailingReads&) = delete;

    bool hasFailed() const { return left_ <= 0; }

   private:
    int left_;
};
