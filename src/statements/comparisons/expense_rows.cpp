#include "statements/comparisons/expense_rows.h"

#include "core/account_rows.h"
#include "core/percent.h"

namespace statements {

using tables::Decimal;
using tables::Money;
using tables::RowList;

namespace {

constexpr int SalesType = 130, OperatingExpenseType = 170;

QByteArray codeColumn(int set) { return "G" + QByteArray::number(set) + " AS GCODE"; }

RowList analysedRows(const QString& stem, const AnalysedAccounts& chosen, int type, int book,
                     int year) {
    const auto [lcBalance, lcMemoBal] = core::yearColumns(book, year);
    const auto none = [](const tables::Record&) { return tables::Value(); };
    RowList accounts = core::accountRows(
        stem, {QByteArray(lcBalance + " AS BALANCE, " + lcMemoBal + " AS MEMOBAL"),
               codeColumn(chosen.set),
               {"DOL_CHG N(17,2)", none},
               {"PCT_CHG N(17,2)", none}});
    accounts.removeIf([&](const RowList::Row& account) {
        if (chosen.by == AnalysedAccounts::By::Type) return account.integer("ACTNO") != type;
        const QString code = account.text("GCODE");
        return code.isEmpty() || (chosen.by == AnalysedAccounts::By::Code && code != chosen.CODE);
    });
    return accounts;
}

}  // namespace

QStringList codesByType(const QString& stem, int set) {
    QStringList codes;
    for (const RowList::Row& pair :
         core::accountRows(stem, {codeColumn(set)}).distinct("ACTNO, GCODE"))
        if (!pair.text("GCODE").isEmpty()) codes += pair.text("GCODE");
    return codes;
}

Decimal Sales::lnSalesPChg() const {
    return core::percentOf(lnSalesDChg(), lnSalesMB.absolute()).value_or(Decimal(0, 2));
}

Sales salesOf(const QString& stem, const AnalysedAccounts& accounts, int book, int year) {
    const RowList sales = analysedRows(stem, accounts, SalesType, book, year);
    return {-sales.sum("MEMOBAL"), -sales.sum("BALANCE")};
}

Decimal expensePercent(Money balance, Money before) {
    if (balance <= Money() || before <= Money()) return {0, 2};
    return core::percentOf(balance - before, before).value_or(Decimal(0, 2));
}

RowList expenseRows(const QString& stem, const AnalysedAccounts& accounts, int book, int year) {
    RowList expenses = analysedRows(stem, accounts, OperatingExpenseType, book, year);
    for (RowList::Row& expense : expenses) {
        const Money balance = expense.money("BALANCE"), before = expense.money("MEMOBAL");
        expense.set("DOL_CHG", balance - before);
        expense.set("PCT_CHG", expensePercent(balance, before));
    }
    expenses.sort("GCODE, ACNO");
    return expenses;
}

}  // namespace statements
