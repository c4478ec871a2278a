#include "clientfiles/listing/file_list_table.h"

#include <QDir>
#include <QFileInfo>
#include <QSet>
#include <map>

#include "clientfiles/listing/file_facts.h"
#include "clientfiles/listing/file_list_messages.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/configuration/settings.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/cursor.h"
#include "tables/file.h"
#include "tables/memory_file.h"
#include "tables/set_lock.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace clientfiles {

using core::asking;
using core::Member;
using core::settings;
using tables::Cursor;
using tables::Record;
using tables::RecordNumber;
using tables::RowList;
using tables::Table;
using tables::TableError;
using tables::Trouble;
using tables::Unit;
using Part = FileFacts::Part;

namespace {

const QByteArray ShownFields =
    "FILENAME C(40), FOLDER C(80), COMPANY C(40), YR_END D, NO_BOOKS C(1), VERSION C(5), "
    "ENTITY C(15), NOTES C(240), FID C(15), ACCOUNTS N(6), LAST_MODI D";
const std::string StoredFields = ShownFields.toStdString() + ", TIMESTAMP T";

const std::vector<tables::TagSpec> Tags = {
    {"FOLDFILE", "UPPER(ALLTRIM(FOLDER)+ALLTRIM(FILENAME))"},
    {"FILENAME", "FILENAME"},
    {"FOLDER", "FOLDER"},
    {"COMPANY", "UPPER(COMPANY)+DTOS(YR_END)"},
    {.name = "YR_END_D", .key = "DTOS(YR_END)", .descending = true},
    {"YR_END_A", "DTOS(YR_END)"},
    {"ENTITY", "ENTITY"},
    {.name = "LASTMODI_D", .key = "DTOS(LAST_MODI)", .descending = true},
    {"LASTMODI_A", "DTOS(LAST_MODI)"}};

QString alwaysRefreshPath() { return settings().gcSysFiles + "ALWAYS_REFRESH.MEM"; }

// As the tag FOLDFILE has it.
QString storedKeyOf(const QString& path) {
    const tables::CodePage& page = tables::CodePage::windows();
    std::string bytes =
        page.toBytes(core::storedPath(QDir::toNativeSeparators(path))).toStdString();
    for (char& byte : bytes)
        byte = char(page.upper(std::uint8_t(byte)));
    return page.toText(bytes);
}

// The same in any letter case, which the tag knows only of the letters that tables have.
QString keyOf(const QString& path) { return QDir::toNativeSeparators(path).toCaseFolded(); }

QString pathIn(const Record& row, const tables::Field& field) {
    const QString stored = row.text(field);
    return stored.contains(u'%') ? core::pathFromStored(stored) : stored;
}

bool seekFile(Cursor& row, const QString& stem) {
    const QString key = storedKeyOf(stem);
    if (row.seekWhole(key)) return true;
    const qsizetype other = key.indexOf("%U");
    if (other < 0) return false;
    const QString beginning = key.left(other + 2);
    const tables::Field &FOLDER = row.table().field("FOLDER"),
                        &FILENAME = row.table().field("FILENAME");
    for (bool more = row.seek(beginning); more; more = row.next()) {
        const QString path = pathIn(row.record(), FOLDER) + pathIn(row.record(), FILENAME);
        if (keyOf(path) == keyOf(stem)) return true;
        if (!storedKeyOf(path).startsWith(beginning)) break;
    }
    return false;
}

// 0 when the file has no row. One that is listed comes before one that was removed.
enum class Removed { Ignore, Count };
RecordNumber find(const Table& list, const QString& stem, Removed removed = Removed::Ignore) {
    if (!ListedFile::at(stem).fits()) return 0;
    Cursor row(list, "FOLDFILE");
    if (seekFile(row, stem)) return row.number();
    row.showDeleted();
    return removed == Removed::Count && seekFile(row, stem) ? row.number() : 0;
}

tables::Filter isBelow(const Table& list, const QString& folder) {
    return [&field = list.field("FOLDER"), key = keyOf(folder)](const Record& row) {
        return keyOf(pathIn(row, field)).startsWith(key);
    };
}

// Texts of a profile may be longer than the list's, or of another code page.
void put(Record& row, const FileFacts::Values& values) {
    const tables::CodePage& page = row.layout().codePage();
    for (const auto& [name, value] : values) {
        const tables::Field& field = row.layout().field(name);
        if (const auto* text = std::get_if<QString>(&value))
            row.set(field, page.toText(page.toBytes(text->left(field.width)).toStdString()));
        else
            row.set(field, value);
    }
}

void eraseListFiles(const QString& pattern) {
    const QString path = FileListTable::path();
    tables::retrying([&] {
        // Refused while somebody has it open, who would go on writing to a file without a name.
        using tables::File;
        if (FileListTable::exists())
            File::open(path, File::Access::ReadWrite, File::Sharing::Exclusive);
        tables::removeFile(tables::setOf(path).sideFile);
        const QDir folder(settings().gcSysFiles);
        for (const QString& name : folder.entryList({pattern}, QDir::Files))
            tables::removeFile(folder.filePath(name));
    });
}

// Throws Damaged when it lacks a field, a tag or records.
Table openWhole() {
    Table table(FileListTable::path());
    if (!table.isWhole()) throw TableError(Trouble::Damaged, table.path(), "records are missing");
    for (const tables::Field& field : tables::parseFields(StoredFields))
        if (table.field(field.name).type != field.type)
            throw TableError(Trouble::Damaged, table.path(), "this is not a whole file list");
    for (const tables::TagSpec& tag : Tags)
        Cursor(table, tag.name).first();
    return table;
}

}  // namespace

