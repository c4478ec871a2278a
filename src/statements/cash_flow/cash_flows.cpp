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

// What an account's item goes by.
QString itemKey(const StatementRows& rows, const Row& account) {
    return account.text(rows.llGrouped ? "GCODE" : "ACNO");
}

// For each item with closing accounts the change of these, debit positive. It is the change of rounded balances,
// like that of the item: a single unit between the two would look like a flow.
QHash<QString, Money> closedResults(const StatementRows& rows, const QStringList& closingAccounts) {
    QSet<QString> closing;
    for (const QString& ACNO : closingAccounts)
        closing += core::accountKey(ACNO);
    QHash<QString, Money> now, before;
    for (const Row& account : rows.balanceSheet) {
        if (!closing.contains(core::accountKey(account.text("ACNO")))) continue;
        now[itemKey(rows, account)] += account.money("BALANCE");
        before[itemKey(rows, account)] += account.money("MEMOBAL");
    }
    const auto shown = [&](Money amount) {
        return rows.llRound ? amount.roundedToUnits() : amount;
    };
    QHash<QString, Money> results;
    for (const auto& [item, balance] : now.asKeyValueRange())
        results[item] = shown(balance) - shown(before[item]);
    return results;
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

CashFlows::CashFlows(bool llRound)
    : llRound(llRound),
      items_("SORTCODE C(1), NUMBER N(6), TYPE C(15), ACNO C(20), DESC C(40), " +
             QByteArray(llRound ? "SOURCES N(15), USES N(15)" : "SOURCES N(15,2), USES N(15,2)")) {}

CashFlows::CashFlows(const StatementRows& rows, const QStringList& closingAccounts)
    : CashFlows(rows.llRound) {
    netIncome = -rows.result();
    const QHash<QString, const Row*> cash = cashGroups(rows);
    QHash<QString, Money> closed = closedResults(rows, closingAccounts);
    for (const Row& account : rows.balanceSheet) {
        const Money change = rows.amount(account) - rows.amountBefore(account);
        if (account.text("CASHFLOW") == "C" || cash.contains(account.text("GCODE"))) {
            lnChgInCash += change;
            lnCashBOY += rows.amountBefore(account);
        } else if (const char SORTCODE = sortCodeOf(account); SORTCODE && !change.isZero()) {
            const Money flow = closed.take(itemKey(rows, account)) - change;
            if (!flow.isZero()) append(SORTCODE, account.text("ACNO"), groupName(account), flow);
        }
    }
    if (const Money lnRoundDiff = changeByItems() - lnChgInCash; !lnRoundDiff.isZero())
        append(OperatingOthers, {}, "Rounding Difference", -lnRoundDiff);
    sort();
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
