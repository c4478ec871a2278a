#include "classes/controls/access_keys.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QPointer>

namespace classes {

namespace {

class PassesOn : public QObject {
    using QObject::QObject;

    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() != QEvent::KeyPress) return false;
        const auto& key = static_cast<const QKeyEvent&>(*event);
        // With Ctrl as well it is AltGr, which types letters of its own. Those that Alt brings by their
        // codes on Windows have no key.
        const Qt::KeyboardModifiers held =
            key.modifiers() & (Qt::AltModifier | Qt::ControlModifier);
        const bool isLetter = key.key() && !key.text().isEmpty() && key.text().front().isPrint();
        if (held != Qt::AltModifier || !isLetter) return false;
        event->ignore();
        return true;
    }
};

}  // namespace

void takesNoAccessKeys(QWidget* box) {
    static QPointer<PassesOn> filter;
    if (!filter) filter = new PassesOn(qApp);
    box->installEventFilter(filter);
}

}  // namespace classes
