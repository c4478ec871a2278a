#include "accounts/group_codes.h"

#include "accounts/behind_account.h"
#include "core/client/client_tables.h"
#include "tables/cursor.h"
#include "tables/unit.h"

namespace accounts {

using tables::Cursor;
using tables::Field;
using tables::Record;
using tables::RowList;

namespace {

const char* const KeyFields[] = {"FTYPE", "CODE", "SCODE"};

QByteArray typeOf(int set, const GroupCode& code) {
    return code.isSubGroup() ? subGroupOf(set) : groupOf(set);
}

// As the fields of codes are read.
QString inCapitals(const QString& code) {
    QString capitals = code.trimmed();
    for (QChar& c : capitals)
        c = c.toUpper();
    return capitals;
}

tables::Filter holdsCode(const Field& field, const QString& code) {
    return [&field, code = inCapitals(code)](const Record& record) {
        return record.text(field).trimmed() == code;
    };
}

// The unit remembers only those that it is going to write.
void forEachMatch(tables::Unit& unit, const tables::Table& table, const tables::Filter& only,
                  const std::function<void(const Record&)>& work) {
    for (Cursor found(table); found.next();) {
        if (!only(found.record())) continue;
        const Record record = unit.record(table, found.number());
        if (!record.isDeleted() && only(record)) work(record);
    }
}

}  // namespace

tables::Filter carries(const tables::Table& COA, int set, const GroupCode& code) {
    // Older releases have registered blank codes; accounts without one do not belong to those.
    if (code.CODE.trimmed().isEmpty()) return [](const Record&) { return false; };
    const tables::Filter inGroup = holdsCode(COA.field(groupOf(set)), code.CODE);
    if (!code.isSubGroup()) return inGroup;
    return tables::both(inGroup, holdsCode(COA.field(subGroupOf(set)), code.SCODE));
}

GroupCodes::GroupCodes(const QString& stem)
    : stem_(stem), LUPS(core::openMember(stem, core::Member::LUPS)) {}

RowList GroupCodes::rowsOf(const QByteArray& type) const {
    const Field &FTYPE = LUPS.field("FTYPE"), &CODE = LUPS.field("CODE"),
                &SCODE = LUPS.field("SCODE");
    RowList rows("CODE C(25), SCODE C(25)");
    Cursor row(LUPS, "FTYPE");
    for (bool more = row.seek(QString(type).leftJustified(FTYPE.width));
         more && row.text(FTYPE) == type; more = row.next())
        rows.add(row.text(CODE), row.text(SCODE));
    return rows;
}

// The tag CODE is the one without letter case.
bool GroupCodes::hasRow(const QStringList& beginning) const {
    const auto agrees = [&](const Record& row) {
        for (int i = 0; i < beginning.size(); ++i)
            if (row.text(LUPS.field(KeyFields[i])).trimmed() != inCapitals(beginning[i]))
                return false;
        return true;
    };
    const QString CODE = inCapitals(beginning[1]);
    Cursor row(LUPS, "CODE");
    for (bool more = row.seekWhole(CODE); more && row.text(LUPS.field("CODE")).trimmed() == CODE;
         more = row.next())
        if (agrees(row.record())) return true;
    return false;
}

RowList GroupCodes::codes(int set) const { return rowsOf(groupOf(set)).distinct("CODE"); }

RowList GroupCodes::subCodes(int set, const QString& CODE) const {
    return rowsOf(subGroupOf(set))
        .where([&](const RowList::Row& row) {
            return row.text("CODE").trimmed() == inCapitals(CODE) && !row.text("SCODE").isEmpty();
        })
        .distinct("SCODE");
}

bool GroupCodes::has(int set, const QString& CODE, const QString& SCODE) const {
    return hasRow({subGroupOf(set), CODE, SCODE});
}

int GroupCodes::setWithoutSubGroup(const Record& account) const {
    for (int set = 1; set <= GroupSets; ++set) {
        const QString code = textOf(account, groupOf(set));
        if (!code.isEmpty() && textOf(account, subGroupOf(set)).isEmpty() &&
            !subCodes(set, code).isEmpty())
            return set;
    }
    return 0;
}

void GroupCodes::save_lups(const Record& account) {
    tables::Unit::run(LUPS, [&](tables::Unit& unit) {
        for (int set = 1; set <= GroupSets; ++set) {
            const GroupCode code{textOf(account, groupOf(set)), textOf(account, subGroupOf(set))};
            if (!code.CODE.isEmpty()) addMissing(unit, set, {{code.CODE}, code});
        }
    });
}

// --- The catalogue

tables::Table GroupCodes::chart() const { return core::openMember(stem_, core::Member::COA); }

Record GroupCodes::newRow(int set, const GroupCode& code) const {
    Record row = LUPS.newRecord();
    row.set(LUPS.field("FTYPE"), QString(typeOf(set, code)));
    row.set(LUPS.field("CODE"), code.CODE);
    row.set(LUPS.field("SCODE"), code.SCODE);
    return row;
}

tables::Filter GroupCodes::rowsFor(int set, const GroupCode& code) const {
    const tables::Filter ofCode = tables::both(holdsCode(LUPS.field("FTYPE"), typeOf(set, code)),
                                               holdsCode(LUPS.field("CODE"), code.CODE));
    if (!code.isSubGroup()) return ofCode;
    return tables::both(ofCode, holdsCode(LUPS.field("SCODE"), code.SCODE));
}

tables::Filter GroupCodes::rowsFrom(int set, const GroupCode& code) const {
    if (code.isSubGroup()) return rowsFor(set, code);
    return tables::either(rowsFor(set, code),
                          tables::both(holdsCode(LUPS.field("FTYPE"), subGroupOf(set)),
                                       holdsCode(LUPS.field("CODE"), code.CODE)));
}

bool GroupCodes::isRegistered(int set, const GroupCode& code) const {
    Cursor row(LUPS);
    row.setFilter(rowsFor(set, code));
    return row.first();
}

GroupCodes::Outcome GroupCodes::add(int set, const GroupCode& code, Parent parent,
                                    tables::RecordNumber* row) {
    Outcome outcome = Outcome::Done;
    tables::RecordNumber added = 0;
    tables::Unit::run(LUPS, [&](tables::Unit& unit) {
        const bool isOrphan = parent == Parent::Registered && !isRegistered(set, {code.CODE});
        outcome = isOrphan                  ? Outcome::Gone
                  : isRegistered(set, code) ? Outcome::Taken
                                            : Outcome::Done;
        if (outcome == Outcome::Done)
            added = unit.append(LUPS, newRow(set, {code.CODE.trimmed(), code.SCODE.trimmed()}));
    });
    if (row) *row = added;
    return outcome;
}

GroupCodes::Outcome GroupCodes::rename(int set, const GroupCode& code, const QString& name) {
    const tables::Table COA = chart();
    const QString to = inCapitals(name);
    const GroupCode renamed = code.isSubGroup() ? GroupCode{code.CODE, to} : GroupCode{to};
    const bool isSame = to == inCapitals(code.isSubGroup() ? code.SCODE : code.CODE);
    const Field &ofRow = LUPS.field(code.isSubGroup() ? "SCODE" : "CODE"),
                &ofAccount = COA.field(typeOf(set, code));
    Outcome outcome = Outcome::Done;
    tables::Unit::run(LUPS, [&](tables::Unit& unit) {
        const bool isTaken = !isSame && isRegistered(set, renamed);
        outcome = !isRegistered(set, code) ? Outcome::Gone
                  : isTaken                ? Outcome::Taken
                                           : Outcome::Done;
        if (outcome != Outcome::Done) return;
        forEachMatch(unit, LUPS, rowsFrom(set, code),
                     [&](const Record& row) { unit.put(LUPS, row.number(), ofRow, to); });
        forEachMatch(unit, COA, carries(COA, set, code), [&](const Record& account) {
            unit.put(COA, account.number(), ofAccount, to);
        });
    });
    return outcome;
}

GroupCodes::Outcome GroupCodes::remove(int set, const GroupCode& code, const Accounts& agreed) {
    const tables::Table COA = chart();
    const Field &G = COA.field(groupOf(set)), &GS = COA.field(subGroupOf(set));
    Outcome outcome = Outcome::Done;
    tables::Unit::run(LUPS, [&](tables::Unit& unit) {
        outcome = !isRegistered(set, code)                    ? Outcome::Gone
                  : !agreed.contains(accountsWith(set, code)) ? Outcome::InFurtherAccounts
                                                              : Outcome::Done;
        if (outcome != Outcome::Done) return;
        forEachMatch(unit, LUPS, rowsFrom(set, code),
                     [&](const Record& row) { unit.erase(LUPS, row.number()); });
        forEachMatch(unit, COA, carries(COA, set, code), [&](const Record& account) {
            unit.put(COA, account.number(), G, QString());
            unit.put(COA, account.number(), GS, QString());
        });
    });
    return outcome;
}

GroupCodes::Removed GroupCodes::removeSet(int set) {
    const tables::Table COA = chart();
    const Field &G = COA.field(groupOf(set)), &GS = COA.field(subGroupOf(set));
    const auto hasCodes = [&](const Record& account) {
        return !account.isBlank(G) || !account.isBlank(GS);
    };
    Removed removed;
    tables::Unit::run(LUPS, [&](tables::Unit& unit) {
        const auto erase = [&](const QByteArray& type) {
            int count = 0;
            forEachMatch(unit, LUPS, holdsCode(LUPS.field("FTYPE"), type),
                         [&](const Record& row) { unit.erase(LUPS, row.number()), ++count; });
            return count;
        };
        removed = {erase(groupOf(set)), erase(subGroupOf(set))};
        if (removed.codes + removed.subCodes == 0) return;
        forEachMatch(unit, COA, hasCodes, [&](const Record& account) {
            unit.put(COA, account.number(), G, QString());
            unit.put(COA, account.number(), GS, QString());
        });
    });
    return removed;
}

GroupCodes::Accounts GroupCodes::accountsWith(int set, const GroupCode& code) const {
    const tables::Table COA = chart();
    Cursor account(COA);
    account.setFilter(carries(COA, set, code));
    Accounts accounts;
    while (account.next())
        accounts += account.number();
    return accounts;
}

std::vector<GroupCode> GroupCodes::addMissing(int set, const std::vector<GroupCode>& codes) {
    std::vector<GroupCode> added;
    tables::Unit::run(LUPS, [&](tables::Unit& unit) { added = addMissing(unit, set, codes); });
    return added;
}

std::vector<GroupCode> GroupCodes::addMissing(tables::Unit& unit, int set,
                                              const std::vector<GroupCode>& codes) const {
    std::vector<GroupCode> added;
    QSet<QStringList> seen;  // the table does not show what the unit is going to append
    for (const GroupCode& code : codes) {
        const QStringList key = {typeOf(set, code), inCapitals(code.CODE), inCapitals(code.SCODE)};
        if (seen.contains(key) || hasRow(key)) continue;
        seen += key;
        unit.append(LUPS, newRow(set, code));
        added.push_back(code);
    }
    return added;
}

// --- Assigning

std::vector<bool> GroupCodes::assign(int set, const std::vector<ListedAccount>& accounts,
                                     const QString& CODE) {
    const tables::Table COA = chart();
    const Field &G = COA.field(groupOf(set)), &GS = COA.field(subGroupOf(set));
    const auto put = [&](tables::Unit& unit, const Record& account) {
        if (!CODE.isEmpty() && !account.isBlank(GS) &&
            !tables::sameText(account.text(G), inCapitals(CODE)))
            unit.put(COA, account.number(), GS, QString());
        unit.put(COA, account.number(), G, CODE);
    };
    return changeAccounts(COA, accounts, put, {}, [&](tables::Unit& unit) {
        if (!CODE.isEmpty()) addMissing(unit, set, {{CODE}});
    });
}

std::vector<bool> GroupCodes::assignSubGroup(int set, const std::vector<ListedAccount>& accounts,
                                             const GroupCode& code) {
    const tables::Table COA = chart();
    const Field& GS = COA.field(subGroupOf(set));
    const auto put = [&](tables::Unit& unit, const Record& account) {
        unit.put(COA, account.number(), GS, code.SCODE);
    };
    return changeAccounts(COA, accounts, put, carries(COA, set, {code.CODE}),
                          [&](tables::Unit& unit) {
                              if (code.isSubGroup()) addMissing(unit, set, {{code.CODE}, code});
                          });
}

}  // namespace accounts
