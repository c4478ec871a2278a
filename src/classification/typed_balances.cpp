#include "classification/typed_balances.h"

#include "core/account_rows.h"
#include "core/accounts.h"
#include "core/client/selected_client.h"
#include "tables/cursor.h"

namespace classification {

using tables::Money;
using tables::Record;
using tables::RecordNumber;
using Row = tables::RowList::Row;

namespace {

// SHOWN is the balance as it was stored when the person last saw it, KEY the number by which the rows are
// in order.
enum RowColumn { ACNO, ACNA, ACTYPE, D_AMT, C_AMT, ACTNO, RECNO, SHOWN, KEY };

QByteArray columns() {
    return "ACNO C(" + QByteArray::number(core::selectedClient().gnACLEN) +
           "), ACNA C(40), ACTYPE C(35), D_AMT N(17,2), C_AMT N(17,2), ACTNO N(3), RECNO N(10), "
           "SHOWN N(17,2), KEY C(20)";
}

Money net(const Row& row) { return row.money(D_AMT) - row.money(C_AMT); }
bool isChanged(const Row& row) { return net(row) != row.money(SHOWN); }

void show(Row& row, Money balance) {
    row.set(D_AMT, std::max(balance, Money()));
    row.set(C_AMT, std::max(-balance, Money()));
    row.set(SHOWN, balance);
}

// Fills in all of a row but its amounts.
class Names {
   public:
    explicit Names(const tables::Table& COA)
        : number_(COA.field("ACNO")),
          name_(COA.field("ACNA")),
          type_(COA.field("ACTYPE")),
          typeNumber_(COA.field("ACTNO")) {}

    Row& put(Row& row, const Record& account) const {
        row.set(ACNO, account.text(number_));
        row.set(KEY, core::accountKey(account.text(number_)));
        row.set(ACNA, account.text(name_));
        row.set(ACTYPE, account.text(type_));
        row.set(ACTNO, account.integer(typeNumber_));
        row.set(RECNO, std::int64_t(account.number()));
        return row;
    }

