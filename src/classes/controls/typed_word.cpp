#include "classes/controls/typed_word.h"

#include <QAbstractItemModel>

#include "classes/keyboard.h"

namespace classes {

namespace {

int rowBeginningWith(const QString& text, const QAbstractItemModel& rows, int column, int from) {
    const int count = rows.rowCount();
    for (int i = 0; i < count; ++i) {
        const int row = (std::max(from, 0) + i) % count;
        if (rows.index(row, column).data().toString().startsWith(text, Qt::CaseInsensitive))
            return row;
    }
    return -1;
}

}  // namespace

const QString& TypedWord::add(const QString& typed) {
    if (!goesOn()) text_.clear();
    latest_ = Keyboard::keyboard().typedAt();
    isOver_ = false;
    return text_ += typed;
}

int TypedWord::seek(const QString& typed, const QAbstractItemModel& rows, int column, int current) {
    const QString before = text_;
    const QString word = add(typed);
    int row = rowBeginningWith(word, rows, column, current);
    const bool isOneLetter = word.count(word[0], Qt::CaseInsensitive) == word.size();
    if (isOneLetter && (row < 0 || word == before))
        row = rowBeginningWith(word.left(1), rows, column, current + 1);
    return row < 0 ? current : row;
}

bool TypedWord::goesOn() const {
    constexpr int Pause = 1000;  // milliseconds
    return !isOver_ && Keyboard::between(latest_, Keyboard::keyboard().typedAt()) <= Pause;
}

}  // namespace classes
