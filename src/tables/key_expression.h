// The texts that stand in an index: what a tag's key is made of, and which records it holds.
//
// Understood are the fields of the table, texts in quotes, numbers, UPPER LOWER LEFT RIGHT SUBSTR
// ALLTRIM LTRIM RTRIM TRIM STR DTOS DTOC(,1) DELETED EMPTY, + and -, comparisons, .AND. .OR. .NOT.
#pragma once

#include <QByteArray>
#include <memory>
#include <optional>
#include <string_view>

#include "tables/layout.h"
#include "tables/value.h"

namespace tables {

enum class KeyType { Text, Number, Date, Time, Logical, Currency, Integer };

class KeyExpression {
   public:
    // Nothing when the text is beyond what is understood here.
    static std::optional<KeyExpression> compile(std::string_view text,
                                                std::shared_ptr<const Layout> layout);
    ~KeyExpression();
    KeyExpression(KeyExpression&&) noexcept;
    KeyExpression& operator=(KeyExpression&&) noexcept;

    KeyType type() const;
    int length() const;  // follows from the expression, never from a record
    char fill() const { return type() == KeyType::Text ? ' ' : '\0'; }

    // Writes length() key bytes for a record's bytes (deletion byte first).
    void evaluate(const char* record, char* key) const;
    bool isTrue(const char* record) const;  // type Logical: does the tag hold this record?

    // The key that a sought value has here. A text may be shorter than length(): the beginning of a
    // key. It is put in upper case when the expression does that to all its texts. Nothing when the
    // value is of another type.
    std::optional<QByteArray> keyFor(const Value& sought) const;

   private:
    struct Node;
    explicit KeyExpression(std::unique_ptr<Node> root, std::shared_ptr<const Layout> layout);
    std::unique_ptr<Node> root_;
    std::shared_ptr<const Layout> layout_;
};

}  // namespace tables
