// What a report says, before any paper is thought of.
#include <gmock/gmock.h>

#include "samples.h"
#include "support/reports.h"

namespace report_writer {
namespace {

using tables::Decimal;
using tables::Money;
using tables::RowList;
using tables::Value;
using testing::ElementsAre;

// A, B, C, D: a letter of the path each. NAME is the path, AMT its amount in whole units.
RowList tree(std::initializer_list<std::pair<QString, int>> leaves) {
    RowList rows("A C(1), B C(1), C C(1), D C(1), NAME C(4), AMT N(17,2)");
    for (const auto& [path, units] : leaves)
        rows.add(path.mid(0, 1), path.mid(1, 1), path.mid(2, 1), path.mid(3, 1), path,
                 Money::fromUnits(units));
    return rows;
}

Layout namesAndAmounts() {
    Layout layout;
    layout.title = "T";
    layout.columns = {{"NAME"}, {"AMT", "", Kind::Amount}, {"MORE", "", Kind::Amount}};
    layout.lines = {{.cells = {{"NAME"}, {"AMT"}}}};
    layout.foot = {{Style::GrandTotal, {{"NAME", text("all")}, {"AMT", sum("AMT")}}}};
    return layout;
}

Group totalled(const QByteArray& by) {
    return {by,
            {{Style::Heading, {{"NAME", field(by)}}}},
            {{Style::Total, {{"NAME", field(by)}, {"AMT", sum("AMT")}}}}};
}

ReportLines said(const Layout& layout, const RowList& rows) {
    const ReportLines lines = linesOf(Pages(layout, rows));
    return {lines.begin() + 1, lines.end()};
}

TEST(ReportLines, ValuesAreShownByTheirKind) {
    const struct {
        Value value;
        Kind kind;
        bool wholeUnits;
        const char* shown;
    } cases[] = {
        {Decimal(-123456789, 2), Kind::Amount, false, "(1,234,567.89)"},
        {Decimal(7, 0), Kind::Amount, true, "7.00"},
        {Decimal(250, 2), Kind::RoundAmount, false, "2.50"},
        {Decimal(250, 2), Kind::RoundAmount, true, "3"},
        {Decimal(-250, 2), Kind::RoundAmount, true, "(3)"},
        {Decimal(-49, 2), Kind::RoundAmount, true, "0"},
        {Decimal(333333, 4), Kind::Number, true, "33.3333"},
        {Decimal(-125, 1), Kind::Percent, false, "(12.5%)"},
        {0.1, Kind::Amount, false, "0.10"},
        {Decimal(2012, 0), Kind::Text, false, "2012"},
        {QDate(2012, 3, 5), Kind::Text, false, "03/05/2012"},
        {QDateTime(QDate(2012, 3, 5), QTime(14, 7)), Kind::Text, false, "03/05/2012 2:07 PM"},
        {QDateTime(QDate(2012, 3, 5), QTime(14, 7)), Kind::Date, false, "03/05/2012"},
        {true, Kind::Text, false, "Yes"},
        {QString("a\tb\x01\r\nc\rd \r\n"), Kind::Text, false, "a b \nc\nd"},
        {Value(), Kind::Amount, false, ""},
        {QDate(), Kind::Date, false, ""},
        {QString("  "), Kind::Text, false, ""},
    };
    for (const auto& one : cases) {
        Layout layout;
        layout.columns = {{"X", "", one.kind}};
        layout.head = {{.cells = {{"X", [&](const Scope&) { return one.value; }}}}};
        const Report report = makeReport(layout, RowList("X C(1)"), one.wholeUnits);
        EXPECT_EQ(report.lines.empty() ? "" : report.lines[0].cells[0].text().toStdString(),
                  one.shown);
    }
}

TEST(ReportLines, InnerGroupsEndWithTheOuterOnes) {
    Layout layout = namesAndAmounts();
    layout.groups = {totalled("A"), totalled("B"), totalled("C"), totalled("D")};
    EXPECT_THAT(said(layout, tree({{"abcd", 1}, {"abcd", 2}, {"abce", 4}, {"zbce", 8}})),
                ElementsAre("a", "b", "c", "d", "abcd | 1.00", "abcd | 2.00", "d | 3.00", "e",
                            "abce | 4.00", "e | 4.00", "c | 7.00", "b | 7.00", "a | 7.00", "z", "b",
                            "c", "e", "zbce | 8.00", "e | 8.00", "c | 8.00", "b | 8.00", "z | 8.00",
                            "all | 15.00"));
}

TEST(ReportLines, HiddenRowsCountAndTheirGroupIsShownOnlyWhenTheTotalsNeedIt) {
    Layout layout = namesAndAmounts();
    layout.groups = {totalled("A")};
    layout.hidden = [](const Row& row) { return row.text("B") == "-"; };
    EXPECT_THAT(said(layout, tree({{"a+", 1}, {"a-", 2}, {"b-", 5}, {"b-", -5}, {"c-", 4}})),
                ElementsAre("a", "a+ | 1.00", "a | 3.00", "c", "c | 4.00", "all | 7.00"));
}

TEST(ReportLines, SumsRunAndCountWithinTheirGroup) {
    Layout layout = namesAndAmounts();
    const auto isDebit = [](const Row& row) { return row.money("AMT") > Money(); };
    const When isFirst = [](const Scope& scope) { return scope.isFirst(); };
    const Content count = [](const Scope& scope) { return tables::valueOf(scope.count()); };
    layout.groups = {
        {.by = "A, B",
         .foot = {{Style::Total,
                   {{.column = "NAME", .content = count},
                    {"AMT", sum("AMT", isDebit)},
                    {"MORE", difference(amount(Money::fromUnits(100)), sum("AMT"))}}}}}};
    layout.lines = {{.cells = {{"MORE", running("AMT")},
                               {"NAME", {}, 1, isFirst},
                               {"NAME", text("\"")},
                               {"NOT_THERE"}}}};
    EXPECT_THAT(said(layout, tree({{"ab", 10}, {"ab", -3}, {"ac", 5}})),
                ElementsAre("ab | 10.00", "\" | 7.00", "2 | 10.00 | 93.00", "ac | 5.00",
                            "1 | 5.00 | 95.00", "all | 12.00"));
}

TEST(ReportLines, WithoutRowsThereAreHeadAndFoot) {
    Layout layout = namesAndAmounts();
    layout.head = {{.cells = {{"NAME"}, {"AMT", text("none")}}}};
    layout.groups = {totalled("A")};
    EXPECT_THAT(said(layout, tree({})), ElementsAre("none", "all | 0.00"));
}

TEST(ReportLines, ASumWithAConditionLooksAtEachRowOnce) {
    int looks = 0;
    const Content ofSome = sum("ATB", [&](const Row&) { return ++looks > 0; });
    Layout layout = samples::trialBalance();
    layout.lines = {{.cells = {{"BB", ofSome}, {"JE", [&](const Scope& scope) {
                                                    return ofSome(scope.report());
                                                }}}}};
    makeReport(layout, samples::accounts(200));
    EXPECT_EQ(looks, 2 * 200);
}

TEST(ReportLines, EveryOtherRowThatIsPrintedIsShaded) {
    Layout layout = namesAndAmounts();
    layout.shaded = true;
    layout.hidden = [](const Row& row) { return row.text("A") == "-"; };
    layout.lines.push_back({Style::Note, {{"NAME", field("B")}}});
    const auto shading = [&] {
        std::string marks;
        for (const PrintedLine& line :
             makeReport(layout, tree({{"a", 0}, {"-", 0}, {"bn", 0}, {"c", 0}})).lines)
            marks += line.shaded ? '#' : '.';
        return marks;
    };
    EXPECT_EQ(shading(), ".##..");
    layout.llShade = true;
    EXPECT_EQ(shading(), "#..#.");
}

}  // namespace
}  // namespace report_writer
