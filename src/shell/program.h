// The whole program, from its command line to its end. The steps themselves are in start_up.h and
// shut_down.h; here they stand in their order.
#pragma once

#include <QThread>
#include <memory>

#include "classes/loop.h"
#include "platform/end_signals.h"
#include "shell/answering.h"
#include "shell/main_window.h"

namespace shell {

class Program : public QObject {
   public:
    explicit Program(classes::Application& application);  // which has been dressed
    ~Program() override { findingFonts_->wait(); }

    // Comes back when the menu works. False: another copy runs and has come to the front.
    enum class Splash { Shown, LeftOut };
    bool start(Splash splash = Splash::Shown);
    int run();  // until the program has ended; answers its exit code

   protected:
    bool eventFilter(QObject* receiver, QEvent* event) override;

   private:
    void stopWaiting();
    void endUnasked();
    void shutDownAtOnce();

    classes::Application& application_;
    // While the start does what needs none. A thread of Qt's: it has no business to do for it after its own end.
    const std::unique_ptr<QThread> findingFonts_;
    platform::EndSignals endSignals_;
    MainWindow window_;
    Answering answering_;
};

}  // namespace shell
