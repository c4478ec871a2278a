#include "core/ledger/entry.h"

#include <algorithm>

#include "core/accounts.h"
#include "core/dates.h"

namespace core {

using tables::Money;

namespace {

// A receipt debits the bank and credits the accounts it is for; a disbursement does the opposite.
Money bankAmount(const Entry& entry) {
    return entry.kind == EntryKind::Receipt ? entry.AMT : -entry.AMT;
}

EntryLine turned(EntryKind kind, EntryLine line) {
    if (kind == EntryKind::Receipt) line.AMT = -line.AMT;
    return line;
}

}  // namespace

Money sumOf(const std::vector<EntryLine>& lines) {
    Money sum;
    for (const EntryLine& line : lines)
        sum += line.AMT;
    return sum;
}

std::size_t bankLineOf(const Entry& entry, const QString& cash_account) {
    // The bank's line is written first. When the amounts tell that it isn't that one, it can only be
    // known by the account; the journal may have got another one since.
    if (!entry.lines.empty() && entry.lines.front().AMT == bankAmount(entry)) return 0;
    const auto isBank = [&](const EntryLine& line) {
        return isSameAccount(line.ACNO, cash_account);
    };
    return std::size_t(std::ranges::find_if(entry.lines, isBank) - entry.lines.begin());
}

QString bankAccountOf(const Entry& entry, const QString& cash_account) {
    const std::size_t bank = bankLineOf(entry, cash_account);
    return bank < entry.lines.size() ? entry.lines[bank].ACNO : cash_account;
}

std::vector<EntryLine> distributionOf(const Entry& entry, const QString& cash_account) {
    const std::size_t bank = bankLineOf(entry, cash_account);
    std::vector<EntryLine> distribution;
    for (std::size_t i = 0; i < entry.lines.size(); ++i)
        if (i != bank) distribution.push_back(turned(entry.kind, entry.lines[i]));
    return distribution;
}

void distribute(Entry& entry, const QString& cash_account,
                const std::vector<EntryLine>& distribution) {
    entry.lines = {{cash_account, bankAmount(entry), entry.DESC}};
    for (const EntryLine& line : distribution)
        entry.lines.push_back(turned(entry.kind, line));
}

QDate firstDayOfYear(const QDate& yr_end) { return IDD(yr_end, 'Y', 'B', 1, 'Y').addDays(1); }

}  // namespace core
