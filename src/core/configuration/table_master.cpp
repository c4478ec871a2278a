#include "core/configuration/table_master.h"

#include <QFileInfo>
#include <algorithm>

#include "core/files.h"
#include "platform/folders.h"
#include "tables/cursor.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {

using tables::Field;
using tables::Table;
using tables::TagSpec;

namespace {

bool isSame(const Field& field, const Field& described) {
    if (field.type != described.type) return false;
    if (field.isNumber() && field.decimals != described.decimals) return false;
    return (field.type != 'C' && !field.isNumber()) || field.width == described.width;
}

// The order of the fields doesn't count.
bool haveSameFields(const std::vector<Field>& fields, const std::vector<Field>& described) {
    return fields.size() == described.size() &&
           std::ranges::all_of(described, [&](const Field& wanted) {
               return std::ranges::any_of(fields, [&](const Field& field) {
                   return field.name == wanted.name && isSame(field, wanted);
               });
           });
}

bool isSameTag(const TagSpec& tag, const TagSpec& described) {
    return tag.name.compare(described.name, Qt::CaseInsensitive) == 0 &&
           tag.key.compare(described.key, Qt::CaseInsensitive) == 0 &&
           tag.descending == described.descending;
}

}  // namespace

std::optional<TableDescription> describedTable(const QString& lcTTV) {
    const QString name = QFileInfo(lcTTV).fileName();
    const Table master(platform::programFolder() + "TABLE_MASTER.DBF",
                       {.readOnly = true, .withIndex = false});
    // With some of its rows a repair would drop the fields that the others describe.
    if (!master.isWhole())
        throw tables::TableError(tables::Trouble::Damaged, master.path(),
                                 "the file ends too early");
    const Field& TNAME = master.field("TNAME");
    const auto plain = [&](const tables::Cursor& row, const char* field) {
        return row.text(master.field(field)).trimmed().toLatin1().toUpper();
    };

    std::optional<TableDescription> table;
    tables::Cursor rows(master);
    while (rows.next()) {
        if (rows.text(TNAME).trimmed().compare(name, Qt::CaseInsensitive) != 0) continue;
        if (!table) table.emplace();
        const QByteArray kind = plain(rows, "RTYPE");
        if (kind == "F") {
            const QByteArray type = plain(rows, "FTYPE");
            table->fields.push_back({.name = plain(rows, "FNAME"),
                                     .type = type.isEmpty() ? ' ' : type[0],
                                     .width = int(rows.integer(master.field("FLEN"))),
                                     .decimals = int(rows.integer(master.field("FDEC")))});
        } else if (kind == "I") {
            table->tags.push_back({.name = plain(rows, "INAME"),
                                   .key = rows.text(master.field("IKEY")).trimmed().toLatin1(),
                                   .descending = plain(rows, "IORDER") == "DESCENDING"});
        }
    }
    return table;
}

bool VALIDATE_FS(const QString& lcTTV, Validate lnDoWhat) {
    const std::optional<TableDescription> described = describedTable(lcTTV);
    if (!described) return false;
    const bool isRepair = lnDoWhat == Validate::Repair;
    tables::recover(lcTTV);  // it may be there afterwards
    if (!exists(lcTTV)) {
        tables::createTable(lcTTV, tables::Layout(described->fields),
                            isRepair ? described->tags : std::vector<TagSpec>());
        return false;
    }
    if (!isRepair)
        return !haveSameFields(Table(lcTTV, {.readOnly = true}).layout().fields(),
                               described->fields);
    tables::changeFields(lcTTV, described->fields, tables::Cut::Numbers, &described->tags);
    return false;
}

void VALIDATE_IK(const QString& lcTTV, bool llForceRebuild) {
    const std::optional<TableDescription> described = describedTable(lcTTV);
    if (!described || described->tags.empty() || !Table::isFree(lcTTV)) return;
    Table table(lcTTV);
    if (!llForceRebuild && std::ranges::equal(table.tags(), described->tags, isSameTag)) return;
    const std::vector<Field> fields = table.layout().fields();
    table.close();
    tables::changeFields(lcTTV, fields, tables::Cut::Never, &described->tags);
}

}  // namespace core
