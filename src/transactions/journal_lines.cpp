#include "transactions/journal_lines.h"

#include "transactions/account_names.h"

namespace transactions {

using core::EntryLine;
using tables::Money;
using Row = tables::RowList::Row;
using Side = JournalLines::Side;

namespace {

const char* columnOf(Side side) { return side == Side::Debit ? "DEBIT" : "CREDIT"; }
Side otherThan(Side side) { return side == Side::Debit ? Side::Credit : Side::Debit; }

EntryLine lineOf(const Row& row) {
    return {row.text("ACNO"), row.money("DEBIT") - row.money("CREDIT")};
}

bool isEmpty(const Row& row) { return row.money("DEBIT").isZero() && row.money("CREDIT").isZero(); }

void setAmount(Row& row, Money AMT) {
    row.set("DEBIT", std::max(AMT, Money()));
    row.set("CREDIT", std::max(-AMT, Money()));
}

}  // namespace

void JournalLines::load(const std::vector<EntryLine>& lines) {
    tables::RowList loaded(JE_CURSOR.columns());  // a name that cannot be read changes nothing
    for (const EntryLine& line : lines)
        setAmount(loaded.add(line.ACNO, shownName(line.ACNO)), line.AMT);
    while (loaded.size() < fixedLines_)
        setAmount(loaded.add("", ""), {});
    loaded.setCurrent(0);
    JE_CURSOR = std::move(loaded);
}

std::vector<EntryLine> JournalLines::lines() const {
    std::vector<EntryLine> lines;
    std::ranges::transform(JE_CURSOR, std::back_inserter(lines), lineOf);
    return lines;
}

Money JournalLines::total(Side side) const { return JE_CURSOR.sum(columnOf(side)); }

std::optional<QString> JournalLines::nameOf(const QString& ACNO) const {
    return accountName(COA, ACNO);
}

QString JournalLines::shownName(const QString& ACNO) const { return shownAccountName(COA, ACNO); }

EntryLine JournalLines::currentLine() const {
    return JE_CURSOR.isEmpty() ? EntryLine() : lineOf(JE_CURSOR[JE_CURSOR.current()]);
}

Money JournalLines::offer(Side side) const {
    if (!currentLine().AMT.isZero()) return {};
    return std::max(total(otherThan(side)) - total(side), Money());
}

void JournalLines::entered(Side side) {
    const Money amount = current().money(columnOf(side));
    if (!amount.isZero()) setAmount(current(), side == Side::Debit ? amount : -amount);
}

void JournalLines::keepEmptyLine() {
    if (fixedLines_ == 0 && std::ranges::none_of(JE_CURSOR, isEmpty))
        JE_CURSOR.add("", "", Money(), Money());
}

std::optional<std::size_t> JournalLines::lineWanted() {
    const auto free = std::ranges::find_if(JE_CURSOR, [](const Row& row) {
        return isEmpty(row) && row.text("ACNO").trimmed().isEmpty();
    });
    if (free != JE_CURSOR.end()) return std::size_t(free - JE_CURSOR.begin());
    if (fixedLines_ != 0) return {};
    JE_CURSOR.add("", "", Money(), Money());
    return JE_CURSOR.size() - 1;
}

std::optional<std::size_t> JournalLines::nextLine() {
    const std::size_t below = JE_CURSOR.current() + 1;
    return below < JE_CURSOR.size() ? below : lineWanted();
}

}  // namespace transactions
