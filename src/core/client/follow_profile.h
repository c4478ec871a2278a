// The selected client's profile is taken over when he is selected. It belongs to all who work in the file, and
// colleagues can change it after that.
//
// Screens show what was taken over when their command began, and it stays as long as they are made of it.
// What is then written has to fit the profile as it is at that moment. No writer needs to think of it: every unit of
// work on accounts or entries is asked what it goes by (ClientTableRules::admit), so is a new file that is made of
// the client's tables (NewClientFile), and whoever reads figures to print them or to hand them on (atOneMoment).
#pragma once

#include <functional>

#include "core/client/selected_client.h"

namespace core {

// Takes it over again when it has changed since: another year end, more books, other captions. For commands that
// are about to begin. Asks and says nothing where it cannot be read now. True: it had changed, and the status
// panel and the main window's title still show the old one.
bool followProfile();

// For a screen that is open alone: takes the profile over, and `followed` makes anew what the screen has made of the
// old one. When either fails, the old profile stays, and the next save finds it outdated again. Else a ledger that
// still has two books would pass for one that has all three. Title and status panel show the new one, too.
void followProfileWith(const std::function<void()>& followed);

// For open screens, which count on all else: only what a report goes by, the year end with the names of the prior
// years and the departments. Answers whether a colleague has moved the year; the figures are then those of another
// one. Waits while he does it.
bool followYearEnd();

// What some work goes by.
struct GoesBy {
    bool known = false;    // each book that it knew is still kept, and is no other one now
    bool year = false;     // and that
    bool books = false;    // and there is none besides
    bool numbers = false;  // length and format of account numbers

    static constexpr GoesBy all() { return {true, true, true, true}; }
};
// Throws TableError (Outdated) when a colleague has changed any of that since the selected client's profile was
// taken over. For any other client it does nothing.
void requireProfile(const QString& stem, const GoesBy& what);
void requireProfile(const QString& stem, const GoesBy& what, const tables::Record& now);
// For what keeps the profile that it was made of, as a ledger does; of any client.
void requireSame(const QString& stem, const GoesBy& what, const Basis& madeOf,
                 const tables::Record& now);
// For a screen that is open alone, and in which much may have been typed: that stays. After such an error the
// profile is taken over, and once the person has looked at `toCheck`, it is saved into the client as he is now.
// False: it is not saved, as yet.
bool saveFollowing(
    const std::function<bool()>& save, const QString& toCheck,
    const std::function<void()>& followed = [] {});
// The same for a dialog that adds or renumbers an account above screens that count on the rest of the profile: only
// the length and the format of account numbers are taken over.
void saveFollowingNumbers(const std::function<void()>& save, const std::function<void()>& followed);
// For figures that are read: they have to be those of the year that is shown.
void requireYear(const QString& stem);

}  // namespace core
