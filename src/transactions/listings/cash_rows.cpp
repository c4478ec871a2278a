#include "transactions/listings/cash_rows.h"

#include <QSet>

#include "core/accounts.h"
#include "core/client/selected_client.h"
#include "core/ledger/stored_entries.h"
#include "tables/cursor.h"
#include "transactions/account_names.h"

namespace transactions {

using core::Entry;
using core::Member;
using tables::RowList;
using tables::Table;

namespace {

QStringList ascending(const QSet<QString>& texts) {
    QStringList sorted(texts.begin(), texts.end());
    sorted.sort();
    return sorted;
}

// "1. TX 3. OT"
QString posted(const QString& POST2BOOK, const tables::Record& COPRO) {
    QStringList books;
    for (int book = 1; book <= 3; ++book)
        if (core::isPostedTo(POST2BOOK, book))
            books += QString("%1. %2").arg(book).arg(
                COPRO.text(COPRO.layout().field("BT" + QByteArray::number(book))));
    return books.join(' ');
}

}  // namespace

CashRows::CashRows(const QString& stem, core::EntryKind kind, const QString& JCODE)
    : stem_(stem), kind_(kind), JCODE_(JCODE.trimmed()) {
    const Table JRLS = core::openMember(stem, Member::JRLS),
                COA = core::openMember(stem, Member::COA);
    for (tables::Cursor journal(JRLS); journal.next();)
        if (journal.integer(JRLS.field("TYPE")) == int(kind))
            journals_[journal.text(JRLS.field("JCODE")).trimmed()] = {
                journal.text(JRLS.field("DESC")),
                core::numberInChart(COA, journal.text(JRLS.field("ACNO")))};
}

QString CashRows::journalText() const {
    const Journal journal = journals_.value(JCODE_);
    return JCODE_ + " - " + journal.DESC.trimmed() + " ( Cash A/C# " + journal.ACNO.trimmed() +
           " )";
}

bool CashRows::isListed(const QString& JCODE) const {
    return isAllJournals ? journals_.contains(JCODE.trimmed()) : JCODE.trimmed() == JCODE_;
}

CashRows::Choices CashRows::choices() const {
    const Table CTH = core::openMember(stem_, Member::CTH);
    const tables::Field &JCODE = CTH.field("JCODE"), &REFNO = CTH.field("REFNO"),
                        &PAYEE = CTH.field("PAYEE"), &DATE = CTH.field("DATE");
    QSet<QString> references, payees;
    std::optional<QDate> first;
    QDate last;
    for (tables::Cursor header(CTH); header.next();) {
        if (isListed(header.text(JCODE))) {
            references += header.text(REFNO);
            payees += header.text(PAYEE);
        } else if (!isAllJournals) {
            continue;
        }
        const QDate date = header.date(DATE);
        first = std::min(first.value_or(date), date);
        last = std::max(last, date);
    }
    return {ascending(references), ascending(payees), first.value_or(QDate()), last};
}

CashRows::Entries CashRows::listed(const std::vector<Entry>& all,
                                   const std::optional<QString>& PAYEE) const {
    Entries entries;
    for (const Entry& entry : all)
        if (isListed(entry.JCODE) && (!PAYEE || entry.PAYEE == *PAYEE)) entries.push_back(&entry);
    return entries;
}

RowList CashRows::rowsOf(const Entries& entries) const {
    RowList PRINREPORT(
        "HTNO_A C(5), REFNO C(15), DATE D, PAYEE C(40), AMT_A N(17,2), DESC_A C(40), ACNO C(20), "
        "ACNA C(40), AMT_B N(17,2), DESC_B C(40), HEADER L, POSTED_TO C(17)");
    const tables::Record COPRO = core::profileOf(stem_);
    KnownAccounts chart(core::openMember(stem_, Member::COA));
    QHash<QString, QString> postedTo;
    for (const Entry* entry : entries) {
        if (!postedTo.contains(entry->POST2BOOK))
            postedTo[entry->POST2BOOK] = posted(entry->POST2BOOK, COPRO);
        const std::size_t bank =
            core::bankLineOf(*entry, journals_.value(entry->JCODE.trimmed()).ACNO);
        bool HEADER = true;
        for (std::size_t place = 0; place < entry->lines.size(); ++place) {
            if (place == bank) continue;
            const core::EntryLine& line = entry->lines[place];
            const KnownAccounts::Account& account = chart[line.ACNO];
            PRINREPORT.add(entry->HTNO, entry->REFNO, entry->DATE, entry->PAYEE, entry->AMT,
                           entry->DESC, account.ACNO, account.ACNA, line.AMT, line.DESC,
                           std::exchange(HEADER, false), postedTo[entry->POST2BOOK]);
        }
    }
    return PRINREPORT;
}

RowList CashRows::listing(const Criteria& criteria, Sort sort) const {
    const core::StoredEntries stored(stem_, kind_);
    Entries entries = listed(stored.entries(), criteria.PAYEE);
    std::erase_if(entries, [&](const Entry* entry) {
        return !criteria.dates.holds(entry->DATE) || entry->REFNO < criteria.firstReference ||
               entry->REFNO > criteria.lastReference;
    });
    std::ranges::stable_sort(entries, [sort](const Entry* a, const Entry* b) {
        if (sort == Sort::Date && a->DATE != b->DATE) return a->DATE < b->DATE;
        if (a->REFNO != b->REFNO) return a->REFNO < b->REFNO;
        return a->DATE != b->DATE ? a->DATE < b->DATE : a->HTNO < b->HTNO;
    });
    return rowsOf(entries);
}

RowList CashRows::byAccountAndPayee(const lookups::AccountRange& accounts,
                                    const std::optional<QString>& PAYEE) const {
    const core::StoredEntries stored(stem_, kind_);
    RowList PRINREPORT = rowsOf(listed(stored.entries(), PAYEE));
    PRINREPORT.removeIf([&](const RowList::Row& row) { return !accounts.holds(row.text("ACNO")); });
    for (RowList::Row& row : PRINREPORT)
        row.set("HEADER", true);
    PRINREPORT.sort("ACNO, PAYEE, DATE, HTNO_A");
    return PRINREPORT;
}

}  // namespace transactions
