#include "core/ledger/account_numbers.h"

#include <map>
#include <set>

#include "core/account_map.h"
#include "core/asking.h"
#include "core/first_lines.h"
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

// The tables that name accounts.
constexpr std::initializer_list<Member> Naming = {Member::CTD, Member::JTD, Member::JRLS,
                                                  Member::ACCLOSE};

std::vector<Table> tablesWithNumbers(const QString& stem) {
    QStringList paths{memberPath(stem, Member::COA)};
    for (const Member member : Naming)
        paths += memberPath(stem, member);
    return Table::openAll(paths, {.exclusive = true});
}

// All the numbers that mean this account: its own, and those with other separators that no account has.
QStringList namesOf(const Table& accounts, const QString& ACNO) {
    const Mask mask = maskOf(accounts);
    if (!mask.hasSeparators()) return {ACNO};
    QStringList names{ACNO};
    for (const QString& spelling : mask.spellings(ACNO))
        if (!isSameAccount(spelling, ACNO) &&
            isSameAccount(numberInChart(accounts, spelling), ACNO))
            names += spelling;
    return names;
}

QString cutTo(int ACLEN, const QString& ACNO) {
    return withoutTrailingBlanks(QStringView(ACNO).left(ACLEN)).toString();
}

// Wherever they stand, the closing account that older releases know included.
void renumber(Unit& unit, const std::vector<Table>& tables, const Table& profile,
              const std::function<QString(const QString&)>& numberFor) {
    const auto bring = [&](const Cursor& row, const Field& ACNO) {
        const QString before = row.text(ACNO), number = numberFor(before);
        if (number != before) unit.put(row.table(), row.number(), ACNO, number);
    };
    for (const Table& table : tables)
        for (Cursor row(table); row.next();)
            bring(row, table.field("ACNO"));
    Cursor company(profile);
    if (company.first()) bring(company, profile.field("ACCLOSE"));
}

const QString MisfitsTitle = "ACCOUNT NUMBERS DO NOT FIT THE FORMAT!";

// With their names, as many as a message has room for.
QString misfitsOf(const QString& stem, const Mask& mask, TooLong tooLong) {
    const Table accounts = openMember(stem, Member::COA);
    QStringList misfits;
    for (Cursor account(accounts); account.next();)
        if (const QString ACNO = account.text(accounts.field("ACNO"));
            isMisfit(ACNO, mask, tooLong))
            misfits += ACNO + " - " + account.text(accounts.field("ACNA"));
    return misfits.isEmpty() ? QString() : firstLines(misfits);
}

}  // namespace

tables::Filter namesAccount(const Table& accounts, const QString& ACNO, const Table& table) {
    const tables::CodePage& letters = table.layout().codePage();
    const auto upper = [&letters](char letter) { return letters.upper(std::uint8_t(letter)); };
    std::vector<QByteArray> names;
    for (const QString& name : namesOf(accounts, ACNO))
        names.push_back(letters.toBytes(withoutTrailingBlanks(name)));
    return [upper, field = table.field("ACNO"), names](const tables::Record& record) {
        const auto isStored = [&](const QByteArray& name) {
            return std::ranges::equal(record.stored(field), name, {}, upper, upper);
        };
        return std::ranges::any_of(names, isStored);
    };
}

bool isNamedInLines(const QString& stem, const QString& ACNO, std::initializer_list<Member> lines) {
    const Table accounts = openMember(stem, Member::COA);
    for (const Member member : lines) {
        const Table table = openMember(stem, member);
        Cursor line(table);
        line.setFilter(namesAccount(accounts, ACNO, table));
        if (line.first()) return true;
    }
    return false;
}

bool isNamedAnywhere(const QString& stem, const QString& ACNO) {
    return isNamedInLines(stem, ACNO, Naming);
}

void nameAsInChart(Unit& unit, const QString& stem) {
    const Table accounts = openMember(stem, Member::COA);
    if (!maskOf(accounts).hasSeparators()) return;
    std::vector<Table> naming;
    for (const Member member : Naming)
        naming.push_back(openMember(stem, member));
    renumber(unit, naming, openMember(stem, Member::COPRO), ChartNumbers(accounts));
}

bool isMisfit(const QString& ACNO, const Mask& mask, TooLong tooLong) {
    QString typed;
    const auto hasPlace = [&](QChar c) { return mask.append(typed, c); };
    return !std::ranges::all_of(mask.bare(ACNO), hasPlace) &&
           (tooLong == TooLong::IsMisfit || typed.size() < mask.text().size());
}

void tellMisfits(const QString& stem, TooLong tooLong) {
    const Mask mask = maskOf(stem);
    const QString misfits = misfitsOf(stem, mask, tooLong);
    if (!misfits.isEmpty())
        asking().tell(MisfitsTitle,
                      "The following account numbers can NOT be typed in the Account Format set in "
                      "the Client Information ( " +
                          mask.text() + " ):\n\n" + misfits +
                          "\n\nYou should change the format there, or the numbers by using the "
                          "option in the Fix submenu of the Housekeeping Menu.");
}

bool agreeToMisfits(const QString& stem, const Mask& mask) {
    const QString misfits = misfitsOf(stem, mask, TooLong::IsMisfit);
    return misfits.isEmpty() ||
           asking().agree(MisfitsTitle,
                          "The following account numbers can NOT be typed in the Account Format "
                          "that you have entered ( " +
                              mask.text() + " ):\n\n" + misfits +
                              "\n\nDo you wish to save this format?",
                          Button::No);
}

// The profile comes last: it is not kept from others while somebody waits for the chart.
AccountNumbers::AccountNumbers(const QString& stem)
    : tables_(tablesWithNumbers(stem)), profile_(openMember(stem, Member::COPRO)) {}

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
            Cursor row(*table);
            row.setFilter(namesAccount(accounts(), old, *table));
            while (row.next())
                unit.put(*table, row.number(), table->field("ACNO"), newACNO);
        }
        Cursor company(profile_);
        if (isMeant && company.first() &&
            isSameAccount(numberInChart(accounts(), company.text(closing)), old))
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
    const ChartNumbers inChart(accounts());
    std::map<QString, std::set<QString>> whole;  // by what is left of them
    for (const Table& table : tables_) {
        const Field& ACNO = table.field("ACNO");
        for (Cursor row(table); row.next();)
            if (const QString number = accountKey(inChart(row.text(ACNO))); !number.isEmpty())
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
    const ChartNumbers inChart(accounts());
    Unit::run(accounts(), [&](Unit& unit) {
        // Under another mask a number may no longer mean the account that it means now.
        if (isShorter || maskIn(profile_).hasSeparators())
            renumber(unit, tables_, profile_, [&](const QString& ACNO) {
                return isShorter ? cutTo(ACLEN, inChart(ACNO)) : inChart(ACNO);
            });
        Cursor company(profile_);
        company.first();
        unit.put(profile_, company.number(), profile_.field("ACLEN"), tables::valueOf(ACLEN));
        unit.put(profile_, company.number(), profile_.field("ACPIC"), ACPIC);
    });
    return {};
}

}  // namespace core
