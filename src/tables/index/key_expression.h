// The texts that stand in an index: what a tag's key is made of, and which records it holds.
//
// Understood are the fields of the table, texts in quotes, numbers, UPPER LOWER LEFT RIGHT SUBSTR
// ALLTRIM LTRIM RTRIM TRIM STR DTOS DTOC(,1) DELETED EMPTY, + and -, comparisons, .AND. .OR. .NOT.
#pragma once

#include <QByteArray>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "tables/layout.h"
#include "tables/value.h"

namespace tables {

struct KeyNode;

enum class KeyType { Text, Number, Date, Time, Logical, Currency, Integer };

class KeyExpression {
   public:
    // Nothing when the text is beyond what is understood here. `storedLength` is the key length of
    // an existing tag: other programs cut texts shorter or write integers as numbers; nothing when
    // the expression cannot have keys of that length.
    static std::optional<KeyExpression> compile(std::string_view text,
                                                std::shared_ptr<const Layout> layout,
                                                int storedLength = 0);
    ~KeyExpression();
    KeyExpression(KeyExpression&&) noexcept;
    KeyExpression& operator=(KeyExpression&&) noexcept;

    KeyType type() const { return type_; }
    int length() const { return length_; }  // follows from the expression, never from a record
    char fill() const { return type_ == KeyType::Text ? ' ' : '\0'; }
    bool mayBeNull() const { return nullable_; }  // then the key begins with 0x80, or is all zeros

    // Writes length() key bytes for a record's bytes (deletion byte first).
    void evaluate(const char* record, char* key) const;
    bool isTrue(const char* record) const;  // type Logical: does the tag hold this record?
    // Do the two records agree in all that this expression reads? Then they have the same key.
    bool readsSame(const char* a, const char* b) const;

    // The key that a sought value has here. A text may be shorter than length(): the beginning of a
    // key. It is put in upper case when the expression does that to all its texts; what is too long
    // for any key stays so, and is not found. A date also serves for DTOS(...), a number for
    // STR(...), at the beginning of a text. Nothing when the value is of another type.
    std::optional<QByteArray> keyFor(const Value& sought) const;

   private:
    struct Part {  // of a record
        int offset;
        int length;
    };
    KeyExpression();
    bool isNull(const char* record) const;

    std::unique_ptr<KeyNode> root_;
    std::shared_ptr<const Layout> layout_;
    KeyType type_ = KeyType::Text;
    int length_ = 0;
    bool nullable_ = false;
    std::vector<Part> parts_;    // what it reads
    std::vector<int> nullBits_;  // of its fields
};

}  // namespace tables
