// What all controls have in common in which a person enters something.
#pragma once

#include <QFocusEvent>
#include <functional>

#include "tables/value.h"

namespace classes {

// Another window or a menu is in front of the box for a while.
bool isPassing(const QFocusEvent& event);

// How a person left a box: by one of these keys, or in another way.
enum class LeftBy { Tab, BackTab, Enter, Other };
inline bool isConfirmed(LeftBy by) { return by == LeftBy::Tab || by == LeftBy::Enter; }

struct Input {
    virtual ~Input() = default;

    // Switched on while a record is added or edited, and off while one only looks (fields_on_off).
    bool turn_on_off = true;

    // After the person has changed what the control holds; in boxes for typing, when he leaves them.
    // Never when the program sets it.
    std::function<void()> changed;

    // What it holds, as a field of a table holds it. Controls that only hold others have nothing.
    virtual tables::Value entry() const { return {}; }
    virtual void setEntry(const tables::Value&) {}

    // The cursor is about to leave. False: something is wrong, and it stays; has said so.
    virtual bool leave(LeftBy) { return true; }

    // What was entered here since the cursor came goes again. False: nothing was.
    virtual bool takeBack() { return false; }

   protected:
    // Runs this as a_form::tryTo does for the screen in which the control lies.
    bool tryTo(const std::function<void()>& work);
    // Runs `changed` after the person has changed what the control holds. Where that fails, he is told, the
    // control goes back to what it held, and the screen follows it.
    void change(const std::function<void()>& restore);
};

}  // namespace classes
