#include "classes/messages/answer_keys.h"

#include <gtest/gtest.h>

#include <QKeyEvent>
#include <QTest>
#include <deque>

namespace classes {

namespace {

enum RaisedBy { Command, Text };
enum Window { Question, Message };

// \r is Enter, \t Tab, ^ the arrow up, *N Alt+N, and _ a pause.
std::deque<QKeyEvent> strokes(const std::string& typed, int at, int pace) {
    std::deque<QKeyEvent> keys;
    Qt::KeyboardModifiers with;
    for (const char letter : typed) {
        if (letter == '*') {
            with = Qt::AltModifier;
            keys.emplace_back(QEvent::KeyPress, Qt::Key_Alt, Qt::NoModifier);
            keys.back().setTimestamp(quint64(at));
            continue;
        }
        if (letter == '_') {
            at += 600;
            continue;
        }
        const bool isArrow = letter == '^';
        keys.emplace_back(QEvent::KeyPress, isArrow ? Qt::Key_Up : QTest::asciiToKey(letter),
                          std::exchange(with, {}), isArrow ? QString() : QString(QChar(letter)));
        keys.back().setTimestamp(quint64(at));
        at += pace;
    }
    return keys;
}

}  // namespace

TEST(AnswerKeys, TellWhatIsMeantForAQuestion) {
    const struct {
        const char* why;
        RaisedBy by;
        int opens;  // milliseconds after the key before it; the program stands still until then
        int at, pace;
        const char *keys, *taken;  // [answers], (does what it always does)
        Window window = Question;
    } cases[] = {
        {"read, and answered", Command, 0, 1500, 400, "y", "[y]"},
        {"", Command, 0, 1500, 400, "n", "[n]"},
        {"", Command, 0, 1500, 400, "*y", "[*y]"},
        {"", Command, 0, 1500, 400, "*n", "[*n]"},
        {"", Command, 0, 1500, 400, "\r", "[\r]"},
        {"", Command, 0, 1500, 400, " ", "( )"},
        {"", Command, 0, 1500, 400, "\t\r", "(\t)[\r]"},
        {"", Text, 0, 700, 400, "\r", "[\r]"},
        {"", Command, 0, 400, 400, "\r", "[\r]", Message},
        {"", Command, 0, 400, 400, " ", "( )", Message},
        {"and the next entry added", Command, 0, 500, 70, "\r*a12", "[\r](*a)12", Message},
        {"", Command, 0, 800, 70, "\r0701", "[\r]0701", Message},
        {"and typed on in the field that comes next", Command, 0, 1500, 100, "y12", "[y]12"},
        {"", Command, 0, 1500, 100, "*y\rabc", "[*y]\rabc"},
        {"", Text, 0, 800, 100, "*y123024", "[*y]123024"},
        {"", Command, 0, 1500, 100, "\r\r", "[\r][\r]"},
        {"", Command, 0, 1500, 350, "yes", "[y]es"},
        {"", Command, 0, 1500, 350, "\rabc", "[\r]abc"},

        {"known, and answered before it can be seen", Command, 0, 100, 100, "y12", "[y]12"},
        {"", Text, 0, 100, 100, "y12", "[y]12"},
        {"", Command, 0, 100, 100, "\r", "[\r]"},
        {"", Command, 0, 100, 100, "*yoffice", "[*y]office"},
        {"and the next search begins", Command, 0, 100, 100, "yrent", "[y]rent"},
        {"", Text, 0, 100, 100, "nR1055", "[n]R1055"},
        {"not that soon behind the command", Command, 0, 1500, 100, "yrent", "yrent"},
        {"two questions", Command, 0, 100, 100, "yyoffice", "[y][y]office"},
        {"", Command, 0, 100, 100, "ynoffice", "[y][n]office"},
        {"", Command, 0, 1500, 100, "nnoffice", "[n][n]office"},
        {"in a standstill", Command, 900, 100, 100, "yrent", "[y]rent"},
        {"", Command, 900, 800, 100, "\r", "[\r]"},

        {"nobody knows what a message will say", Command, 0, 100, 100, "\r", "\r", Message},
        {"", Command, 0, 100, 100, " ", " ", Message},
        {"", Command, 2000, 1900, 100, "\r", "\r", Message},
        {"what text raises comes unexpected", Text, 0, 400, 100, "\r", "\r"},
        {"", Text, 0, 100, 100, "*y", "*y"},
        {"an impatient hand tries again", Command, 2000, 1200, 100, "\r", "\r"},
        {"", Command, 2000, 1200, 100, "*y", "*y"},
        {"Next, in the screen below", Command, 0, 100, 100, "*n", "*n"},
        {"to another button unseen", Command, 0, 100, 100, "\t\r", "\t\r"},
        {"", Command, 0, 100, 100, " ", " "},

        {"a word", Command, 0, 100, 100, "yet", "yet"},
        {"", Command, 0, 1500, 100, "no", "no"},
        {"", Command, 0, 1500, 100, "y n", "y n"},
        {"the next entry", Command, 0, 100, 100, "\r\rABC", "\r\rABC"},
        {"", Command, 0, 400, 100, "\rABC", "\rABC", Message},
        {"", Command, 0, 400, 100, "\r\tABC", "\r\tABC"},
        {"another year", Command, 0, 1500, 100, "*yprior", "*yprior"},
        {"another row of a list", Command, 0, 1500, 100, "^\r", "\r"},
        {"in running text", Command, 0, 1500, 100, "0701\r", "0701\r"},
        {"", Command, 0, 1500, 100, "loan \t\r", "loan \t\r"},
        {"", Command, 0, 1500, 100, "an", "an"},
        {"", Command, 0, 1500, 100, "12*n", "12*n"},
        {"", Command, 0, 1500, 400, "a\r", "a\r"},
        {"", Command, 0, 50, 100, "a_yrent", "ayrent"},
        {"", Command, 0, 50, 100, "a_*yprior", "a*yprior"},
        {"and behind it", Command, 0, 1500, 650, "a\r", "a[\r]"},
        {"", Command, 0, 1500, 650, "an", "a[n]"},
        {"", Command, 0, 1500, 2000, "a ", "a "},
        {"a command for the screen below", Command, 0, 1500, 100, "*s\r", "(*s)\r"},
        {"a command is no text", Command, 0, 100, 100, "\b\r", "(\b)[\r]"},
    };
    // Behind each answer comes another question.
    for (const auto& [why, by, opens, at, pace, typed, taken, window] : cases) {
        std::deque<QKeyEvent> keys = strokes(typed, at, pace);
        const auto raise = [&, window = window](quint64 behind, RaisedBy by, quint64 now) {
            const bool isExpected = by == Command && window == Question;
            const int unseen = by == Text ? Keyboard::UntilSeen : Keyboard::UntilSeenAfterCommand;
            return AnswerKeys({behind, now + quint64(unseen), isExpected});
        };
        quint64 now = quint64(opens);
        AnswerKeys question = raise(0, by, now);
        std::string found;
        for (auto key = keys.begin(); key != keys.end(); ++key) {
            const auto following = [&] {
                Keyboard::Keys come;
                for (auto next = key + 1; next != keys.end() && next->timestamp() <= now; ++next)
                    come.push_back(&*next);
                return come;
            };
            using enum AnswerKeys::Meaning;
            const bool isNamed = window == Question && (key->key() == 'Y' || key->key() == 'N');
            const std::string name = (key->modifiers() ? "*" : "") + key->text().toStdString();
            now = std::max(now, key->timestamp());
            AnswerKeys::Meaning meaning = question.take(*key, key->timestamp(), isNamed);
            if (key->key() == Qt::Key_Alt) continue;
            if (meaning == AnswerUnlessTextFollows) {
                now += quint64(question.untilTold(now, following()));
                meaning = question.isAnswer(following()) ? Answer : Nothing;
            }
            found += meaning == Answer     ? '[' + name + ']'
                     : meaning == AsAlways ? '(' + name + ')'
                                           : name;
            if (meaning == Answer) question = raise(key->timestamp(), Command, now);
        }
        EXPECT_EQ(found, taken) << why;
    }
}

}  // namespace classes
