#include "core/type_sections.h"

#include <gmock/gmock.h>

#include "core/account_comparison.h"
#include "core/accounts.h"
#include "support/client.h"

namespace {

using namespace testing;
using core::Side;
using tables::Money;

Side sideNamedBy(const QString& ACTYPE) {
    if (ACTYPE.startsWith("Assets")) return Side::Assets;
    if (ACTYPE.startsWith("Liabilities")) return Side::Liabilities;
    if (ACTYPE.startsWith("Equity")) return Side::Equity;
    return ACTYPE.startsWith("Income -") ? Side::Income : Side::Expenses;
}

TEST(TypeSections, HoldEachTypeAndTheNumbersBehindIt) {
    const NewUser user;
    const std::vector<core::AccountType> types = core::accountTypes();
    ASSERT_THAT(types, SizeIs(20));
    for (const auto& [ACTYPE, first] : types)
        for (int ACTNO = first; ACTNO < first + 10; ++ACTNO) {
            const Side side = sideNamedBy(ACTYPE);
            EXPECT_EQ(core::sideOf(ACTNO), side) << ACTNO;
            // A debt that grows is a plus.
            const Money debt = Money::fromUnits(-100);
            EXPECT_EQ(core::percentChange(ACTNO, debt, debt) > tables::Decimal(),
                      side == Side::Liabilities)
                << ACTNO;
        }
    EXPECT_EQ(core::sideOf(0), Side::Assets);  // without a type
}

}  // namespace
