#include "reports/grouped/grouped_rows.h"

#include <QHash>

#include "core/account_rows.h"
#include "core/group_totals.h"

namespace reports {

using tables::RowList;

namespace {

struct Rounded {
    QByteArray whole, part;
};

void addRounding(RowList& printed, const RowList& all, const QByteArray& by,
                 std::vector<Rounded> amounts, bool withYearBefore) {
    if (!withYearBefore) amounts.pop_back();
    QByteArrayList columns;
    for (const Rounded& amount : amounts)
        columns += {amount.whole, amount.part};
    for (const RowList::Row& sum : all.totals(by, columns.join(", "))) {
        const auto lacking = [&](const Rounded& amount) {
            return sum.money(amount.whole).roundedToUnits() - sum.money(amount.part);
        };
        if (std::ranges::all_of(amounts, &tables::Money::isZero, lacking)) continue;
        RowList::Row& row = printed.add();
        for (const QByteArray& column : by.split(','))
            row.set(column.trimmed(), sum.value(column.trimmed()));
        row.set("ACNA", "Rounding Difference");
        for (const Rounded& amount : amounts)
            row.set(amount.part, lacking(amount));
    }
    printed.sort(by);
}

}  // namespace

RowList groupedBalances(const QString& stem, int book, int year, int group, bool llRound) {
    const auto [lcBalance, lcMemoBal] = core::yearColumns(book, year);
    const QByteArray code = "G" + QByteArray::number(group);
    std::vector<tables::Selected> columns = {
        lcBalance + " AS BALANCE, " + lcMemoBal + " AS MEMOBAL",
        code + " AS GCODE, " + code + "S AS SCODE"};
    for (const char* filledLater : {"GAMT N(17,2)", "GAMT_M N(17,2)", "SAMT N(17,2)",
                                    "SAMT_M N(17,2)", "SCODEPRINT L", "KEY C(60)"})
        columns.emplace_back(filledLater, [](const tables::Record&) { return tables::Value(); });
    RowList rows = core::accountRows(stem, std::move(columns));
    if (!rows.isEmpty()) core::Group_Round_Data(rows.sort("ACCOUNT_TYPE, ACNO"), llRound);
    return rows;
}

void sortBySubGroups(RowList& accounts) {
    const auto codesOf = [](const RowList::Row& row) {
        return std::pair(row.text("ACCOUNT_TYPE") + row.text("GCODE"), row.text("SCODE"));
    };
    QHash<std::pair<QString, QString>, QString> lowest;
    for (const RowList::Row& row : accounts) {
        const QString number = row.text("ACNO");
        lowest[codesOf(row)] = std::min(number, lowest.value(codesOf(row), number));
    }
    for (RowList::Row& row : accounts)
        row.set("KEY", row.text("SCODE").isEmpty() ? row.text("ACNO") : lowest[codesOf(row)]);
    accounts.sort("ACCOUNT_TYPE, GCODE, KEY");
}

void addRoundingOfSections(RowList& printed, const RowList& all, bool withYearBefore) {
    addRounding(printed, all, "ACCOUNT_TYPE", {{"BALANCE", "GAMT"}, {"MEMOBAL", "GAMT_M"}},
                withYearBefore);
}

void addRoundingOfSubGroups(RowList& printed, const RowList& all, bool withYearBefore) {
    addRounding(printed, all, "ACCOUNT_TYPE, GCODE", {{"GAMT", "SAMT"}, {"GAMT_M", "SAMT_M"}},
                withYearBefore);
}

}  // namespace reports
