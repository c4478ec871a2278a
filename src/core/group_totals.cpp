#include "core/group_totals.h"

#include <QHash>
#include <QSet>

#include "core/asking.h"
#include "tables/text.h"

namespace core {

using tables::Money;
using tables::RowList;

namespace {

using Row = RowList::Row;

QString code(const Row& row, const char* column) {
    return tables::withoutTrailingBlanks(row.text(column)).toString();
}

// For each row the one that carries its total: the first with the same codes, or itself when it has no
// code in the column `last`.
std::vector<std::size_t> carriers(const RowList& rows, const char* last) {
    QHash<std::pair<QString, QString>, std::size_t> firsts;
    std::vector<std::size_t> found;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const std::pair codes(code(rows[i], "GCODE"), code(rows[i], last));
        if (!codes.second.isEmpty() && !firsts.contains(codes)) firsts.insert(codes, i);
        found.push_back(firsts.value(codes, i));
    }
    return found;
}

void addUp(RowList& rows, const std::vector<std::size_t>& carrier, const char* balance,
           const char* total) {
    std::vector<Money> totals(rows.size());
    for (std::size_t i = 0; i < rows.size(); ++i)
        totals[carrier[i]] += rows[i].money(balance);
    for (std::size_t i = 0; i < rows.size(); ++i)
        rows[i].set(total, totals[i]);
}

// Answers what the rounded amounts lack of their rounded sum.
Money round(std::span<Row> rows, const char* total) {
    Money exact, rounded;
    for (Row& row : rows) {
        exact += row.money(total);
        row.set(total, row.money(total).roundedToUnits());
        rounded += row.money(total);
    }
    return exact.roundedToUnits() - rounded;
}

// A group may have accounts in both sections. Its total stands in the first one, and is no rounding
// difference of either: so the group amounts are compared, not the section's balances.
void roundSections(RowList& rows, const std::vector<std::size_t>& carrier) {
    for (const std::span<Row> section : rows.groups("ACCOUNT_TYPE")) {
        const auto firstGroup = std::ranges::find_if(section, [&](const Row& row) {
            const auto place = std::size_t(&row - &rows[0]);
            return carrier[place] == place && !code(row, "GCODE").isEmpty();
        });
        for (const char* total : {"GAMT", "GAMT_M"}) {
            const Money lacking = round(section, total);
            if (firstGroup != section.end())
                firstGroup->set(total, firstGroup->money(total) + lacking);
        }
        round(section, "SAMT");
        round(section, "SAMT_M");
    }
}

void markGroupsWithSubGroups(RowList& rows) {
    QSet<QString> divided;
    for (const Row& row : rows)
        if (!code(row, "SCODE").isEmpty()) divided += code(row, "GCODE");
    for (Row& row : rows) {
        const QString group = code(row, "GCODE");
        row.set("SCODEPRINT", !group.isEmpty() && divided.contains(group));
        if (!group.isEmpty() && !divided.contains(group)) row.set("SAMT", Money());
    }
}

}  // namespace

void Group_Round_Data(RowList& PRINREPORT, bool llRound) {
    asking().notice(" CALCULATING GROUP TOTALS ", Asking::Notice::Staying);
    const auto groups = carriers(PRINREPORT, "GCODE"), subGroups = carriers(PRINREPORT, "SCODE");
    addUp(PRINREPORT, groups, "BALANCE", "GAMT");
    addUp(PRINREPORT, groups, "MEMOBAL", "GAMT_M");
    addUp(PRINREPORT, subGroups, "BALANCE", "SAMT");
    addUp(PRINREPORT, subGroups, "MEMOBAL", "SAMT_M");
    if (llRound) roundSections(PRINREPORT, groups);
    markGroupsWithSubGroups(PRINREPORT);
    PRINREPORT.setCurrent(0);
    asking().clearNotice();
}

}  // namespace core
