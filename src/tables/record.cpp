#include "tables/record.h"

#include <QtEndian>
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

#include "tables/error.h"
#include "tables/storage/memo_file.h"
#include "tables/storage/table_file.h"
#include "tables/wall_clock.h"

namespace tables {

namespace {

constexpr int MillisecondsPerDay = 86'400'000;

[[noreturn]] void refuse(const Field& field, const QString& why) {
    throw TableError(Trouble::DoesNotFit, {}, QString::fromLatin1(field.name) + ": " + why);
}

// Says in which record: most begin with the number of an account or an entry.
[[noreturn]] void unreadable(const Record& record, const Field& field) {
    const Layout& layout = record.layout();
    QString what = QString::fromLatin1(field.name);
    const auto first = std::ranges::find(layout.fields(), 'C', &Field::type);
    if (first != layout.fields().end())
        what += " of " + QString::fromLatin1(first->name) + ' ' + record.text(*first);
    throw TableError(Trouble::Damaged, TableFile::pathOf(layout),
                     what + ": the stored value cannot be read");
}

// Fields whose bytes are no characters; empty ones are zero.
bool isBinary(const Field& field) {
    return std::strchr("TIBYQ", field.type) || (field.isMemo() && field.width == 4);
}

bool isText(const Field& field) { return field.isText() || field.isMemo(); }

// Some writers fill with zero bytes instead of blanks.
bool isEmpty(std::string_view bytes) {
    return std::all_of(bytes.begin(), bytes.end(), [](char c) { return c == ' ' || c == '\0'; });
}

// Bytes of fields with the binary flag are nobody's code page.
bool isPlain(const Field& field) { return (field.flags & 0x04) || field.type == 'G'; }

QString toText(const Layout& layout, const Field& field, std::string_view bytes) {
    return isPlain(field) ? QString::fromLatin1(bytes.data(), qsizetype(bytes.size()))
                          : layout.codePage().toText(bytes);
}

QByteArray toBytes(const Layout& layout, const Field& field, const QString& text) {
    bool lost = false;
    QByteArray bytes;
    if (isPlain(field)) {
        bytes = text.toLatin1();
        lost = QString::fromLatin1(bytes) != text;
    } else {
        bytes = layout.codePage().toBytes(text, &lost);
    }
    if (lost) refuse(field, "the table's code page lacks a character of \"" + text + '"');
    return bytes;
}

std::string inCapitals(const Layout& layout, std::string_view bytes) {
    std::string capitals(bytes);
    for (char& c : capitals)
        c = char(layout.codePage().upper(std::uint8_t(c)));
    return capitals;
}

std::optional<Decimal> toDecimal(double value) {
    char digits[32];
    const auto [end, error] = std::to_chars(digits, digits + sizeof digits, value);
    if (error != std::errc()) return {};
    return Decimal::parse(std::string_view(digits, std::size_t(end - digits)));
}

// Other programs store fewer decimals than their fields have. A number that has no room with all of them is
// none that anybody has entered, and nothing could be computed with it.
std::optional<Decimal> numberIn(const Field& field, std::string_view text) {
    constexpr int MostDecimals = 18;  // a damaged field may claim any number of them
    const int decimals = std::min<int>(field.decimals, MostDecimals);
    const std::optional<Decimal> number = Decimal::parse(text);
    const bool hasRoom = number && (number->decimals() >= decimals || number->rounded(decimals));
    return hasRoom ? number : std::nullopt;
}

}  // namespace

Record::Record(std::shared_ptr<const Layout> layout) : layout_(std::move(layout)) {
    bytes_.own().assign(std::size_t(layout_->recordLength()), ' ');
    for (const Field& field : layout_->fields())
        if (isBinary(field)) std::memset(at(field), 0, std::size_t(field.width));
    if (const Field* flags = layout_->nullFlags())
        std::memset(at(*flags), 0, std::size_t(flags->width));
    for (const Field& field : layout_->fields())
        if (field.lengthBit >= 0) clear(field);
}

Record::Record(std::shared_ptr<const Layout> layout, RecordNumber number, std::string_view bytes,
               std::shared_ptr<const MemoFile> memos)
    : layout_(std::move(layout)),
      memoFile_(std::move(memos)),
      number_(number),
      bytes_(std::string(bytes)) {
    bytes_.own().resize(std::size_t(layout_->recordLength()), ' ');
}

bool Record::nullFlag(int bit) const {
    return bit >= 0 && (at(*layout_->nullFlags())[bit / 8] >> (bit % 8) & 1);
}

void Record::setNullFlag(int bit, bool on) {
    if (bit < 0) return;
    char& byte = at(*layout_->nullFlags())[bit / 8];
    byte = char(on ? byte | 1 << (bit % 8) : byte & ~(1 << (bit % 8)));
}

std::string_view Record::stored(const Field& field) const {
    std::string_view bytes(at(field), std::size_t(field.width));
    if (nullFlag(field.lengthBit) && field.width > 0)
        return bytes.substr(0, std::min<std::size_t>(std::uint8_t(bytes.back()), bytes.size() - 1));
    return withoutTrailingBlanks(bytes);
}

bool Record::isBlank(const Field& field) const {
    if (nullFlag(field.nullBit)) return true;
    const std::string_view bytes(at(field), std::size_t(field.width));
    if (field.isMemo()) return memo(field).isEmpty();
    if (field.type == 'D') return isEmpty(bytes) || bytes == "00000000";
    if (field.type == 'I' || field.type == 'B' || field.type == 'Y') return false;
    if (field.type == 'L' && bytes == "?") return true;
    return isEmpty(field.lengthBit >= 0 ? stored(field) : bytes);
}

bool Record::isReadable(const Field& field) const {
    if (isBlank(field)) return true;
    switch (field.type) {
        case 'N':
        case 'F':
            return numberIn(field, stored(field)).has_value();
        case 'B':
            return std::isfinite(qFromLittleEndian<double>(at(field)));
        case 'D':
            return date(field).isValid();
        case 'T':
            return time(field).isValid();
        default:
            return true;
    }
}

Decimal Record::number(const Field& field) const {
    if (nullFlag(field.nullBit)) return {};
    std::optional<Decimal> number;
    switch (field.type) {
        case 'N':
        case 'F': {
            std::string_view text = stored(field);
            while (!text.empty() && text.back() == '\0')
                text.remove_suffix(1);
            if (text.empty()) return {};
            number = numberIn(field, text);
            break;
        }
        case 'I':
            return Decimal(qFromLittleEndian<qint32>(at(field)), 0);
        case 'Y':
            return Decimal(qFromLittleEndian<qint64>(at(field)), 4);
        case 'B':
            number = toDecimal(qFromLittleEndian<double>(at(field)));
            break;
        default:
            break;
    }
    if (!number) unreadable(*this, field);
    return *number;
}

Money Record::money(const Field& field) const {
    // The usual stored form, without detours: blanks, a sign, digits, a point, two digits.
    if (field.isNumber() && field.decimals == 2 && field.width >= 4 && field.nullBit < 0) {
        const char* digit = at(field);
        const char* const point = digit + field.width - 3;
        while (digit != point && *digit == ' ')
            ++digit;
        const bool negative = *digit == '-';
        digit += negative;
        if (digit < point && point - digit <= 16 && *point == '.') {
            std::int64_t cents = 0;
            unsigned wrong = 0;
            const auto take = [&](char c) {
                const unsigned value = unsigned(std::uint8_t(c)) - '0';
                wrong |= value > 9;
                cents = cents * 10 + value;
            };
            for (; digit != point; ++digit)
                take(*digit);
            take(point[1]);
            take(point[2]);
            if (!wrong) return Money::fromCents(negative ? -cents : cents);
        }
    }
    const std::optional<Decimal> cents = number(field).rounded(2);
    if (!cents) unreadable(*this, field);
    return Money::fromCents(cents->units());
}

std::int64_t Record::integer(const Field& field) const { return number(field).rounded(0)->units(); }

QDate Record::date(const Field& field) const {
    if (field.type == 'T') return time(field).date();
    if (field.type != 'D' || isBlank(field)) return {};
    const auto part = [&](int from, int length) {
        int value = 0;
        for (const char* c = at(field) + from; length-- > 0; ++c)
            value = *c >= '0' && *c <= '9' ? value * 10 + (*c - '0') : -100'000;
        return value;
    };
    return QDate(part(0, 4), part(4, 2), part(6, 2));
}

std::optional<WallClock> timeIn(const Record& record, const Field& field) {
    const std::string_view bytes = record.stored(field);
    if (field.type != 'T' || record.isBlank(field) || bytes.size() < 8) return {};
    const int day = qFromLittleEndian<qint32>(bytes.data());
    const int milliseconds = qFromLittleEndian<qint32>(bytes.data() + 4);
    if (milliseconds < 0 || milliseconds > MillisecondsPerDay) return {};
    // Only whole seconds are meant; some programs compute them and miss by a little.
    const int seconds = (milliseconds + 500) / 1000;
    const WallClock time{qint64(day) + seconds / 86'400, seconds % 86'400};
    const int year = QDate::fromJulianDay(time.day).year();
    return year >= 1 && year <= 9999 ? std::optional(time) : std::nullopt;
}

QDateTime Record::time(const Field& field) const {
    if (field.type == 'D') return date(field).startOfDay();
    const std::optional<WallClock> time = timeIn(*this, field);
    if (!time) return {};
    return {QDate::fromJulianDay(time->day), QTime::fromMSecsSinceStartOfDay(time->second * 1000)};
}

bool Record::flag(const Field& field) const {
    return field.type == 'L' && !nullFlag(field.nullBit) && std::strchr("TtYy", *at(field)) &&
           *at(field);
}

std::uint32_t Record::memoBlock(const Field& field) const {
    if (!field.isMemo() || nullFlag(field.nullBit)) return 0;
    if (field.width == 4) return qFromLittleEndian<quint32>(at(field));
    if (isEmpty({at(field), std::size_t(field.width)})) return 0;
    const std::optional<Decimal> block = Decimal::parse(stored(field));
    if (!block || *block < Decimal() || block->units() > 0x7FFFFFFF) unreadable(*this, field);
    return std::uint32_t(block->rounded(0)->units());
}

void Record::setMemoBlock(const Field& field, std::uint32_t block) {
    if (field.width == 4) {
        qToLittleEndian<quint32>(block, at(field));
    } else {
        std::memset(at(field), ' ', std::size_t(field.width));
        const QByteArray digits = block ? QByteArray::number(block) : QByteArray();
        std::memcpy(at(field) + field.width - digits.size(), digits.data(),
                    std::size_t(digits.size()));
    }
    std::erase_if(memos_, [&](const PendingMemo& memo) { return memo.field == field.index; });
}

QByteArray Record::memo(const Field& field) const {
    for (const PendingMemo& memo : memos_)
        if (memo.field == field.index) return memo.text;
    const std::uint32_t block = memoBlock(field);
    return block && memoFile_ ? memoFile_->read(block) : QByteArray();
}

void Record::setMemo(const Field& field, QByteArray text) {
    for (PendingMemo& memo : memos_) {
        if (memo.field == field.index) {
            memo.text = std::move(text);
            return;
        }
    }
    memos_.push_back({field.index, std::move(text)});
}

QString Record::text(const Field& field) const {
    if (nullFlag(field.nullBit)) return {};
    if (field.isMemo()) {
        const QByteArray bytes = memo(field);
        QString text = toText(*layout_, field, {bytes.data(), std::size_t(bytes.size())});
        if (!isPlain(field)) text.replace("\r\n", "\n");
        return text;
    }
    if (field.type == 'T') return time(field).toString("yyyyMMddhhmmss");
    if (field.type == 'I' || field.type == 'B' || field.type == 'Y')
        return number(field).toString();
    std::string_view bytes = stored(field);
    while (!bytes.empty() && (bytes.back() == ' ' || bytes.back() == '\0'))
        bytes.remove_suffix(1);
    if (!isText(field) && field.type != 'Q')
        bytes.remove_prefix(std::min(bytes.find_first_not_of(' '), bytes.size()));
    if (field.isCode) return toText(*layout_, field, inCapitals(*layout_, bytes));
    return toText(*layout_, field, bytes);
}

Value Record::value(const Field& field) const {
    if (nullFlag(field.nullBit)) return {};
    if (isText(field) || field.type == 'Q') return text(field);
    if (isBlank(field)) return {};
    switch (field.type) {
        case 'D':
            if (const QDate day = date(field); day.isValid()) return day;
            return {};
        case 'T':
            if (const QDateTime moment = time(field); moment.isValid()) return moment;
            return {};
        case 'L':
            return flag(field);
        case 'B':
            if (!isReadable(field)) unreadable(*this, field);
            return qFromLittleEndian<double>(at(field));
        default:
            return number(field);
    }
}

Value Record::readableValue(const Field& field) const {
    return isReadable(field) ? value(field) : Value();
}

void Record::set(const Field& field, const QString& text) {
    if (!isText(field)) refuse(field, "this field holds no text");
    if (field.isMemo()) {
        QString lines = text;
        if (!isPlain(field)) lines.replace("\r\n", "\n").replace('\n', "\r\n");
        setMemo(field, toBytes(*layout_, field, lines));
    } else {
        QByteArray bytes = toBytes(*layout_, field, text);
        if (field.isCode)
            bytes = QByteArray::fromStdString(inCapitals(*layout_, bytes.toStdString()));
        const std::string_view used =
            withoutTrailingBlanks({bytes.data(), std::size_t(bytes.size())});
        if (used.size() > std::size_t(field.width))
            refuse(field, QString("%1 characters do not fit").arg(used.size()));
        std::memset(at(field), ' ', std::size_t(field.width));
        std::memcpy(at(field), used.data(), used.size());
        const bool isShort = used.size() < std::size_t(field.width);
        setNullFlag(field.lengthBit, isShort);
        if (field.lengthBit >= 0 && isShort) at(field)[field.width - 1] = char(used.size());
    }
    setNullFlag(field.nullBit, false);
}

void Record::set(const Field& field, const Decimal& number) {
    const auto rounded = [&](int decimals) {
        const std::optional<Decimal> result = number.rounded(decimals);
        if (!result) refuse(field, number.toString() + " does not fit");
        return result->units();
    };
    switch (field.type) {
        case 'N':
        case 'F': {
            // More decimals than the number has are written, not computed: they need no room.
            const Decimal shown =
                number.decimals() > field.decimals ? *number.rounded(field.decimals) : number;
            Decimal::Digits digits;
            std::string text(digits, std::size_t(shown.toDigits(digits)));
            if (shown.decimals() == 0 && field.decimals > 0) text += '.';
            text.append(std::size_t(field.decimals - shown.decimals()), '0');
            const std::size_t first = text[0] == '-';
            if (int(text.size()) == field.width + 1 && text.compare(first, 2, "0.") == 0)
                text.erase(first, 1);
            if (int(text.size()) > field.width) refuse(field, number.toString() + " does not fit");
            std::memset(at(field), ' ', std::size_t(field.width));
            std::memcpy(at(field) + field.width - text.size(), text.data(), text.size());
            break;
        }
        case 'I': {
            const std::int64_t value = rounded(0);
            if (value != std::int32_t(value)) refuse(field, number.toString() + " does not fit");
            qToLittleEndian<qint32>(qint32(value), at(field));
            break;
        }
        case 'Y':
            qToLittleEndian<qint64>(rounded(4), at(field));
            break;
        case 'B':
            qToLittleEndian<double>(number.toDouble(), at(field));
            break;
        default:
            refuse(field, "this field holds no number");
    }
    setNullFlag(field.nullBit, false);
}

void Record::set(const Field& field, QDate date) {
    if (field.type != 'D' && field.type != 'T') refuse(field, "this field holds no date");
    if (!date.isValid()) return clear(field);
    if (date.year() < 1 || date.year() > 9999) refuse(field, "a year has four digits");
    if (field.type == 'T') return set(field, QDateTime(date, QTime(0, 0)));
    char digits[8];
    int rest = date.year() * 10'000 + date.month() * 100 + date.day();
    for (int i = 7; i >= 0; --i, rest /= 10)
        digits[i] = char('0' + rest % 10);
    std::memcpy(at(field), digits, sizeof digits);
    setNullFlag(field.nullBit, false);
}

void Record::set(const Field& field, const QDateTime& time) {
    if (field.type == 'D') return set(field, time.date());
    if (field.type != 'T') refuse(field, "this field holds no time");
    if (!time.isValid()) return clear(field);
    qToLittleEndian<qint32>(qint32(time.date().toJulianDay()), at(field));
    qToLittleEndian<qint32>(time.time().msecsSinceStartOfDay() / 1000 * 1000, at(field) + 4);
    setNullFlag(field.nullBit, false);
}

void Record::set(const Field& field, bool flag) {
    if (field.type != 'L') refuse(field, "this field holds no yes or no");
    *at(field) = flag ? 'T' : 'F';
    setNullFlag(field.nullBit, false);
}

void Record::set(const Field& field, const Value& value) {
    if (const auto* number = std::get_if<double>(&value)) {
        if (field.type == 'B' && std::isfinite(*number)) {
            qToLittleEndian<double>(*number, at(field));
            setNullFlag(field.nullBit, false);
            return;
        }
        const std::optional<Decimal> decimal = toDecimal(*number);
        if (!decimal) refuse(field, "this number does not fit");
        return set(field, *decimal);
    }
    std::visit(
        [&](const auto& one) {
            if constexpr (std::is_same_v<decltype(one), const std::monostate&>)
                clear(field);
            else if constexpr (!std::is_same_v<decltype(one), const double&>)
                set(field, one);
        },
        value);
}

void Record::clear(const Field& field) {
    if (field.isMemo()) {
        setMemo(field, {});
    } else {
        std::memset(at(field), isBinary(field) ? 0 : ' ', std::size_t(field.width));
        setNullFlag(field.lengthBit, true);
        if (field.lengthBit >= 0 && field.width > 0) at(field)[field.width - 1] = 0;
    }
    setNullFlag(field.nullBit, false);
}

void Record::copy(const Field& field, const Record& from, const Field& source) {
    std::memcpy(at(field), from.at(source), std::size_t(std::min(field.width, source.width)));
    setNullFlag(field.nullBit, false);
}

bool sameValue(const Record& a, const Record& b, const Field& field) {
    if (a.nullFlag(field.nullBit) != b.nullFlag(field.nullBit)) return false;
    const bool sameBytes = std::memcmp(a.at(field), b.at(field), std::size_t(field.width)) == 0;
    if (field.isMemo())
        return (sameBytes && a.memos_.empty() && b.memos_.empty()) ||
               a.memo(field) == b.memo(field);
    if (sameBytes && a.nullFlag(field.lengthBit) == b.nullFlag(field.lengthBit)) return true;
    return a.isReadable(field) && b.isReadable(field) &&
           compare(a.value(field), b.value(field)) == 0;
}

}  // namespace tables
