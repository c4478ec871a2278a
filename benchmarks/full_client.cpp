#include "full_client.h"

#include <stdexcept>

#include "client.h"
#include "core/accounts.h"
#include "core/client/client_files.h"
#include "core/client/client_tables.h"
#include "core/ledger/repost.h"
#include "tables/unit.h"

namespace bench {

namespace {

using namespace tables;
using core::EntryKind;
using core::Member;

constexpr int LinesOfEntry = 3;

QString fiveDigits(int number) { return QString::number(number).rightJustified(5, '0'); }
// They were not opened in the order of their numbers.
QString numberOfAccount(int n) { return QString::number(910'000 + n * 7919 % Accounts); }

void widenNumbers(const QString& stem) {
    const Table COPRO = core::openMember(stem, Member::COPRO);
    Record wider = COPRO.record(1);
    wider.set(COPRO.field("ACLEN"), 6);
    wider.set(COPRO.field("ACPIC"), "999999");
    change(COPRO, COPRO.record(1), wider);
}

// Answers how many it has added.
int addAccounts(const QString& stem) {
    const Table COA = core::openMember(stem, Member::COA);
    const std::vector<Account> models = makeChart();
    const std::vector<core::AccountType> types = core::accountTypes();
    const int own = int(COA.recordCount());
    Unit::run(COA, [&](Unit& unit) {
        for (int n = 0; n < Accounts - own; ++n) {
            const Account& model = models[std::size_t(n)];
            Record account = core::newAccount(COA, types[std::size_t(n) % types.size()]);
            account.set(COA.field("PK"), own + n + 1);
            account.set(COA.field("ACNO"), numberOfAccount(n));
            account.set(COA.field("ACNA"), QString::fromStdString(model.name));
            account.set(COA.field("CASHFLOW"), "O");
            account.set(COA.field("G1"),
                        n % 40 ? QString::fromStdString(model.groups[0]) : QString("FIXED"));
            for (const char* balance : {"BB1", "EB1"})
                account.set(COA.field(balance), Money::fromCents(model.opening));
            unit.append(COA, account);
        }
    });
    return Accounts - own;
}

void addEntries(const QString& stem, EntryKind kind, int accounts, int mostLines) {
    const Table headers = core::openMember(stem, core::headersOf(kind));
    const Table lines = core::openMember(stem, core::linesOf(kind));
    const bool isCash = core::isCash(kind);
    const QString busy = isCash ? "1001" : "1056";
    const int ownHeaders = int(headers.recordCount()), ownLines = int(lines.recordCount());
    Unit::run(headers, [&](Unit& unit) {
        Record header = headers.newRecord(), line = lines.newRecord();
        header.set(headers.field("JCODE"), isCash ? "02" : "01");
        header.set(headers.field("DESC"), "As the client's list says");
        header.set(headers.field("POST2BOOK"), "110");
        if (isCash) header.set(headers.field("AMT"), Money::fromUnits(LinesOfEntry - 1));
        if (!isCash) header.set(headers.field("STATUS"), true);
        for (int HTNO = ownHeaders + 1, DTNO = ownLines; DTNO + 2 * LinesOfEntry <= mostLines;
             ++HTNO) {
            header.set(headers.field("HTNO"), fiveDigits(HTNO));
            header.set(headers.field("REFNO"), "J" + fiveDigits(HTNO));
            header.set(headers.field("DATE"), QDate(2024, 1, 1).addDays(HTNO % 366));
            unit.append(headers, header);
            line.set(lines.field("HTNO"), fiveDigits(HTNO));
            for (int n = 0; n < LinesOfEntry; ++n) {
                line.set(lines.field("DTNO"), fiveDigits(++DTNO));
                line.set(lines.field("ACNO"), n == 0 ? busy : numberOfAccount(DTNO % accounts));
                line.set(lines.field("AMT"), Money::fromUnits(n == 0 ? LinesOfEntry - 1 : -1));
                unit.append(lines, line);
            }
        }
    });
}

}  // namespace

void makeFullClient(const QString& sample, const QString& stem, int lines) {
    core::copyClientFile(sample, stem);
    widenNumbers(stem);
    const int accounts = addAccounts(stem);
    for (const EntryKind kind : {EntryKind::Receipt, EntryKind::JournalEntry}) {
        addEntries(stem, kind, accounts, lines);
        if (!core::repost(stem, kind).empty()) throw std::logic_error("entries are not posted");
    }
}

}  // namespace bench
