#include "exchange/consolidation/consolidation_list.h"

#include "core/client/client_files.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/clock.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "platform/folders.h"
#include "tables/cursor.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace exchange {

namespace {

QString listOf(const QString& stem) { return stem + ".B9"; }

QString profileText(const tables::Record& profile, const char* field) {
    return profile.text(profile.layout().field(field)).trimmed();
}

void writeToProfile(const QString& stem,
                    const std::vector<std::pair<const char*, tables::Value>>& values) {
    const tables::RecordNumber number = core::profileOf(stem).number();
    const tables::Table COPRO = core::openMember(stem, core::Member::COPRO);
    tables::Unit::run(COPRO, [&](tables::Unit& unit) {
        for (const auto& [field, value] : values)
            unit.put(COPRO, number, COPRO.field(field), value);
    });
}

}  // namespace

void makeEmptyList(const QString& stem) {
    tables::createTable(listOf(stem), *tables::Layout::parse(
                                          "FILENAME C(120), COMPANY C(50), YR_END D, INCLUDE L"));
}

ConsolidationList::ConsolidationList(const QString& stem) : stem_(stem) {
    if (!core::exists(listOf(stem))) makeEmptyList(stem);
}

std::vector<ConsolidationList::File> ConsolidationList::files() const {
    const tables::Table list(listOf(stem_));
    std::vector<File> files;
    for (tables::Cursor row(list); row.next();)
        files.push_back(
            {row.number(), core::pathFromStored(row.text(list.field("FILENAME")).trimmed()),
             row.text(list.field("COMPANY")).trimmed(), row.flag(list.field("INCLUDE"))});
    return files;
}

bool ConsolidationList::has(const QString& stem) const {
    return std::ranges::any_of(
        files(), [&](const File& file) { return core::isSameClientFile(file.stem, stem); });
}

void ConsolidationList::add(const QString& stem) {
    const tables::Table list(listOf(stem_));
    tables::Record row = list.newRecord();
    row.set(list.field("FILENAME"), core::storedPath(stem));
    const tables::Record profile = core::profileOf(stem);
    for (const char* field : {"COMPANY", "YR_END"})
        row.copy(list.field(field), profile, profile.layout().field(field));
    row.set(list.field("INCLUDE"), true);
    tables::append(list, row);
}

void ConsolidationList::remove(tables::RecordNumber number) {
    tables::erase(tables::Table(listOf(stem_)), number);
}

void ConsolidationList::include(tables::RecordNumber number, bool INCLUDE) {
    const tables::Table list(listOf(stem_));
    tables::Unit::run(
        list, [&](tables::Unit& unit) { unit.put(list, number, list.field("INCLUDE"), INCLUDE); });
}

QString ConsolidationList::Target::stem() const {
    return platform::withSeparator(CONSOLLOC) + CONSOLNAME;
}

ConsolidationList::Target ConsolidationList::target() const {
    const tables::Record profile = core::profileOf(stem_);
    return {core::pathFromStored(profileText(profile, "CONSOLNAME")),
            core::pathFromStored(profileText(profile, "CONSOLLOC"))};
}

void ConsolidationList::setTarget(const Target& chosen) {
    if (chosen == target()) return;
    writeToProfile(stem_, {{"CONSOLNAME", core::storedPath(chosen.CONSOLNAME)},
                           {"CONSOLLOC", core::storedPath(chosen.CONSOLLOC)}});
}

QDate ConsolidationList::CONSOLLAST() const {
    const tables::Record profile = core::profileOf(stem_);
    return profile.date(profile.layout().field("CONSOLLAST"));
}

void ConsolidationList::noteConsolidated() {
    writeToProfile(stem_, {{"CONSOLLAST", core::today()}});
}

}  // namespace exchange
