#include "core/ledger/posted_totals.h"

#include <algorithm>

#include "core/account_map.h"
#include "core/client/client_tables.h"
#include "core/ledger/entry.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Money;
using tables::RecordNumber;
using tables::Table;

namespace {

using Totals = QHash<RecordNumber, PostedTotals>;

AccountMap<RecordNumber> recordsOf(const Table& accounts, const Table& profile) {
    AccountMap<RecordNumber> records(maskIn(profile));
    const Field& ACNO = accounts.field("ACNO");
    for (Cursor account(accounts); account.next();)
        if (RecordNumber& first = records[account.text(ACNO)]; first == 0) first = account.number();
    return records;
}

void addLines(const Table& headers, const Table& lines, const AccountMap<RecordNumber>& records,
              Numbered<Money, 3> PostedTotals::*totals, int alsoTo, Totals& sums) {
    const QHash<QString, QString> books = booksOfEntries(headers);
    const Field &htno = lines.field("HTNO"), &acno = lines.field("ACNO"), &amt = lines.field("AMT");
    Cursor line(lines);
    while (line.next()) {
        const QString postedTo = books.value(line.text(htno));
        if (postedTo.isEmpty() || (alsoTo && !isPostedTo(postedTo, alsoTo))) continue;
        const RecordNumber* account = records.find(line.text(acno));
        if (!account) continue;
        auto& sum = sums[*account].*totals;
        for (int book = 1; book <= sum.count; ++book)
            if (isPostedTo(postedTo, book)) sum[book] += line.money(amt);
    }
}

}  // namespace

QHash<QString, QString> booksOfEntries(const Table& headers) {
    QHash<QString, QString> books;
    const Field &htno = headers.field("HTNO"), &post2book = headers.field("POST2BOOK");
    const Field* status = headers.findField("STATUS");  // journal entries have one
    Cursor header(headers);
    while (header.next())
        if ((!status || header.flag(*status)) && !books.contains(header.text(htno)))
            books.insert(header.text(htno), header.text(post2book));
    return books;
}

int booksKept(const Table& profile) {
    Cursor company(profile);
    if (!company.first()) return 3;
    return std::clamp(int(company.integer(profile.field("NO_BOOKS"))), 1, 3);
}

Totals postedTotals(const QString& stem, const OpenTable& open, int alsoTo) {
    const auto member = [&](Member table) { return open(memberPath(stem, table)); };
    const AccountMap<RecordNumber> records = recordsOf(member(Member::COA), member(Member::COPRO));
    Totals sums;
    addLines(member(Member::CTH), member(Member::CTD), records, &PostedTotals::TR, alsoTo, sums);
    addLines(member(Member::JTH), member(Member::JTD), records, &PostedTotals::JE, alsoTo, sums);
    return sums;
}

}  // namespace core