// One walk over client files. They are read first, which takes its time and may wait for a person; then
// the list is written at once, so that a colleague never sees it half refreshed.
class FileListTable::Pass {
   public:
    explicit Pass(FileListTable& list) : list_(list) {}

    // What becomes of a file that is not listed when the pass ends.
    enum class Unlisted { Stays, IsAdded, IsRecalledOrAdded };
    void read(const ListedFile& file, Unlisted unlisted);
    void readQuickly(const ListedFile& file);
    void readFolder(const QString& folder, const std::function<bool(const QString&)>& add);
    void populate(const QString& folder);  // the same without a question
    void readOtherFolders(const std::function<bool(const ListedFile&)>& remove);
    void finish();

    ChartTroubles charts;

   private:
    struct Change {
        ListedFile file;
        Unlisted unlisted;
        FileFacts::Values values;
        bool isComplete = true;  // false: better than an empty row, but not than an older one
    };
    std::vector<ListedFile> listed(const QString& folder, bool inside) const;
    void write(Unit& unit, const Change& change) const;

    FileListTable& list_;
    std::vector<Change> changes_;
    QStringList gone_, tooLong_;
};

void FileListTable::Pass::read(const ListedFile& file, Unlisted unlisted) {
    if (!file.fits()) return tooLong_.append(file.stem());
    const FileFacts profile = FileFacts::ofProfile(file.stem());
    if (profile.state == Part::Missing) return;
    Change change{file, unlisted, profile.values};
    if (profile.state == Part::Read) {
        const FileFacts chart = FileFacts::ofChart(file.stem());
        // A colleague has just deleted or renamed the client as a whole.
        if (chart.state == Part::Missing && !core::exists(memberPath(file.stem(), Member::COPRO)))
            return;
        change.values.insert(change.values.end(), chart.values.begin(), chart.values.end());
        change.isComplete = chart.state != Part::OutOfReach;
        charts.damaged |= chart.state == Part::Damaged;
        charts.missing |= chart.state == Part::Missing;
    }
    changes_.push_back(std::move(change));
}

void FileListTable::Pass::readQuickly(const ListedFile& file) {
    const FileFacts profile = FileFacts::ofProfile(file.stem());
    if (profile.state == Part::OutOfReach) return;
    FileFacts chart = FileFacts::ofChart(file.stem());
    if (chart.state == Part::OutOfReach || chart.state == Part::Missing) return;
    if (profile.state == Part::Read)
        chart.values.insert(chart.values.end(), profile.values.begin(), profile.values.end());
    changes_.push_back({file, Unlisted::Stays, std::move(chart.values)});
}

std::vector<ListedFile> FileListTable::Pass::listed(const QString& folder, bool inside) const {
    const QString key = keyOf(folder);
    std::vector<ListedFile> files;
    for (const RowList::Row& row : list_.rows("FOLDFILE"))
        if ((keyOf(row.text("FOLDER")) == key) == inside) files.push_back(ListedFile::of(row));
    return files;
}

