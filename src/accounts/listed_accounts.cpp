#include "accounts/listed_accounts.h"

#include <algorithm>
#include <numeric>

#include "core/asking.h"
#include "core/client/at_one_moment.h"
#include "core/client/client_tables.h"

namespace accounts {

using tables::Record;
using tables::Table;
using tables::Unit;

ListedAccount ListedAccount::of(const Record& account) {
    return {account.number(), account.integer(account.layout().field("PK"))};
}

ListedAccount ListedAccount::of(const tables::RowList::Row& row) {
    return {tables::RecordNumber(row.integer("RECNO")), row.integer("PK")};
}

std::optional<Record> ListedAccount::in(const Table& COA) const {
    if (RECNO == 0 || RECNO > COA.recordCount()) return {};
    Record account = COA.record(RECNO);
    if (account.isDeleted() || of(account).PK != PK) return {};
    return account;
}

bool ListedAccount::isAsShown(const Record& account) const {
    return !shown ||
           tables::sameText(account.text(account.layout().field(shown->field)), shown->text);
}

tables::RowList listAccounts(const Table& COA, std::vector<tables::Selected> columns,
                             const tables::Filter& only) {
    columns.insert(columns.begin(), "ACNO, ACNA");
    columns.emplace_back("PK");
    columns.emplace_back("RECNO N(10)", [](const Record& account) { return account.number(); });
    // Reading the chart from end to end and sorting it is quicker than following its index.
    const tables::Field& ACNO = COA.field("ACNO");
    columns.emplace_back(
        "KEY C(20)", [&](const Record& account) { return core::accountKey(account.text(ACNO)); });
    tables::RowList rows = core::atOneMoment(core::stemOf(COA.path()),
                                             [&] { return tables::select(COA, columns, only); });
    rows.sort("KEY");
    return rows;
}

std::vector<bool> changeAccounts(const Table& COA, const std::vector<ListedAccount>& accounts,
                                 const AccountChange& change, const tables::Filter& only,
                                 const std::function<void(Unit&)>& also) {
    const tables::Field& PK = COA.field("PK");
    // In the order in which they are stored, they are read in blocks.
    std::vector<std::size_t> places(accounts.size());
    std::iota(places.begin(), places.end(), std::size_t(0));
    std::ranges::sort(places, {}, [&](std::size_t place) { return accounts[place].RECNO; });
    std::vector<bool> isChanged;
    struct Overtaken {};  // ends the unit before it has written anything
    const auto work = [&](Unit& unit) {
        isChanged.assign(accounts.size(), false);
        const tables::RecordNumber count = COA.recordCount();
        for (const std::size_t i : places) {
            if (accounts[i].RECNO == 0 || accounts[i].RECNO > count) continue;
            const Record account = unit.record(COA, accounts[i].RECNO);
            isChanged[i] = !account.isDeleted() && account.integer(PK) == accounts[i].PK &&
                           (!only || only(account));
            if (!isChanged[i]) continue;
            if (!accounts[i].isAsShown(account)) throw Overtaken();
            change(unit, account);
        }
        if (also && std::ranges::find(isChanged, true) != isChanged.end()) also(unit);
    };
    try {
        Unit::run(COA, work);
    } catch (const Overtaken&) {
        isChanged.assign(accounts.size(), false);
    }
    return isChanged;
}

std::vector<bool> assignType(const Table& COA, const std::vector<ListedAccount>& accounts,
                             const core::AccountType& type) {
    const tables::Field &ACTYPE = COA.field("ACTYPE"), &ACTNO = COA.field("ACTNO");
    return changeAccounts(COA, accounts, [&](Unit& unit, const Record& account) {
        unit.put(COA, account.number(), ACTYPE, type.ACTYPE.trimmed());
        unit.put(COA, account.number(), ACTNO, tables::valueOf(type.ACTNO));
    });
}

bool setReferences(const Table& COA, const ListedAccount& account,
                   const TypedReferences& references) {
    const auto isAsShown = [&](const Record& stored) {
        return std::ranges::none_of(references, [&](const auto& one) {
            return one.second.isOvertaken(stored.text(COA.field(referenceOf(one.first))));
        });
    };
    const auto put = [&](Unit& unit, const Record&) {
        for (const auto& [book, reference] : references)
            unit.put(COA, account.RECNO, COA.field(referenceOf(book)), reference.typed);
    };
    return changeAccounts(COA, {account}, put, isAsShown)[0];
}

void tellWhyNotSet(const Table& COA, const ListedAccount& account) {
    if (!account.in(COA)) return tellAccountIsGone();
    core::asking().tell("REFERENCE CHANGED!",
                        "Another user has changed this reference since it was displayed.\n\nYours "
                        "was NOT saved, and the other user's will now be shown.  To save yours all "
                        "the same, enter it again.");
}

void tellAccountIsGone() {
    core::asking().tell("RECORD NOT FOUND!", "Another user has deleted this account.");
}

}  // namespace accounts
