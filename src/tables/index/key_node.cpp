#include "tables/index/key_node.h"

#include <QtEndian>
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

#include "tables/index/key_bytes.h"

namespace tables {

namespace {

using Kind = KeyNode::Kind;
using Sign = KeyNode::Sign;

std::string_view trimmed(std::string_view text, bool left, bool right) {
    while (left && !text.empty() && text.front() == ' ')
        text.remove_prefix(1);
    while (right && !text.empty() && text.back() == ' ')
        text.remove_suffix(1);
    return text;
}

// Digits with `decimals` places, right-aligned; decimals are dropped while there is no room.
void putDigits(bool negative, std::uint64_t units, int places, int decimals, int width, char* out) {
    for (;; --decimals) {
        std::uint64_t rounded = units;
        for (int drop = places - decimals; drop > 0; --drop)
            rounded = drop == 1 ? (rounded + 5) / 10 : rounded / 10;
        char digits[32];
        char* end = std::to_chars(digits, digits + sizeof digits, rounded).ptr;
        std::string text(digits, end);
        if (decimals > places) text.append(std::size_t(decimals - places), '0');
        if (decimals > 0) {
            if (int(text.size()) <= decimals)
                text.insert(0, std::size_t(decimals) + 1 - text.size(), '0');
            text.insert(text.size() - std::size_t(decimals), 1, '.');
        }
        if (negative && rounded != 0) text.insert(0, 1, '-');
        if (int(text.size()) <= width) {
            std::memset(out, ' ', std::size_t(width) - text.size());
            std::memcpy(out + width - text.size(), text.data(), text.size());
            return;
        }
        if (decimals == 0) break;
    }
    std::memset(out, '*', std::size_t(width));
}

// STR of a stored number without a detour through a double, so that halves are told apart.
bool putStoredDigits(const KeyNode& field, const char* record, int decimals, int width, char* out) {
    std::string_view digits(record + field.field->offset, std::size_t(field.field->width));
    digits = trimmed(digits, true, true);
    if (digits.size() > 18) return false;
    const bool negative = !digits.empty() && digits.front() == '-';
    if (negative) digits.remove_prefix(1);
    std::uint64_t units = 0;
    int places = 0;
    bool point = false;
    for (const char letter : digits) {
        if (letter == '.' && !point) {
            point = true;
        } else if (letter >= '0' && letter <= '9') {
            units = units * 10 + std::uint64_t(letter - '0');
            places += point;
        } else {
            return false;
        }
    }
    putDigits(negative, units, places, decimals, width, out);
    return true;
}

void putNumberText(const KeyNode& argument, const char* record, int decimals, int width,
                   char* out) {
    if (argument.kind == Kind::Field && argument.field->isNumber() &&
        putStoredDigits(argument, record, decimals, width, out))
        return;
    const double number = argument.numberOf(record);
    const double units = std::round(std::fabs(number) * std::pow(10.0, decimals));
    if (units < 1e18)
        putDigits(number < 0, std::uint64_t(units), decimals, decimals, width, out);
    else
        std::memset(out, '*', std::size_t(width));
}

template <class T>
bool stand(Sign sign, const T& a, const T& b) {
    switch (sign) {
        case Sign::Equal:
        case Sign::Same:
            return a == b;
        case Sign::Differs:
            return a != b;
        case Sign::Less:
            return a < b;
        case Sign::LessOrEqual:
            return a <= b;
        case Sign::Greater:
            return a > b;
        case Sign::GreaterOrEqual:
            return a >= b;
    }
    return false;
}

// A text of a comparison, on the stack for the usual lengths.
class Operand {
   public:
    Operand(const KeyNode& node, const char* record) {
        char* out = own_;
        if (node.room > int(sizeof own_)) {
            large_.resize(std::size_t(node.room));
            out = large_.data();
        }
        text_ = {out, std::size_t(node.putText(record, out))};
    }
    std::string_view text() const { return text_; }

