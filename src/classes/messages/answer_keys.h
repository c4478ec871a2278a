// What a typed key means for a question or message (box.h). A quick typist is keys ahead of the screen: her answer to a
// question that she knows counts, though it was typed before there was a question. What belongs to her text answers
// nothing, and closes no message unread.
//
//                   when she can have seen it     before                           while she types text
//
//     Y, N          answers, unless it begins     the same                         nothing
//                   a word
//     Enter         answers, unless text          the same right behind the        nothing
//                   follows at once               command that asks, or nothing
//     Alt+Y, Alt+N  answers, unless text comes    Alt+Y answers right behind       nothing
//                   next                          that command, or nothing
//     Tab, sideways what they always do           nothing                          nothing
//     blank         what it always does           nothing                          nothing, then and later
//     other text,   nothing                       nothing                          nothing
//     up, down
//     Alt+S and the like, for the screen below, are text, too.
//     all else      what it always does           the same                         the same
#pragma once

#include <optional>

#include "classes/keyboard.h"

namespace classes {

class AnswerKeys {
   public:
    enum class Meaning { Nothing, AsAlways, Answer, AnswerUnlessTextFollows };

    // All times are those at which keys are typed.
    struct Raised {
        quint64 at = 0;           // the key before it
        quint64 seenFrom = 0;     // nobody can have seen it earlier
        bool isExpected = false;  // a command asks it, and who knows that knows the question
    };
    AnswerKeys() = default;
    explicit AnswerKeys(const Raised& raised) : raised_(raised), typedAt_(raised.at) {}

    // `isNamed`: it is the access key of an answer, alone or with Alt. With Alt it comes here only where the screen
    // below has a command of that key.
    Meaning take(const QKeyEvent& key, quint64 typedAt, bool isNamed);
    // For AnswerUnlessTextFollows: in how many milliseconds the keys have come that tell, and what they tell.
    int untilTold(quint64 now, const Keyboard::Keys& following) const;
    bool isAnswer(const Keyboard::Keys& following);

   private:
    enum class Kind { Letter, AccessKey, Enter, Blank, Move, Text, Other };
    static Kind kindOf(const QKeyEvent& key, bool isNamed);
    Meaning meaning(int pause) const;
    void noteText(int lasts);
    bool continuesWord(const QKeyEvent& next) const;

    Raised raised_;
    std::optional<quint64> textUntil_;
    // The latest key.
    Kind kind_ = Kind::Other;
    int key_ = 0;
    quint64 typedAt_ = 0;
    bool isQuick_ = false;  // as one who knows the question
    bool isFirst_ = false;  // and no text was before it
};

}  // namespace classes
