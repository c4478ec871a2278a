// Numbers, dates and times as index keys hold them: bytes whose plain order is that of the values.
#pragma once

#include <cstdint>

namespace tables {

constexpr int NumberKeyLength = 8;

// A double, high byte first; positive ones with the sign bit set, negative ones inverted.
void putNumberKey(double number, char* key);
double numberOfKey(const char* key);

// Whole numbers, high byte first, sign bit inverted.
void putIntegerKey(std::int32_t number, char* key);
void putCurrencyKey(std::int64_t number, char* key);

// The double nearest to a number as a field holds it. A key built from any other one would not be
// found in a file that another program has written. Blank and unreadable texts are 0.
double nearestDouble(const char* digits, int width);
double nearestDouble(std::int64_t units, int decimals);

// Day numbers: 1 January 2000 is 2451545; 0 stands for an empty date.
int dayNumber(int year, int month, int day);
int dayNumber(const char* yyyymmdd);
void putDayText(int dayNumber, char* yyyymmdd);  // 8 blanks for an empty date

// A day and milliseconds since midnight; times mean whole seconds.
double timeNumber(std::int32_t dayNumber, std::int32_t milliseconds);
constexpr double HalfSecond = 0.5 / 86400;

}  // namespace tables
