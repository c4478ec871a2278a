#include "housekeeping/new_year/entry_archive.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include "core/ledger/archived_entries.h"
#include "tables/cursor.h"
#include "tables/new_table.h"

namespace housekeeping {

namespace {

using tables::Cursor;
using tables::Field;
using tables::Layout;
using tables::Record;
using tables::Table;

constexpr char ArchiveFields[] =
    "JCODE C(2), REFNO C(15), POST2BOOK C(3), DESC C(60), NOTES C(250), ACNO C(20), AMT N(17,2)";
constexpr std::initializer_list<const char*> OfHeader = {"JCODE", "REFNO", "POST2BOOK", "DESC",
                                                         "NOTES"};
constexpr std::initializer_list<const char*> OfLine = {"ACNO", "AMT"};

// Some fields of a table as they are stored, one behind the other: a row of the archive is those of a
// header and those of a line.
class StoredFields {
   public:
    StoredFields(const Table& table, std::initializer_list<const char*> names) {
        for (const char* name : names)
            fields_.push_back(&table.field(name));
    }
    std::string of(const Record& record) const {
        std::string bytes;
        for (const Field* field : fields_) {
            const std::size_t end = bytes.size() + std::size_t(field->width);
            bytes += record.stored(*field);
            bytes.resize(end, ' ');
        }
        return bytes;
    }

   private:
    std::vector<const Field*> fields_;
};

using StoredLines = std::vector<std::string>;

// The archive knows no number: entries with the same header values are one there.
struct ClosedEntry {
    std::string header;
    StoredLines lines;
};

std::deque<ClosedEntry> entriesIn(const Table& JTH, const Table& JTD) {
    const StoredFields header(JTH, OfHeader), line(JTD, OfLine);
    std::deque<ClosedEntry> entries;
    std::unordered_map<std::string, ClosedEntry*> byHeader, byNumber;
    const Field &number = JTH.field("HTNO"), &HTNO = JTD.field("HTNO");
    for (Cursor row(JTH); row.next();) {
        const std::string values = header.of(row.record());
        ClosedEntry*& entry = byHeader[values];
        if (!entry) entry = &entries.emplace_back(ClosedEntry{values, {}});
        // Of two headers with one number, the first has the lines.
        byNumber.try_emplace(std::string(row.record().stored(number)), entry);
    }
    for (Cursor row(JTD); row.next();)
        if (const auto entry = byNumber.find(std::string(row.record().stored(HTNO)));
            entry != byNumber.end())
            entry->second->lines.push_back(line.of(row.record()));
    return entries;
}

// Copies what earlier resets have archived, with the deleted rows that keep the years apart. Answers, by
// header values, the lines that were archived last and stand together.
std::unordered_map<std::string, StoredLines> takeOverRows(const Table& JTA, tables::NewTable& to) {
    const StoredFields header(JTA, OfHeader), line(JTA, OfLine);
    std::unordered_map<std::string, StoredLines> last;
    std::string before;
    Cursor row(JTA);
    row.showDeleted();
    while (row.next()) {
        to.append(row.record());
        const bool isMark = row.record().isDeleted();
        const std::string values = isMark ? std::string() : header.of(row.record());
        const bool goesOn = std::exchange(before, values) == values;
        if (isMark) continue;
        StoredLines& lines = last[values];
        if (!goesOn) lines.clear();
        lines.push_back(line.of(row.record()));
    }
    return last;
}

bool areSameLines(StoredLines some, StoredLines others) {
    std::ranges::sort(some);
    std::ranges::sort(others);
    return some == others;
}

bool hasSameFields(const Layout& one, const Layout& other) {
    return one.recordLength() == other.recordLength() &&
           std::ranges::equal(one.fields(), other.fields(), [](const Field& a, const Field& b) {
               return a.name == b.name && a.width == b.width;
           });
}

}  // namespace

void writeEntryArchive(const QString& path, const Table& JTA, const Table& JTH, const Table& JTD) {
    const auto layout = std::make_shared<const Layout>(
        Layout::parse(ArchiveFields)->inCodePageOf((JTA ? JTA : JTH).layout()));
    if (JTA && !hasSameFields(JTA.layout(), *layout))
        throw tables::TableError(tables::Trouble::Damaged, JTA.path(),
                                 "it is no table of archived journal entries");
    tables::NewTable archive(path, layout);
    std::unordered_map<std::string, StoredLines> earlier;
    if (JTA) earlier = takeOverRows(JTA, archive);
    std::deque<ClosedEntry> entries = entriesIn(JTH, JTD);
    std::erase_if(entries, [&](const ClosedEntry& entry) {
        const auto last = earlier.find(entry.header);
        return entry.lines.empty() ||
               (last != earlier.end() && areSameLines(last->second, entry.lines));
    });

    std::size_t rows = 0;
    for (const ClosedEntry& entry : entries)
        rows += entry.lines.size();
    if (rows > 0) archive.append(core::yearMark(layout, rows));
    for (const auto& [header, lines] : entries)
        for (const std::string& line : lines)
            archive.append(Record(layout, 0, ' ' + header + line));
    archive.putInPlace();
}

}  // namespace housekeeping
