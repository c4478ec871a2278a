#include "core/account_comparison.h"

#include <set>

#include "core/account_rows.h"
#include "core/client/at_one_moment.h"
#include "core/client/client_tables.h"
#include "core/percent.h"
#include "core/type_sections.h"

namespace core {

using tables::Money;
using tables::Record;

QStringList AccountChoice::captions() {
    return {"Balance Sheet Accounts", "Income Statement Accounts", "Accounts assigned this Type",
            "Accounts assigned this Group Code"};
}

tables::Filter AccountChoice::filter(const tables::Table& COA) const {
    if (include == Include::Type)
        return typeMayBeLonger ? tables::textBegins(COA.field("ACTYPE"), ACTYPE)
                               : tables::isEqual(COA.field("ACTYPE"), ACTYPE);
    if (include == Include::GroupCode) {
        if (CODE.trimmed().isEmpty()) return [](const Record&) { return false; };
        return tables::isEqual(COA.field("G" + QByteArray::number(set)), CODE);
    }
    const tables::Filter ofBalanceSheet =
        tables::isLess(COA.field("ACTNO"), tables::valueOf(FirstIncomeType));
    return include == Include::BalanceSheet ? ofBalanceSheet : tables::isNot(ofBalanceSheet);
}

QStringList codesInUse(const QString& stem, int set) {
    const tables::Table COA = openMember(stem, Member::COA);
    const tables::Field& code = COA.field("G" + QByteArray::number(set));
    std::set<QString> codes;
    for (tables::Cursor account(COA); account.next();)
        if (!account.record().stored(code).empty()) codes.insert(account.text(code));
    return {codes.begin(), codes.end()};
}

tables::RowList chosenAccounts(const QString& stem, const AccountChoice& choice,
                               std::vector<tables::Selected> columns) {
    const tables::Table COA = openMember(stem, Member::COA);
    columns.emplace(columns.begin(), QByteArray("ACNO, ACNA, ACTNO, ACTYPE, G" +
                                                QByteArray::number(choice.set) + " AS GCODE"));
    tables::RowList rows =
        atOneMoment(stem, [&] { return tables::select(COA, columns, choice.filter(COA)); });
    rows.sort(choice.include == AccountChoice::Include::GroupCode ? "GCODE, ACNO" : "ACTNO, ACNO");
    return rows;
}

tables::Decimal percentChange(std::int64_t ACTNO, Money change, Money before) {
    return percentOf(isLiability(ACTNO) ? -change : change, before.absolute())
        .value_or(tables::Decimal(0, 2));
}

tables::RowList twoYearRows(const QString& stem, const AccountChoice& choice, int book, int year,
                            BeforeTenthYear beforeTenth) {
    const tables::Table COA = openMember(stem, Member::COA);  // the fields live as long
    const tables::Field &ACTNO = COA.field("ACTNO"), &newer = COA.field(balanceField(book, year)),
                        &older = COA.field(balanceField(book, std::min(year + 1, 10)));
    const bool hasOlder = year < 10 || beforeTenth == BeforeTenthYear::Itself;
    const auto now = [&](const Record& account) { return account.money(newer); };
    const auto before = [&](const Record& account) {
        return hasOlder ? account.money(older) : Money();
    };
    const auto change = [&](const Record& account) { return now(account) - before(account); };
    const auto percent = [&](const Record& account) {
        return percentChange(account.integer(ACTNO), change(account), before(account));
    };
    return chosenAccounts(stem, choice,
                          {{"CURR_BAL N(17,2)", now},
                           {"PRIOR_BAL N(17,2)", before},
                           {"DOL_CHG N(17,2)", change},
                           {"PCT_CHG N(17,2)", percent}});
}

}  // namespace core
