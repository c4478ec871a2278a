// An event loop in which a screen waits until it is closed. What is thrown in the meantime, in the
// handler of a click or key, ends the loop and comes out of run(); so errors reach whoever has opened
// the screen, and every screen closes on the way.
#pragma once

#include <QApplication>
#include <QEventLoop>
#include <exception>
#include <functional>

namespace classes {

class Loop {
   public:
    Loop();
    ~Loop();

    void run();
    void end() { loop_.quit(); }

   private:
    friend class Application;
    static Loop* innermost;

    QEventLoop loop_;
    Loop* const outer_;
    std::exception_ptr thrown_;
};

// The mouse button was pressed while the program was still busy with the click before, or so soon after it that nobody
// can have seen what the screen shows now.
bool isPressedUnseen();

// A click is at hand, and no key.
bool isByMouse();

// The mouse button was pressed before that moment (Keyboard::now()), though its turn has come only now.
bool isPressedBefore(quint64 moment);

// The program's one. Nothing that a handler throws gets into Qt's own loops.
class Application : public QApplication {
   public:
    Application(int& argc, char** argv);
    bool notify(QObject* receiver, QEvent* event) override;

    // Sees every event first, before a click moves the cursor to another box. True: it was refused.
    std::function<bool(QObject& receiver, QEvent& event)> refuse;
    // Gets what is thrown while no screen is open.
    std::function<void(std::exception_ptr)> unhandled;

   private:
    bool handle(QObject* receiver, QEvent* event);
};

}  // namespace classes