   private:
    char own_[256];
    std::string large_;
    std::string_view text_;
};

bool compareTexts(const KeyNode& node, const char* record) {
    const Operand left(node.argument(0), record), right(node.argument(1), record);
    std::string_view a = left.text();
    const std::string_view b = right.text();
    if (node.kind == Kind::Contains) return b.find(a) != b.npos;
    if (node.sign != Sign::Same) a = a.substr(0, b.size());
    return stand(node.sign, a.compare(b), 0);
}

}  // namespace

int KeyNode::putText(const char* record, char* out) const {
    switch (kind) {
        case Kind::Field:
            std::memcpy(out, record + field->offset + from, std::size_t(width));
            return width;
        case Kind::Text:
            std::memcpy(out, text.data(), text.size());
            return width;
        case Kind::Upper:
        case Kind::Lower: {
            const int length = argument().putText(record, out);
            if (kind == Kind::Upper) {
                for (int i = 0; i < length; ++i)
                    out[i] = char(codePage->upper(std::uint8_t(out[i])));
            } else {
                for (int i = 0; i < length; ++i)
                    if (out[i] >= 'A' && out[i] <= 'Z') out[i] = char(out[i] + ('a' - 'A'));
            }
            return length;
        }
        case Kind::Part: {
            const int length = std::clamp(argument().putText(record, out) - from, 0, width);
            if (from > 0) std::memmove(out, out + from, std::size_t(length));
            return length;
        }
        case Kind::Right: {
            const int length = argument().putText(record, out);
            const int kept = std::min(length, width);
            std::memmove(out, out + length - kept, std::size_t(kept));
            return kept;
        }
        case Kind::Trim: {
            const std::string_view whole(out, std::size_t(argument().putText(record, out)));
            const std::string_view rest = trimmed(whole, left, right);
            if (rest.data() != out) std::memmove(out, rest.data(), rest.size());
            return int(rest.size());
        }
        case Kind::Str:
            putNumberText(argument(), record, decimals, width, out);
            return width;
        case Kind::DateText:
            if (argument().kind == Kind::Field && argument().type == KeyType::Date) {
                // An empty date may also stand there as zeros.
                const char* stored = record + argument().field->offset;
                if (*stored > '0')
                    std::memcpy(out, stored, 8);
                else
                    putDayText(dayNumber(stored), out);
            } else {
                putDayText(int(argument().numberOf(record)), out);
            }
            return width;
        case Kind::Join: {
            const int length = argument(0).putText(record, out);
            return length + argument(1).putText(record, out + length);
        }
        case Kind::JoinTrimmed: {
            const int length = argument(0).putText(record, out);
            const int kept = int(trimmed({out, std::size_t(length)}, false, true).size());
            const int whole = kept + argument(1).putText(record, out + kept);
            std::memset(out + whole, ' ', std::size_t(length - kept));
            return whole + length - kept;
        }
        default:
            return 0;
    }
}

double KeyNode::numberOf(const char* record) const {
    switch (kind) {
        case Kind::Number:
            return number;
        case Kind::Add:
            return argument(0).numberOf(record) + argument(1).numberOf(record);
        case Kind::Subtract:
            return argument(0).numberOf(record) - argument(1).numberOf(record);
        case Kind::Field:
            break;
        default:
            return 0;
    }
    const char* bytes = record + field->offset;
    switch (field->type) {
        case 'D':
            return dayNumber(bytes);
        case 'T':
            return timeNumber(qFromLittleEndian<std::int32_t>(bytes),
                              qFromLittleEndian<std::int32_t>(bytes + 4));
        case 'I':
            return qFromLittleEndian<std::int32_t>(bytes);
        case 'Y':
            return nearestDouble(qFromLittleEndian<std::int64_t>(bytes), 4);
        case 'B': {
            const double stored = qFromLittleEndian<double>(bytes);
            return std::isnan(stored) ? 0 : stored;
        }
        default:
            return nearestDouble(bytes, field->width);
    }
}

bool KeyNode::isTrue(const char* record) const {
    switch (kind) {
        case Kind::Truth:
            return truth;
        case Kind::Deleted:
            return record[0] == '*';
        case Kind::And:
            return argument(0).isTrue(record) && argument(1).isTrue(record);
        case Kind::Or:
            return argument(0).isTrue(record) || argument(1).isTrue(record);
        case Kind::Not:
            return !argument().isTrue(record);
        case Kind::Field:
            return std::strchr("TtYy", record[field->offset]) && record[field->offset];
        case Kind::Empty:
            if (argument().type == KeyType::Logical) return !argument().isTrue(record);
            if (argument().type != KeyType::Text) return argument().numberOf(record) == 0;
            return trimmed(Operand(argument(), record).text(), false, true).empty();
        case Kind::Contains:
            return compareTexts(*this, record);
        case Kind::Compare:
            if (argument().type == KeyType::Text) return compareTexts(*this, record);
            if (argument().type == KeyType::Logical)
                return stand(sign, argument(0).isTrue(record), argument(1).isTrue(record));
            return stand(sign, argument(0).numberOf(record), argument(1).numberOf(record));
        default:
            return false;
    }
}

}  // namespace tables
