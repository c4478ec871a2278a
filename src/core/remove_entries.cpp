#include "core/remove_entries.h"

#include "core/asking.h"
#include "core/balances.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {

using tables::Money;
using tables::Record;
using tables::Table;
using tables::TableError;
using tables::Unit;

void removeAllEntries(const QString& stem, EntryKind kind) {
    const QStringList paths = {memberPath(stem, headersOf(kind)), memberPath(stem, linesOf(kind))};
    {
        const std::vector<Table> tables =
            Table::openAll(QStringList(memberPath(stem, Member::COA)) + paths, {.exclusive = true});
        const Balances balances(tables[0], 3);
        const BookFields books[] = {{tables[0], 1}, {tables[0], 2}, {tables[0], 3}};
        Unit::run(tables[0], [&](Unit& unit) {
            for (const Table& entries : {tables[1], tables[2]})
                unit.each(entries,
                          [&](const Record& entry) { unit.erase(entries, entry.number()); });
            balances.changeAll(unit, [&](Record& account) {
                for (const BookFields& book : books)
                    account.set(isCash(kind) ? book.TR : book.JE, Money());
            });
        });
    }
    // They are gone; what follows gives their room back. Somebody may have opened the table again.
    for (const QString& path : paths) {
        const tables::NoQuestions quiet;
        try {
            tables::emptyTable(path);
        } catch (const TableError& error) {
            if (error.trouble != tables::Trouble::InUse) throw;
        }
    }
}

void del_ct() {
    if (!asking().agree("DELETE CASH TRANSACTIONS?",
                        "Do you wish to DELETE cash transactions from a ZRV file?"))
        return;
    const QString file = asking().chooseFile(
        {.title = "Select ZRV File", .filters = {{"Cash transactions (*.B5)", "*.B5"}}});
    if (file.isEmpty()) return;
    try {
        removeAllEntries(stemOf(file), EntryKind::Receipt);
    } catch (const TableError& error) {
        if (error.trouble != tables::Trouble::NotFound) throw;
        return asking().tell(
            "NO TRANSACTIONS DELETED!",
            "This is not a complete ZRV file; therefore, nothing was deleted!\n\n" +
                QString::fromStdString(error.what()),
            Icon::Stop);
    }
    asking().tell("ALL TRANSACTIONS DELETED!", "Cash Transactions were deleted!");
}

}  // namespace core