void FileListTable::Pass::readFolder(const QString& folder,
                                     const std::function<bool(const QString&)>& add) {
    // Before the folder is read: what a colleague makes meanwhile is not among them.
    const std::vector<ListedFile> before = listed(folder, true);
    const std::optional<QStringList> profiles = profilesIn(folder);
    if (!profiles) return tellUnreachable(folder);
    QSet<QString> found;
    for (const QString& profile : *profiles) {
        const ListedFile file{folder, core::stemOf(profile)};
        found.insert(keyOf(file.FILENAME));
        if (!file.fits() || find(list_.table_, file.stem(), Removed::Count) || add(profile))
            read(file, Unlisted::IsRecalledOrAdded);
    }
    for (const ListedFile& file : before)
        if (!found.contains(keyOf(file.FILENAME))) gone_ += file.stem();
}

void FileListTable::Pass::populate(const QString& folder) {
    const QString populating =
        "POPULATING FILE LIST FOR ZORVANE FILES FOUND IN " + folder + " DATA FOLDER";
    const ProgressNote note(populating);
    readFolder(folder, [&](const QString& profile) {
        asking().notice(populating + "\n\nADDING FILE ... " + profile,
                        core::Asking::Notice::Staying);
        return true;
    });
}

void FileListTable::Pass::readOtherFolders(const std::function<bool(const ListedFile&)>& remove) {
    FileFinder files;
    for (const ListedFile& file : listed(settings().gcDataDir, false)) {
        if (files.exists(memberPath(file.stem(), Member::COPRO)))
            read(file, Unlisted::Stays);
        else if (remove(file))
            gone_ += file.stem();
    }
}

void FileListTable::Pass::write(Unit& unit, const Change& change) const {
    const Table& table = list_.table_;
    const bool recalls = change.unlisted == Unlisted::IsRecalledOrAdded;
    if (const RecordNumber number =
            find(table, change.file.stem(), recalls ? Removed::Count : Removed::Ignore)) {
        if (table.record(number).isDeleted()) unit.recall(table, number);
        if (!change.isComplete) return;
        const Record before = unit.record(table, number);
        Record after = before;
        put(after, change.values);
        if (after.bytes() != before.bytes()) unit.change(table, before, after);
    } else if (change.unlisted != Unlisted::Stays) {
        Record row = table.newRecord();
        row.set(table.field("FILENAME"), core::storedPath(change.file.FILENAME));
        row.set(table.field("FOLDER"), core::storedPath(change.file.FOLDER));
        put(row, change.values);
        unit.append(table, row);
    }
}

void FileListTable::Pass::finish() {
    const Table& table = list_.table_;
    const auto work = [&](Unit& unit) {
        for (const Change& change : changes_)
            write(unit, change);
        for (const QString& stem : gone_)
            if (const RecordNumber number = find(table, stem)) unit.erase(table, number);
    };
    if (!changes_.empty() || !gone_.isEmpty()) Unit::run(table, work);
    list_.llPackFile |= !gone_.isEmpty();
    if (!tooLong_.isEmpty()) tellTooLong(tooLong_);
}

ListedFile ListedFile::of(const RowList::Row& row) {
    return {row.text("FOLDER"), row.text("FILENAME"), row.text("COMPANY"), row.date("YR_END"),
            row.date("LAST_MODI")};
}

ListedFile ListedFile::at(const QString& stem) {
    const QString path = QDir::toNativeSeparators(stem);
    const QString name = QFileInfo(path).fileName();
    return {path.chopped(name.size()), name};
}

bool ListedFile::fits() const {
    return core::storedPath(FILENAME).size() <= FileListTable::NameWidth &&
           core::storedPath(FOLDER).size() <= FileListTable::FolderWidth &&
           FILENAME == FILENAME.trimmed();
}

int firstRowOf(const RowList& rows, const QStringList& stems) {
    const int FOLDER = rows.column("FOLDER"), FILENAME = rows.column("FILENAME");
    for (const QString& stem : stems) {
        const auto found = std::ranges::find_if(rows, [&](const RowList::Row& file) {
            return stem.compare(file.text(FOLDER) + file.text(FILENAME), Qt::CaseInsensitive) == 0;
        });
        if (found != rows.end()) return int(found - rows.begin());
    }
    return 0;
}

QString FileListTable::path() { return settings().gcSysFiles + "ZRV_FILES.DBF"; }

bool FileListTable::exists() { return core::exists(path()); }

FileListTable::FileListTable() : table_(openWhole()) {}

RowList FileListTable::noRows() { return RowList(ShownFields); }

