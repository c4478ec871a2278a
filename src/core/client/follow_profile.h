// The selected client's profile belongs to all who work in the file. It is taken over when a command begins, and stays
// as it was for as long as that lasts.
//
// What is written meanwhile has to fit the profile as it is at that moment. No writer needs to think of it: every unit
// of work on accounts or entries is asked what it goes by (ClientTableRules::admit), so is a new file that is made of
// the client's tables (NewClientFile), and whoever reads figures to print them or to hand them on (atOneMoment).
#pragma once

#include "core/client/selected_client.h"

namespace core {

// Takes it over again when it has changed since: another year end, more books, other captions. For commands that
// are about to begin. Asks and says nothing where it cannot be read now. True: it had changed, and the status
// panel and the main window's title still show the old one.
bool followProfile();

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
void requireProfile(const QString& stem, const GoesBy& what, const tables::Record& profile);

}  // namespace core
