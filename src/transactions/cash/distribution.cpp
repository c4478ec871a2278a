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
    whole_ = {};
    guess_.reset();
}

std::vector<core::EntryLine> Distribution::lines() const {
    std::vector<core::EntryLine> lines;
    for (const RowList::Row& line : CT_CURSOR)
        lines.push_back({line.text("ACNO"), line.money("DEBIT"), line.text("DESC")});
    return lines;
}

void Distribution::addLine(const QString& memo, Money amount) {
    CT_CURSOR.add("", "", memo, amount);
    given_ = memo;
    givenAmount_ = amount;
    CT_CURSOR.setCurrent(last());
    hadLines_ = true;
}

bool Distribution::addRemainder(Money AMT, const QString& memo) {
    if (total() == AMT) return false;
    addLine(memo, AMT - total());
    return true;
}

// --- The entry's own fields

// The line of a new entry whose amount was left at 0.00 gets its own in the grid.
bool Distribution::isUntouched() const {
    return CT_CURSOR.size() == 1 && !whole_.isZero() && CT_CURSOR[0].money("DEBIT") == whole_ &&
           (guess_ || lacksAccount(CT_CURSOR[0]));
}

void Distribution::amountEntered(Money AMT, bool isNew) {
    if (isNew) {
        if (CT_CURSOR.isEmpty())
            addLine({}, AMT);
        else if (isUntouched())
            current().set("DEBIT", AMT);
        else
            return;
        whole_ = AMT;
        return;
    }
    const QString memo = CT_CURSOR.isEmpty() ? QString() : CT_CURSOR[last()].text("DESC");
    CT_CURSOR.removeIf(lacksAccount);
    // A negative entry that has lost its lines could not get one otherwise.
    if (total() < AMT || CT_CURSOR.isEmpty()) addRemainder(AMT, memo);
}

QString Distribution::memoEntered(const QString& memo, bool isChanged) {
    if (guess_ && isChanged) guess_->memo = memo;
    if (memo.trimmed().isEmpty() || CT_CURSOR.size() != 1) return memo;
    QString stands = memo;
    const bool isSought = isChanged && lacksAccount(current());
    if (const auto found = isSought ? firstNamed(memo, cash_account) : std::nullopt) {
        setAccount(*found);
        guess_ = {memo, found->ACNA};
        if (found->ACNA.startsWith(memo.trimmed(), Qt::CaseInsensitive)) stands = found->ACNA;
    }
    if (current().text("DESC").trimmed().isEmpty()) current().set("DESC", stands);
    return stands;
}

void Distribution::guessSeen() {
    if (guess_) guess_->isSeen = true;
}

// With several lines, the person has been there.
std::optional<Distribution::Account> Distribution::unseenGuess() const {
    if (!guess_ || guess_->isSeen || CT_CURSOR.size() != 1) return {};
    const RowList::Row& line = CT_CURSOR[0];
    if (isWholeName(COA, guess_->memo, guess_->ACNA)) return {};
    return Account{line.text("ACNO"), line.text("ACNA")};
}

void Distribution::replaceMemo(const QString& memo, const QString& by) {
    if (memo.isEmpty()) return;
    for (RowList::Row& line : CT_CURSOR)
        if (line.text("DESC") == memo) line.set("DESC", by);
    if (given_ == memo) given_ = by;
}

bool Distribution::areAllFor(const QString& memo) const {
    return std::ranges::all_of(CT_CURSOR,
                               [&](const RowList::Row& line) { return line.text("DESC") == memo; });
}

void Distribution::takeMemoBack() {
    if (!guess_) return;
    const auto [memo, ACNA, isSeen] = *std::exchange(guess_, std::nullopt);
    replaceMemo(ACNA, memo);
    memoTakenBack(ACNA, memo);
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
    return CT_CURSOR.size() < 2 || lacksAccount(current()) || goToRemainder();
}

bool Distribution::goToRemainder() {
    if (!lacksAccount(CT_CURSOR[last()])) return false;
    CT_CURSOR.setCurrent(last());
    return true;
}

void Distribution::setAccount(const Account& account) {
    if (CT_CURSOR.isEmpty()) return;
    current().set("ACNO", account.ACNO);
    current().set("ACNA", account.ACNA);
}

void Distribution::pick(const Account& account) {
    takeMemoBack();
    setAccount(account);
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

QString Distribution::removeRemainder(const QString& memo) {
    const QString own = CT_CURSOR[last()].text("DESC");
    CT_CURSOR.remove(last());
    return own == given_ ? memo : own;
}

bool Distribution::lineAmountEntered(Money AMT) {
    // A last line that has been begun keeps what was typed there, and still needs its account.
    if (last() > 0 && CT_CURSOR.current() == last() && lacksAccount(current())) return true;
    QString memo = current().text("DESC");
    if (!lacksAccount(CT_CURSOR[0]) && lacksAccount(CT_CURSOR[last()]))
        memo = removeRemainder(memo);
    return addRemainder(AMT, memo);
}

bool Distribution::lineWanted(Money AMT) {
    if (CT_CURSOR.isEmpty()) {
        if (hadLines_) addLine({}, Money());
        return hadLines_;
    }
    const bool isOpen = (total() == AMT && goToRemainder()) || lineAmountEntered(AMT);
    if (!isOpen && !goToRemainder()) addLine(current().text("DESC"), Money());
    return true;
}

void Distribution::deleteLine(Money AMT) {
    QString memo = current().text("DESC");
    const std::size_t deleted = CT_CURSOR.current();
    if (deleted != last() && lacksAccount(CT_CURSOR[last()])) memo = removeRemainder(memo);
    CT_CURSOR.remove(deleted);
    addRemainder(AMT, memo);
    if (std::ranges::all_of(CT_CURSOR, lacksAccount)) takeMemoBack();
}

void Distribution::dropNeedlessRemainder(Money AMT) {
    if (CT_CURSOR.size() < 2 || !lacksAccount(CT_CURSOR[last()])) return;
    const RowList::Row& open = CT_CURSOR[last()];
    const bool isTyped = open.money("DEBIT") != givenAmount_ || open.text("DESC") != given_;
    if (!isTyped && total() - givenAmount_ == AMT) CT_CURSOR.remove(last());
}

}  // namespace transactions