QString FileListTable::firstCompany() const {
    Cursor row(table_, "COMPANY");
    if (!row.first()) return {};
    return pathIn(row.record(), table_.field("FOLDER")) +
           pathIn(row.record(), table_.field("FILENAME"));
}

RowList FileListTable::rows(QByteArrayView tag) const {
    RowList rows = noRows();
    std::vector<const tables::Field*> fields;
    for (const RowList::Column& column : rows.columns())
        fields.push_back(&table_.field(column.name));
    constexpr int Paths = 2;  // the first fields
    rows.reserve(table_.recordCount());
    const auto add = [&](const Record& listed) {
        RowList::Row& row = rows.add(pathIn(listed, *fields[0]),
                                     platform::withSeparator(pathIn(listed, *fields[1])));
        for (int i = Paths; i < int(fields.size()); ++i)
            row.set(i, listed.readableValue(*fields[std::size_t(i)]));
    };
    // Older releases use the same tags, and these two put all capitals before all small letters.
    const bool isByPath = tag == QByteArrayView("FILENAME") || tag == QByteArrayView("FOLDER");
    std::multimap<QString, Record> byPath;
    for (Cursor listed(table_, tag); listed.next();)
        if (isByPath)
            byPath.emplace(pathIn(listed.record(), table_.field(tag)).toUpper(), listed.record());
        else
            add(listed.record());
    for (const auto& [path, listed] : byPath)
        add(listed);
    return rows;
}

int FileListTable::FL_COUNT() {
    const RecordNumber all = table_.recordCount(), listed = table_.liveCount();
    llPackFile |= listed < all;
    return int(listed);
}

bool FileListTable::IN_FILELIST(const QString& file) const {
    return find(table_, core::stemOf(file)) != 0;
}

int FileListTable::HOWMANY_UM(const QString& folder) const {
    const QStringList profiles = profilesIn(folder).value_or(QStringList());
    return int(std::ranges::count_if(
        profiles, [&](const QString& profile) { return !IN_FILELIST(folder + profile); }));
}

void FileListTable::ADD_FILE(const QString& file) {
    if (IN_FILELIST(file)) return;
    Pass pass(*this);
    pass.read(ListedFile::at(platform::inCapitals(core::stemOf(file))), Pass::Unlisted::IsAdded);
    pass.finish();
}

void FileListTable::ADD_FOLDER(const QString& folder) {
    const ProgressNote note("ADDING FILES FROM FOLDER:  " + folder);
    Pass pass(*this);
    for (const QString& profile : profilesIn(folder).value_or(QStringList()))
        pass.read({folder, core::stemOf(profile)}, Pass::Unlisted::IsAdded);
    pass.finish();
}

void FileListTable::addrestoredfiles(const QString& folder) {
    Pass pass(*this);
    pass.populate(folder);
    pass.finish();
}

void FileListTable::readAgain(const QString& stem) {
    if (!find(table_, stem)) return;
    Pass pass(*this);
    pass.read(ListedFile::at(stem), Pass::Unlisted::Stays);
    pass.finish();
}

void FileListTable::remove(const QString& stem) {
    Unit::run(table_, [&](Unit& unit) {
        if (const RecordNumber number = find(table_, stem)) unit.erase(table_, number);
    });
}

int FileListTable::countBelow(const QString& folder) const {
    Cursor row(table_);
    row.setFilter(isBelow(table_, folder));
    int count = 0;
    while (row.next())
        ++count;
    return count;
}

void FileListTable::removeBelow(const QString& folder) {
    Unit::run(table_, [&](Unit& unit) {
        Cursor row(table_);
        row.setFilter(isBelow(table_, folder));
        while (row.next())
            unit.erase(table_, row.number());
    });
}

void FileListTable::rename(const QString& stem, const QString& newName) {
    Unit::run(table_, [&](Unit& unit) {
        const RecordNumber number = find(table_, stem);
        if (!number) return;
        // The row of a client that had this name, and is gone.
        const RecordNumber stale = find(table_, ListedFile::at(stem).FOLDER + newName);
        if (stale && stale != number) unit.erase(table_, stale);
        unit.put(table_, number, table_.field("FILENAME"), core::storedPath(newName));
    });
}

