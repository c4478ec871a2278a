#include "core/type_sections.h"

#include <algorithm>
#include <array>

namespace core {

namespace {

struct Section {
    int firstType;
    Side side;
    const char* name;                     // on the balance sheet
    IncomePart part = IncomePart::Other;  // of the income statement
};

constexpr std::array Sections{
    Section{0, Side::Assets, "Current Assets"},
    Section{FixedAssets, Side::Assets, "Plant, Property & Equipment"},
    Section{40, Side::Assets, "Other Assets"},
    Section{50, Side::Liabilities, "Current Liabilities"},
    Section{60, Side::Liabilities, "Long-term Liabilities"},
    Section{70, Side::Liabilities, "Other Liabilities"},
    Section{80, Side::Equity, "Stockholder's Equity"},
    Section{FirstIncomeType, Side::Income, "", IncomePart::Revenues},
    Section{140, Side::Income, "", IncomePart::Other},
    Section{150, Side::Expenses, "", IncomePart::Costs},
    Section{170, Side::Expenses, "", IncomePart::Expenses},
    Section{OtherExpenses, Side::Expenses, "", IncomePart::Other},
    Section{190, Side::Expenses, "", IncomePart::Taxes},
};
constexpr int LastType = 200;

const Section& sectionOf(std::int64_t ACTNO) {
    const auto next = std::ranges::upper_bound(Sections, ACTNO, {}, &Section::firstType);
    return next == Sections.begin() ? Sections.front() : *std::prev(next);
}

bool isType(std::int64_t ACTNO) { return ACTNO % 10 == 0 && ACTNO <= LastType; }

}  // namespace

Side sideOf(std::int64_t ACTNO) { return sectionOf(ACTNO).side; }

const char* balanceSheetSection(std::int64_t ACTNO) { return sectionOf(ACTNO).name; }

IncomePart incomePartOf(std::int64_t ACTNO) {
    return isType(ACTNO) ? sectionOf(ACTNO).part : IncomePart::Other;
}

int typeOf(std::int64_t ACTNO) {
    if (ACTNO < FirstIncomeType) return int(ACTNO / 10 * 10);
    return isType(ACTNO) ? int(ACTNO) : OtherExpenses;
}

}  // namespace core
