#pragma once

#include "tables/money.h"

inline tables::Money money(const char* text) { return tables::Money::parse(QString(text)).value(); }