void FileListTable::FL_QUICKREFRESH() {
    const ProgressNote note("QUICK REFRESH OF FILE LISTING DATA");
    const tables::Field &FOLDER = table_.field("FOLDER"), &FILENAME = table_.field("FILENAME"),
                        &TIMESTAMP = table_.field("TIMESTAMP");
    Pass pass(*this);
    FileFinder files;
    for (Cursor row(table_); row.next();) {
        const ListedFile file{pathIn(row.record(), FOLDER), pathIn(row.record(), FILENAME)};
        // Not only later ones: a clock or a time zone may have gone back.
        const auto written = files.lastWrite(memberPath(file.stem(), Member::COA));
        if (written && written != timeIn(row.record(), TIMESTAMP)) pass.readQuickly(file);
    }
    pass.finish();
}

void FileListTable::FL_REFRESH(Folders option, const Questions& ask) {
    Pass pass(*this);
    if (option != Folders::Others) {
        const ProgressNote note("REFRESHING FILE LIST FOR DATA FILES FOUND IN " +
                                settings().gcDataDir + " DATA FOLDER");
        pass.readFolder(settings().gcDataDir, ask.add);
    }
    if (option != Folders::Data) {
        const ProgressNote note("REFRESHING FILE LIST FOR DATA FILES IN OTHER FOLDERS");
        pass.readOtherFolders(ask.remove);
    }
    pass.finish();
    tellAfterRefresh(pass.charts);
}

bool FileListTable::FL_CLEANUP(bool showMessages) {
    if (table_.liveCount() == table_.recordCount()) {
        if (showMessages) tellNothingToClean();
        return true;
    }
    if (showMessages)
        asking().notice("ATTEMPTING TO CLEAN FILE LISTING", core::Asking::Notice::Staying);
    bool isCleaned = true;
    table_.close();
    try {
        const tables::NoQuestions silently;
        tables::packTable(path());
        FL_REINDEX();
    } catch (const TableError&) {
        isCleaned = false;
    }
    asking().clearNotice();
    table_ = Table(path());
    if (!isCleaned && showMessages) tellNotCleaned();
    return isCleaned;
}

void MAKE_FILELIST() {
    const ProgressNote note("CREATING FILE LISTING TABLE");
    eraseListFiles("ZRV_FILES.DBF");
    tables::createTable(FileListTable::path(), *tables::Layout::parse(StoredFields), Tags);
}

void POPULATE_FILELIST() {
    FileListTable list;
    FileListTable::Pass pass(list);
    pass.populate(settings().gcDataDir);
    pass.readOtherFolders([](const ListedFile&) { return true; });
    pass.finish();
    tellAfterFilling(pass.charts);
}

void FL_PACKFILE() {
    try {
        const tables::NoQuestions silently;
        tables::packTable(FileListTable::path());
    } catch (const TableError&) {
        // The removed rows wait for another time.
    }
}

void FL_REINDEX() {
    tables::changeFields(FileListTable::path(), tables::parseFields(StoredFields),
                         tables::Cut::Numbers, &Tags);
}

std::optional<FileListTable> openFileList() {
    if (!FileListTable::exists()) {
        MAKE_FILELIST();
        // First: the program may end while a notice of the filling stands.
        setAlwaysRefreshed(true);
        POPULATE_FILELIST();
    }
    try {
        return FileListTable();
    } catch (const TableError& error) {
        if (!isDamage(error.trouble)) throw;
    }
    if (!agreeToMakeAnew()) return {};
    eraseListFiles("ZRV_FILES.*");
    MAKE_FILELIST();
    POPULATE_FILELIST();
    return FileListTable();
}

void ADD_FILE(const QString& file) {
    if (!FileListTable::exists()) return;
    try {
        const tables::NoQuestions silently;
        FileListTable list;
        // It may have replaced one that is listed.
        list.IN_FILELIST(file) ? list.readAgain(core::stemOf(file)) : list.ADD_FILE(file);
    } catch (const TableError&) {
        // The client file is made all the same, and the File Listing offers to add the selected one.
    }
}

void readAgain(const QString& stem) {
    try {
        const tables::NoQuestions silently;
        FileListTable().readAgain(stem);
    } catch (const TableError&) {
        // There is no list, or the row waits for a full refresh.
    }
}

bool isAlwaysRefreshed() { return core::exists(alwaysRefreshPath()); }

void setAlwaysRefreshed(bool llAlways_Refresh) {
    if (!llAlways_Refresh) return tables::removeFile(tables::actualPath(alwaysRefreshPath()));
    tables::MemoryFile flag;
    flag.set("llAlways_Refresh", true);
    flag.write(alwaysRefreshPath());
}

}  // namespace clientfiles
