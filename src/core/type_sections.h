// What an account is by ACTNO, the number of its type: each limit between the types stands here, and nowhere else.
//
// Types are multiples of ten. Older releases and imports have left numbers between them, which go with the next
// lower type on the balance sheet, and with the other income and expenses on the income statement. An account without
// a type is a current asset.
#pragma once

#include <cstdint>

namespace core {

constexpr int FixedAssets = 30, LastEquityType = 120, OtherExpenses = 180;

// Types from this one on belong to the income statement, those below it to the balance sheet.
constexpr int FirstIncomeType = 130;

enum class Side { Assets, Liabilities, Equity, Income, Expenses };
Side sideOf(std::int64_t ACTNO);
inline bool isAsset(std::int64_t ACTNO) { return sideOf(ACTNO) == Side::Assets; }
inline bool isLiability(std::int64_t ACTNO) { return sideOf(ACTNO) == Side::Liabilities; }

const char* balanceSheetSection(std::int64_t ACTNO);  // its name

// The parts of an income statement, numbered as reports have them in IS_PART.
enum class IncomePart { Revenues = 1, Costs, Expenses, Other, Taxes };
IncomePart incomePartOf(std::int64_t ACTNO);

// The type with which a number goes; 0 without one.
int typeOf(std::int64_t ACTNO);

}  // namespace core
