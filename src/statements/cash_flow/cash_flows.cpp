#include "statements/cash_flow/cash_flows.h"

#include <QSet>

#include "core/accounts.h"

namespace statements {

namespace {

// The order of the statement, as SORTCODE has it.
constexpr char NonCash = '1', OperatingAssets = '2', OperatingOthers = '3', Investing = '4',
               Financing = '5';

// 0: it makes no item.
char sortCodeOf(const Row& account) {
    const QString code = account.text("CASHFLOW");
    if (code == "O") return isAsset(account.integer("ACTNO")) ? OperatingAssets : OperatingOthers;
    return code == "Z" ? NonCash : code == "I" ? Investing : code == "F" ? Financing : '\0';
}

char sortCodeOf(const CashFlowItem& item) {
    const char operating = item.SOURCES > item.USES ? OperatingAssets : OperatingOthers;
    return std::array{NonCash, operating, Investing, Financing}.at(
        std::size_t(cashFlowTypes().indexOf(item.TYPE)));
}

QString typeOf(char SORTCODE) {
    return cashFlowTypes()[SORTCODE <= OperatingAssets ? SORTCODE - NonCash
                                                       : SORTCODE - OperatingAssets];
}

// What an account's item goes by: a group may have several lines among the assets, or among liabilities and equity.
QString itemKey(const StatementRows& rows, const Row& account) {
    if (!rows.llGrouped) return account.text("ACNO");
    return groupName(account) + (isAsset(account.integer("ACTNO")) ? "" : "\n");
}

bool isCash(const QHash<QString, const Row*>& cashGroups, const Row& account) {
    return account.text("CASHFLOW") == "C" || cashGroups.contains(account.text("GCODE"));
}

QString accountKey(const Row& account) { return core::accountKey(account.text("ACNO")); }

// The year began with the balance sheet of the last one, whose result is in the equity now.
bool isCarriedOver(const RowList& balanceSheet) {
    return balanceSheet.sum("BB").isZero() &&
           std::ranges::all_of(balanceSheet, [](const Row& account) {
               return account.money("BB") == account.money("MEMOBAL") ||
                      core::sideOf(account.integer("ACTNO")) == core::Side::Equity;
           });
}

// What moved on the items with closing accounts, besides last year's result, and on those whose accounts are of several
// sections here or on the balance sheet: the first account of each section has all of it. It is added up in cents:
// between rounded balances a unit of that result, or of another section, would look like a flow.
QHash<const Row*, Money> flowsBySection(const StatementRows& rows,
                                        const QHash<QString, const Row*>& cashGroups,
                                        ClosedResults results) {
    QHash<QString, const Row*> lasts;  // each item's last account so far
    QSet<QString> divided;
    for (const Row& account : rows.balanceSheet) {
        if (isCash(cashGroups, account)) continue;
        const QString item = itemKey(rows, account);
        const Row* const last = std::exchange(lasts[item], &account);
        if (results.contains(accountKey(account)) ||
            (last && (sortCodeOf(*last) != sortCodeOf(account) ||
                      last->text("GCODE") != account.text("GCODE"))))
            divided.insert(item);
    }
    QHash<std::pair<QString, char>, const Row*> carriers;
    QHash<const Row*, Money> flows;
    for (const Row& account : rows.balanceSheet) {
        const QString item = itemKey(rows, account);
        if (!divided.contains(item) || isCash(cashGroups, account)) continue;
        const Row*& carrier = carriers[{item, sortCodeOf(account)}];
        if (!carrier) carrier = &account;
        flows[&account] = {};
        flows[carrier] +=
            results.take(accountKey(account)) + account.money("MEMOBAL") - account.money("BALANCE");
    }
    return flows;
}

// By how much the flows would miss the change in cash if nothing were rounded: the client is out of balance, or a
// department has no balance of its own.
Money lackingInCents(const StatementRows& rows, ClosedResults results) {
    Money lacking = rows.balanceSheet.sum("MEMOBAL") - rows.balanceSheet.sum("BALANCE") -
                    rows.income.sum("BALANCE");
    for (const Row& account : rows.balanceSheet)
        lacking += results.take(accountKey(account));
    return lacking;
}

}  // namespace

const QStringList& cashFlowTypes() {
    static const QStringList types{"Non-Cash Item", "Operating", "Investing", "Financing"};
    return types;
}

QHash<QString, const Row*> cashGroups(const StatementRows& rows) {
    QHash<QString, const Row*> groups;
    if (!rows.llGrouped) return groups;
    for (const Row& account : rows.balanceSheet)
        if (account.text("CASHFLOW") == "C" && !groups.contains(account.text("GCODE")))
            groups.insert(account.text("GCODE"), &account);
    return groups;
}

ClosedResults closedResults(const RowList& accounts, const core::ClosingShares& closing) {
    const RowList balanceSheet = StatementRows(accounts, false, false).balanceSheet;
    ClosedResults results;
    // Since the reset partners may have come and gone, but the beginning balances still tell who got what.
    if (isCarriedOver(balanceSheet)) {
        for (const Row& account : balanceSheet)
            if (const Money result = account.money("BB") - account.money("MEMOBAL");
                !result.isZero())
                results[accountKey(account)] = result;
        return results;
    }
    for (const auto& share : closing.of(-balanceSheet.sum("MEMOBAL")))
        results[core::accountKey(share.ACNO)] = share.AMT;
    return results;
}

CashFlows::CashFlows(bool llRound)
    : llRound(llRound),
      items_("SORTCODE C(1), NUMBER N(6), TYPE C(15), ACNO C(20), DESC C(40), " +
             QByteArray(llRound ? "SOURCES N(15), USES N(15)" : "SOURCES N(15,2), USES N(15,2)")) {}

CashFlows::CashFlows(const StatementRows& rows, const ClosedResults& results)
    : CashFlows(rows.llRound) {
    netIncome = -rows.result();
    const QHash<QString, const Row*> cash = cashGroups(rows);
    const auto bySection = flowsBySection(rows, cash, results);
    for (const Row& account : rows.balanceSheet) {
        const Money change = rows.amount(account) - rows.amountBefore(account);
        if (isCash(cash, account)) {
            lnChgInCash += change;
            lnCashBOY += rows.amountBefore(account);
        } else if (const char SORTCODE = sortCodeOf(account)) {
            const Money moved = bySection.value(&account, -change),
                        flow = rows.llRound ? moved.roundedToUnits() : moved;
            if (!flow.isZero()) append(SORTCODE, account.text("ACNO"), groupName(account), flow);
        }
    }
    const Money lnRoundDiff = changeByItems() - lnChgInCash,
                lacking = lackingInCents(rows, results),
                unexplained = rows.llRound ? lacking.roundedToUnits() : lacking;
    for (const auto& [DESC, difference] :
         {std::pair("Unexplained Difference", unexplained),
          std::pair("Rounding Difference", lnRoundDiff - unexplained)})
        if (!difference.isZero()) append(OperatingOthers, {}, DESC, -difference);
    sort();
}

bool CashFlows::operator==(const CashFlows& other) const {
    const auto isSame = [](const Row& a, const Row& b) {
        return std::ranges::all_of(
            std::array{"SORTCODE", "ACNO", "DESC", "SOURCES", "USES"}, [&](const char* column) {
                return tables::compare(a.value(column), b.value(column)) == 0;
            });
    };
    return llRound == other.llRound && netIncome == other.netIncome &&
           lnChgInCash == other.lnChgInCash && lnCashBOY == other.lnCashBOY &&
           std::ranges::equal(items_, other.items_, isSame);
}

void CashFlows::append(char SORTCODE, const QString& ACNO, const QString& DESC, Money flow) {
    items_.add(QString(SORTCODE), items_.size(), typeOf(SORTCODE), ACNO, DESC,
               std::max(flow, Money()), std::max(-flow, Money()));
}

CashFlowItem CashFlows::item(std::size_t row) const {
    const Row& item = items_[row];
    return {item.text("TYPE"), item.text("DESC"), item.money("SOURCES"), item.money("USES")};
}

std::size_t CashFlows::add(const CashFlowItem& item) {
    append(NonCash, {}, {}, {});
    return change(items_.size() - 1, item);
}

std::size_t CashFlows::change(std::size_t row, const CashFlowItem& item) {
    Row& changed = items_[row];
    changed.set("SORTCODE", QString(sortCodeOf(item)));
    changed.set("TYPE", item.TYPE);
    changed.set("DESC", item.DESC);
    changed.set("SOURCES", item.SOURCES);
    changed.set("USES", item.USES);
    items_.setCurrent(row);
    sort();
    return items_.current();
}

}  // namespace statements
