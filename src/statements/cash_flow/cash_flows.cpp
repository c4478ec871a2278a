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

QString accountKey(const Row& account) { return core::accountKey(account.text("ACNO")); }

// The year began with the balance sheet of the last one, whose result is in the equity now.
bool isCarriedOver(const StatementRows& rows) {
    return rows.balanceSheet.sum("BB").isZero() &&
           std::ranges::all_of(rows.balanceSheet, [](const Row& account) {
               return account.money("BB") == account.money("MEMOBAL") ||
                      core::sideOf(account.integer("ACTNO")) == core::Side::Equity;
           });
}

// What each closing account got of last year's result, by its key. That result is what the balance sheet of last
// year leaves over.
QHash<QString, Money> closedResults(const StatementRows& rows, const core::ClosingShares& closing,
                                    CashFlows::Accounts which) {
    QHash<QString, Money> results;
    const auto note = [&](const Row& account, const char* after) {
        results[accountKey(account)] = account.money(after) - account.money("MEMOBAL");
    };
    // Since the reset partners may have come and gone, but the beginning balances still tell who got what.
    if (which == CashFlows::Accounts::All && isCarriedOver(rows)) {
        for (const Row& account : rows.balanceSheet)
            if (account.money("BB") != account.money("MEMOBAL")) note(account, "BB");
        return results;
    }
    for (const auto& share : closing.of(-rows.balanceSheet.sum("MEMOBAL")))
        results[core::accountKey(share.ACNO)] = share.AMT;
    if (which == CashFlows::Accounts::OfDepartment)
        for (const Row& account : rows.balanceSheet)
            if (results.contains(accountKey(account))) note(account, "BALANCE");
    return results;
}

// For each account on a line with closing accounts what moved there besides last year's result. The line's first
// account has all of it, but what moved on closing accounts stays in their own section. It is added up in cents:
// between rounded balances a unit of that result would look like a flow.
QHash<const Row*, Money> flowsBesideResult(const StatementRows& rows,
                                           QHash<QString, Money> results) {
    const QSet<QString> closing(results.keyBegin(), results.keyEnd());
    const auto isClosing = [&](const Row& account) {
        return closing.contains(accountKey(account));
    };
    QHash<QString, const Row*> lines;  // with their first accounts
    for (const Row& account : rows.balanceSheet)
        if (isClosing(account)) lines.insert(itemKey(rows, account), nullptr);

    QHash<std::pair<QString, char>, const Row*> carriers;
    QHash<const Row*, Money> flows;
    for (const Row& account : rows.balanceSheet) {
        const auto line = lines.find(itemKey(rows, account));
        if (line == lines.end()) continue;
        if (!*line) *line = &account;
        const char section = sortCodeOf(isClosing(account) ? account : **line);
        const Row*& carrier = carriers[{line.key(), section}];
        if (!carrier) carrier = &account;
        flows[&account] = {};
        flows[carrier] +=
            results.take(accountKey(account)) + account.money("MEMOBAL") - account.money("BALANCE");
    }
    return flows;
}

// By how much the flows would miss the change in cash if nothing were rounded: the client is out of balance, or a
// department has no balance of its own.
Money lackingInCents(const StatementRows& rows, QHash<QString, Money> results) {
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

CashFlows::CashFlows(bool llRound)
    : llRound(llRound),
      items_("SORTCODE C(1), NUMBER N(6), TYPE C(15), ACNO C(20), DESC C(40), " +
             QByteArray(llRound ? "SOURCES N(15), USES N(15)" : "SOURCES N(15,2), USES N(15,2)")) {}

CashFlows::CashFlows(const StatementRows& rows, const core::ClosingShares& closing, Accounts which)
    : CashFlows(rows.llRound) {
    netIncome = -rows.result();
    const QHash<QString, const Row*> cash = cashGroups(rows);
    const QHash<QString, Money> results = closedResults(rows, closing, which);
    const auto besideResult = flowsBesideResult(rows, results);
    for (const Row& account : rows.balanceSheet) {
        const Money change = rows.amount(account) - rows.amountBefore(account);
        if (account.text("CASHFLOW") == "C" || cash.contains(account.text("GCODE"))) {
            lnChgInCash += change;
            lnCashBOY += rows.amountBefore(account);
        } else if (const char SORTCODE = sortCodeOf(account)) {
            const Money moved = besideResult.value(&account, -change),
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
