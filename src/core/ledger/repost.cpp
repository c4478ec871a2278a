#include "core/ledger/repost.h"

#include <QHash>
#include <set>
#include <unordered_map>

#include "core/account_map.h"
#include "core/ledger/balances.h"
#include "core/ledger/posted_totals.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Money;
using tables::Record;
using tables::RecordNumber;
using tables::Table;
using tables::Unit;

namespace {

constexpr int ProblemWidth = 80;  // on the report

// Those under one number.
struct Lines {
    QString POST2BOOK;  // empty: of an entry that is not posted
    Money sum;
    std::set<QString> unknownAccounts;

    bool isSound() const { return sum.isZero() && unknownAccounts.empty(); }

    QString problem() const {
        QStringList problems;
        if (!sum.isZero()) problems += "Out of Balance";
        if (!unknownAccounts.empty()) {
            QStringList numbers;
            for (const QString& ACNO : unknownAccounts)
                numbers += ACNO.leftJustified(20);
            problems += "Bad Account Numbers " + numbers.join(", ");
        }
        return problems.join(" AND ").left(ProblemWidth);
    }
};

using Entries = std::unordered_map<QString, Lines>;  // by their number

struct Posting {
    const Lines* entry;
    RecordNumber account;
    Money amount;
};

// Of all lines, whatever comes out about their entries in the end.
std::vector<Posting> postingsOf(const Table& lines, const QHash<QString, QString>& books,
                                const AccountMap<RecordNumber>& chart, Entries& entries) {
    const Field &HTNO = lines.field("HTNO"), &ACNO = lines.field("ACNO"), &AMT = lines.field("AMT");
    std::vector<Posting> postings;
    for (Cursor line(lines); line.next();) {
        const QString number = line.text(HTNO);
        const auto [found, isFirst] = entries.try_emplace(number);
        Lines& entry = found->second;
        if (isFirst) entry.POST2BOOK = books.value(number);
        const Money amount = line.money(AMT);
        entry.sum += amount;
        if (const RecordNumber* account = chart.find(line.text(ACNO)))
            postings.push_back({&entry, *account, amount});
        else
            entry.unknownAccounts.insert(line.text(ACNO));
    }
    return postings;
}

}  // namespace

std::vector<NotPosted> repost(const QString& stem, EntryKind kind,
                              const std::function<void(RepostStep)>& atStep) {
    if (atStep) atStep(RepostStep::Opening);
    const Table accounts = openMember(stem, Member::COA),
                headers = openMember(stem, headersOf(kind)),
                lines = openMember(stem, linesOf(kind));
    const int bookCount = booksKept(openMember(stem, Member::COPRO));
    Numbered<const Field*, 3> columns;
    for (int book = 1; book <= 3; ++book)
        columns[book] = &accounts.field((isCash(kind) ? "TR" : "JE") + QByteArray::number(book));

    std::vector<NotPosted> notPosted;
    Unit::run(accounts, [&](Unit& unit) {
        if (atStep) atStep(RepostStep::Removing);
        // The accounts come first: the unit notices whoever posts to them from now on.
        AccountMap<RecordNumber> chart(maskOf(accounts));
        RecordNumber last = 0;
        unit.each(accounts, [&](const Record& account) {
            last = account.number();
            RecordNumber& first = chart[account.text(accounts.field("ACNO"))];
            if (first == 0) first = last;
        });
        if (atStep) atStep(RepostStep::Posting);
        Entries entries;
        std::vector<Numbered<Money, 3>> posted(last + 1);  // by the account's record
        for (const auto& [entry, account, amount] :
             postingsOf(lines, booksOfEntries(headers), chart, entries))
            if (entry->isSound())
                for (int book = 1; book <= bookCount; ++book)
                    if (isPostedTo(entry->POST2BOOK, book)) posted[account][book] += amount;
        Balances(accounts, 3).changeAll(unit, [&](Record& account) {
            for (int book = 1; book <= 3; ++book)
                account.set(*columns[book], posted.at(account.number())[book]);
        });

        notPosted.clear();
        for (Cursor header(headers, "REFNO"); header.next();) {
            const Lines& entry = entries[header.text(headers.field("HTNO"))];
            if (entry.isSound()) continue;
            notPosted.push_back({header.text(headers.field("REFNO")),
                                 header.text(headers.field("DESC")), entry.problem()});
            if (!isCash(kind)) unit.put(headers, header.number(), headers.field("STATUS"), false);
        }
    });
    return notPosted;
}

void postToNewBooks(Unit& unit, const QString& stem, int NO_BOOKS) {
    const int kept = booksKept(openMember(stem, Member::COPRO));
    if (NO_BOOKS <= kept) return;

    const Table accounts = openMember(stem, Member::COA);
    unit.each(accounts, [](const Record&) {});  // it notices whoever posts to them from now on
    const auto totals = postedTotals(stem, [](const QString& path) { return Table(path); });
    std::vector<BookFields> newBooks;
    for (int book = kept + 1; book <= NO_BOOKS; ++book)
        newBooks.emplace_back(accounts, book);
    Balances(accounts, NO_BOOKS).changeAll(unit, [&](Record& account) {
        const PostedTotals posted = totals.value(account.number());
        int book = kept;
        for (const BookFields& fields : newBooks) {
            ++book;
            account.set(fields.TR, posted.TR[book]);
            account.set(fields.JE, posted.JE[book]);
        }
    });
}

}  // namespace core
