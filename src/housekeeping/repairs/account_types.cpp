#include "housekeeping/repairs/account_types.h"

#include <QHash>

#include "core/accounts.h"
#include "core/client/client_tables.h"
#include "core/progress_note.h"

namespace housekeeping {

using tables::Field;
using tables::Record;
using tables::Table;
using tables::Unit;

namespace {

constexpr std::pair<const char*, const char*> RenamedTypes[] = {
    {"Income - All", "Income - Sales"}, {"Expenses - All", "Expenses - Operating"}};
constexpr std::pair<const char*, int> RenumberedTypes[] = {
    {"Cost of Goods Sold - Purchases", 150}, {"Cost of Goods Sold - Other", 160},
    {"Expenses - Operating", 170},           {"Expenses - Other", 180},
    {"Income Taxes - Federal", 190},         {"Income Taxes - Other", 200}};

// Answers how many accounts a rule has met.
int fixOldTypes(const Table& COA) {
    const Field &ACTYPE = COA.field("ACTYPE"), &ACTNO = COA.field("ACTNO");
    int count = 0;
    Unit::run(COA, [&](Unit& unit) {
        count = 0;
        unit.each(COA, [&](const Record& before) {
            Record after = before;
            bool isMet = false;
            const auto meets = [&](const char* type) {
                const bool isIt = tables::beginsWith(after.text(ACTYPE), QString(type));
                isMet |= isIt;
                return isIt;
            };
            for (const auto& [old, type] : RenamedTypes)
                if (meets(old)) after.set(ACTYPE, type);
            for (const auto& [type, number] : RenumberedTypes)
                if (meets(type)) after.set(ACTNO, number);
            count += isMet;
            if (after.bytes() != before.bytes()) unit.change(COA, before, after);
        });
    });
    return count;
}

}  // namespace

tables::RowList renumberAccountTypes(const QString& stem) {
    QHash<QString, int> numbers;
    for (const auto& [name, number] : core::accountTypes())
        if (!numbers.contains(name)) numbers.insert(name, number);
    const Table COA = core::openMember(stem, core::Member::COA);
    const Field &ACTYPE = COA.field("ACTYPE"), &ACTNO = COA.field("ACTNO");
    tables::RowList BAD_ATYPES("ACNO C(20), ACNA C(40), ACTYPE C(35)");
    Unit::run(COA, [&](Unit& unit) {
        BAD_ATYPES.clear();
        unit.each(COA, [&](const Record& before) {
            const QString type = before.text(ACTYPE);
            if (type.isEmpty()) return;
            if (!numbers.contains(type)) {
                BAD_ATYPES.add(before.text(COA.field("ACNO")), before.text(COA.field("ACNA")),
                               type);
                return;
            }
            Record after = before;
            after.set(ACTNO, numbers[type]);
            if (!sameValue(before, after, ACTNO)) unit.change(COA, before, after);
        });
    });
    return BAD_ATYPES;
}

void fix_account_types() {
    if (!core::asking().agree("PROCEED WITH ACCOUNT TYPES FIX?",
                              "On the next screen select the a file to fix.  OK to procced?"))
        return;
    const QString chart =
        core::asking().chooseFile({.title = "Open",
                                   .prompt = "Select COA table",
                                   .button = "Fix",
                                   .filters = {{"Chart of Accounts Table", "*.B2"}}});
    if (chart.isEmpty()) return;
    int count = 0;
    {
        const core::ProgressNote note(" FIXING ACCOUNT TYPES FOR " + chart);
        count = fixOldTypes(Table(chart));
    }
    core::asking().tell("ALL ACCOUNT TYPES FIXED!",
                        QString("There were %1 account types fixed!").arg(count, 3));
}

}  // namespace housekeeping
