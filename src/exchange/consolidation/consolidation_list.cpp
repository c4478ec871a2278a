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

// Nothing where it cannot be told: the file may be gone.
std::optional<QString> companyNow(const QString& stem) {
    try {
        const tables::NoQuestions meanwhile;
        return profileText(core::profileOf(stem), "COMPANY");
    } catch (const tables::TableError&) {
        return {};
    }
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

AddedClient::AddedClient(const QString& stem) : AddedClient(core::profileOf(stem)) {}

AddedClient::AddedClient(const tables::Record& profile) {
    COMPANY = profileText(profile, "COMPANY");
    YR_END = profile.date(profile.layout().field("YR_END"));
    const auto NO_BOOKS = profile.integer(profile.layout().field("NO_BOOKS"));
    for (const char* BT : {"BT1", "BT2", "BT3"})
        if (books.size() < NO_BOOKS) books += profileText(profile, BT);
}

ConsolidationList::ConsolidationList(const QString& stem) : stem_(stem) {
    if (!core::exists(listOf(stem))) makeEmptyList(stem);
}

std::vector<ConsolidationList::File> ConsolidationList::files() const {
    const tables::Table list(listOf(stem_));
    std::vector<File> files;
    for (tables::Cursor row(list); row.next();) {
        const QString stem = core::pathFromStored(row.text(list.field("FILENAME")).trimmed()),
                      added = row.text(list.field("COMPANY")).trimmed();
        files.push_back({row.number(), stem, companyNow(stem).value_or(added), added,
                         row.flag(list.field("INCLUDE"))});
    }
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
    const AddedClient client(stem);
    row.set(list.field("COMPANY"), client.COMPANY);
    row.set(list.field("YR_END"), client.YR_END);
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

void ConsolidationList::acceptCompany(tables::RecordNumber number, const QString& COMPANY) {
    const tables::Table list(listOf(stem_));
    tables::Unit::run(
        list, [&](tables::Unit& unit) { unit.put(list, number, list.field("COMPANY"), COMPANY); });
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
