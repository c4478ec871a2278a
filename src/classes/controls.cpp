#include "classes/controls.h"

#include <QFocusEvent>
#include <QKeyEvent>

namespace classes {

a_textbox::a_textbox(const char* name, int width) {
    setObjectName(name);
    if (width == 0) return;
    setMaxLength(width);
    // Room for whole words, and a margin for the frame.
    setMinimumWidth(fontMetrics().averageCharWidth() * std::min(width, 60) + 16);
}

void a_textbox::focusInEvent(QFocusEvent* event) {
    QLineEdit::focusInEvent(event);
    // Not when another window or a menu was in front of it for a while.
    if (event->reason() == Qt::ActiveWindowFocusReason || event->reason() == Qt::PopupFocusReason)
        return;
    entered_ = text();
    QMetaObject::invokeMethod(this, &QLineEdit::selectAll, Qt::QueuedConnection);
}

void a_textbox::keyPressEvent(QKeyEvent* event) {
    if (capitals && !event->text().isEmpty() && event->text() != event->text().toUpper()) {
        QKeyEvent capital(event->type(), event->key(), event->modifiers(), event->text().toUpper());
        QLineEdit::keyPressEvent(&capital);
        return;
    }
    QLineEdit::keyPressEvent(event);
}

bool a_textbox::leave(LeftBy by) {
    if (valid && !valid(by)) {
        selectAll();
        return false;
    }
    if (changed && text() != entered_) {
        entered_ = text();
        changed();
    }
    return true;
}

a_commandbutton::a_commandbutton(const char* name, const QString& caption) : QPushButton(caption) {
    setObjectName(name);
    setAutoDefault(false);
}

a_container::a_container(const char* name) {
    setObjectName(name);
    turn_on_off = false;
}

a_label::a_label(const QString& text, const char* name) : QLabel(text) {
    setObjectName(name);
    setTextFormat(Qt::PlainText);
}

}  // namespace classes
