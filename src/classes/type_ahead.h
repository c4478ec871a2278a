// Keys that are typed faster than screens open and close. Qt hands out all keys that have gathered in
// one go, so those behind the Enter that closes a lookup would still go to the lookup. They are kept
// here until the program waits for the person again, and then go where the cursor is, in their order.
//
// A question forgets what was typed before it came: nobody answers one that he has not seen.
#pragma once

#include <QEventLoop>
#include <QKeyEvent>
#include <functional>

namespace classes {

// Runs a command when the menu is done with the key or click that chose it. Keys typed meanwhile go to
// the screen that it opens.
void runLater(QObject& context, std::function<void()> command);

namespace type_ahead {

// Lives while an event is handled.
struct Handling {
    Handling();
    ~Handling();
};

// Lives while a screen waits in this loop.
class Waiting {
   public:
    explicit Waiting(const QEventLoop& loop);
    ~Waiting();

   private:
    const QEventLoop* const outerLoop_;
    const int outerScreen_;
    const int outerHandlers_;
};

// Lives while long work draws the windows (messages/work_note.h). No click does anything, and keys wait for the
// screen in which they were typed: they are dropped when it has closed with the work.
struct AtWork {
    AtWork();
    ~AtWork();
};

// Of the screen that waits now; every screen that opens gets the next one. 0: the main window.
int screenNumber();

// Not pressed anew, but still held down.
bool isRepeated(const QKeyEvent& key);

// Sees every event that is handled. True: it is a key that has to wait.
bool keeps(QObject& receiver, QEvent& event);

}  // namespace type_ahead

}  // namespace classes
