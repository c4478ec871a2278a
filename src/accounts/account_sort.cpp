#include "accounts/account_sort.h"

#include <QHash>
#include <QSet>

#include "core/accounts.h"
#include "core/client/selected_client.h"

namespace accounts {

using tables::Field;
using tables::Order;
using tables::Record;
using tables::Value;
using Jump = AccountSort::Jump;

namespace {

constexpr int AccountsInRange = 10;
constexpr int TypeNumberWidth = 5;
// In a key it stands before the type's name or the group code, as they are written.
constexpr QChar Label = u'\x01';

const QString& keyAt(const Order& accounts, int row) {
    return std::get<QString>(accounts.keyAt(std::size_t(row)));
}

QStringView labelAt(const Order& accounts, int row) {
    const QString& key = keyAt(accounts, row);
    return QStringView(key).sliced(key.lastIndexOf(Label) + 1).trimmed();
}

QString padded(const Record& account, const Field& field) {
    return core::accountKey(account.text(field)).leftJustified(field.width);
}

// Null when the name begins with something else than A to Z.
QChar firstLetter(const Order& accounts, int row) {
    const QStringView name = QStringView(keyAt(accounts, row)).trimmed();
    return !name.isEmpty() && name[0] >= u'A' && name[0] <= u'Z' ? name[0] : QChar();
}

int rangeOf(QChar letter, const std::vector<Jump>& jumps) {
    const auto range = std::ranges::find_if(jumps, [=](const Jump& jump) {
        return letter >= jump.text.front() && letter <= jump.text.back();
    });
    return range == jumps.end() ? 0 : int(range - jumps.begin());
}

std::vector<Jump> numberRanges(const Order& accounts) {
    const int count = int(accounts.size());
    std::vector<Jump> jumps;
    for (int first = 0; first < count; first += AccountsInRange) {
        const int last = std::min(first + AccountsInRange, count) - 1;
        QString text = keyAt(accounts, first).trimmed();
        if (last > first) text += " - " + keyAt(accounts, last).trimmed();
        jumps.push_back({text, first});
    }
    return jumps;
}

std::vector<Jump> letterRanges(const Order& accounts) {
    const int count = int(accounts.size());
    bool hasOthers = false;
    for (int row = 0; row < count && !hasOthers; ++row)
        hasOthers = firstLetter(accounts, row).isNull();

    std::vector<Jump> jumps;
    if (hasOthers) jumps.push_back({"#", 0});
    QStringList ranges = {"A - D", "E - H", "I - L", "M - P", "Q - T"};
    ranges += hasOthers ? QStringList{"U - Z"} : QStringList{"U - X", "Y - Z"};
    for (const QString& range : ranges)
        jumps.push_back({range, -1});
    for (int row = 0; row < count; ++row)
        if (int& first = jumps[std::size_t(rangeOf(firstLetter(accounts, row), jumps))].row;
            first < 0)
            first = row;
    return jumps;
}

// One for each label, and again wherever the first `apart` characters of the keys differ.
std::vector<Jump> labels(const Order& accounts, int apart) {
    std::vector<Jump> jumps;
    QSet<std::pair<QStringView, QStringView>> seen;
    QHash<QString, int> firstRows;  // whatever the letter case
    for (int row = 0; row < int(accounts.size()); ++row) {
        const QStringView label = labelAt(accounts, row);
        const std::pair pair(QStringView(keyAt(accounts, row)).left(apart), label);
        if (seen.contains(pair)) continue;
        seen += pair;
        const QString upper = label.toString().toUpper();
        if (!firstRows.contains(upper)) firstRows[upper] = row;
        jumps.push_back({label.toString(), firstRows[upper]});
    }
    return jumps;
}

}  // namespace

QStringList AccountSort::names() {
    QStringList names = {"Account Number", "Account Name", "Account Type"};
    for (const QString& prompt : core::selectedClient().gcGPrompt)
        names += prompt;
    return names;
}

Order::Key AccountSort::key(const tables::Table& COA) const {
    const Field& ACNO = COA.field("ACNO");
    if (place_ == ByNumber || place_ == ByName)
        return [field = place_ == ByName ? COA.field("ACNA") : ACNO](const Record& account) {
            return Value(core::accountKey(account.text(field)));
        };
    if (place_ == ByType)
        return [ACNO, ACTNO = COA.field("ACTNO"),
                ACTYPE = COA.field("ACTYPE")](const Record& account) {
            const QString number = QString::number(account.integer(ACTNO));
            return Value(number.rightJustified(TypeNumberWidth) + padded(account, ACNO) + Label +
                         account.text(ACTYPE));
        };
    const QByteArray name = "G" + QByteArray::number(place_ - ByType);
    return [ACNO, code = COA.field(name), subCode = COA.field(name + "S")](const Record& account) {
        return Value(padded(account, code) + padded(account, subCode) + padded(account, ACNO) +
                     Label + account.text(code));
    };
}

std::vector<Jump> AccountSort::jumps(const Order& accounts) const {
    if (place_ == ByNumber) return numberRanges(accounts);
    if (place_ == ByName) return letterRanges(accounts);
    return labels(accounts, place_ == ByType ? TypeNumberWidth : 0);
}

int AccountSort::jumpOf(const Order& accounts, int row, const std::vector<Jump>& jumps) const {
    if (row < 0) return 0;
    if (place_ == ByNumber) return row / AccountsInRange;
    if (place_ == ByName) return rangeOf(firstLetter(accounts, row), jumps);
    const QString label = labelAt(accounts, row).toString();
    return int(std::ranges::find(jumps, label, &Jump::text) - jumps.begin());
}

}  // namespace accounts
