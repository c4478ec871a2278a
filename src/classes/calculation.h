// What a desk calculator makes of the keys that are pressed. Exact, with 18 digits, of which 15 are
// shown.
#pragma once

#include <QString>
#include <optional>

#include "tables/money.h"

namespace classes {

class Calculation {
   public:
    // Digits and the point, + - * / = and %, and letters: n changes the sign, b takes the last digit
    // back, e clears the entry and c everything. A comma parts thousands once three digits have followed,
    // and is a point until then.
    void press(char key);
    void enter(const tables::Decimal& number);  // as if it had been typed
    void endNumber();                           // what is typed next is another one

    tables::Decimal number() const;  // the one that is shown
    QString shown() const;           // "1,234.5"
    QString pending() const;         // "1,200 +", until the result is there

   private:
    void type(char digit);
    void operate(char operation);
    void finish();
    void percent();
    void back();
    void take(const std::optional<tables::Decimal>& result);

    QString typed_;           // empty: `result_` is shown
    tables::Decimal result_;  // what came out last
    tables::Decimal left_;    // the first number of...
    char operation_ = 0;      // ...this
    bool hasSecond_ = false;
    char last_ = 0;  // what another = repeats, with...
    tables::Decimal again_;
    bool isWrong_ = false;  // there is no result, or it has no room
};

// Nothing when there is no result, or no room for it. What has more than 18 digits is rounded.
std::optional<tables::Decimal> calculate(const tables::Decimal& a, char operation,
                                         const tables::Decimal& b);

}  // namespace classes
