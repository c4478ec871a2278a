#include "core/group_totals.h"

#include <gtest/gtest.h>

#include "support/answers.h"
#include "support/money.h"

namespace {

using tables::Money;

// An account is "BS A x 10.40": section, group, sub-group (- is none) and balance. What it gets is
// "61.20 10.40 *": GAMT, SAMT, and a star for SCODEPRINT.
struct Case {
    const char* what;
    bool llRound;
    std::vector<std::pair<QString, std::string>> accounts;
};

const Case Cases[] = {
    {"a group's total stands on its first account",
     false,
     {{"BS A - 10.40", "61.20 0.00"},
      {"BS - - 5.55", "5.55 5.55"},
      {"BS A - 20.40", "0.00 0.00"},
      {"BS A - 30.40", "0.00 0.00"}}},
    {"the total is rounded, not its parts",
     true,
     {{"IS A - 10.40", "61.00 0.00"},
      {"IS A - 20.40", "0.00 0.00"},
      {"IS A - 30.40", "0.00 0.00"}}},
    {"each section's difference goes to its first group",
     true,
     {{"BS - - 0.50", "1.00 1.00"},
      {"BS B - 0.50", "0.00 0.00"},
      {"BS A - 0.50", "1.00 0.00"},
      {"IS C - -2.50", "-2.00 0.00"},
      {"IS D - -2.50", "-3.00 0.00"}}},
    {"rounding gives no amount to a group without one",
     true,
     {{"BS A - 0.00", "0.00 0.00"},
      {"BS B - 0.40", "0.00 0.00"},
      {"BS C - 0.50", "0.00 0.00"},
      {"BS D - 0.50", "1.00 0.00"},
      {"IS A - 0.00", "0.00 0.00"},
      {"IS B - 0.40", "1.00 0.00"},
      {"IS C - 0.40", "0.00 0.00"}}},
    {"a section without groups is not corrected",
     true,
     {{"BS - - 0.50", "1.00 1.00"}, {"BS - - 0.50", "1.00 1.00"}, {"IS A - 1.00", "1.00 0.00"}}},
    {"a code in both sections is two groups, or income would become a part of the balance sheet",
     true,
     {{"BS CASH - 1000.40", "1000.00 0.00"},
      {"BS TAX - -300.00", "-300.00 0.00"},
      {"IS TAX - 500.40", "501.00 500.00 *"},
      {"IS TAX x -0.10", "0.00 0.00 *"},
      {"IS SALES - -700.50", "-701.00 0.00"},
      {"IS - - -0.50", "-1.00 -1.00"}}},
    {"sub-groups belong to their group",
     true,
     {{"BS 1 x 1.30", "7.00 3.00 *"},
      {"BS 1 - 4.40", "0.00 4.00 *"},
      {"BS 10 x 8.00", "8.00 8.00 *"},
      {"BS 1 x 1.30", "0.00 0.00 *"},
      {"BS - x 2.00", "2.00 5.00"},
      {"BS - x 3.00", "3.00 0.00"}}},
};

tables::RowList rowsOf(const Case& tried) {
    tables::RowList rows(
        "ACCOUNT_TYPE C(2), GCODE C(25), SCODE C(25), BALANCE N(17,2), MEMOBAL N(17,2), "
        "GAMT N(17,2), GAMT_M N(17,2), SAMT N(17,2), SAMT_M N(17,2), SCODEPRINT L");
    for (const auto& [account, expected] : tried.accounts) {
        const QStringList words = account.split(' ');
        const auto code = [&](int word) { return words[word] == "-" ? QString(" ") : words[word]; };
        const Money balance = money(words[3]);
        rows.add(words[0], code(1), code(2), balance, -balance);
    }
    return rows;
}

TEST(GroupTotals, AreComputedAndRounded) {
    Answers answers;
    for (const Case& tried : Cases) {
        SCOPED_TRACE(tried.what);
        tables::RowList rows = rowsOf(tried);
        core::Group_Round_Data(rows, tried.llRound);
        for (std::size_t i = 0; i < rows.size(); ++i) {
            const auto& row = rows[i];
            const QString got = row.money("GAMT").toString() + ' ' + row.money("SAMT").toString() +
                                (row.flag("SCODEPRINT") ? " *" : "");
            EXPECT_EQ(got.toStdString(), tried.accounts[i].second) << "account " << i + 1;
            EXPECT_EQ(row.money("GAMT_M"), -row.money("GAMT")) << "account " << i + 1;
            if (!row.flag("SCODEPRINT")) continue;
            EXPECT_EQ(row.money("SAMT_M"), -row.money("SAMT"));
        }
    }
    EXPECT_EQ(answers.standingNotice, "");
}

TEST(GroupTotals, AnAccountOfAnUndividedGroupKeepsItsMemoBalance) {
    Answers answers;
    tables::RowList rows = rowsOf(Cases[1]);
    core::Group_Round_Data(rows, true);
    EXPECT_EQ(rows[1].money("SAMT_M"), Money::fromUnits(-20));
}

}  // namespace
