#include "classes/lists/typed_search.h"

#include "classes/controls/typed_word.h"

namespace classes {

std::optional<QString> TypedSearch::inPlaceOfMarked(const QKeyEvent& key) {
    if (key.key() == Qt::Key_Backspace || key.key() == Qt::Key_Delete) return QString();
    return isText(key) ? std::optional(key.text()) : std::nullopt;
}

TypedSearch::Then TypedSearch::press(const QKeyEvent& key) {
    switch (key.key()) {
        case Qt::Key_Escape:
            return Then::Cancel;
        case Qt::Key_Return:
        case Qt::Key_Enter:
            return Then::Choose;
        default:
            break;
    }
    const std::optional<QString> typed = inPlaceOfMarked(key);
    if (!typed) return Then::Nothing;
    if (typed->isEmpty())
        text_.chop(1);
    else if (text_.size() < field_length)
        setText(text_ + *typed);
    return Then::Search;
}

void TypedSearch::setText(const QString& text) {
    text_ = (capitals ? text.toUpper() : text).left(field_length);
}

}  // namespace classes
