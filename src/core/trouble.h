// What a person is told when a table has refused, wherever the screen has no words of its own.
#pragma once

#include "core/asking.h"
#include "tables/error.h"

namespace core {

// That it could not be done, why, and with which file; or that it may have been done. A screen with words
// of its own leaves these to them: whoever tries again would do the wrong thing, or do it in vain.
Message troubleMessage(const tables::TableError& error);
void tellTrouble(const tables::TableError& error);
inline bool isBeyondTryingAgain(const tables::TableError& error) {
    return error.mayBeWritten() || error.trouble == tables::Trouble::Outdated;
}

// Somebody else has changed or deleted what is about to be saved, as `what` says. Yes: it is written over; No: the
// person goes on with the other's; Cancel: he returns to what he has entered.
Button askAboutTheirs(const QString& title, const QString& what,
                      const QString& no = "see the other user's version");
// A save writes nothing where somebody else was faster; after that Yes it writes over what he has done.
enum class Against { Check, Over };

// Where something is written and the rest only shows it, or follows from it. While one of these lives, trouble is
// told as trouble with the rest: whoever took it for trouble with the whole would do that a second time.
class HasBeenDone {
   public:
    // "This journal HAS been deleted"; empty where another task begins.
    explicit HasBeenDone(const QString& what);
    ~HasBeenDone();
    HasBeenDone(const HasBeenDone&) = delete;

   private:
    const QString before_;
};

}  // namespace core
