#include "inspection.h"

#include <QDir>
#include <QDirIterator>
#include <map>

#include "core/accounts.h"
#include "core/book_fields.h"
#include "core/client/client_files.h"
#include "core/ledger/posted_totals.h"
#include "core/ledger/repost.h"
#include "tables/cursor.h"
#include "tables/index_entries.h"
#include "tables/storage/table_file.h"

using core::Member;
using tables::Cursor;
using tables::Money;
using tables::Record;
using tables::Table;

namespace {

// Every field of every record, deleted ones too; and each index beside what the records say.
void readAll(const Table& table, QStringList& faults) {
    const tables::RecordNumber count = table.recordCount();
    std::vector<std::string> records;
    for (tables::RecordNumber number = 1; number <= count; ++number) {
        const Record record = table.record(number);
        for (const tables::Field& field : record.layout().fields())
            record.value(field);
        records.push_back(record.bytes());
    }
    for (const auto& index : table.file().indexes()) {
        index->check();
        for (std::size_t tag = 0; tag < index->tags().size(); ++tag) {
            const tables::IndexFile::Tag& known = index->tags()[tag];
            if (!known.isUnderstood() || known.spec.unique) continue;
            const auto recordAt = [&](tables::RecordNumber number) {
                return records[number - 1].data();
            };
            if (stored(*index, int(tag)) != expected(known, recordAt, count))
                faults += table.path() + ": the tag " + known.spec.name + " is wrong";
        }
    }
}

void compareBalances(const QString& stem, QStringList& faults) {
    const auto sums = core::postedTotals(stem, [](const QString& path) { return Table(path); });
    const Table accounts = core::openMember(stem, Member::COA);
    const int books = core::booksKept(core::openMember(stem, Member::COPRO));
    std::map<QString, int> known;  // a number that stands twice has its lines under one of the two
    const tables::Field& ACNO = accounts.field("ACNO");
    for (Cursor account(accounts); account.next();)
        ++known[core::accountKey(account.text(ACNO))];
    for (Cursor account(accounts); account.next();) {
        const QString number = core::accountKey(account.text(ACNO));
        for (int book = 1; book <= books; ++book) {
            const core::BookFields fields(accounts, book);
            const auto wrong = [&](const char* what, Money is, Money expected) {
                if (is != expected)
                    faults += QString("%1, account %2, book %3: %4 is %5 and should be %6")
                                  .arg(stem, number, QString::number(book), what, is.toString(),
                                       expected.toString());
            };
            const core::PostedTotals posted = sums.value(account.number());
            if (known.at(number) == 1) {
                wrong("TR", account.money(fields.TR), posted.TR[book]);
                wrong("JE", account.money(fields.JE), posted.JE[book]);
            }
            wrong("EB", account.money(fields.EB), fields.balance(account.record()));
        }
    }
}

// Headers and lines belong together, and the lines of each entry come to zero.
void addUpEntries(const QString& stem, core::EntryKind kind, QStringList& faults) {
    const Table headers = core::openMember(stem, core::headersOf(kind)),
                lines = core::openMember(stem, core::linesOf(kind));
    std::map<QString, Money> sums;
    for (Cursor header(headers); header.next();)
        if (const QString HTNO = header.text(headers.field("HTNO"));
            !sums.insert({HTNO, {}}).second)
            faults += headers.path() + ": " + HTNO + " stands twice";
    for (Cursor line(lines); line.next();) {
        const auto entry = sums.find(line.text(lines.field("HTNO")));
        if (entry == sums.end())
            faults += lines.path() + ": a line of no entry, " + line.text(lines.field("HTNO"));
        else
            entry->second += line.money(lines.field("AMT"));
    }
    for (const auto& [HTNO, sum] : sums)
        if (!sum.isZero()) faults += headers.path() + ": " + HTNO + " is there in part";
}

void lookAtClient(const QString& stem, Posting posting, QStringList& faults) {
    core::requireWholeTables(stem);
    for (const core::MemberTable& member : core::memberTables())
        if (QFile::exists(stem + member.extension))
            readAll(core::openMember(stem, member.member), faults);
    for (const core::EntryKind kind : {core::EntryKind::JournalEntry, core::EntryKind::Receipt}) {
        addUpEntries(stem, kind, faults);
        if (posting == Posting::Anew) core::repost(stem, kind);
    }
    compareBalances(stem, faults);
}

void lookAtLog(const QString& path, QStringList& faults) {
    const Table log(path);
    for (Cursor error(log); error.next();)
        faults += QString("%1: %2 %3 in %4, line %5")
                      .arg(path, error.text(log.field("ERRNUM")), error.text(log.field("ERRMSG")),
                           error.text(log.field("PROCEDURE")), error.text(log.field("LINENO")));
}

}  // namespace

QStringList faultsBelow(const QString& folder, Posting posting) {
    const core::ClientTableRules rules;
    tables::setTableRules(&rules);
    QStringList faults, files;
    for (QDirIterator found(folder, QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
         found.hasNext();)
        files += found.next();
    files.sort();
    for (const QString& file : files) {
        const QString name = file.section('/', -1).toUpper();
        try {
            if (name == "CRASH.TXT") faults += file + " is there";
            if (name == "ERRORLOG.DBF" || name == "ERRORLOG.BAK") lookAtLog(file, faults);
            if (name.endsWith(".B1") && !name.startsWith(".~") && core::IS_DATA_FILE(file))
                lookAtClient(core::stemOf(file), posting, faults);
        } catch (const std::exception& error) {
            faults += file + ": " + error.what();
        }
    }
    tables::setTableRules(nullptr);
    return faults;
}
