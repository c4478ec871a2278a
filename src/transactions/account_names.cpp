#include "transactions/account_names.h"

#include <functional>

#include "core/accounts.h"
#include "tables/cursor.h"

namespace transactions {

std::optional<QString> accountName(const tables::Table& COA, const QString& ACNO) {
    const auto account = core::findAccount(COA, ACNO);
    return account ? std::optional(account->text(COA.field("ACNA"))) : std::nullopt;
}

namespace {
QString nameWithoutAccount(const QString& ACNO) {
    return ACNO.trimmed().isEmpty() ? QString() : "? Unknown Account";
}
}  // namespace

QString shownAccountName(const tables::Table& COA, const QString& ACNO) {
    return accountName(COA, ACNO).value_or(nameWithoutAccount(ACNO));
}

namespace {

// In the order of their names, until `isFound` answers true.
bool findNamed(const tables::Table& COA, const QString& beginning,
               const std::function<bool(const tables::Cursor&)>& isFound) {
    constexpr int SoughtOfName = 15;  // characters, by which the chart is in the order of its names
    const QString sought = core::accountKey(beginning.trimmed().left(SoughtOfName));
    const tables::Field& ACNA = COA.field("ACNA");
    tables::Cursor named(COA, "ACNA");
    for (bool more = named.seek(sought); more; more = named.next()) {
        if (!core::accountKey(named.text(ACNA)).startsWith(sought)) return false;
        if (isFound(named)) return true;
    }
    return false;
}

}  // namespace

std::optional<tables::Record> firstAccountNamed(const tables::Table& COA, const QString& beginning,
                                                const QString& except) {
    std::optional<tables::Record> first;
    findNamed(COA, beginning, [&](const tables::Cursor& named) {
        if (!core::isSameAccount(named.text(COA.field("ACNO")), except)) first = named.record();
        return first.has_value();
    });
    return first;
}

bool isWholeName(const tables::Table& COA, const QString& typed, const QString& ACNA) {
    const auto isTyped = [whole = core::accountKey(typed.trimmed())](const QString& name) {
        return core::accountKey(name.trimmed()) == whole;
    };
    int count = 0;
    return isTyped(ACNA) && !findNamed(COA, typed, [&](const tables::Cursor& named) {
               return isTyped(named.text(COA.field("ACNA"))) && ++count == 2;
           });
}

const KnownAccounts::Account& KnownAccounts::operator[](const QString& ACNO) {
    constexpr int WorthTheChart = 50;
    if (const auto known = known_.constFind(ACNO); known != known_.constEnd()) return *known;
    if (!chart_ && known_.size() >= WorthTheChart) readChart();
    return *known_.insert(ACNO, find(ACNO).value_or(Account{ACNO, nameWithoutAccount(ACNO)}));
}

std::optional<KnownAccounts::Account> KnownAccounts::find(const QString& ACNO) {
    if (chart_) {
        const Account* account = chart_->find(ACNO);
        return account ? std::optional(*account) : std::nullopt;
    }
    const auto found = core::findAccount(COA, ACNO);
    if (!found) return {};
    return Account{found->text(COA.field("ACNO")), found->text(COA.field("ACNA")), true};
}

void KnownAccounts::readChart() {
    chart_.emplace(core::maskOf(COA));
    const tables::Field &ACNO = COA.field("ACNO"), &ACNA = COA.field("ACNA");
    for (tables::Cursor account(COA); account.next();)
        if (Account& first = (*chart_)[account.text(ACNO)]; !first.isInChart)
            first = {account.text(ACNO), account.text(ACNA), true};
}

}  // namespace transactions
