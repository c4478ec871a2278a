#include "tables/index/key_expression.h"

#include <algorithm>
#include <cstring>

#include "tables/index/key_bytes.h"
#include "tables/index/key_node.h"

namespace tables {

namespace {

constexpr int LongestKey = 240;

template <class Visit>
void visitFields(const KeyNode& node, Visit&& visit) {
    if (node.kind == KeyNode::Kind::Field) visit(node);
    for (const auto& argument : node.arguments)
        visitFields(*argument, visit);
}

bool readsDeletion(const KeyNode& node) {
    return node.kind == KeyNode::Kind::Deleted ||
           std::any_of(node.arguments.begin(), node.arguments.end(),
                       [](const auto& argument) { return readsDeletion(*argument); });
}

// What a text key begins with, when letters make no difference to it.
const KeyNode& firstPart(const KeyNode& node) {
    const bool goesOn = node.kind == KeyNode::Kind::Join || node.kind == KeyNode::Kind::Upper;
    return goesOn ? firstPart(node.argument()) : node;
}

// Do all letters of a text end up in upper case?
bool isUpper(const KeyNode& node) {
    switch (node.kind) {
        case KeyNode::Kind::Upper:
        case KeyNode::Kind::Str:
        case KeyNode::Kind::DateText:
            return true;
        case KeyNode::Kind::Text:
            return std::none_of(node.text.begin(), node.text.end(),
                                [](char letter) { return letter >= 'a' && letter <= 'z'; });
        case KeyNode::Kind::Field:
        case KeyNode::Kind::Lower:
            return false;
        case KeyNode::Kind::Join:
        case KeyNode::Kind::JoinTrimmed:
            return isUpper(node.argument(0)) && isUpper(node.argument(1));
        default:
            return isUpper(node.argument());
    }
}

bool cutsText(const KeyNode& node) {
    if (node.kind == KeyNode::Kind::Field) return node.width < node.field->width;
    if (node.kind == KeyNode::Kind::Upper || node.kind == KeyNode::Kind::Lower)
        return cutsText(node.argument());
    return node.kind == KeyNode::Kind::Part;
}

int plainLength(KeyType type, const KeyNode& root) {
    switch (type) {
        case KeyType::Text:
            return root.width;
        case KeyType::Logical:
            return 1;
        case KeyType::Integer:
            return 4;
        default:
            return NumberKeyLength;
    }
}

}  // namespace

KeyExpression::KeyExpression() = default;
KeyExpression::~KeyExpression() = default;
KeyExpression::KeyExpression(KeyExpression&&) noexcept = default;
KeyExpression& KeyExpression::operator=(KeyExpression&&) noexcept = default;

std::optional<KeyExpression> KeyExpression::compile(std::string_view text,
                                                    std::shared_ptr<const Layout> layout,
                                                    int storedLength) {
    KeyExpression key;
    key.root_ = KeyNode::parse(text, *layout);
    if (!key.root_) return std::nullopt;
    key.layout_ = std::move(layout);
    const KeyNode& root = *key.root_;

    if (readsDeletion(root)) key.parts_.push_back({0, 1});
    visitFields(root, [&](const KeyNode& node) {
        const int width = node.type == KeyType::Text ? node.width : node.field->width;
        key.parts_.push_back({node.field->offset + node.from, width});
        if (node.field->nullBit >= 0) key.nullBits_.push_back(node.field->nullBit);
    });
    key.nullable_ = !key.nullBits_.empty() && key.layout_->nullFlags();
    if (key.nullable_)
        key.parts_.push_back({key.layout_->nullFlags()->offset, key.layout_->nullFlags()->width});

    key.type_ = root.type;
    if (root.kind == KeyNode::Kind::Field && root.field->type == 'I') key.type_ = KeyType::Integer;
    if (root.kind == KeyNode::Kind::Field && root.field->type == 'Y') key.type_ = KeyType::Currency;
    key.length_ = plainLength(key.type_, root) + key.nullable_;

    if (storedLength != 0 && storedLength != key.length_) {
        if (key.type_ == KeyType::Integer && storedLength == NumberKeyLength + key.nullable_)
            key.type_ = KeyType::Number;
        else if (key.type_ != KeyType::Text || storedLength <= int(key.nullable_))
            return std::nullopt;
        key.length_ = storedLength;
    }
    if (key.length_ < 1 || key.length_ > LongestKey) return std::nullopt;
    return key;
}

bool KeyExpression::isNull(const char* record) const {
    const char* flags = record + layout_->nullFlags()->offset;
    return std::any_of(nullBits_.begin(), nullBits_.end(),
                       [flags](int bit) { return flags[bit / 8] >> (bit % 8) & 1; });
}

void KeyExpression::evaluate(const char* record, char* key) const {
    int length = length_;
    if (nullable_) {
        if (isNull(record)) {
            std::memset(key, 0, std::size_t(length));
            return;
        }
        *key++ = char(0x80);
        --length;
    }
    switch (type_) {
        case KeyType::Text: {
            int used;
            if (root_->room <= length) {
                used = root_->putText(record, key);
            } else {
                char small[512];
                std::string large;
                char* out = small;
                if (root_->room > int(sizeof small)) {
                    large.resize(std::size_t(root_->room));
                    out = large.data();
                }
                used = std::min(root_->putText(record, out), length);
                std::memcpy(key, out, std::size_t(used));
            }
            std::memset(key + used, ' ', std::size_t(length - used));
            return;
        }
        case KeyType::Logical:
            *key = root_->isTrue(record) ? 'T' : 'F';
            return;
        case KeyType::Integer: {
            const char* stored = record + root_->field->offset;
            // Little end first in the record, big end first in the key.
            std::reverse_copy(stored, stored + 4, key);
            *key = char(*key ^ 0x80);
            return;
        }
        case KeyType::Currency: {
            const char* stored = record + root_->field->offset;
            std::reverse_copy(stored, stored + 8, key);
            *key = char(*key ^ 0x80);
            return;
        }
        default:
            putNumberKey(root_->numberOf(record), key);
    }
}

bool KeyExpression::isTrue(const char* record) const {
    return type_ == KeyType::Logical && !(nullable_ && isNull(record)) && root_->isTrue(record);
}

bool KeyExpression::readsSame(const char* a, const char* b) const {
    return std::all_of(parts_.begin(), parts_.end(), [=](const Part& part) {
        return std::memcmp(a + part.offset, b + part.offset, std::size_t(part.length)) == 0;
    });
}

std::optional<QByteArray> KeyExpression::keyFor(const Value& sought) const {
    QByteArray key(nullable_ ? 1 : 0, char(0x80));
    const auto number = [&key](double value) {
        char bytes[NumberKeyLength];
        putNumberKey(value, bytes);
        return key.append(bytes, sizeof bytes);
    };

    if (type_ == KeyType::Text) {
        if (const auto* text = std::get_if<QString>(&sought)) {
            bool lost = false;
            QByteArray bytes = layout_->codePage().toBytes(*text, &lost);
            if (lost) return std::nullopt;
            if (isUpper(*root_))
                for (char& byte : bytes)
                    byte = char(layout_->codePage().upper(std::uint8_t(byte)));
            const qsizetype room = length_ - key.size();
            if (cutsText(*root_)) bytes.truncate(room);
            while (bytes.size() > room && bytes.endsWith(' '))
                bytes.chop(1);
            return key + bytes;
        }
        const KeyNode& first = firstPart(*root_);
        char bytes[32];
        if (const auto* date = std::get_if<QDate>(&sought);
            date && first.kind == KeyNode::Kind::DateText) {
            putDayText(date->isValid() ? int(date->toJulianDay()) : 0, bytes);
            return key.append(bytes, 8);
        }
        if (const auto* value = std::get_if<Decimal>(&sought);
            value && first.kind == KeyNode::Kind::Str) {
            const QByteArray digits =
                value->rounded(first.decimals).value_or(*value).toString().toLatin1();
            return key + digits.rightJustified(first.width, ' ');
        }
        return std::nullopt;
    }

    if (const auto* flag = std::get_if<bool>(&sought)) {
        if (type_ != KeyType::Logical) return std::nullopt;
        return key.append(*flag ? 'T' : 'F');
    }
    if (const auto* date = std::get_if<QDate>(&sought)) {
        if (type_ != KeyType::Date && type_ != KeyType::Time) return std::nullopt;
        return number(date->isValid() ? double(date->toJulianDay()) : 0);
    }
    if (const auto* time = std::get_if<QDateTime>(&sought)) {
        if (type_ != KeyType::Time) return std::nullopt;
        return number(time->isValid() ? timeNumber(int(time->date().toJulianDay()),
                                                   time->time().msecsSinceStartOfDay())
                                      : 0);
    }
    const auto* decimal = std::get_if<Decimal>(&sought);
    const auto* real = std::get_if<double>(&sought);
    if (!decimal && !real) return std::nullopt;
    const double value = decimal ? nearestDouble(decimal->units(), decimal->decimals()) : *real;
    switch (type_) {
        case KeyType::Number:
            return number(value);
        case KeyType::Integer: {
            if (value != std::int32_t(std::clamp(value, -2147483648.0, 2147483647.0)))
                return std::nullopt;
            char bytes[4];
            putIntegerKey(std::int32_t(value), bytes);
            return key.append(bytes, sizeof bytes);
        }
        case KeyType::Currency: {
            const std::optional<Decimal> exact = decimal ? decimal->rounded(4) : std::nullopt;
            if (!exact || *exact != *decimal) return std::nullopt;
            char bytes[8];
            putCurrencyKey(exact->units(), bytes);
            return key.append(bytes, sizeof bytes);
        }
        default:
            return std::nullopt;
    }
}

}  // namespace tables
