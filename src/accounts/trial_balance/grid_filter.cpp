#include "accounts/trial_balance/grid_filter.h"

#include <cmath>

#include "accounts/group_codes.h"
#include "tables/file.h"
#include "tables/memory_file.h"

namespace accounts {

namespace {

QString fileOfFilter(const QString& stem) { return tables::actualPath(stem + ".VTB"); }

std::optional<GridFilter> readFilter(const QString& file) {
    try {
        const tables::NoQuestions onTheSide;
        const tables::MemoryFile saved = tables::MemoryFile::read(file);
        const double kind = saved.number("VTB_FIELD");
        const QString* value = std::get_if<QString>(saved.find("VTB_VALUE"));
        if (value && kind >= 1 && kind <= double(GridFilter::Kinds) && kind == std::floor(kind))
            return GridFilter{int(kind), value->trimmed()};
    } catch (const tables::TableError&) {  // as a rule there is none
    }
    return {};
}

bool stillExists(const QString& stem, const GridFilter& filter) {
    if (filter.VTB_FIELD == GridFilter::ByName) return true;
    if (filter.VTB_FIELD != GridFilter::ByType)
        return codesToFilterBy(stem, filter.set()).contains(filter.VTB_VALUE, Qt::CaseInsensitive);
    return std::ranges::any_of(core::accountTypes(), [&](const core::AccountType& type) {
        return type.ACTYPE.trimmed() == filter.VTB_VALUE;
    });
}

}  // namespace

tables::Filter GridFilter::on(const tables::Table& COA) const {
    const QString value = VTB_VALUE.trimmed();
    if (value.isEmpty()) return [](const tables::Record&) { return false; };
    if (VTB_FIELD == ByName)
        return tables::textContains(COA.field("ACNA"), value, Qt::CaseInsensitive);
    return [field = COA.field(VTB_FIELD == ByType ? QByteArray("ACTYPE") : groupOf(set())),
            value](const tables::Record& account) {
        return account.text(field).trimmed().compare(
                   value, field.isCode ? Qt::CaseInsensitive : Qt::CaseSensitive) == 0;
    };
}

std::optional<GridFilter> savedFilter(const QString& stem) {
    const std::optional<GridFilter> filter = readFilter(fileOfFilter(stem));
    return filter && stillExists(stem, *filter) ? filter : std::nullopt;
}

void saveFilter(const QString& stem, const std::optional<GridFilter>& filter) {
    if (!filter) return tables::removeFile(fileOfFilter(stem));
    tables::MemoryFile saved;
    saved.set("VTB_FIELD", filter->VTB_FIELD);
    saved.set("VTB_VALUE", filter->VTB_VALUE);
    saved.write(fileOfFilter(stem));
}

QStringList codesToFilterBy(const QString& stem, int set) {
    QStringList codes;
    for (const tables::RowList::Row& row : GroupCodes(stem).codes(set))
        codes += row.text("CODE").trimmed();
    codes.removeAll(QString());
    codes.removeDuplicates();
    codes.sort();
    return codes;
}

}  // namespace accounts
