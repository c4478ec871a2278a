#include "classes/calculation.h"

#include "core/amount_text.h"

namespace classes {

using tables::Decimal;

namespace {

constexpr int MostDigits = 18;
constexpr int ShownDigits = 15;

constexpr std::uint64_t powerOfTen(int exponent) {
    std::uint64_t power = 1;
    while (exponent-- > 0)
        power *= 10;
    return power;
}
constexpr std::uint64_t Limit = powerOfTen(MostDigits);

int digitsOf(std::uint64_t units) {
    int digits = 0;
    for (; units > 0; units /= 10)
        ++digits;
    return digits;
}

std::uint64_t magnitude(const Decimal& number) { return std::uint64_t(std::abs(number.units())); }

std::optional<Decimal> made(bool isNegative, std::uint64_t units, int decimals) {
    for (; decimals < 0; ++decimals) {
        if (units >= Limit / 10) return {};
        units *= 10;
    }
    for (; decimals > 0 && units % 10 == 0; --decimals)
        units /= 10;
    if (units >= Limit) return {};
    return Decimal(isNegative ? -std::int64_t(units) : std::int64_t(units), decimals);
}

std::optional<Decimal> sum(const Decimal& a, const Decimal& b) {
    for (int decimals = std::max(a.decimals(), b.decimals()); decimals >= 0; --decimals) {
        const auto first = a.rounded(decimals), second = b.rounded(decimals);
        if (!first || !second || magnitude(*first) >= Limit || magnitude(*second) >= Limit)
            continue;
        const std::int64_t units = first->units() + second->units();
        if (const auto whole = made(units < 0, std::uint64_t(std::abs(units)), decimals))
            return whole;
    }
    return {};
}

std::optional<Decimal> product(const Decimal& a, const Decimal& b) {
    // In halves of nine digits: `high` counts in units of `Limit`.
    constexpr std::uint64_t Half = powerOfTen(MostDigits / 2);
    const std::uint64_t a1 = magnitude(a) / Half, a0 = magnitude(a) % Half;
    const std::uint64_t b1 = magnitude(b) / Half, b0 = magnitude(b) % Half;
    const std::uint64_t middle = a1 * b0 + a0 * b1;
    std::uint64_t low = a0 * b0 + middle % Half * Half;
    const std::uint64_t high = a1 * b1 + middle / Half + low / Limit;
    low %= Limit;

    const int decimals = a.decimals() + b.decimals();
    const int surplus = std::max(digitsOf(high), decimals - MostDigits);
    if (surplus > decimals) return {};
    if (surplus > 0) {
        const std::uint64_t cut = powerOfTen(surplus);
        low = high * powerOfTen(MostDigits - surplus) + (low + cut / 2) / cut;
    }
    return made((a.units() < 0) != (b.units() < 0), low, decimals - std::max(surplus, 0));
}

std::optional<Decimal> quotient(const Decimal& a, const Decimal& b) {
    if (b.units() == 0) return {};
    const std::uint64_t divisor = magnitude(b);
    std::uint64_t units = magnitude(a) / divisor, rest = magnitude(a) % divisor;
    int decimals = a.decimals() - b.decimals();
    for (; rest > 0 && units < Limit / 10 && decimals < MostDigits; ++decimals) {
        rest *= 10;
        units = units * 10 + rest / divisor;
        rest %= divisor;
    }
    if (rest * 2 >= divisor) ++units;
    return made((a.units() < 0) != (b.units() < 0), units, decimals);
}

QString text(const Decimal& number) {
    const int surplus = std::min(digitsOf(magnitude(number)) - ShownDigits, number.decimals());
    const Decimal rounded = surplus > 0 ? *number.rounded(number.decimals() - surplus) : number;
    return core::numberText(*made(rounded.units() < 0, magnitude(rounded), rounded.decimals()));
}

qsizetype pointIn(const QString& typed) { return std::max(typed.indexOf('.'), typed.indexOf(',')); }

}  // namespace

std::optional<Decimal> calculate(const Decimal& a, char operation, const Decimal& b) {
    switch (operation) {
        case '+':
            return sum(a, b);
        case '-':
            return sum(a, Decimal(-b.units(), b.decimals()));
        case '*':
            return product(a, b);
        default:
            return quotient(a, b);
    }
}

void Calculation::press(char key) {
    if (isWrong_ || key == 'c') *this = Calculation();
    if ((key >= '0' && key <= '9') || key == '.' || key == ',') return type(key);
    switch (key) {
        case '+':
        case '-':
        case '*':
        case '/':
            return operate(key);
        case '=':
            return finish();
        case '%':
            return percent();
        case 'n':
            return enter(Decimal(-number().units(), number().decimals()));
        case 'b':
            return back();
        case 'e':
            return enter({});
    }
}

void Calculation::type(char digit) {
    const bool isPoint = digit == '.' || digit == ',';
    hasSecond_ = true;
    if (typed_ == "0" && !isPoint) typed_.clear();
    if (digit == '.') typed_.replace(',', '.');
    if (isPoint && pointIn(typed_) >= 0) return;
    if (typed_.isEmpty() && isPoint) typed_ = "0";
    if (typed_ == "0" && isPoint) digit = '.';
    if (typed_.size() - (pointIn(typed_) >= 0) < ShownDigits) typed_ += digit;
    if (typed_.size() - typed_.indexOf(',') == 4) typed_.remove(',');
}

void Calculation::back() {
    if (typed_.isEmpty()) return;
    typed_.chop(1);
    if (typed_.isEmpty()) typed_ = "0";
}

void Calculation::enter(const Decimal& number) {
    typed_.clear();
    result_ = number;
    hasSecond_ = true;
}

void Calculation::endNumber() {
    result_ = number();
    typed_.clear();
    last_ = 0;
}

Decimal Calculation::number() const {
    return typed_.isEmpty() ? result_
                            : Decimal::parse(QString(typed_).replace(',', '.')).value_or(Decimal());
}

void Calculation::take(const std::optional<Decimal>& result) {
    typed_.clear();
    isWrong_ = !result;
    result_ = result.value_or(Decimal());
    hasSecond_ = false;
}

void Calculation::operate(char operation) {
    take(operation_ && hasSecond_ ? calculate(left_, operation_, number()) : number());
    left_ = result_;
    operation_ = operation;
    last_ = 0;
}

void Calculation::finish() {
    if (operation_) {
        again_ = number();
        last_ = std::exchange(operation_, 0);
        take(calculate(left_, last_, again_));
    } else {
        take(last_ ? calculate(number(), last_, again_) : number());
    }
}

// 200 + 5 % is 200 and 5 per cent of it.
void Calculation::percent() {
    const bool isOfFirst = operation_ == '+' || operation_ == '-';
    const Decimal hundredth = *quotient(number(), Decimal(100, 0));
    const auto part = isOfFirst ? product(left_, hundredth) : hundredth;
    take(part);
    hasSecond_ = true;
}

QString Calculation::shown() const {
    if (isWrong_) return "Error";
    if (typed_.isEmpty()) return text(result_);
    // As it was typed, the last point and noughts too.
    const qsizetype point = pointIn(typed_);
    const QString whole = point < 0 ? typed_ : typed_.left(point);
    return core::numberText(*Decimal::parse(whole)) + (point < 0 ? QString() : typed_.mid(point));
}

QString Calculation::pending() const {
    if (!operation_ || isWrong_) return {};
    const QChar sign = operation_ == '*'   ? QChar(0xd7)
                       : operation_ == '/' ? QChar(0xf7)
                       : operation_ == '-' ? QChar(0x2212)
                                           : QChar('+');
    return text(left_) + ' ' + sign;
}

}  // namespace classes
