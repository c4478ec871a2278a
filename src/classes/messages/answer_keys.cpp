#include "classes/messages/answer_keys.h"

#include <QKeyEvent>
#include <algorithm>

#include "classes/controls/typed_word.h"

namespace classes {

namespace {

// Milliseconds. In running text, a key follows the one before in less than a moment.
constexpr int Moment = 300;
// Whoever has read a short message or question goes on at once behind his Enter or Alt+Y.
constexpr int UntilRead = 600;
// An answer that is known follows its command. After that, an impatient hand tries again.
constexpr int UntilImpatient = 1000;

// Of a pair like "yn", whose first has answered the question before. Text may follow it at once.
std::optional<quint64> secondAnswerAt;

bool isBefore(quint64 one, quint64 other) { return Keyboard::between(one, other) > 0; }

bool isCommand(const QKeyEvent* key) {
    return key->modifiers() & Qt::AltModifier && key->key() != Qt::Key_Alt;
}

bool isTyped(const QKeyEvent& key) { return key.matches(QKeySequence::Paste) || isText(key); }

}  // namespace

AnswerKeys::Kind AnswerKeys::kindOf(const QKeyEvent& key, bool isNamed) {
    if (isNamed && key.modifiers() & Qt::AltModifier) return Kind::AccessKey;
    // One that is still held down from the question before answers nothing.
    const bool isAlone = !(key.modifiers() & ~Qt::ShiftModifier);
    if (isNamed && isAlone && !key.isAutoRepeat()) return Kind::Letter;
    switch (key.key()) {
        case Qt::Key_Return:
        case Qt::Key_Enter:
            return Kind::Enter;
        case Qt::Key_Tab:
        case Qt::Key_Backtab:
        case Qt::Key_Left:
        case Qt::Key_Right:
            return Kind::Move;
        case Qt::Key_Up:
        case Qt::Key_Down:
            return Kind::Text;  // for a list: the buttons stand side by side
        default:
            if (!isTyped(key)) return Kind::Other;
            return key.key() == Qt::Key_Space ? Kind::Blank : Kind::Text;
    }
}

AnswerKeys::Meaning AnswerKeys::take(const QKeyEvent& key, quint64 typedAt, bool isNamed) {
    if (key.key() == Qt::Key_Alt || key.key() == Qt::Key_Shift) return Meaning::AsAlways;
    const int pause = Keyboard::between(std::exchange(typedAt_, typedAt), typedAt);
    kind_ = kindOf(key, isNamed);
    key_ = key.key();
    isQuick_ = Keyboard::between(raised_.at, typedAt) < UntilImpatient;
    isFirst_ = isQuick_ && !textUntil_;
    const Meaning found = meaning(pause);
    if (isTyped(key) || (kind_ == Kind::Other && isCommand(&key)))
        noteText(Keyboard::UntilSeen);
    else if (found == Meaning::Nothing)
        noteText(Moment);
    return found;
}

void AnswerKeys::noteText(int lasts) {
    const quint64 until = typedAt_ + quint64(lasts);
    if (!textUntil_ || isBefore(*textUntil_, until)) textUntil_ = until;
}

AnswerKeys::Meaning AnswerKeys::meaning(int pause) const {
    using enum Meaning;
    const bool isInText = textUntil_ && isBefore(typedAt_, *textUntil_);
    const bool isBlind = isInText || isBefore(typedAt_, raised_.seenFrom);
    switch (kind_) {
        case Kind::Letter:
            if (isInText) return Nothing;
            return std::exchange(secondAnswerAt, {}) == typedAt_ ? Answer : AnswerUnlessTextFollows;
        case Kind::AccessKey:
            if (raised_.isExpected && isFirst_ && key_ == Qt::Key_Y) return Answer;
            if (isBlind) return Nothing;
            // Behind a command it may be another one, for another year.
            return !raised_.isExpected && key_ == Qt::Key_Y && pause >= UntilRead
                       ? Answer
                       : AnswerUnlessTextFollows;
        case Kind::Enter:
            if (isInText || (isBlind && !(raised_.isExpected && isQuick_))) return Nothing;
            return pause >= UntilRead ? Answer : AnswerUnlessTextFollows;
        case Kind::Blank:
            return isBlind || textUntil_ ? Nothing : AsAlways;
        case Kind::Move:  // to another button, which the next Enter would press
            return isBlind ? Nothing : AsAlways;
        case Kind::Text:
            return Nothing;
        case Kind::Other:
            break;
    }
    return AsAlways;
}

// The next key tells. Behind Enter it may be another Enter: Save & New leads to the next entry, which begins with that.
int AnswerKeys::untilTold(quint64 now, const Keyboard::Keys& following) const {
    if (kind_ != Kind::Enter && !following.empty()) return 0;
    return std::clamp(Moment - Keyboard::between(typedAt_, now), Moment / 10, Moment);
}

bool AnswerKeys::isAnswer(const Keyboard::Keys& following) {
    const auto belongsToText = [&](const QKeyEvent* next) {
        if (!isText(*next)) return false;
        if (kind_ == Kind::AccessKey) return true;  // who means a command waits for its screen
        const bool isSoon = Keyboard::between(typedAt_, next->timestamp()) < Moment;
        return isSoon && (kind_ == Kind::Enter || continuesWord(*next));
    };
    // Text behind the next command is for what that opens.
    const auto end = kind_ == Kind::Enter ? std::ranges::find_if(following, isCommand)
                                          : following.begin() + !following.empty();
    const bool isInText = std::any_of(following.begin(), end, belongsToText);
    if (isInText) noteText(Keyboard::UntilSeen);
    return !isInText;
}

bool AnswerKeys::continuesWord(const QKeyEvent& next) const {
    if (!next.text()[0].isLetter() && next.text()[0] != ' ') return false;
    // No word begins with "yy", "yn" or "nn": that is for the question behind this one.
    if (next.key() == Qt::Key_N || next.key() == key_) {
        secondAnswerAt = next.timestamp();
        return false;
    }
    // Nor with "yw" or "nr", when the answer was known and more text follows.
    return !isFirst_ || QString("AEIOU ").contains(QChar(next.key()));
}

}  // namespace classes
