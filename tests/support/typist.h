// A person at the keyboard, who has no mouse. He is told beforehand what to do, because the program waits
// in a loop of its own for every screen and message. He does each thing when it has nothing left to do,
// so a slow machine changes nothing. His keys come the way of real ones: through the active window. What a new window
// says he reads first.
//
//     typist.types("{Alt+A}1000\tCash{Alt+S}");
//     typist.then([&] { screen.release(); });
//     screen.run();
#pragma once

#include <QElapsedTimer>
#include <QObject>
#include <QWindow>
#include <deque>
#include <functional>

class Typist : public QObject {
   public:
    Typist();

    // \t is Tab, \r Enter; other keys stand in braces, as menus name them.
    void types(const QString& keys);
    // What he is told within `step` comes before all the rest.
    void then(std::function<void()> step);
    void givesUp() { steps_.clear(), toldWithinStep_ = 0; }
    bool isDone() const { return steps_.empty(); }

   protected:
    bool eventFilter(QObject* receiver, QEvent* event) override;

   private:
    void strikes(QKeyCombination key, const QString& text);
    void programWaits();
    void takeStep();

    std::deque<std::function<void()>> steps_;
    std::size_t toldWithinStep_ = 0;
    bool hasAnythingHappened_ = true;
    QElapsedTimer sinceBegin_;
};
