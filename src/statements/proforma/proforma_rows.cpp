#include "statements/proforma/proforma_rows.h"

#include "core/account_rows.h"
#include "core/client/selected_client.h"
#include "core/dates.h"
#include "core/ledger/balances.h"

namespace statements {

namespace {

bool isOfIncome(const Row& account) { return account.integer("ACTNO") >= core::FirstIncomeType; }
bool isOfBalanceSheet(const Row& account) { return !isOfIncome(account); }

tables::Selected filledLater(const char* column) {
    return {column, [](const tables::Record&) { return tables::Value(); }};
}

QByteArray yearColumn(int year) { return "PY" + QByteArray::number(year); }

RowList accountsWithYears(const QString& stem, ShownYears years, bool (*isListed)(const Row&),
                          report_writer::Values& values) {
    std::vector<tables::Selected> columns = {"ACTYPE", filledLater("ACTNO_ID C(1)")};
    for (int year = years.first; year < years.first + years.count; ++year)
        columns.emplace_back(
            QByteArray(core::balanceField(years.book, year) + " AS " + yearColumn(year)));
    const RowList all = core::accountRows(stem, std::move(columns));
    RowList listed = all.where(isListed);

    const core::SelectedClient& client = core::selectedClient();
    values.set("lnYears", years.count);
    for (int n = 0; n < years.count; ++n) {
        const int year = years.first + n;
        const QByteArray place = QByteArray::number(n), column = yearColumn(year);
        values.set("lcYr" + place, QString::number(year));
        values.set("lcYear" + place,
                   year == 0 ? core::SayDate(client.gdYr_End, 9) : client.priorYear(year));
        const Money own = listed.sum(column), others = all.sum(column) - own;
        values.set("ln" + column + "Inc", -own);
        values.set("ln" + column + "IS", others);
        values.set("ln" + column + "Diff", -own - others);
    }
    return listed;
}

// The two types of cost of goods sold stand apart.
int placeAmongYears(int type) {
    const int part = int(incomePartOf(type));
    return type == 130 || type == 150 ? part : part + 1;
}

RowList subGroupLines(RowList accounts) {
    RowList lines = noScheduleLines();
    const auto add = [&](const Row& account, const QString& caption, Money amount) {
        if (!amount.isZero()) addScheduleLine(lines, account, caption, amount);
    };
    for (const std::span<Row> run :
         accounts.sort("GCODE, SCODE, ACTNO, ACNO").groups("GCODE, SCODE")) {
        const QString SCODE = run.front().text("SCODE");
        Money total;
        for (const Row& account : run) {
            if (SCODE.isEmpty())
                add(account, captionOf(account), account.money("BALANCE"));
            else
                total += account.money("BALANCE");
        }
        add(run.front(), SCODE, total);
    }
    sortByAmounts(lines);
    return lines;
}

}  // namespace

RowList balanceSheetYears(const QString& stem, ShownYears years, report_writer::Values& values) {
    RowList accounts = accountsWithYears(stem, years, isOfBalanceSheet, values);
    for (Row& account : accounts) {
        const std::int64_t ACTNO = account.integer("ACTNO");
        account.set("ACTNO_ID", QString(isAsset(ACTNO) ? "A" : isLiability(ACTNO) ? "L" : "E"));
    }
    accounts.sort("ACTNO, ACNO");
    return accounts;
}

RowList incomeYears(const QString& stem, ShownYears years, report_writer::Values& values) {
    RowList accounts = accountsWithYears(stem, years, isOfIncome, values);
    for (Row& account : accounts) {
        const int type = core::typeOf(account.integer("ACTNO"));
        account.set("ACTNO", type);
        account.set("ACTNO_ID", QString::number(placeAmongYears(type)));
        if (core::sideOf(type) == core::Side::Expenses) continue;
        for (int year = years.first; year < years.first + years.count; ++year)
            account.set(yearColumn(year), -account.money(yearColumn(year)));
    }
    accounts.sort("ACTNO_ID, ACNO");
    return accounts;
}

RowList compiledBalanceSheet(const QString& stem, int book, int year) {
    RowList accounts =
        core::accountRows(stem, {QByteArray(core::balanceField(book, year) + " AS BALANCE")});
    RowList lines = noBalanceSheetLines();
    for (const Row& account : accounts.sort("ACTNO, ACNO"))
        if (isOfBalanceSheet(account))
            addBalanceSheetLine(lines, account.integer("ACTNO"), captionOf(account),
                                account.money("BALANCE"));
    const Money lnNetIncome = accounts.sum("BALANCE", isOfIncome);
    addNetIncomeLine(lines, lnNetIncome, lnNetIncome);
    return lines;
}

RowList compiledIncome(const QString& stem, int book, int year, int set, bool byPrimaryCode) {
    const QByteArray code = "G" + QByteArray::number(set);
    const QByteArray codes = byPrimaryCode ? QByteArray("ACTYPE AS GCODE, " + code + " AS SCODE")
                                           : QByteArray(code + " AS GCODE, " + code + "S AS SCODE");
    RowList accounts =
        core::accountRows(stem, {QByteArray(core::balanceField(book, year) + " AS BALANCE"),
                                 "ACTYPE", codes, filledLater("IS_PART C(1)")});
    accounts.removeIf(isOfBalanceSheet);
    for (Row& account : accounts)
        account.set("IS_PART", codeOf(incomePartOf(account.integer("ACTNO"))));
    accounts.sort("IS_PART, ACNO");
    return accounts;
}

RowList compiledSchedules(const RowList& accounts, bool llGrouped) {
    RowList lines = noScheduleLines();
    const IncomeTotals totals(accounts, "BALANCE");
    if (totals.lnCOGS.isZero() && totals.lnEXPENSES.isZero() && totals.lnOTHER.isZero())
        return lines;
    RowList scheduled = accounts.where([](const Row& account) {
        const IncomePart part = incomePartOf(account.integer("ACTNO"));
        return part != IncomePart::Revenues && part != IncomePart::Taxes;
    });
    if (llGrouped) return subGroupLines(std::move(scheduled));
    for (const Row& account : scheduled)
        addScheduleLine(lines, account, captionOf(account), account.money("BALANCE"));
    return lines;
}

}  // namespace statements