   private:
    const tables::Field &number_, &name_, &type_, &typeNumber_;
};

}  // namespace

TypedBalances::TypedBalances(tables::Table COA) : ACCOUNTS(columns()), COA(std::move(COA)) {}

const tables::Field& TypedBalances::balances() const {
    return COA.field(core::balanceField(book_, year_, "BB"));
}

void TypedBalances::load(int book, int year) {
    const tables::Field& balance = COA.field(core::balanceField(book, year, "BB"));
    const Names names(COA);
    tables::RowList rows(ACCOUNTS.columns());  // the old ones stay when the chart can't be read
    // Not in the order of their numbers, in which each account is a read of its own.
    QStringList unreadable;
    for (tables::Cursor account(COA); account.next();) {
        const std::optional<Money> stored = core::amountIn(account.record(), balance);
        if (!stored) unreadable += account.text(COA.field("ACNO"));
        show(names.put(rows.add(), account.record()), stored.value_or(Money()));
    }
    const std::int64_t current =
        ACCOUNTS.isEmpty() ? 0 : ACCOUNTS[ACCOUNTS.current()].integer(RECNO);
    const auto isCurrent = [=](const Row& row) { return row.integer(RECNO) == current; };
    rows.sort("KEY");
    const auto stays = std::ranges::find_if(rows, isCurrent);
    rows.setCurrent(stays == rows.end() ? 0 : std::size_t(stays - rows.begin()));
    ACCOUNTS = std::move(rows);
    unreadable_ = std::move(unreadable);
    book_ = book;
    year_ = year;
    countAll();
}

void TypedBalances::Totals::add(std::int64_t ACTNO, Money debit, Money credit) {
    debits += debit;
    credits += credit;
    income.add(ACTNO, debit - credit);
}

void TypedBalances::countAll() {
    totals_ = {};
    for (const Row& row : ACCOUNTS)
        totals_.add(row.integer(ACTNO), row.money(D_AMT), row.money(C_AMT));
}

void TypedBalances::type(const char* column, Money amount) {
    Row& row = ACCOUNTS[ACCOUNTS.current()];
    const Money debit = row.money(D_AMT), credit = row.money(C_AMT);
    row.set(column, amount);
    totals_.add(row.integer(ACTNO), row.money(D_AMT) - debit, row.money(C_AMT) - credit);
}

bool TypedBalances::accounts_changed() const { return std::ranges::any_of(ACCOUNTS, isChanged); }

// --- Accounts

// Older releases may have given a number twice: the row's own record comes first.
std::optional<Record> TypedBalances::accountOf(const Row& row) const {
    const Record own = COA.record(RecordNumber(row.integer(RECNO)));
    if (!own.isDeleted() && core::isSameAccount(own.text(COA.field("ACNO")), row.text(ACNO)))
        return own;
    const std::optional<Record> successor = core::findAccount(COA, row.text(ACNO));
    const auto isItsRow = [&](const Row& other) {
        return other.integer(RECNO) == successor->number();
    };
    return successor && std::ranges::none_of(ACCOUNTS, isItsRow) ? successor : std::nullopt;
}

std::optional<Record> TypedBalances::currentAccount() const {
    return accountOf(ACCOUNTS[ACCOUNTS.current()]);
}

Row& TypedBalances::insertInOrder(const Record& account) {
    const auto behind =
        std::ranges::upper_bound(ACCOUNTS, core::accountKey(account.text(COA.field("ACNO"))), {},
                                 [](const Row& row) { return row.text(KEY); });
    const auto place = std::size_t(behind - ACCOUNTS.begin());
    Row& row = ACCOUNTS.insert(place);
    ACCOUNTS.setCurrent(place);
    return Names(COA).put(row, account);
}

void TypedBalances::add(const Record& account) { show(insertInOrder(account), {}); }

void TypedBalances::edited(const Record& account) {
    const Row before = ACCOUNTS[ACCOUNTS.current()];
    ACCOUNTS.remove(ACCOUNTS.current());
    Row& row = insertInOrder(account);
    for (const RowColumn amount : {D_AMT, C_AMT, SHOWN})
        row.set(amount, before.money(amount));
    countAll();  // its type may be on the other statement now
}

// --- Saving

std::vector<core::Balances::Typed> TypedBalances::changes(Saved& saved) const {
    std::vector<core::Balances::Typed> typed;
    for (std::size_t place = 0; place < ACCOUNTS.size(); ++place) {
        const Row& row = ACCOUNTS[place];
        if (!isChanged(row)) continue;
        const std::optional<Record> account = accountOf(row);
        if (!account) {
            saved.gone << row.text(ACNO) + " - " + row.text(ACNA);
            continue;
        }
        const Money stored = core::amountIn(*account, balances()).value_or(row.money(SHOWN));
        if (stored != row.money(SHOWN) && stored != net(row))
            saved.overtaken.push_back({place, stored});
        typed.push_back({account->number(), stored, net(row)});
    }
    return typed;
}

TypedBalances::Saved TypedBalances::save() {
    core::Balances chart(COA, core::selectedClient().gnNO_BOOKS);
    // Somebody may write between the look at the accounts and the save; the next look tells what.
    for (int attempt = 0; attempt < 3; ++attempt) {
        Saved saved;
        const std::vector<core::Balances::Typed> typed = changes(saved);
        if (!saved.overtaken.empty()) return saved;
        if (chart.enter(balances(), typed) != tables::Written::Done) continue;
        for (Row& row : ACCOUNTS)
            if (isChanged(row)) row.set(SHOWN, net(row));
        return saved;
    }
    throw tables::TableError(tables::Trouble::InUse, COA.path(),
                             "another program keeps writing to it");
}

void TypedBalances::keep(Whose whose, const std::vector<Overtaken>& overtaken) {
    for (const auto& [place, stored] : overtaken) {
        Row& row = ACCOUNTS[place];
        whose == Whose::Stored ? show(row, stored) : row.set(SHOWN, stored);
    }
    countAll();
}

}  // namespace classification
