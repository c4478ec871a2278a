#include "core/ledger/archived_entries.h"

#include <limits>
#include <map>
#include <tuple>

#include "core/accounts.h"
#include "core/client/client_files.h"
#include "core/files.h"
#include "tables/cursor.h"

namespace core {

using tables::Cursor;
using tables::Field;
using tables::Record;
using tables::Table;

namespace {

// No table when nothing has been archived yet.
Table openArchive(const QString& stem) {
    const QString path = ownStem(stem) + ".B6A";
    if (!exists(path)) return {};
    return Table(path, {.readOnly = true});
}

struct Year {
    int number = 0;
    bool isMarked = false;  // else it may be several years

    bool operator==(const Year&) const = default;
};

// Which year the rows are of, as they follow each other.
class Years {
   public:
    explicit Years(const Table& archive) : AMT_(archive.field("AMT")) {}

    void begin(const Record& mark) {
        rows_ = mark.integer(AMT_);
        if (rows_ <= 0) rows_ = std::numeric_limits<std::int64_t>::max();  // it did not count them
        year_ = {year_.number + 1, true};
    }
    const Year& next() {
        if (year_.isMarked && rows_-- == 0) year_ = {year_.number + 1, false};
        return year_;
    }

   private:
    const Field& AMT_;
    std::int64_t rows_ = 0;  // still to come
    Year year_;
};

// The rows with one reference, description and notes, of the latest year that has any.
struct Recurring {
    Year year;
    std::vector<EntryLine> lines = {};
    std::size_t lastRun = 0;  // where the last unbroken run of them begins
    tables::RecordNumber lastRow = 0;
};

// Is it the same accounts again and again, so many at a time, which balance each time?
bool repeatsEvery(const std::vector<EntryLine>& run, std::size_t count) {
    if (run.size() % count != 0) return false;
    tables::Money sum;
    for (std::size_t i = 0; i < run.size(); ++i) {
        sum += run[i].AMT;
        if (!isSameAccount(run[i].ACNO, run[i % count].ACNO)) return false;
        if ((i + 1) % count == 0 && !sum.isZero()) return false;
    }
    return true;
}

std::vector<EntryLine> ofLatestYear(const Recurring& rows) {
    if (rows.year.isMarked) return rows.lines;
    const std::vector run(rows.lines.begin() + std::ptrdiff_t(rows.lastRun), rows.lines.end());
    // Older releases let years follow each other without a break where the journal has no other entry.
    for (std::size_t count = 1; count <= run.size(); ++count)
        if (repeatsEvery(run, count)) return {run.end() - std::ptrdiff_t(count), run.end()};
    return rows.lines;  // it doesn't balance: another entry's lines stand between its own
}

}  // namespace

Record yearMark(const std::shared_ptr<const tables::Layout>& archive, std::size_t rows) {
    Record mark(archive, 0, '*' + std::string(std::size_t(archive->recordLength()) - 1, ' '));
    mark.set(archive->field("AMT"), std::int64_t(rows));
    return mark;
}

bool hasArchivedEntries(const QString& stem) {
    const Table archive = openArchive(stem);
    return archive && archive.recordCount() > 0;
}

std::vector<ArchivedEntry> archivedEntries(const QString& stem, const QString& JCODE) {
    const Table archive = openArchive(stem);
    if (!archive) return {};
    const Field &jcode = archive.field("JCODE"), &refno = archive.field("REFNO"),
                &desc = archive.field("DESC"), &notes = archive.field("NOTES"),
                &acno = archive.field("ACNO"), &amt = archive.field("AMT");
    std::map<std::tuple<QString, QString, QString>, Recurring> found;
    Years years(archive);
    Cursor line(archive);
    line.showDeleted();
    while (line.next()) {
        if (line.record().isDeleted()) {
            years.begin(line.record());
            continue;
        }
        const Year year = years.next();
        if (line.text(jcode) != JCODE) continue;
        Recurring& same = found[{line.text(refno), line.text(desc), line.text(notes)}];
        if (same.year != year) same = {.year = year};
        const tables::RecordNumber row = line.number();
        if (std::exchange(same.lastRow, row) != row - 1) same.lastRun = same.lines.size();
        same.lines.push_back({line.text(acno), line.money(amt)});
    }

    std::vector<ArchivedEntry> entries;
    for (const auto& [name, rows] : found)
        entries.push_back(
            {std::get<0>(name), std::get<1>(name), std::get<2>(name), ofLatestYear(rows)});
    return entries;
}

void takeOver(Entry& entry, const ArchivedEntry& archived, bool llIncludeAmts) {
    entry.DESC = archived.DESC;
    entry.NOTES = archived.NOTES;
    entry.lines = archived.lines;
    if (!llIncludeAmts)
        for (EntryLine& line : entry.lines)
            line.AMT = {};
}

}  // namespace core
