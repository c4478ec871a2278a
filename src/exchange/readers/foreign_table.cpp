#include "exchange/readers/foreign_table.h"

#include "exchange/readers/sheet.h"
#include "exchange/readers/unreadable.h"
#include "tables/cursor.h"

namespace exchange {

ForeignTable::ForeignTable(const QString& path) {
    try {
        table_ = tables::Table(path, {.readOnly = true, .ask = false, .withIndex = false});
        if (!table_.isWhole()) throw Unreadable("It is cut off.", path);
    } catch (const tables::TableError& error) {
        throw Unreadable(error);
    }
}

const tables::Field& ForeignTable::field(QByteArrayView name) const {
    const tables::Field* found = table_.findField(name);
    if (!found)
        throw Unreadable("The table has no field " + QString::fromLatin1(name) + ".",
                         table_.path());
    return *found;
}

const tables::Field* ForeignTable::findText(QByteArrayView name) const {
    const tables::Field* found = table_.findField(name);
    return found && found->isText() ? found : nullptr;
}

void ForeignTable::each(const std::function<void(const tables::Record&)>& work) const {
    try {
        for (tables::Cursor row(table_); row.next();)
            work(row.record());
    } catch (const tables::TableError& error) {
        throw Unreadable(Unreadable(error).reason, table_.path());
    }
}

tables::Money amountOf(const tables::Record& record, const tables::Field& field) {
    return Cell(field.isText() ? record.text(field) : record.number(field).toString()).amount();
}

}  // namespace exchange
