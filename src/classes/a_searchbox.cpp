#include "classes/a_searchbox.h"

#include <QKeyEvent>

namespace classes {

a_searchbox::a_searchbox(const char* name) : a_textbox(name) { turn_on_off = false; }

void a_searchbox::empty() {
    search_.clear();
    setText({});
}

void a_searchbox::focusInEvent(QFocusEvent* event) {
    a_textbox::focusInEvent(event);
    if (event->reason() != Qt::ActiveWindowFocusReason && event->reason() != Qt::PopupFocusReason)
        empty();
}

void a_searchbox::keyPressEvent(QKeyEvent* event) {
    using Then = TypedSearch::Then;
    const Then then = search_.press(*event);
    // Help and the calculator, access keys of buttons: they work here, too.
    const bool isElsewheres =
        then == Then::Nothing && ((event->key() >= Qt::Key_F1 && event->key() <= Qt::Key_F35) ||
                                  (event->modifiers() & (Qt::ControlModifier | Qt::AltModifier)));
    event->setAccepted(!isElsewheres);
    switch (then) {
        case Then::Nothing:
            return;
        case Then::Cancel:
            emit cancelled();
            return;
        case Then::Choose:
            emit entered();
            return;
        case Then::Search:
            setText(search_.text());
            QString sought = search_.text();
            while (sought.endsWith(' '))
                sought.chop(1);
            if (!search_.text().isEmpty()) emit searched(sought);
    }
}

}  // namespace classes
