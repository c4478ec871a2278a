#include "core/ledger/balances.h"

#include "core/accounts.h"
#include "core/client/at_one_moment.h"
#include "core/client/client_tables.h"
#include "core/ledger/closing_shares.h"
#include "core/ledger/posted_totals.h"
#include "core/numbered.h"
#include "tables/cursor.h"

namespace core {

using tables::Field;
using tables::Money;
using tables::Record;
using tables::RecordNumber;
using tables::Table;
using tables::TableError;
using tables::Trouble;
using tables::Unit;
using tables::Written;

namespace {

using ColumnsOfYears = Numbered<const Field*, 10>;

ColumnsOfYears priorYearsOf(const Table& accounts, int book) {
    ColumnsOfYears fields;
    for (int year = 1; year <= fields.count; ++year)
        fields[year] = &accounts.field("PY" + QByteArray::number(year) + QByteArray::number(book));
    return fields;
}

bool isIncome(const Table& accounts, const Record& account) {
    return account.integer(accounts.field("ACTNO")) >= FirstIncomeType;
}

void requireToTakeAll(const Table& accounts, const std::vector<ClosingShares::Share>& shares) {
    std::int64_t parts = 0;
    for (const ClosingShares::Share& share : shares) {
        if (share.account == 0 || isIncome(accounts, accounts.record(share.account)))
            throw TableError(Trouble::NotFound, accounts.path(),
                             "the balance sheet has no closing account " + share.ACNO);
        parts += share.parts;
    }
    if (!shares.empty() && parts != ClosingShares::Whole)
        throw TableError(Trouble::Failed, accounts.path(),
                         "the closing accounts do not come to 100 %");
}

}  // namespace

std::optional<Money> amountIn(const Record& account, const Field& amount) {
    try {
        return account.money(amount);
    } catch (const TableError&) {
        return {};
    }
}

NetIncome netIncome(const Table& accounts, const Field& balances) {
    const Field& ACTNO = accounts.field("ACTNO");
    NetIncome income;
    for (tables::Cursor account(accounts); account.next();)
        income.add(account.integer(ACTNO), account.money(balances));
    return income;
}

Balances::Balances(const Table& accounts, int bookCount) : accounts_(accounts) {
    for (int book = 1; book <= bookCount; ++book)
        books_.emplace_back(accounts_, book);
}

bool Balances::settle(Record& account) const {
    bool wasWrong = false;
    for (const BookFields& book : books_) {
        const Money balance = book.balance(account);
        if (amountIn(account, book.EB) == balance) continue;
        account.set(book.EB, balance);
        wasWrong = true;
    }
    return wasWrong;
}

void Balances::correct(RecordNumber number) {
    if (Record account = accounts_.record(number); !settle(account)) return;  // nothing to write
    Unit::run(accounts_, [&](Unit& unit) { settle(unit, number); });
}

void Balances::settle(Unit& unit, RecordNumber number) const {
    const Record before = unit.record(accounts_, number);
    Record after = before;
    if (settle(after)) unit.change(accounts_, before, after);
}

// Hardly any is wrong, and the unit need not remember the others.
void Balances::settleAll(Unit& unit) const {
    for (tables::Cursor account(accounts_); account.next();)
        if (canBeCorrected(account.record())) settle(unit, account.number());
}

// An amount that an older release has lost by overflow must not keep other accounts from being saved.
bool Balances::canBeCorrected(Record account) const {
    try {
        return settle(account);
    } catch (const TableError&) {
        return false;
    }
}

Written Balances::enter(const Field& balances, const std::vector<Typed>& typed) {
    const bool isCurrentYear = balances.name.startsWith("BB");
    bool isTypedElsewhere = false;
    const Written written = Unit::run(accounts_, [&](Unit& unit) {
        std::vector<std::pair<Record, Record>> changes;
        isTypedElsewhere = false;
        for (const Typed& one : typed) {
            const Record before = unit.record(accounts_, one.account);
            if (before.isDeleted()) continue;
            Record after = before;
            if (one.typed != one.shown) {
                const Money stored = amountIn(before, balances).value_or(one.shown);
                isTypedElsewhere |= stored != one.shown && stored != one.typed;
                after.set(balances, one.typed);
            }
            if (isCurrentYear) settle(after);
            changes.emplace_back(before, after);
        }
        if (isTypedElsewhere) return;
        for (const auto& [before, after] : changes)
            unit.change(accounts_, before, after);
        if (isCurrentYear) settleAll(unit);
    });
    return isTypedElsewhere ? Written::ChangedMeanwhile : written;
}

void Balances::changeAll(Unit& unit, const std::function<void(Record&)>& change) const {
    unit.each(accounts_, [&](const Record& before) {
        Record after = before;
        change(after);
        settle(after);
        unit.change(accounts_, before, after);
    });
}

// By the accounts' records: what the balances to be copied have of entries that are posted to both books.
QHash<RecordNumber, Money> Balances::sharedAmounts(int fromBook, int toBook, Kind kind) const {
    QHash<RecordNumber, Money> amounts;
    if (kind == Kind::Beginning) return amounts;
    // The chart may be open for nobody else.
    const auto open = [this](const QString& path) {
        return path == accounts_.path() ? accounts_ : Table(path);
    };
    const auto totals = postedTotals(stemOf(accounts_.path()), open, toBook);
    for (const auto& [account, posted] : totals.asKeyValueRange()) {
        Money amount = posted.TR[fromBook];
        if (kind == Kind::AdjustedTrial) amount += posted.JE[fromBook];
        if (!amount.isZero()) amounts.insert(account, amount);
    }
    return amounts;
}

bool Balances::wouldCountTwice(int fromBook, int toBook, Kind kind) const {
    return atOneMoment(stemOf(accounts_.path()),
                       [&] { return !sharedAmounts(fromBook, toBook, kind).isEmpty(); });
}

void Balances::copy(const Copying& copying) {
    const BookFields &from = book(copying.from), &to = book(copying.to);
    const ColumnsOfYears before = priorYearsOf(accounts_, copying.from),
                         after = priorYearsOf(accounts_, copying.to);
    Unit::run(accounts_, [&](Unit& unit) {
        unit.each(accounts_, [](const Record&) {});  // it notices whoever posts to them from now on
        QHash<RecordNumber, Money> shared;
        if (copying.shared == SharedEntries::CountOnce)
            shared = sharedAmounts(copying.from, copying.to, copying.kind);
        changeAll(unit, [&](Record& account) {
            Money balance = account.money(from.BB);
            if (copying.kind != Kind::Beginning) balance += account.money(from.TR);
            if (copying.kind == Kind::AdjustedTrial) balance += account.money(from.JE);
            account.set(to.BB, balance - shared.value(account.number()));
            if (copying.priorYears == PriorYears::Stay) return;
            for (int year = 1; year <= after.count; ++year)
                account.copy(*after[year], account, *before[year]);
        });
    });
}

bool Balances::hasBeginning(int number) const {
    const Field& BB = book(number).BB;
    for (tables::Cursor account(accounts_); account.next();)
        if (!account.money(BB).isZero()) return true;
    return false;
}

Balances::Change Balances::beginYear(const std::vector<ClosingAccount>& closing) const {
    const ClosingShares division(accounts_, closing);
    requireToTakeAll(accounts_, division.of({}));
    std::vector<Money> results(books_.size());  // a profit is a credit balance, and negative
    for (tables::Cursor account(accounts_); account.next();) {
        if (!isIncome(accounts_, account.record())) continue;
        for (std::size_t book = 0; book < books_.size(); ++book)
            results[book] += books_[book].balance(account.record());
    }
    std::vector<std::vector<ClosingShares::Share>> shares;
    std::vector<ColumnsOfYears> years;
    for (std::size_t book = 0; book < books_.size(); ++book) {
        shares.push_back(division.of(results[book]));
        years.push_back(priorYearsOf(accounts_, int(book) + 1));
    }

    return [this, shares, years, isClosed = !closing.empty()](Record& account) {
        const bool isCarried = isClosed && !isIncome(accounts_, account);
        for (std::size_t book = 0; book < books_.size(); ++book) {
            const BookFields& fields = books_[book];
            const ColumnsOfYears& PY = years[book];
            const Money balance = fields.balance(account);
            for (int year = PY.count; year > 1; --year)
                account.copy(*PY[year], account, *PY[year - 1]);
            account.set(*PY[1], balance);

            Money begins = isCarried ? balance : Money();
            for (const ClosingShares::Share& share : shares[book])
                if (share.account == account.number()) begins += share.AMT;
            account.set(fields.BB, begins);
            account.set(fields.TR, Money());
            account.set(fields.JE, Money());
            account.set(fields.EB, begins);
        }
    };
}

}  // namespace core
