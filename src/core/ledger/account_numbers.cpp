#include "core/ledger/account_numbers.h"

#include <map>
#include <set>

#include "core/accounts.h"
#include "tables/cursor.h"
#include "tables/text.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::RecordNumber;
using tables::Table;
using tables::Unit;
using tables::withoutTrailingBlanks;

namespace {

QString cutTo(int ACLEN, const QString& ACNO) {
    return withoutTrailingBlanks(QStringView(ACNO).left(ACLEN)).toString();
}

}  // namespace

tables::Filter namesAccount(const Table& table, const QString& ACNO) {
    const tables::CodePage& letters = table.layout().codePage();
    const auto upper = [&letters](char letter) { return letters.upper(std::uint8_t(letter)); };
    return [upper, field = table.field("ACNO"),
            wanted = letters.toBytes(withoutTrailingBlanks(ACNO))](const tables::Record& record) {
        return std::ranges::equal(record.stored(field), wanted, {}, upper, upper);
    };
}

bool isNamedInLines(const QString& stem, const QString& ACNO, std::initializer_list<Member> lines) {
    for (const Member member : lines) {
        const Table table = openMember(stem, member);
        Cursor line(table);
        line.setFilter(namesAccount(table, ACNO));
        if (line.first()) return true;
    }
    return false;
}

bool isNamedAnywhere(const QString& stem, const QString& ACNO) {
    return isNamedInLines(stem, ACNO, {Member::JRLS, Member::CTD, Member::JTD, Member::ACCLOSE});
}

AccountNumbers::AccountNumbers(const QString& stem) : profile_(openMember(stem, Member::COPRO)) {
    QStringList paths;
    for (const Member member :
         {Member::COA, Member::CTD, Member::JTD, Member::JRLS, Member::ACCLOSE})
        paths += memberPath(stem, member);
    tables_ = Table::openAll(paths, {.exclusive = true});
}

bool AccountNumbers::change(RecordNumber number, const QString& newACNO) {
    const auto taken = findAccount(accounts(), newACNO);
    if (taken && taken->number() != number) return false;
    const QString old = accounts().record(number).text(accounts().field("ACNO"));
    // An older release may have given the number twice; what names it means the first one.
    const auto first = findAccount(accounts(), old);
    const bool isMeant = first && first->number() == number;
    const Field& closing = profile_.field("ACCLOSE");  // the one that older releases know
    Unit::run(accounts(), [&](Unit& unit) {
        unit.put(accounts(), number, accounts().field("ACNO"), newACNO);
        for (auto table = tables_.begin() + 1; isMeant && table != tables_.end(); ++table) {
            const Field& ACNO = table->field("ACNO");
            for (Cursor row(*table); row.next();)
                if (isSameAccount(row.text(ACNO), old))
                    unit.put(*table, row.number(), ACNO, newACNO);
        }
        Cursor company(profile_);
        if (isMeant && company.first() && isSameAccount(company.text(closing), old))
            unit.put(profile_, company.number(), closing, newACNO);
    });
    return true;
}

int AccountNumbers::length() const {
    Cursor company(profile_);
    company.first();
    return int(company.integer(profile_.field("ACLEN")));
}

QStringList AccountNumbers::clashingAt(int ACLEN) const {
    std::map<QString, std::set<QString>> whole;  // by what is left of them
    for (const Table& table : tables_) {
        const Field& ACNO = table.field("ACNO");
        for (Cursor row(table); row.next();)
            if (const QString number = accountKey(row.text(ACNO)); !number.isEmpty())
                whole[cutTo(ACLEN, number)].insert(number);
    }
    QStringList clashing;
    for (const auto& [left, numbers] : whole)
        if (left.isEmpty() || numbers.size() > 1)
            clashing += QStringList(numbers.begin(), numbers.end());
    return clashing;
}

QStringList AccountNumbers::changeLength(int ACLEN, const QString& ACPIC) {
    // Imported numbers may be longer than either length.
    const bool isShorter = ACLEN < length();
    if (isShorter)
        if (const QStringList clashing = clashingAt(ACLEN); !clashing.isEmpty()) return clashing;
    Unit::run(accounts(), [&](Unit& unit) {
        for (auto table = tables_.begin(); isShorter && table != tables_.end(); ++table) {
            const Field& ACNO = table->field("ACNO");
            for (Cursor row(*table); row.next();)
                if (const QString number = row.text(ACNO); number.size() > ACLEN)
                    unit.put(*table, row.number(), ACNO, cutTo(ACLEN, number));
        }
        Cursor company(profile_);
        company.first();
        const Field& closing = profile_.field("ACCLOSE");
        if (const QString number = company.text(closing); isShorter && number.size() > ACLEN)
            unit.put(profile_, company.number(), closing, cutTo(ACLEN, number));
        unit.put(profile_, company.number(), profile_.field("ACLEN"), tables::valueOf(ACLEN));
        unit.put(profile_, company.number(), profile_.field("ACPIC"), ACPIC);
    });
    return {};
}

}  // namespace core
