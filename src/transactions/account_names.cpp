#include "transactions/account_names.h"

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

std::optional<tables::Record> firstAccountNamed(const tables::Table& COA, const QString& beginning,
                                                const QString& except) {
    constexpr int SoughtOfName = 15;  // characters, by which the chart is in the order of its names
    const QString sought = core::accountKey(beginning.trimmed());
    tables::Cursor named(COA, "ACNA");
    for (bool more = named.seek(sought.left(SoughtOfName)); more; more = named.next()) {
        const QString name = core::accountKey(named.text(COA.field("ACNA")));
        if (!name.startsWith(sought.left(SoughtOfName))) break;
        if (name.startsWith(sought) && !core::isSameAccount(named.text(COA.field("ACNO")), except))
            return named.record();
    }
    return {};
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
