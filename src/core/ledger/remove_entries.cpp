#include "core/ledger/remove_entries.h"

#include "core/asking.h"
#include "core/ledger/balances.h"
#include "tables/structure.h"
#include "tables/unit.h"

namespace core {

using tables::Money;
using tables::Record;
using tables::Table;
using tables::TableError;
using tables::Unit;

void removeEntries(const QString& stem, std::initializer_list<Member> members,
                   const WithoutEntries& rest) {
    QStringList paths;
    for (const Member member : members)
        paths += memberPath(stem, member);
    {
        const std::vector<Table> tables = Table::openAll(paths, {.exclusive = true});
        Unit::run(tables.front(), [&](Unit& unit) {
            rest(unit, tables);
            for (const Table& table : tables)
                unit.each(table, [&](const Record& entry) { unit.erase(table, entry.number()); });
        });
    }
    // They are gone, whatever becomes of their room: somebody may have opened a table again.
    for (const QString& path : paths) {
        const tables::NoQuestions quiet;
        try {
            tables::emptyTable(path);
        } catch (const TableError&) {
        }
    }
}

void removeAllEntries(const QString& stem, EntryKind kind) {
    const Table accounts = openMember(stem, Member::COA, {.exclusive = true});
    const BookFields books[] = {{accounts, 1}, {accounts, 2}, {accounts, 3}};
    removeEntries(stem, {headersOf(kind), linesOf(kind)}, [&](Unit& unit, const auto&) {
        Balances(accounts, 3).changeAll(unit, [&](Record& account) {
            for (const BookFields& book : books)
                account.set(isCash(kind) ? book.TR : book.JE, Money());
        });
    });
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
