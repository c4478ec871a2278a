#include "accounts/behind_account.h"

#include "accounts/group_codes.h"
#include "core/accounts.h"
#include "core/book_fields.h"
#include "core/client/selected_client.h"
#include "core/ledger/account_numbers.h"
#include "tables/query.h"

namespace accounts {

using core::Member;
using core::selectedClient;
using tables::Cursor;
using tables::Field;
using tables::Link;
using tables::Money;
using tables::Record;
using tables::RecordNumber;
using tables::RowList;
using tables::Table;

namespace {

Table open(Member member) { return core::openMember(selectedClient().gcFileSelected, member); }

// An older release may have given a number twice. What names it means the first account.
bool isMeantByNumber(const Table& COA, const Record& account) {
    const std::optional<Record> meant = core::findAccount(COA, textOf(account, "ACNO"));
    return meant && meant->number() == account.number();
}

// A table that a colleague has for himself says nothing, and keeps nobody from his work.
bool isNamedIn(Member member, const QString& ACNO) {
    try {
        const tables::NoQuestions onTheSide;
        return core::isNamedInLines(selectedClient().gcFileSelected, ACNO, {member});
    } catch (const tables::TableError&) {
        return false;
    }
}

// A book that the client has given up may come back, with its beginning balances as they are now.
QStringList lostInOtherBooks(const Table& COA, const Record& account) {
    QStringList lost;
    for (int book = selectedClient().gnNO_BOOKS + 1; book <= selectedClient().gcBT.count; ++book) {
        const Field& BB = core::BookFields(COA, book).BB;
        if (account.isReadable(BB) && account.money(BB).isZero()) continue;
        lost += QString(
                    "It has a beginning balance in book %1, which this client no longer keeps.  "
                    "That book will be out of balance if you add it again.")
                    .arg(book);
    }
    return lost;
}

// But for the ending balances, which the program corrects by itself.
bool isAsShown(const Record& shown, const Record& now) {
    return std::ranges::all_of(now.layout().fields(), [&](const Field& field) {
        return field.name.startsWith("EB") || sameValue(shown, now, field);
    });
}

}  // namespace

QString numberAndName(const Record& account) {
    return textOf(account, "ACNO").trimmed() + " - " + textOf(account, "ACNA").trimmed();
}

RowList cashLinesOf(const Record& account) {
    const Table CTD = open(Member::CTD);
    Cursor line(CTD);
    const Link header(line, "HTNO", open(Member::CTH));
    RowList lines = select(line, {"AMT, DESC", {"JCODE, DATE, REFNO, PAYEE, POST2BOOK", header}},
                           core::namesAccount(open(Member::COA), textOf(account, "ACNO"), CTD));
    lines.sort("DATE, REFNO");
    return lines;
}

RowList journalLinesOf(const Record& account) {
    const Table JTD = open(Member::JTD);
    const Field& AMT = JTD.field("AMT");
    Cursor line(JTD);
    const Link entry(line, "HTNO", open(Member::JTH));
    const Field &STATUS = entry.table().field("STATUS"),
                &POST2BOOK = entry.table().field("POST2BOOK");
    RowList lines = select(
        line,
        {"HTNO",
         {"REFNO, DESC, DATE, JCODE, NOTES", entry},
         {"POST2BOOK C(3)",
          [&](const Record&) {
              return entry->flag(STATUS) ? entry->text(POST2BOOK) : QString("000");
          }},
         {"DEBIT N(17,2)", [&](const Record& r) { return std::max(r.money(AMT), Money()); }},
         {"CREDIT N(17,2)", [&](const Record& r) { return std::max(-r.money(AMT), Money()); }}},
        core::namesAccount(open(Member::COA), textOf(account, "ACNO"), JTD));
    lines.sort("HTNO");
    return lines;
}

RowList groupedWith(const Record& account, int set) {
    const Table COA = open(Member::COA);
    std::vector<tables::Selected> columns = {"ACNO, ACNA, ACTYPE"};
    for (int book = 1; book <= selectedClient().gnNO_BOOKS; ++book) {
        const core::BookFields fields(COA, book);
        columns.emplace_back(fields.BB.name + ", " + fields.EB.name);
        columns.emplace_back(
            "TB" + QByteArray::number(book) + " N(17,2)",
            [fields](const Record& r) { return r.money(fields.BB) + r.money(fields.TR); });
    }
    const tables::Filter isItself = core::namesAccount(COA, textOf(account, "ACNO"), COA);
    const Field& group = COA.field(groupOf(set));
    const QString code = textOf(account, groupOf(set)).trimmed();
    RowList others = select(COA, columns, [&](const Record& other) {
        return other.text(group).trimmed() == code && !isItself(other);
    });
    others.sort("ACNO");
    return others;
}

bool hasActivity(const Table& COA, RecordNumber number) {
    const Record account = COA.record(number);
    for (int book = 1; book <= selectedClient().gnNO_BOOKS; ++book) {
        const core::BookFields fields(COA, book);
        for (const Field* amount : {&fields.BB, &fields.TR, &fields.JE})
            if (!account.isReadable(*amount) || !account.money(*amount).isZero()) return true;
    }
    return isMeantByNumber(COA, account) &&
           core::isNamedInLines(selectedClient().gcFileSelected, textOf(account, "ACNO"));
}

QString whatNeeds(const Table& COA, RecordNumber number) {
    const Record account = COA.record(number);
    QStringList needs = lostInOtherBooks(COA, account);
    if (!isMeantByNumber(COA, account)) return needs.join("\n\n");
    const QString ACNO = textOf(account, "ACNO");
    if (isNamedIn(Member::JRLS, ACNO))
        needs += "It is the bank account of a journal, which will need another one.";
    if (isNamedIn(Member::ACCLOSE, ACNO))
        needs +=
            "The profit or loss of the year is closed to it.  You will need another closing "
            "account before you can reset for a new year.";
    return needs.join("\n\n");
}

bool eraseAccount(const Table& COA, RecordNumber account, const Record* shown) {
    // Opened beforehand: no question about a busy file can be asked within a unit.
    const Table lines[] = {open(Member::CTD), open(Member::JTD)};
    bool stays = false;
    tables::Unit::run(COA, [&](tables::Unit& unit) {
        const Record now = unit.record(COA, account);
        stays = false;
        if (now.isDeleted()) return;
        stays = (shown && !isAsShown(*shown, now)) || hasActivity(COA, account);
        if (!stays) unit.erase(COA, account);
    });
    return !stays;
}

}  // namespace accounts
