#include "housekeeping/new_year/entry_archive.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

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

// What earlier resets have archived.
struct EarlierRows {
    std::unordered_map<std::string, StoredLines> last;  // that stand together, by header values
    bool endHere = false;                               // and no deleted row behind them
};

// Copies them, with the deleted ones that keep the years apart.
EarlierRows takeOverRows(const Table& JTA, tables::NewTable& to) {
    const StoredFields header(JTA, OfHeader), line(JTA, OfLine);
    EarlierRows earlier;
    std::string before;
    Cursor row(JTA);
    row.showDeleted();
    while (row.next()) {
        to.append(row.record());
        earlier.endHere = !row.record().isDeleted();
        const std::string values = earlier.endHere ? header.of(row.record()) : std::string();
        const bool goesOn = std::exchange(before, values) == values;
        if (!earlier.endHere) continue;
        StoredLines& lines = earlier.last[values];
        if (!goesOn) lines.clear();
        lines.push_back(line.of(row.record()));
    }
    return earlier;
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
    EarlierRows earlier;
    if (JTA) earlier = takeOverRows(JTA, archive);
    for (const auto& [header, lines] : entriesIn(JTH, JTD)) {
        if (lines.empty()) continue;
        const auto last = earlier.last.find(header);
        if (last != earlier.last.end() && areSameLines(last->second, lines)) continue;
        // Or an entry that recurs could be taken from the archive with the lines of both years.
        if (std::exchange(earlier.endHere, false))
            archive.append(
                Record(layout, 0, '*' + std::string(std::size_t(layout->recordLength()) - 1, ' ')));
        for (const std::string& line : lines)
            archive.append(Record(layout, 0, ' ' + header + line));
    }
    archive.putInPlace();
}

}  // namespace housekeeping
