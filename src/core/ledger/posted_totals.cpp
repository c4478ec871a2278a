#include "core/ledger/posted_totals.h"

#include <algorithm>

#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/ledger/entry.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Money;
using tables::Table;

namespace {

void addLines(const Table& headers, const Table& lines, Numbered<Money, 3> PostedTotals::*totals,
              QHash<QString, PostedTotals>& sums) {
    const QHash<QString, QString> books = booksOfEntries(headers);
    const Field &htno = lines.field("HTNO"), &acno = lines.field("ACNO"), &amt = lines.field("AMT");
    Cursor line(lines);
    while (line.next()) {
        const QString postedTo = books.value(line.text(htno));
        if (postedTo.isEmpty()) continue;
        auto& sum = sums[accountKey(line.text(acno))].*totals;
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

QHash<QString, PostedTotals> postedTotals(const QString& stem, const OpenTable& open) {
    const auto member = [&](Member table) { return open(memberPath(stem, table)); };
    QHash<QString, PostedTotals> sums;
    addLines(member(Member::CTH), member(Member::CTD), &PostedTotals::TR, sums);
    addLines(member(Member::JTH), member(Member::JTD), &PostedTotals::JE, sums);
    return sums;
}

}  // namespace core
