#include "core/percent.h"

namespace core {

std::optional<tables::Decimal> percentOf(tables::Money part, tables::Money base) {
    if (base.isZero()) return {};
    const auto divisor = std::uint64_t(base.absolute().cents());
    const auto dividend = std::uint64_t(part.absolute().cents());
    std::uint64_t hundredths = dividend / divisor, rest = dividend % divisor;
    if (hundredths >= 100'000'000'000'000) return {};
    // Digit by digit: 10,000 times the largest amount has no room in 64 bits.
    for (int digit = 0; digit < 4; ++digit) {
        hundredths = hundredths * 10 + rest * 10 / divisor;
        rest = rest * 10 % divisor;
    }
    const auto size = std::int64_t(hundredths + (2 * rest >= divisor));
    return tables::Decimal((part.cents() < 0) == (base.cents() < 0) ? size : -size, 2);
}

}  // namespace core
