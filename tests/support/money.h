#pragma once

#include "tables/money.h"

inline tables::Money money(const QString& text) {
    return tables::Money::fromCents(
        tables::Decimal::parse(text).value().rounded(2).value().units());
}
