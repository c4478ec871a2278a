#include "classes/controls/composed_letters.h"

#include <QCoreApplication>
#include <QPointer>

namespace classes {

namespace {

// Lists switch the attribute off whenever their current row changes. What counts is its state when the
// keyboard asks for it.
class Composing : public QObject {
    using QObject::QObject;

    bool eventFilter(QObject* list, QEvent* event) override {
        if (event->type() == QEvent::InputMethodQuery)
            static_cast<QWidget*>(list)->setAttribute(Qt::WA_InputMethodEnabled);
        return false;
    }
};

}  // namespace

void searchesComposedLetters(QAbstractItemView* list) {
    static QPointer<Composing> composing;
    if (!composing) composing = new Composing(qApp);
    list->installEventFilter(composing);
}

}  // namespace classes
