// The short text in the main window's upper right corner that tells what the program is doing or has
// done. It is on the screen at once, also when the program then works on.
#pragma once

#include <QEventLoop>
#include <QLabel>
#include <QPointer>

#include "core/asking.h"

class QMainWindow;

namespace classes {

class Notice : public QLabel {
    Q_OBJECT

   public:
    explicit Notice(QMainWindow& window);

    void say(const QString& text, core::Asking::Notice kind);
    // Comes back when a key was pressed, the mouse clicked, or the time is over.
    void sayAndWait(const QString& text, std::optional<std::chrono::seconds> time);
    void stopWaiting();

   protected:
    bool eventFilter(QObject* receiver, QEvent* event) override;

   private:
    void place();

    QMainWindow& window_;
    core::Asking::Notice kind_ = core::Asking::Notice::Staying;
    bool goesAtNextInput_ = false;
    QPointer<QEventLoop> waiting_;
};

}  // namespace classes
