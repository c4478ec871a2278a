#include "classes/controls/typed_choice.h"

#include <QComboBox>
#include <algorithm>

#include "classes/controls/typed_word.h"
#include "classes/keyboard.h"

namespace classes {

int TypedChoice::add(const QString& typed, int current) {
    State state = isEmpty() ? State{{}, {}, current, false} : states_.back();
    if (isEmpty() || !goesOn(TypedWord::Pause))
        state.starts.push_back({state.text.size(), state.entry});
    latest_ = Keyboard::keyboard().typedAt();
    state.text += typed;
    const int before = state.entry;
    const auto start = std::ranges::find_if(state.starts, [&](const Start& from) {
        const QString word = state.text.mid(from.place);
        state.entry = entryFor(word, from.entry);
        const bool isOneLetter = word.count(word[0], Qt::CaseInsensitive) == word.size();
        if (state.entry < 0 && isOneLetter)
            state.entry = rowBeginningWith(
                word.left(1), list_->count(), [this](int i) { return list_->itemText(i); },
                before + 1);
        return state.entry >= 0;
    });
    state.isRefused = start == state.starts.end();
    if (state.isRefused)
        state.entry = state.starts.back().entry;
    else
        state.starts.erase(state.starts.begin(), start);
    states_.push_back(state);
    return state.entry;
}

int TypedChoice::removeLast() {
    latest_ = Keyboard::keyboard().typedAt();
    const int first = states_.front().starts.front().entry;
    states_.pop_back();
    return isEmpty() ? first : states_.back().entry;
}

bool TypedChoice::takesBlank() const {
    if (isEmpty() || goesOn(TypedWord::Pause)) return !isEmpty();
    const State& state = states_.back();
    return std::ranges::any_of(state.starts, [&](const Start& from) {
        return entryFor(state.text.mid(from.place) + ' ', from.entry) >= 0;
    });
}

bool TypedChoice::goesOn(int pause) const {
    return latest_ && Keyboard::between(*latest_, Keyboard::keyboard().typedAt()) <= pause;
}

void TypedChoice::endUnlessAt(int current) {
    if (!isEmpty() && states_.back().entry != current) end();
}

QString TypedChoice::refused() const {
    if (isEmpty() || !states_.back().isRefused) return {};
    return states_.back().text.mid(states_.back().starts.back().place);
}

// "Prior Year 1" is no "Prior Year 10", whichever stood there.
int TypedChoice::entryFor(const QString& word, int before) const {
    const int whole = list_->findText(word, Qt::MatchFixedString);
    if (whole >= 0) return whole;
    if (list_->itemText(before).startsWith(word, Qt::CaseInsensitive)) return before;
    return list_->findText(word, Qt::MatchStartsWith);
}

}  // namespace classes
