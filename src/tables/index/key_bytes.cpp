#include "tables/index/key_bytes.h"

#include <QtEndian>
#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>

namespace tables {

namespace {

constexpr std::uint64_t SignBit = std::uint64_t(1) << 63;
constexpr std::uint64_t ExactLimit = std::uint64_t(1)
                                     << 53;  // whole numbers a double holds exactly

// Powers of ten that a double holds exactly: a quotient by one of them is rounded only once.
constexpr double PowersOfTen[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,
                                  1e8,  1e9,  1e10, 1e11, 1e12, 1e13, 1e14, 1e15,
                                  1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};

double byLibrary(const char* begin, const char* end) {
    double number = 0;
    const auto [stop, error] = std::from_chars(begin, end, number);
    return error == std::errc() && stop == end && std::isfinite(number) ? number : 0;
}

}  // namespace

void putNumberKey(double number, char* key) {
    if (number == 0) number = 0;  // a negative zero would sort below everything
    auto bits = std::bit_cast<std::uint64_t>(number);
    bits = bits & SignBit ? ~bits : bits | SignBit;
    qToBigEndian(bits, key);
}

double numberOfKey(const char* key) {
    const auto bits = qFromBigEndian<std::uint64_t>(key);
    return std::bit_cast<double>(bits & SignBit ? bits ^ SignBit : ~bits);
}

void putIntegerKey(std::int32_t number, char* key) {
    qToBigEndian(std::uint32_t(number) ^ 0x80000000u, key);
}

void putCurrencyKey(std::int64_t number, char* key) {
    qToBigEndian(std::uint64_t(number) ^ SignBit, key);
}

double nearestDouble(const char* digits, int width) {
    const char* at = digits;
    const char* end = digits + width;
    while (at < end && *at == ' ')
        ++at;
    while (end > at && (end[-1] == ' ' || end[-1] == '\0'))
        --end;
    if (at == end) return 0;
    const bool negative = *at == '-';
    if (negative || *at == '+') ++at;

    std::uint64_t whole = 0;
    int places = 0;
    bool point = false;
    const char* next = at;
    for (; next < end && whole < ExactLimit; ++next) {
        if (*next >= '0' && *next <= '9') {
            whole = whole * 10 + std::uint64_t(*next - '0');
            places += point;
        } else if (*next == '.' && !point) {
            point = true;
        } else {
            break;
        }
    }
    const double number = next == end && whole <= ExactLimit && places <= 22
                              ? double(whole) / PowersOfTen[places]
                              : byLibrary(at, end);
    return negative ? -number : number;
}

double nearestDouble(std::int64_t units, int decimals) {
    const std::uint64_t whole = units < 0 ? 0 - std::uint64_t(units) : std::uint64_t(units);
    if (whole <= ExactLimit && decimals >= 0 && decimals <= 22) {
        const double number = double(whole) / PowersOfTen[decimals];
        return units < 0 ? -number : number;
    }
    char text[40];
    char* end = std::to_chars(text, text + 24, units).ptr;
    *end++ = 'e';
    end = std::to_chars(end, text + sizeof text, -decimals).ptr;
    const bool negative = units < 0;
    const double number = byLibrary(text + negative, end);
    return negative ? -number : number;
}

int dayNumber(int year, int month, int day) {
    static constexpr int Days[] = {31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > Days[month - 1])
        return 0;
    const bool leapYear = year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
    if (month == 2 && day == 29 && !leapYear) return 0;
    // Years that begin in March have their odd day at the end.
    const int shifted = (month + 9) % 12;
    const int years = year - (month < 3);
    return years * 365 + years / 4 - years / 100 + years / 400 + (shifted * 153 + 2) / 5 + day +
           1721119;
}

int dayNumber(const char* yyyymmdd) {
    int number = 0;
    for (int i = 0; i < 8; ++i) {
        if (yyyymmdd[i] < '0' || yyyymmdd[i] > '9') return 0;
        number = number * 10 + (yyyymmdd[i] - '0');
    }
    return dayNumber(number / 10000, number / 100 % 100, number % 100);
}

void putDayText(int dayNumber, char* yyyymmdd) {
    std::memset(yyyymmdd, ' ', 8);
    const int days = dayNumber - 1721120;  // since 1 March of the year 0
    if (days < 306 || dayNumber > 5373484) return;
    const int era = days / 146097;
    const int inEra = days % 146097;
    const int yearOfEra = (inEra - inEra / 1460 + inEra / 36524 - inEra / 146096) / 365;
    const int inYear = inEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
    const int shifted = (5 * inYear + 2) / 153;
    const int day = inYear - (153 * shifted + 2) / 5 + 1;
    const int month = shifted < 10 ? shifted + 3 : shifted - 9;
    int number = (era * 400 + yearOfEra + (month < 3)) * 10000 + month * 100 + day;
    for (int i = 7; i >= 0; --i, number /= 10)
        yyyymmdd[i] = char('0' + number % 10);
}

double timeNumber(std::int32_t dayNumber, std::int32_t milliseconds) {
    const std::int64_t seconds = (std::int64_t(milliseconds) + 500) / 1000;
    return double(dayNumber) + double(seconds) / 86400;
}

}  // namespace tables
