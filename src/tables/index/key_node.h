// The parts of a key or filter text, and what they give for a record.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "tables/index/key_expression.h"

namespace tables {

struct KeyNode {
    enum class Kind {
        Field,
        Text,
        Number,
        Truth,
        Upper,
        Lower,
        Part,  // LEFT, SUBSTR
        Right,
        Trim,
        Str,
        DateText,
        Deleted,
        Empty,
        Join,         // text + text
        JoinTrimmed,  // text - text: blanks between the two go to the end
        Add,
        Subtract,
        Compare,
        Contains,
        And,
        Or,
        Not,
    };
    // How two values must stand to each other. Between texts all but Same look no further than the
    // second one reaches.
    enum class Sign { Equal, Same, Differs, Less, LessOrEqual, Greater, GreaterOrEqual };

    Kind kind = Kind::Truth;
    KeyType type = KeyType::Logical;  // never Currency or Integer: those are forms of a whole key
    int width = 0;                    // of a text: the longest that it can be
    int room = 0;                     // bytes that putText() may write on the way

    const Field* field = nullptr;
    const CodePage* codePage = nullptr;
    std::string text;
    double number = 0;
    bool truth = false;
    Sign sign = Sign::Equal;
    int from = 0;      // Part: first character, from 0; Field: the same, cut out of its text
    int decimals = 0;  // Str
    bool left = true, right = true;  // Trim: which ends
    std::vector<std::unique_ptr<KeyNode>> arguments;

    // Null when the text is not understood.
    static std::unique_ptr<KeyNode> parse(std::string_view text, const Layout& layout);

    int putText(const char* record, char* out) const;  // answers the length
    double numberOf(const char* record) const;         // dates and times as day numbers
    bool isTrue(const char* record) const;

    const KeyNode& argument(std::size_t i = 0) const { return *arguments[i]; }
};

}  // namespace tables
