#include "full_books.h"

#include "core/ledger/entry.h"
#include "tables/unit.h"

namespace bench {

using namespace tables;
using core::EntryKind;
using core::Member;

namespace {

constexpr int LinesOfEntry = 3;

// The lines of makeLine(), made to balance: the third takes what the others leave.
std::int64_t amountOf(const std::vector<Account>& chart, std::int64_t line) {
    if (line % LinesOfEntry != 0) return makeLine(chart, line).amount;
    return -makeLine(chart, line - 1).amount - makeLine(chart, line - 2).amount;
}

void fillEntries(const QString& stem, EntryKind kind, const std::vector<Account>& chart) {
    const Table headers = core::openMember(stem, core::headersOf(kind)),
                lines = core::openMember(stem, core::linesOf(kind));
    const auto digits = [](std::int64_t number) {
        return QString::number(number).rightJustified(5, '0');
    };
    Unit::run(headers, [&](Unit& unit) {
        for (std::int64_t n = 1; n <= Lines; ++n) {
            const TransactionLine line = makeLine(chart, n);
            if (n % LinesOfEntry == 0) {
                Record header = headers.newRecord();
                header.set(headers.field("HTNO"), digits(line.header));
                header.set(headers.field("REFNO"), digits(line.header));
                header.set(headers.field("POST2BOOK"), "110");
                if (kind == EntryKind::JournalEntry) header.set(headers.field("STATUS"), true);
                unit.append(headers, header);
            }
            Record record = lines.newRecord();
            record.set(lines.field("HTNO"), digits(line.header));
            record.set(lines.field("DTNO"), digits(line.number));
            record.set(lines.field("ACNO"), QString::fromStdString(line.account));
            record.set(lines.field("AMT"), Money::fromCents(amountOf(chart, n)));
            unit.append(lines, record);
        }
    });
}

}  // namespace

void makeBooks(const QString& stem, const std::vector<Account>& chart) {
    for (const core::MemberTable& table : core::memberTables())
        core::Make_B(table.member, stem);
    const Table profile = core::openMember(stem, Member::COPRO);
    Record company = profile.newRecord();
    company.set(profile.field("NO_BOOKS"), 1);
    company.set(profile.field("YR_END"), QDate(2024, 12, 31));
    tables::append(profile, company);

    fillChart(core::openMember(stem, Member::COA), chart);
    for (const EntryKind kind : {EntryKind::Receipt, EntryKind::JournalEntry})
        fillEntries(stem, kind, chart);
}

void makeBooks(Database& database, const std::vector<Account>& chart) {
    fillChart(database, chart);
    database.run("BEGIN");
    for (const std::string table : {"ct", "jt"}) {
        database.run("CREATE TABLE " + table +
                     "h (htno INTEGER, refno TEXT, post2book TEXT, status INTEGER);"
                     "CREATE TABLE " +
                     table + "d (htno INTEGER, dtno INTEGER, acno TEXT, amt INTEGER)");
        Statement header(database, "INSERT INTO " + table + "h VALUES (?, ?, '110', 1)");
        Statement line(database, "INSERT INTO " + table + "d VALUES (?, ?, ?, ?)");
        for (std::int64_t n = 1; n <= Lines; ++n) {
            const TransactionLine one = makeLine(chart, n);
            if (n % LinesOfEntry == 0) header.bind(one.header, std::to_string(one.header)).run();
            line.bind(one.header, one.number, one.account, amountOf(chart, n)).run();
        }
        database.run("CREATE INDEX " + table + "h_htno ON " + table + "h (htno);" +
                     "CREATE INDEX " + table + "d_htno ON " + table + "d (htno, dtno)");
    }
    database.run("COMMIT");
}

}  // namespace bench
