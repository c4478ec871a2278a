#include "transactions/cash/distribution.h"

#include "core/accounts.h"
#include "tables/cursor.h"
#include "transactions/account_names.h"

namespace transactions {

using tables::Money;
using tables::RowList;

namespace {

bool lacksAccount(const RowList::Row& line) { return line.text("ACNO").trimmed().isEmpty(); }

Distribution::Account accountOf(const tables::Record& account) {
    const tables::Layout& COA = account.layout();
    return {account.text(COA.field("ACNO")), account.text(COA.field("ACNA"))};
}

}  // namespace

void Distribution::load(const std::vector<core::EntryLine>& lines) {
    RowList loaded(CT_CURSOR.columns());  // a name that cannot be read changes nothing
    for (const core::EntryLine& line : lines)
        loaded.add(line.ACNO, shownAccountName(COA, line.ACNO), line.DESC, line.AMT);
    loaded.setCurrent(0);
    CT_CURSOR = std::move(loaded);
    hadLines_ = !lines.empty();
}

std::vector<core::EntryLine> Distribution::lines() const {
    std::vector<core::EntryLine> lines;
    for (const RowList::Row& line : CT_CURSOR)
        lines.push_back({line.text("ACNO"), line.money("DEBIT"), line.text("DESC")});
    return lines;
}

void Distribution::addLine(const QString& memo, Money amount) {
    CT_CURSOR.add("", "", memo, amount);
    CT_CURSOR.setCurrent(last());
    hadLines_ = true;
}

bool Distribution::addRemainder(Money AMT, const QString& memo) {
    if (total() == AMT) return false;
    addLine(memo, AMT - total());
    return true;
}

// --- The entry's own fields

void Distribution::amountEntered(Money AMT, bool isNew) {
    if (CT_CURSOR.size() == 1 && lacksAccount(CT_CURSOR[0])) return CT_CURSOR[0].set("DEBIT", AMT);
    if (isNew) {
        if (CT_CURSOR.isEmpty()) addLine({}, AMT);
        return;
    }
    CT_CURSOR.removeIf(lacksAccount);
    // A negative entry that has lost its lines could not get one otherwise.
    if (total() < AMT || CT_CURSOR.isEmpty()) addRemainder(AMT, {});
}

std::optional<Distribution::Account> Distribution::accountFor(const QString& memo) const {
    const bool isWanted =
        CT_CURSOR.size() == 1 && lacksAccount(CT_CURSOR[0]) && !memo.trimmed().isEmpty();
    return isWanted ? firstNamed(memo, cash_account) : std::nullopt;
}

void Distribution::takeMemo(const QString& before, const QString& memo) {
    for (RowList::Row& line : CT_CURSOR)
        if (const QString own = line.text("DESC"); own.trimmed().isEmpty() || own == before)
            line.set("DESC", memo);
}

// --- Accounts

std::optional<Distribution::Account> Distribution::firstNamed(const QString& beginning,
                                                              const QString& except) const {
    const auto account = firstAccountNamed(COA, beginning, except);
    return account ? std::optional(accountOf(*account)) : std::nullopt;
}

std::optional<Distribution::Account> Distribution::accountMeant(const QString& typed) const {
    for (const QString& whole : {typed, typed.trimmed()})
        if (const auto account = core::findAccount(COA, whole)) return accountOf(*account);

    // The mask has filled a short text up with blanks and its fixed characters.
    QString beginning = typed.trimmed();
    while (!beginning.isEmpty() && !beginning.back().isLetterOrNumber())
        beginning.chop(1);
    if (beginning.isEmpty()) return {};
    if (const auto account = firstNamed(beginning)) return account;
    return onlyNumbered(beginning);
}

// Where several begin so, a digit may be missing, and nobody can say of which.
std::optional<Distribution::Account> Distribution::onlyNumbered(const QString& beginning) const {
    const auto first = core::firstAccountFrom(COA, beginning);
    if (!first) return {};
    const core::Mask mask = core::maskOf(COA);
    const auto key = [&](const QString& ACNO) { return core::accountKey(mask.bare(ACNO)); };
    const Account found = accountOf(*first);
    tables::Cursor other(COA, "ACNO");
    for (bool isThere = other.seek(core::accountKey(found.ACNO)); isThere; isThere = other.next()) {
        const QString ACNO = other.text(COA.field("ACNO"));
        if (core::isSameAccount(ACNO, found.ACNO)) continue;
        if (key(ACNO).startsWith(key(beginning))) return {};
        break;
    }
    return found;
}

bool Distribution::goToFreeLine() {
    if (CT_CURSOR.size() < 2 || lacksAccount(current())) return true;
    if (!lacksAccount(CT_CURSOR[last()])) return false;
    CT_CURSOR.setCurrent(last());
    return true;
}

void Distribution::setAccount(const Account& account) {
    if (CT_CURSOR.isEmpty()) return;
    current().set("ACNO", account.ACNO);
    current().set("ACNA", account.ACNA);
}

std::size_t Distribution::refusedLine() const {
    auto refused = std::ranges::find_if(CT_CURSOR, [this](const RowList::Row& line) {
        return !core::findAccount(COA, line.text("ACNO"));
    });
    if (refused == CT_CURSOR.end())
        refused = std::ranges::find_if(CT_CURSOR, [this](const RowList::Row& line) {
            return core::isSameAccount(line.text("ACNO"), cash_account);
        });
    return refused == CT_CURSOR.end() ? CT_CURSOR.current()
                                      : std::size_t(refused - CT_CURSOR.begin());
}

// --- Lines

bool Distribution::lineAmountEntered(Money AMT) {
    // It keeps what was typed there, and still needs its account.
    if (CT_CURSOR.current() == last() && lacksAccount(current())) return true;
    const QString memo = current().text("DESC");
    if (!lacksAccount(CT_CURSOR[0]) && lacksAccount(CT_CURSOR[last()])) CT_CURSOR.remove(last());
    return addRemainder(AMT, memo);
}

bool Distribution::lineWanted(Money AMT) {
    if (CT_CURSOR.isEmpty()) {
        if (hadLines_) addLine({}, Money());
        return hadLines_;
    }
    if (!lineAmountEntered(AMT)) addLine(current().text("DESC"), Money());
    return true;
}

void Distribution::deleteLine(Money AMT) {
    const QString memo = current().text("DESC");
    const std::size_t deleted = CT_CURSOR.current();
    if (deleted != last() && lacksAccount(CT_CURSOR[last()])) CT_CURSOR.remove(last());
    CT_CURSOR.remove(deleted);
    addRemainder(AMT, memo);
}

void Distribution::dropNeedlessRemainder(Money AMT) {
    if (CT_CURSOR.size() < 2 || !lacksAccount(CT_CURSOR[last()])) return;
    if (total() - CT_CURSOR[last()].money("DEBIT") == AMT) CT_CURSOR.remove(last());
}

}  // namespace transactions
