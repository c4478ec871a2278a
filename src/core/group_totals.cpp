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

// For each account the one that carries its total: the first with the same codes, or itself when it has
// no code in the column `last`.
std::vector<std::size_t> carriers(std::span<const Row> accounts, const char* last) {
    QHash<std::pair<QString, QString>, std::size_t> firsts;
    std::vector<std::size_t> found;
    for (std::size_t i = 0; i < accounts.size(); ++i) {
        const std::pair codes(code(accounts[i], "GCODE"), code(accounts[i], last));
        if (!codes.second.isEmpty() && !firsts.contains(codes)) firsts.insert(codes, i);
        found.push_back(firsts.value(codes, i));
    }
    return found;
}

void addUp(std::span<Row> accounts, const std::vector<std::size_t>& carrier, const char* balance,
           const char* total) {
    std::vector<Money> totals(accounts.size());
    for (std::size_t i = 0; i < accounts.size(); ++i)
        totals[carrier[i]] += accounts[i].money(balance);
    for (std::size_t i = 0; i < accounts.size(); ++i)
        accounts[i].set(total, totals[i]);
}

// Answers what the rounded amounts lack of their rounded sum.
Money round(std::span<Row> accounts, const char* total) {
    Money exact, rounded;
    for (Row& account : accounts) {
        exact += account.money(total);
        account.set(total, account.money(total).roundedToUnits());
        rounded += account.money(total);
    }
    return exact.roundedToUnits() - rounded;
}

// The first group whose amount is not rounded to 0, or else the first that has one: rounding must not make a line
// of what has no balance.
Row* groupForDifference(std::span<Row> accounts, const char* total) {
    Row* small = nullptr;
    for (Row& account : accounts) {
        const Money amount = account.money(total);
        if (code(account, "GCODE").isEmpty() || amount.isZero()) continue;
        if (!amount.roundedToUnits().isZero()) return &account;
        if (!small) small = &account;
    }
    return small;
}

void roundAll(std::span<Row> accounts) {
    for (const char* total : {"GAMT", "GAMT_M"}) {
        Row* const group = groupForDifference(accounts, total);
        const Money lacking = round(accounts, total);
        if (group) group->set(total, group->money(total) + lacking);
    }
    round(accounts, "SAMT");
    round(accounts, "SAMT_M");
}

void markGroupsWithSubGroups(std::span<Row> accounts) {
    QSet<QString> divided;
    for (const Row& account : accounts)
        if (!code(account, "SCODE").isEmpty()) divided += code(account, "GCODE");
    for (Row& account : accounts) {
        const QString group = code(account, "GCODE");
        account.set("SCODEPRINT", !group.isEmpty() && divided.contains(group));
        if (!group.isEmpty() && !divided.contains(group)) account.set("SAMT", Money());
    }
}

}  // namespace

void Group_Round_Data(RowList& PRINREPORT, bool llRound) {
    asking().notice(" CALCULATING GROUP TOTALS ", Asking::Notice::Staying);
    for (const std::span<Row> section : PRINREPORT.groups("ACCOUNT_TYPE")) {
        const auto groups = carriers(section, "GCODE"), subGroups = carriers(section, "SCODE");
        addUp(section, groups, "BALANCE", "GAMT");
        addUp(section, groups, "MEMOBAL", "GAMT_M");
        addUp(section, subGroups, "BALANCE", "SAMT");
        addUp(section, subGroups, "MEMOBAL", "SAMT_M");
        if (llRound) roundAll(section);
        markGroupsWithSubGroups(section);
    }
    PRINREPORT.setCurrent(0);
    asking().clearNotice();
}

}  // namespace core
