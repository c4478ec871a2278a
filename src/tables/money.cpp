#include "tables/money.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <limits>
#include <stdexcept>

namespace tables {

namespace {

constexpr int MostDecimals = 18;
constexpr std::int64_t Largest = std::numeric_limits<std::int64_t>::max();

constexpr auto PowersOfTen = [] {
    std::array<std::int64_t, MostDecimals + 1> powers{1};
    for (int i = 1; i <= MostDecimals; ++i)
        powers[i] = powers[i - 1] * 10;
    return powers;
}();

constexpr std::uint64_t magnitude(std::int64_t value) {
    return value < 0 ? 0 - std::uint64_t(value) : std::uint64_t(value);
}

// Halves away from zero; `divisor` is 1 or even.
constexpr std::int64_t divideRounded(std::int64_t value, std::int64_t divisor) {
    const std::int64_t rest = value % divisor;
    const int away = divisor > 1 && magnitude(rest) >= magnitude(divisor) / 2;
    return value / divisor + (value < 0 ? -away : away);
}

}  // namespace

std::optional<Decimal> Decimal::rounded(int decimals) const {
    if (decimals <= decimals_)
        return Decimal(divideRounded(units_, PowersOfTen[decimals_ - decimals]), decimals);
    const std::int64_t factor = PowersOfTen[decimals - decimals_];
    if (magnitude(units_) > magnitude(Largest / factor)) return {};
    return Decimal(units_ * factor, decimals);
}

double Decimal::toDouble() const {
    // A quotient of two numbers that a double holds exactly is correctly rounded; beyond that the
    // digits must be read as a whole, or the last bit can be wrong.
    constexpr std::uint64_t Exact = std::uint64_t(1) << 53;
    if (magnitude(units_) <= Exact) return double(units_) / double(PowersOfTen[decimals_]);
    Digits digits;
    double value = 0;
    std::from_chars(digits, digits + toDigits(digits), value);
    return value;
}

int Decimal::toDigits(Digits& digits) const {
    char reversed[24];
    int length = 0;
    std::uint64_t rest = magnitude(units_);
    while (rest > 0 || length <= decimals_ + (decimals_ > 0)) {
        if (decimals_ > 0 && length == decimals_) reversed[length++] = '.';
        reversed[length++] = char('0' + rest % 10);
        rest /= 10;
    }
    if (units_ < 0) reversed[length++] = '-';
    std::reverse_copy(reversed, reversed + length, digits);
    return length;
}

QString Decimal::toString() const {
    Digits digits;
    return QString::fromLatin1(digits, toDigits(digits));
}

std::optional<Decimal> Decimal::parse(std::string_view text) {
    const char* at = text.data();
    const char* end = at + text.size();
    while (at != end && *at == ' ')
        ++at;
    while (at != end && end[-1] == ' ')
        --end;
    const auto isDigit = [&] { return at != end && *at >= '0' && *at <= '9'; };

    const bool negative = at != end && *at == '-';
    if (at != end && (*at == '-' || *at == '+')) ++at;
    const char* first = at;
    std::int64_t units = 0;
    for (; isDigit(); ++at) {
        if (units > Largest / 10 - 1) return {};
        units = units * 10 + (*at - '0');
    }
    std::ptrdiff_t digits = at - first;
    int decimals = 0;
    if (at != end && *at == '.') {
        first = ++at;
        for (; isDigit() && decimals < MostDecimals && units <= Largest / 10 - 1; ++at, ++decimals)
            units = units * 10 + (*at - '0');
        if (isDigit() && *at >= '5') ++units;
        while (isDigit())
            ++at;
        digits += at - first;
    }
    if (digits == 0) return {};
    if (negative) units = -units;

    if (at != end && (*at == 'e' || *at == 'E')) {
        if (++at != end && *at == '+') ++at;
        int exponent;
        const auto [stop, error] = std::from_chars(at, end, exponent);
        if (error != std::errc() || std::abs(exponent) > 99) return {};
        at = stop;
        decimals -= exponent;
        for (; decimals < 0; ++decimals) {
            if (magnitude(units) > magnitude(Largest / 10)) return {};
            units *= 10;
        }
        if (const int tooMany = decimals - MostDecimals; tooMany > 0) {
            units = tooMany > MostDecimals ? 0 : divideRounded(units, PowersOfTen[tooMany]);
            decimals = MostDecimals;
        }
    }
    if (at != end) return {};
    return Decimal(units, decimals);
}

std::optional<Decimal> Decimal::parse(QStringView text) {
    const QByteArray bytes = text.toLatin1();
    return parse(std::string_view(bytes.data(), std::size_t(bytes.size())));
}

std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) {
    if (a.decimals_ == b.decimals_) return a.units_ <=> b.units_;
    // Whole parts first: bringing both to the same decimals could overflow.
    const std::int64_t scaleA = PowersOfTen[a.decimals_], scaleB = PowersOfTen[b.decimals_];
    if (const auto whole = a.units_ / scaleA <=> b.units_ / scaleB; whole != 0) return whole;
    const int decimals = std::max(a.decimals_, b.decimals_);
    return a.units_ % scaleA * PowersOfTen[decimals - a.decimals_] <=>
           b.units_ % scaleB * PowersOfTen[decimals - b.decimals_];
}

Money Money::roundedToUnits() const { return Money(divideRounded(cents_, 100) * 100); }

Money Money::share(const Decimal& percent) const {
    // The product has up to 128 bits: four digits of 32 bits, the lowest first.
    const std::uint64_t a = magnitude(cents_), b = magnitude(percent.units());
    const std::uint64_t a0 = std::uint32_t(a), a1 = a >> 32, b0 = std::uint32_t(b), b1 = b >> 32;
    const std::uint64_t low = a0 * b0;
    const std::uint64_t middle = a1 * b0 + (low >> 32);
    const std::uint64_t middle2 = a0 * b1 + std::uint32_t(middle);
    const std::uint64_t high = a1 * b1 + (middle >> 32) + (middle2 >> 32);
    std::uint32_t product[4] = {std::uint32_t(low), std::uint32_t(middle2), std::uint32_t(high),
                                std::uint32_t(high >> 32)};

    const auto divide = [&](int places) {
        const std::uint64_t divisor = std::uint64_t(PowersOfTen[places]);
        std::uint64_t rest = 0;
        for (int i = 3; i >= 0; --i) {
            const std::uint64_t part = rest << 32 | product[i];
            product[i] = std::uint32_t(part / divisor);
            rest = part % divisor;
        }
        return rest;
    };
    // By 100 and by the share's own decimals; the last place decides which way to round.
    for (int places = percent.decimals() + 1; places > 0; places -= 9)
        divide(std::min(places, 9));
    const bool away = divide(1) >= 5;
    const std::uint64_t cents = (std::uint64_t(product[1]) << 32 | product[0]) + away;
    if (product[3] || product[2] || cents > std::uint64_t(Largest))
        throw std::overflow_error("a share of an amount is too large");
    return Money((cents_ < 0) != (percent.units() < 0) ? -std::int64_t(cents)
                                                       : std::int64_t(cents));
}

}  // namespace tables
