#include "core/entry.h"

#include "core/dates.h"

namespace core {

std::vector<Posting> postingsOf(const Entry& entry, const QString& cash_account) {
    std::vector<Posting> postings;
    // A receipt debits the bank and credits the accounts it is for; a disbursement does the opposite.
    const bool isReceipt = entry.kind == EntryKind::Receipt;
    if (isCash(entry.kind))
        postings.push_back({cash_account, isReceipt ? entry.AMT : -entry.AMT, entry.DESC});
    for (const EntryLine& line : entry.lines)
        if (isCash(entry.kind) || !line.amount.isZero())
            postings.push_back({line.ACNO, isReceipt ? -line.amount : line.amount, line.DESC});
    return postings;
}

QDate firstDayOfYear(const QDate& yr_end) { return IDD(yr_end, 'Y', 'B', 1, 'Y').addDays(1); }

}  // namespace core
