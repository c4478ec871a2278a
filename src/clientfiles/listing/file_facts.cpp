#include "clientfiles/listing/file_facts.h"

#include <QDirIterator>
#include <QFileInfo>
#include <QSet>

#include "core/client/client_tables.h"
#include "core/clock.h"
#include "tables/cursor.h"

namespace clientfiles {

using core::Member;
using tables::Trouble;
using Part = FileFacts::Part;

namespace {

constexpr int DamagedChart = -1, MissingChart = -2;  // instead of the number of accounts

Part stateAfter(Trouble trouble) {
    if (trouble == Trouble::NotFound) return Part::Missing;
    return isDamage(trouble) ? Part::Damaged : Part::OutOfReach;
}

FileFacts read(const QString& stem, Member member,
               FileFacts::Values (*valuesOf)(const tables::Table&)) {
    try {
        const tables::Table table =
            core::openMember(stem, member, {.readOnly = true, .ask = false, .withIndex = false});
        if (!table.isWhole()) return {Part::Damaged, {}};
        return {Part::Read, valuesOf(table)};
    } catch (const tables::TableError& error) {
        return {stateAfter(error.trouble), {}};
    }
}

// Profiles of older releases lack some of the fields.
FileFacts::Values profileValues(const tables::Table& profile) {
    tables::Cursor company(profile);
    const bool isThere = company.first();
    const auto text = [&](const char* name) {
        const tables::Field* field = profile.findField(name);
        return isThere && field ? company.text(*field) : QString();
    };
    const tables::Field* yearEnd = profile.findField("YR_END");
    const bool hasYearEnd = isThere && yearEnd && yearEnd->type == 'D';
    return {{"COMPANY", text("COMPANY")},
            {"YR_END", hasYearEnd ? company.date(*yearEnd) : QDate()},
            {"NO_BOOKS", text("NO_BOOKS").trimmed()},
            {"VERSION", GET_VERSION(profile.layout().recordLength())},
            {"ENTITY", GET_ENTITY(text("ENTITY"))},
            {"FID", text("FID")},
            {"NOTES", text("NOTES")}};
}

FileFacts::Values chartValues(std::int64_t accounts, const QDateTime& written) {
    return {{"ACCOUNTS", tables::valueOf(accounts)},
            {"LAST_MODI", written.date()},
            {"TIMESTAMP", written}};
}

FileFacts::Values chartValues(const tables::Table& chart) {
    // Before the count: what a colleague adds meanwhile is then newer than the row.
    const QDateTime written = chart.lastWrite();
    return chartValues(chart.liveCount(), written);
}

}  // namespace

QString GET_VERSION(int recordSize) {
    static const QHash<int, QString> versions = {{2058, "6.0"}, {1918, "5.0"}, {1916, "4.0"},
                                                 {1166, "3.0"}, {1165, "2.0"}, {1157, "1.0"},
                                                 {949, "1.0"}};
    return versions.value(recordSize, "???");
}

QString GET_ENTITY(const QString& code) {
    static const QHash<QString, QString> entities = {{"I", "Individual"},  {"P", "Partnership"},
                                                     {"C", "Corporation"}, {"S", "Sub S Corp"},
                                                     {"N", "Non-Profit"},  {"O", "Other"}};
    return entities.value(code);
}

std::optional<QStringList> profilesIn(const QString& folder) {
    if (folder.isEmpty() || !QFileInfo(folder).isDir() || !QDir(folder).isReadable()) return {};
    QStringList names;
    QSet<QString> known;
    for (const QString& name : QDir(folder).entryList({"*.B1"}, QDir::Files, QDir::Name)) {
        // One that is still being written begins with a full stop.
        if (name.startsWith('.') || known.contains(name.toCaseFolded())) continue;
        known.insert(name.toCaseFolded());
        names += name;
    }
    return names;
}

std::optional<tables::WallClock> FileFinder::lastWrite(const QString& path) {
    if (const auto written = tables::lastWriteOf(path)) return written;
    const QFileInfo file(path);
    const QString folder = file.path();
    if (!folders_.contains(folder)) {
        QHash<QString, QString>& files = folders_[folder];
        for (QDirIterator entries(folder, QDir::Files); entries.hasNext();) {
            const QString found = entries.next();
            files.insert(entries.fileName().toCaseFolded(), found);
        }
    }
    const QString found = folders_[folder].value(file.fileName().toCaseFolded());
    return found.isEmpty() ? std::nullopt : tables::lastWriteOf(found);
}

FileFacts FileFacts::ofProfile(const QString& stem) {
    FileFacts facts = read(stem, Member::COPRO, profileValues);
    if (facts.state == Part::Damaged) facts.values = {{"COMPANY", QString("File is corrupted!")}};
    return facts;
}

FileFacts FileFacts::ofChart(const QString& stem) {
    FileFacts facts = read(stem, Member::COA, chartValues);
    if (facts.state == Part::Damaged) facts.values = {{"ACCOUNTS", tables::valueOf(DamagedChart)}};
    if (facts.state == Part::Missing) facts.values = chartValues(MissingChart, core::now());
    return facts;
}

}  // namespace clientfiles
