// Every key that a person presses has its turn here: one at a time, in the order in which they were
// typed, and only when the program waits for the person again. So whoever types faster than screens open
// and close finds each key where he expected the cursor, and none overtakes another.
//
// It also tells when a key was typed, and behind what: a question takes only keys that are meant for it
// (messages/answer_keys.h).
#pragma once

#include <QElapsedTimer>
#include <QInputEvent>
#include <QObject>
#include <QPointer>
#include <QTimer>
#include <QWindow>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace classes {

// Runs a command when the menu is done with the key or click that chose it. Keys typed meanwhile go to
// the screen that it opens.
void runLater(QObject& context, std::function<void()> command);

class Keyboard : public QObject {
   public:
    // X11 repeats a held key by letting it up and pressing it in the same moment. Where the two arrive one
    // after the other, Qt takes them for real ones.
    enum class System { X11, Windows, Other };

    static Keyboard& keyboard();  // the program's one
    explicit Keyboard(System system);

    // Lives while an event is handled.
    class Handling {
       public:
        Handling();
        ~Handling();
        const bool isFromLoop;  // and not from the middle of some work that asks for events

       private:
        const int outerLevel_;
    };

    // Sees every event that is handled. True: its turn comes later, or it is to do nothing.
    static bool takes(QObject& receiver, QEvent& event, const Handling& handling);
    // So has a click: until the work of those before it has ended, nobody knows what it is for.
    bool hasTurn(const QEvent& click) const;
    // To a window that opens beside the others. What is typed next waits until it has the keyboard.
    void giveTo(QWidget& window);
    // No work that has begun is to end first.
    static bool isFree();
    // The key at hand was not pressed anew, but is still held down.
    bool isHeld() const { return isHeld_; }
    // The mouse button was pressed, and its release has its turn still to come.
    bool isInClick() const;
    // The click at hand was made during long work.
    bool isFromWork() const { return isFromWork_; }
    // When it was typed, in milliseconds: the system's own time, not that at which it is handled.
    quint64 typedAt() const { return typedAt_; }
    quint64 now() const { return begin_.value_or(0) + quint64(sinceBegin_.elapsed()); }
    static int between(quint64 earlier, quint64 later);
    // It went into a field or list, and is no command.
    bool isInText() const { return isInText_; }
    // Nobody has seen earlier what opens now. Who types on looks up later than one who waits for his command.
    static constexpr int UntilSeen = 600, UntilSeenAfterCommand = 250;  // milliseconds
    quint64 seenFrom() const { return now() + (isInText_ ? UntilSeen : UntilSeenAfterCommand); }
    using Keys = std::vector<const QKeyEvent*>;
    Keys following() const;  // that were pressed since, up to the next click, without Shift

    static int screenNumber();  // of the one that waits; 0: the main window
    // Lives while a screen waits.
    class Screen {
       public:
        Screen();
        ~Screen();

       private:
        const int outer_;
    };
    // Lives while long work draws the windows (messages/work_note.h). Keys and clicks wait for the screen for which
    // they were made: they are dropped when it has closed with the work.
    struct AtWork {
        AtWork();
        ~AtWork();
    };
    // Lives while a loop runs in which nobody is to type. No key has its turn.
    struct Rest {
        Rest();
        ~Rest();
    };

    // Lives while a window waits that may be the system's own, such as the file chooser of Windows. No turn comes in its
    // loop: what is typed for it is passed on.
    class SystemWindow {
       public:
        SystemWindow();

       private:
        QTimer timer_;
    };

    System system;
    std::function<bool(const QKeyEvent&)>
        passOn;  // to a window of the system's own that has the keyboard

   private:
    struct Turn {
        std::unique_ptr<QInputEvent> event;  // with the time at which it was typed
        QPointer<QWindow> window;            // of a click, and of a key where none has the keyboard
        std::optional<int> onlyFor;          // this screen
        QPointF place = {};                  // of a click: Qt gives its event that of the next one
        bool isBeside = false;               // the window
    };

    bool keeps(QWindow& window, QEvent& event, const Handling& handling);
    void add(std::unique_ptr<QInputEvent> event, QWindow* window);
    void addKey(const QKeyEvent& key, QWindow* window);
    bool keepsComposed(const QInputMethodEvent& letters);
    static QWindow* clicked(const Turn& turn);
    void handOut();
    void passKeysOn();
    bool isStray(const QObject& receiver, const QKeyEvent& key);
    void noteTime(quint64 ofEvent);
    void noteComposed();

    std::deque<Turn> turns_;
    QPointer<QWidget> next_;  // gets the keyboard
    const QEvent* atTurn_ = nullptr;
    int releasedKey_ = 0;
    quint64 releasedAt_ = 0;
    bool isHeld_ = false;
    bool isFromWork_ = false;
    bool isInText_ = false;
    quint64 typedAt_ = 0;
    std::optional<quint64> begin_;
    QElapsedTimer sinceBegin_;
    int pressedIn_ = 0;  // the screen
};

}  // namespace classes
