#include "core/table_helpers.h"

#include "tables/unit.h"

namespace core {

using tables::Field;
using tables::Record;

QString GEN_PK(const tables::Table& table, QByteArrayView lcPK_Field) {
    const Field& field = table.field(lcPK_Field);
    std::string key;
    tables::Cursor rows(table);
    while (rows.next())
        if (const std::string_view other = rows.record().stored(field); other > key) key = other;
    if (key.empty()) key.assign(field.width == 5 ? 5 : 6, '0');

    const std::size_t last = key.find_last_not_of('z');
    if (last == std::string::npos)
        throw tables::TableError(tables::Trouble::Full, table.path(), "there are no more keys");
    key[last] = INCREMENT_PK(key[last]);
    std::fill(key.begin() + std::ptrdiff_t(last) + 1, key.end(), '0');
    return QString::fromStdString(key);
}

char INCREMENT_PK(char lnChar) {
    if (lnChar == '9') return 'A';
    return lnChar == 'Z' ? 'a' : char(lnChar + 1);
}

bool AddField(tables::Cursor& structure, const QString& lcFieldName, const QString& lcFieldType,
              int lcFieldLen, std::optional<int> lnFieldDec) {
    const tables::Table& table = structure.table();
    const Field& name = table.field("FIELD_NAME");
    const bool isPlaceholder =
        structure.hasRecord() && tables::sameText(structure.text(name), u"FIELD1");
    Record row = isPlaceholder ? structure.record() : table.newRecord();
    row.set(name, lcFieldName);
    row.set(table.field("FIELD_TYPE"), lcFieldType);
    row.set(table.field("FIELD_LEN"), lcFieldLen);
    if (lnFieldDec) row.set(table.field("FIELD_DEC"), *lnFieldDec);
    const tables::Written written =
        isPlaceholder ? tables::change(table, structure.record(), row) : tables::append(table, row);
    return written == tables::Written::Done && structure.goTo(row.number());
}

}  // namespace core
