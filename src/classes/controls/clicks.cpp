#include "classes/controls/clicks.h"

#include <QCoreApplication>
#include <QMouseEvent>
#include <QPlainTextEdit>
#include <QPointer>
#include <QTextEdit>

namespace classes {

namespace {

constexpr int Slip = 4;  // pixels that a hand moves while it clicks

class ValueClicks : public QObject {
    using QObject::QObject;

    bool eventFilter(QObject* receiver, QEvent* event) override {
        const auto type = event->type();
        if (type != QEvent::MouseButtonPress && type != QEvent::MouseButtonDblClick &&
            type != QEvent::MouseButtonRelease)
            return false;
        const auto& mouse = static_cast<const QMouseEvent&>(*event);
        if (type != QEvent::MouseButtonRelease) {
            isPlain_ = type == QEvent::MouseButtonPress && mouse.button() == Qt::LeftButton &&
                       !(mouse.modifiers() & Qt::ShiftModifier);
            pressedAt_ = mouse.globalPosition();
            return false;
        }
        const QPointF way = mouse.globalPosition() - pressedAt_;
        if (!std::exchange(isPlain_, false) || way.manhattanLength() >= Slip) return false;
        const QPointer box = static_cast<QLineEdit*>(receiver);
        box->event(event);
        if (box) box->selectAll();
        return true;
    }

    bool isPlain_ = false;  // not the second click of two
    QPointF pressedAt_;
};

// Qt begins to drag where a click finds a selection. So it finds none.
class TextClicks : public QObject {
    using QObject::QObject;

    bool eventFilter(QObject* viewport, QEvent* event) override {
        if (event->type() != QEvent::MouseButtonPress) return false;
        const auto& click = static_cast<const QMouseEvent&>(*event);
        if (click.button() != Qt::LeftButton || click.modifiers() & Qt::ShiftModifier) return false;
        const QPoint place = click.position().toPoint();
        if (auto* plain = qobject_cast<QPlainTextEdit*>(viewport->parent()))
            plain->setTextCursor(plain->cursorForPosition(place));
        else if (auto* text = qobject_cast<QTextEdit*>(viewport->parent()))
            text->setTextCursor(text->cursorForPosition(place));
        return false;
    }
};

template <class Clicks>
Clicks* theOne() {
    static QPointer<Clicks> clicks;
    if (!clicks) clicks = new Clicks(qApp);
    return clicks;
}

}  // namespace

void selectedByClicks(QLineEdit* box, bool isSelected) {
    if (isSelected)
        box->installEventFilter(theOne<ValueClicks>());
    else
        box->removeEventFilter(theOne<ValueClicks>());
}

void isNeitherDraggedNorDropped(QAbstractScrollArea* text) {
    text->viewport()->installEventFilter(theOne<TextClicks>());
    text->setAcceptDrops(false);
}

}  // namespace classes
