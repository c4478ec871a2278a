#include "classes/lists/typed_search.h"

namespace classes {

TypedSearch::Then TypedSearch::press(const QKeyEvent& key) {
    switch (key.key()) {
        case Qt::Key_Escape:
            return Then::Cancel;
        case Qt::Key_Return:
        case Qt::Key_Enter:
            return Then::Choose;
        case Qt::Key_Backspace:
        case Qt::Key_Delete:
            text_.chop(1);
            return Then::Search;
        default:
            break;
    }
    const QString typed = key.text();
    const bool isCharacter = !typed.isEmpty() && typed[0].isPrint() &&
                             !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
    if (!isCharacter) return Then::Nothing;
    if (text_.size() < field_length) setText(text_ + typed);
    return Then::Search;
}

void TypedSearch::setText(const QString& text) {
    text_ = (capitals ? text.toUpper() : text).left(field_length);
}

}  // namespace classes
