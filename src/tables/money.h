// Exact numbers: amounts in cents, and stored numbers with their own decimals.
#pragma once

#include <QString>
#include <compare>
#include <cstdint>
#include <optional>
#include <string_view>

namespace tables {

// A number as a field holds it: 12.3400 is 123400 with 4 decimals. Equal values compare equal
// whatever their decimals. Up to 18 digits.
class Decimal {
   public:
    constexpr Decimal() = default;
    constexpr Decimal(std::int64_t units, int decimals) : units_(units), decimals_(decimals) {}

    constexpr std::int64_t units() const { return units_; }
    constexpr int decimals() const { return decimals_; }

    // The same number with `decimals` places, halves away from zero; nothing if it has no room.
    std::optional<Decimal> rounded(int decimals) const;
    double toDouble() const;
    // Plain digits with exactly decimals() places: "-0.50", never "-0.00".
    QString toString() const;
    // The same into a buffer; answers how many characters there are.
    using Digits = char[24];
    int toDigits(Digits& digits) const;
    // Blanks around the number, a missing zero before the point and an exponent are understood;
    // places beyond the 18 digits are rounded off.
    static std::optional<Decimal> parse(std::string_view text);
    static std::optional<Decimal> parse(QStringView text);

    friend std::strong_ordering operator<=>(const Decimal& a, const Decimal& b);
    friend bool operator==(const Decimal& a, const Decimal& b) { return (a <=> b) == 0; }

   private:
    std::int64_t units_ = 0;
    int decimals_ = 0;
};

// An amount: a whole number of cents. Debits are positive, credits negative.
class Money {
   public:
    constexpr Money() = default;
    static constexpr Money fromCents(std::int64_t cents) { return Money(cents); }
    static constexpr Money fromUnits(std::int64_t units) { return Money(units * 100); }

    constexpr std::int64_t cents() const { return cents_; }
    constexpr bool isZero() const { return cents_ == 0; }
    constexpr Money absolute() const { return Money(cents_ < 0 ? -cents_ : cents_); }

    constexpr Money operator-() const { return Money(-cents_); }
    constexpr Money& operator+=(Money other) { return cents_ += other.cents_, *this; }
    constexpr Money& operator-=(Money other) { return cents_ -= other.cents_, *this; }
    friend constexpr Money operator+(Money a, Money b) { return a += b; }
    friend constexpr Money operator-(Money a, Money b) { return a -= b; }
    friend constexpr auto operator<=>(Money, Money) = default;

    // Halves away from zero.
    Money roundedToUnits() const;
    // `percent` of this amount: 33.3333 of 100.00 is 33.33. Exact for every amount and share.
    Money share(const Decimal& percent) const;

    constexpr Decimal toDecimal() const { return Decimal(cents_, 2); }
    // "1234.50", "-0.05"; screens and reports add their own separators.
    QString toString() const { return toDecimal().toString(); }

   private:
    constexpr explicit Money(std::int64_t cents) : cents_(cents) {}
    std::int64_t cents_ = 0;
};

}  // namespace tables
