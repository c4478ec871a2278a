#include "classes/loop.h"

#include <QAbstractButton>
#include <QShortcutEvent>

namespace classes {

namespace {

// Qt presses a button a tenth of a second after its access key. What a quick typist types meanwhile
// would go to the place that he believes to have left.
bool pressesAtOnce(QObject* receiver, const QEvent& event) {
    if (event.type() != QEvent::Shortcut) return false;
    auto* button = qobject_cast<QAbstractButton*>(receiver);
    if (!button || static_cast<const QShortcutEvent&>(event).isAmbiguous()) return false;
    if (button->isCheckable() && (button->focusPolicy() & Qt::ClickFocus)) button->setFocus();
    button->click();
    return true;
}

}  // namespace

Loop* Loop::innermost = nullptr;

Loop::Loop() : outer_(innermost) { innermost = this; }
Loop::~Loop() { innermost = outer_; }

void Loop::run() {
    if (!thrown_) loop_.exec();  // a question before it may have failed
    if (thrown_) std::rethrow_exception(std::exchange(thrown_, nullptr));
}

bool Application::notify(QObject* receiver, QEvent* event) {
    try {
        if (refuse && refuse(*receiver, *event)) return true;
        return pressesAtOnce(receiver, *event) || QApplication::notify(receiver, event);
    } catch (...) {
        Loop* loop = Loop::innermost;
        if (!loop) {
            if (unhandled) unhandled(std::current_exception());
            return true;
        }
        // A box that stands over the screen waits in a loop of Qt's.
        while (QWidget* box = activeModalWidget()) {
            box->close();
            if (activeModalWidget() == box) break;
        }
        loop->thrown_ = std::current_exception();
        loop->end();
        return true;
    }
}

}  // namespace classes
