#include "classes/a_form.h"

#include <QCloseEvent>
#include <QKeyEvent>

#include "classes/desk.h"
#include "classes/fields.h"
#include "classes/toolbars.h"
#include "core/errors.h"
#include "core/trouble.h"

namespace classes {

a_form::a_form(const char* name, const QString& caption) {
    setObjectName(name);
    setWindowTitle(caption);
}

a_form::~a_form() = default;

void a_form::run() {
    if (isReleased_) return;
    Desk& desk = Desk::desk();
    {
        Loop loop;
        loop_ = &loop;
        struct Open {
            Desk& desk;
            a_form& form;
            ~Open() {
                form.loop_ = nullptr;
                form.isReleased_ = true;
                desk.close(form);
            }
        } open{desk, *this};
        desk.open(*this);
        shown();
        if (!isReleased_) loop.run();
    }
    // It reads its records again, which may fail. After an error it is about to close as well.
    if (a_form* below = desk.top()) below->Activate();
}

void a_form::release() {
    isReleased_ = true;
    if (loop_) loop_->end();
}

bool a_form::write_buffer(LeftBy by) {
    auto* box = dynamic_cast<Input*>(focusWidget());
    bool isTaken = true;
    return !box || (tryTo([&] { isTaken = box->leave(by); }) && isTaken);
}

bool a_form::takeBack() {
    auto* box = dynamic_cast<Input*>(focusWidget());
    return box && box->takeBack();
}

bool a_form::tryTo(const std::function<void()>& work) {
    try {
        work();
        return true;
    } catch (const core::Abandoned&) {
        if (isReleased()) throw;  // the system ends the program
    } catch (const tables::TableError& error) {
        core::tellTrouble(error);
    }
    return false;
}

Buttons* a_form::dialogButtons(std::initializer_list<QWidget*> beforeCancel) {
    cmdCancel = cancelButton(this, [this] { giveUp(); });
    auto* buttons = new Buttons(beforeCancel);
    buttons->addWidget(cmdCancel);
    return buttons;
}

void a_form::toNextField() {
    QWidget* const from = focusWidget();
    // Those of the screen itself come before those on its pages, and one beside a box, which only helps to fill
    // that in, comes last.
    const auto rank = [this](const QWidget& button) {
        const bool isBesideBox = qobject_cast<const a_dots_button*>(&button) ||
                                 qobject_cast<const a_lookup_button*>(&button);
        return isBesideBox ? 0 : button.parentWidget() == this ? 2 : 1;
    };
    QWidget* button = nullptr;
    for (QWidget* at = from ? from->nextInFocusChain() : this; isAncestorOf(at);
         at = at->nextInFocusChain()) {
        const bool takesCursor = (at->focusPolicy() & Qt::TabFocus) && !at->focusProxy();
        if (!takesCursor || !at->isEnabled() || !at->isVisible()) continue;
        if (!qobject_cast<QPushButton*>(at)) return at->setFocus(Qt::TabFocusReason);
        if (!button || rank(*at) > rank(*button)) button = at;
    }
    button ? button->setFocus(Qt::TabFocusReason) : void(focusNextChild());
}

void a_form::keyPressEvent(QKeyEvent* event) {
    switch (event->key()) {
        case Qt::Key_Escape:
            hasCloseBox ? QueryUnload() : void(takeBack());
            return;
        case Qt::Key_Return:
        case Qt::Key_Enter:
            if (!hasFocus()) toNextField();
            return;
        default:
            QWidget::keyPressEvent(event);
    }
}

void a_form::resizeEvent(QResizeEvent*) {
    if (resizer_) resizer_->layOut();
}

void a_form::closeEvent(QCloseEvent* event) {
    event->ignore();
    if (!isReleased_) QueryUnload();
}

a_form::Hidden::Hidden(a_form& form) : form_(form), focus_(form.focusWidget()) {
    form_.parentWidget()->hide();
    if (form_.toolbar) form_.toolbar->hide();
}

a_form::Hidden::~Hidden() {
    form_.parentWidget()->show();
    if (form_.toolbar) form_.toolbar->show();
    if (focus_) focus_->setFocus();
}

}  // namespace classes
