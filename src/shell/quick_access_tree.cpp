#include "shell/quick_access_tree.h"

#include <algorithm>

#include "core/client/selected_client.h"
#include "core/client/selection.h"
#include "core/configuration/configuration.h"
#include "core/configuration/settings.h"
#include "core/dates.h"
#include "core/files.h"
#include "core/stored_paths.h"
#include "shell/options.h"
#include "tables/cursor.h"
#include "tables/new_table.h"

namespace shell {

using core::settings;

namespace {

const QString Ellipsis = "…";

// `start` loses its last letters, but never its first five; `end` stays whole.
QString shortened(QString start, const QString& end, const Fits& fits) {
    start = start.trimmed();
    while (start.size() > 5 && !fits(start + Ellipsis + end))
        start = start.chopped(1).trimmed();
    return start + Ellipsis + end;
}

QString textOfRecent(const QString& stem, const QString& company, const Fits& fits) {
    constexpr int YearEnd = 8;  // 12/31/25
    // The list may come from a computer that writes paths the other way.
    const qsizetype cut = std::max(stem.lastIndexOf('/'), stem.lastIndexOf('\\'));
    const QString name = stem.mid(cut + 1);
    switch (settings().gnQAName) {
        case 1:
            if (company.isEmpty()) return "File Not Found";
            if (fits(company) || company.size() <= YearEnd) return company;
            return shortened(company.chopped(YearEnd), company.right(YearEnd), fits);
        case 2:
            return fits(stem) || cut < 0 ? stem : shortened(stem.left(cut), stem.mid(cut), fits);
        case 3:
            return fits(name) ? name : shortened(name, {}, fits);
        default:
            return stem;
    }
}

QString companyIn(const tables::Record& profile) {
    const tables::Layout& fields = profile.layout();
    return (profile.text(fields.field("COMPANY")).trimmed() + ' ' +
            core::SayDate(profile.date(fields.field("YR_END")), 10))
        .trimmed();
}

// Another copy of the program may have changed the list in the table.
void storeCompany(int slot, const QString& stem, const QString& company) {
    const QByteArray number = QByteArray::number(slot);
    const tables::Table table = core::openConfiguration();
    const QString entry = core::configurationIn(table).text(table.field("LASTFILE" + number));
    if (core::stemOfRecent(core::pathFromStored(entry)) == stem)
        core::putInConfiguration({{"LASTCOMP" + number, company}});
}

std::vector<tables::Record> recordsOf(const std::vector<TreeRow>& rows,
                                      const std::shared_ptr<const tables::Layout>& layout) {
    std::vector<tables::Record> records;
    for (const TreeRow& row : rows) {
        tables::Record& record = records.emplace_back(layout);
        const auto put = [&](const char* name, const QString& text) {
            const tables::Field& field = layout->field(name);
            record.set(field, core::storedPath(text).left(field.width));
        };
        put("KEY", row.KEY);
        put("PARENT", row.PARENT);
        put("TEXT", row.TEXT);
        put("LAUNCH", row.LAUNCH);
        record.set(layout->field("EXPANDED"), row.EXPANDED);
        record.set(layout->field("SELECTED"), false);
    }
    return records;
}

bool holdsJust(const tables::Table& table, const std::vector<tables::Record>& records) {
    if (table.recordCount() != records.size()) return false;
    tables::Cursor row(table);
    return std::ranges::all_of(records, [&](const tables::Record& record) {
        return row.next() && row.record().bytes() == record.bytes();
    });
}

}  // namespace

QString new_key(const QString& lcOldKey) {
    return QString::number(lcOldKey.section('_', 0, 0).toInt() + 1) + '_';
}

std::vector<TreeRow> treeRows(const Fits& fits) {
    const QString favorites = "4_";
    std::vector<TreeRow> rows = {
        {"1_", TreeRow::NoParent, "Client Details"},
        {"2_", "1_", "Client Information", optionCommand(OptionCode::ClientInformation)},
        {"3_", "1_", "Account Summary", optionCommand(OptionCode::AccountSummary)},
        {favorites, TreeRow::NoParent, "Favorite Reports"},
        {TreeRow::RecentClients, TreeRow::NoParent, "Recent Clients"},
    };
    QString key = "6_";
    for (int n = 1; n <= settings().gaQRpts.count; ++n) {
        const core::Settings::FavoriteReport& report = settings().gaQRpts[n];
        if (report.caption.trimmed().isEmpty()) break;
        key = new_key(key);
        rows.push_back({key, favorites, report.caption.trimmed(), report.command.trimmed()});
    }
    for (int n = 1; n <= settings().gcLastFile.count; ++n) {
        const QString stem = core::stemOfRecent(settings().gcLastFile[n]);
        if (stem.isEmpty()) break;
        key = new_key(key);
        rows.push_back({key, TreeRow::RecentClients,
                        textOfRecent(stem, settings().gcLastComp[n].trimmed(), fits),
                        optionCommand(classes::recentClient(n)), false});
    }
    return rows;
}

void completeRecentClients() {
    const tables::NoQuestions meanwhile;
    const core::SelectedClient& client = core::selectedClient();
    for (int n = 1; n <= settings().gcLastFile.count; ++n) {
        const QString stem = core::stemOfRecent(settings().gcLastFile[n]);
        QString& company = settings().gcLastComp[n];
        if (stem.isEmpty()) break;
        // The selected client may have a new name or a new year since it was selected.
        const bool mayHaveChanged = client.glFileSelected && stem == client.gcFileSelected;
        if (!company.trimmed().isEmpty() && !mayHaveChanged) continue;
        try {
            const tables::Record profile = core::profileOf(stem);
            const QString present = companyIn(profile);
            if (present == company) continue;
            company = present;
            storeCompany(n, stem, company);
        } catch (const tables::TableError&) {
            // It is listed all the same, and says what is wrong when somebody selects it.
        }
    }
}

void load_tree_dbf(const std::vector<TreeRow>& rows) {
    static const auto layout = tables::Layout::parse(
        "KEY C(5), PARENT C(5), TEXT C(254), LAUNCH C(100), EXPANDED L, SELECTED L");
    const QString path = settings().gcSysFiles + "QATREE.DBF";
    try {
        const tables::NoQuestions meanwhile;
        const std::vector<tables::Record> records = recordsOf(rows, layout);
        tables::Table old;
        if (core::exists(path)) old = tables::Table(path, {.exclusive = true});
        if (old && holdsJust(old, records)) return;
        tables::NewTable table(path, layout);
        for (const tables::Record& record : records)
            table.append(record);
        table.putInPlace(std::move(old));
    } catch (const tables::TableError&) {
        // The pane does without it.
    }
}

}  // namespace shell
