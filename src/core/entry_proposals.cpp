// What a new entry begins with, and what has to be right before it is saved.
#include <QFileInfo>
#include <QRegularExpression>

#include "core/clock.h"
#include "core/entry_numbers.h"
#include "core/ledger.h"
#include "tables/cursor.h"
#include "tables/file.h"

namespace core {

using tables::Cursor;
using tables::Money;

namespace {

QString firstBooks(int count) { return QString(count, '1').leftJustified(3, '0'); }

// 12345.6 as "12,345.60", for messages.
QString withCommas(Money amount) {
    QString text = amount.toString();
    const qsizetype first = text.startsWith('-') ? 1 : 0;
    for (qsizetype place = text.indexOf('.') - 3; place > first; place -= 3)
        text.insert(place, ',');
    return text;
}

Objection invalidDate(const QString& text) {
    return {Objection::At::Date,
            {.title = "INVALID DATE!", .text = text, .icon = Icon::Exclamation}};
}

struct Words {
    const char* of;       // "for this cash receipt"
    const char* entry;    // "cash receipt"
    const char* earlier;  // as it has always been spelled there
};

Words wordsOf(EntryKind kind) {
    switch (kind) {
        case EntryKind::Receipt:
            return {"for this cash receipt", "cash receipt", "ealier"};
        case EntryKind::Disbursement:
            return {"for this cash disbursement", "cash disbursement", "ealier"};
        case EntryKind::JournalEntry:
            break;
    }
    return {"for the journal entry", "journal entry", "earlier"};
}

}  // namespace

Entry Ledger::proposal(EntryKind kind, const QString& JCODE, const Entry* last) const {
    Entry entry;
    entry.kind = kind;
    entry.JCODE = JCODE;
    const tables::Table& headers = booksOf(kind).headers;
    const tables::Field &refno = headers.field("REFNO"), &jcode = headers.field("JCODE");
    Cursor greatest(headers, "REFNO");

    if (kind == EntryKind::JournalEntry) {
        entry.REFNO = greatest.last() ? next_reference_number(greatest.text(refno)) : "AJE001";
        entry.DATE = std::min(today(), yearEnd_);
        // The file's presence says that a new entry goes to every book.
        const QString toAll = stemOf(accounts_.path()) + ".AJE";
        entry.POST2BOOK = firstBooks(QFileInfo::exists(tables::actualPath(toAll)) ? bookCount_ : 1);
        return entry;
    }

    entry.POST2BOOK = firstBooks(bookCount_);
    if (last) {
        entry.REFNO = next_reference_number(last->REFNO);
        entry.DATE = last->DATE;
        return entry;
    }
    greatest.setFilter(tables::isEqual(jcode, JCODE));
    if (!greatest.last()) {
        entry.DATE = today();
        return entry;
    }
    const QString reference = greatest.text(refno);
    static const QRegularExpression number("^ *0*[1-9]");  // 101 and 12A, not R001
    if (number.match(reference).hasMatch()) entry.REFNO = next_reference_number(reference);
    entry.DATE = greatest.date(headers.field("DATE"));
    return entry;
}

std::vector<Objection> Ledger::check(const Entry& entry) const {
    std::vector<Objection> objections;
    const Words words = wordsOf(entry.kind);
    if (entry.REFNO.trimmed().isEmpty())
        objections.push_back(
            {Objection::At::Reference,
             {.title = "REFERENCE NUMBER NOT ENTERED!",
              .text = QString("You MUST enter a Reference Number %1!").arg(words.of),
              .icon = Icon::Exclamation}});
    else if (entry.DATE > yearEnd_)
        objections.push_back(
            invalidDate(QString("The date of the %1 can not be later than the client's year-end!")
                            .arg(words.entry)));
    else if (!entry.DATE.isValid() || entry.DATE < firstDayOfYear(yearEnd_))
        objections.push_back(
            invalidDate(QString("The date of the %1 can not be %2 than client's current year!")
                            .arg(words.entry, words.earlier)));

    Money sum;
    bool isAccountMissing = false;
    for (const EntryLine& line : entry.lines) {
        sum += line.amount;
        isAccountMissing |= line.ACNO.trimmed().isEmpty();
    }
    if (!isCash(entry.kind)) {
        if (!objections.empty()) return objections;  // one at a time there
        if (!sum.isZero())
            return {
                {Objection::At::Lines,
                 {.title = "JOURNAL ENTRY IS OUT OF BALANCE!",
                  .text = "Your journal entry is out of balance by " + withCommas(sum.absolute()) +
                          " !\n\nYou will need to balance your journal entry before it can be "
                          "saved!",
                  .icon = Icon::Exclamation}}};
        return objections;
    }

    if (isAccountMissing)
        objections.push_back(
            {Objection::At::Lines,
             {.title = "ACCOUNT NUMBERS NOT ENTERED!",
              .text = "You must enter ACCOUNT NUMBERS for all entries in the account distribution "
                      "grid!\n\nMake necessary changes and click SAVE.",
              .icon = Icon::Exclamation}});
    if (sum != entry.AMT)
        objections.push_back(
            {Objection::At::Lines,
             {.title = QString("DISTRIBUTION AMOUNTS DO NOT EQUAL %1 AMOUNT!")
                           .arg(QString(words.entry).toUpper()),
              .text = QString("The amounts entered in the account distribution ( %1 ) do NOT equal "
                              "the %2 amount ( %3 ).")
                          .arg(withCommas(sum), words.entry, withCommas(entry.AMT)),
              .icon = Icon::Stop}});
    return objections;
}

}  // namespace core
