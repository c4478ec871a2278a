#include "statements/financial/statement_rows.h"

#include <QHash>
#include <set>

#include "core/account_rows.h"
#include "core/group_totals.h"
#include "core/ledger/balances.h"

namespace statements {

namespace {

RowList sectionOf(const RowList& accounts, const char* ACCOUNT_TYPE, bool llGrouped, bool llRound) {
    RowList section = accounts.where([=](const Row& account) {
        return account.text("ACCOUNT_TYPE") == QLatin1String(ACCOUNT_TYPE);
    });
    if (llGrouped) core::Group_Round_Data(section, llRound);
    return section;
}

// The section of the balance sheet, or the type of income or expenses. Cost of goods sold has two types.
QString placeOf(const Row& account) {
    const std::int64_t ACTNO = account.integer("ACTNO");
    if (ACTNO < core::FirstIncomeType) return balanceSheetSection(ACTNO);
    return QString::number(ACTNO == 160 ? 150 : core::typeOf(ACTNO));
}

}  // namespace

RowList statementAccounts(const QString& stem, int book, int year, int set) {
    const auto [lcPeriod, lcMemoBal] = core::yearColumns(book, year);
    const QByteArray code = "G" + QByteArray::number(std::max(set, 1));
    const QByteArray beginning = year == 0 ? core::balanceField(book, 0, "BB") : lcMemoBal;
    std::vector<tables::Selected> columns = {
        lcPeriod + " AS BALANCE, " + lcMemoBal + " AS MEMOBAL", beginning + " AS BB",
        code + " AS GCODE, " + code + "S AS SCODE", "CASHFLOW, ACTYPE"};
    for (const char* ofGroups :
         {"GAMT N(17,2)", "GAMT_M N(17,2)", "SAMT N(17,2)", "SAMT_M N(17,2)", "SCODEPRINT L"})
        columns.emplace_back(ofGroups, [](const tables::Record&) { return tables::Value(); });

    RowList accounts = core::accountRows(stem, std::move(columns));
    accounts.sort("ACNO");
    QHash<QString, QString> places;  // where each group begins
    for (Row& account : accounts) {
        const bool hasCode = set != 0 && !account.text("GCODE").trimmed().isEmpty();
        for (const char* codes : {"GCODE", "SCODE"})
            if (set == 0 || account.text(codes).trimmed().isEmpty())
                account.set(codes, captionOf(account));
        if (!QLatin1String("OZIFC").contains(account.text("CASHFLOW"))) account.clear("CASHFLOW");

        const QString GCODE = account.text("GCODE"), place = placeOf(account),
                      ACCOUNT_TYPE = account.text("ACCOUNT_TYPE"), group = ACCOUNT_TYPE + GCODE;
        if (!places.contains(group)) places[group] = place;
        // Among income and expenses a code is one line, and a person is warned where its types differ.
        if ((ACCOUNT_TYPE == "BS" || !hasCode) && places[group] != place)
            account.set("GCODE", GCODE + '\n' + place);
    }
    return accounts;
}

QString groupName(const Row& account) { return account.text("GCODE").section('\n', 0, 0); }

StatementRows::StatementRows(const RowList& accounts, bool llGrouped, bool llRound)
    : llGrouped(llGrouped),
      llRound(llGrouped && llRound),
      balanceSheet(sectionOf(accounts, "BS", llGrouped, llRound)),
      income(sectionOf(accounts, "IS", llGrouped, llRound)) {}

RowList StatementRows::balanceSheetLines() const {
    RowList lines = noBalanceSheetLines();
    for (const Row& account : balanceSheet) {
        if (llGrouped && amount(account).isZero()) continue;
        const std::int64_t ACTNO = account.integer("ACTNO");
        Row& line = addBalanceSheetLine(lines, ACTNO, groupName(account), amount(account));
        // Accumulated depreciation stands behind what it is taken from.
        if (core::typeOf(ACTNO) == core::FixedAssets && account.money("BALANCE") < Money())
            line.set("KEY", core::FixedAssets + 1);
    }
    if (!llGrouped || !result().isZero()) addNetIncomeLine(lines, income.sum("BALANCE"), result());
    lines.sort("KEY");
    return lines;
}

IncomeTotals StatementRows::incomeTotals() const {
    if (!llRound) return {income, "BALANCE"};
    RowList byParts = income;
    for (Row& account : byParts)
        account.set("GCODE",
                    account.text("GCODE") + '\n' + codeOf(incomePartOf(account.integer("ACTNO"))));
    core::Group_Round_Data(byParts, llRound);
    return {byParts, "GAMT"};
}

bool StatementRows::hasMoreThanTaxes() const {
    return std::ranges::any_of(income, [](const Row& account) {
        return incomePartOf(account.integer("ACTNO")) != IncomePart::Taxes;
    });
}

RowList StatementRows::incomeLines() const {
    RowList lines = noScheduleLines();
    std::set<IncomePart> shown;
    for (const Row& account : income) {
        const Money amount = account.money(llGrouped ? "SAMT" : "BALANCE");
        if (amount.isZero()) continue;
        addScheduleLine(lines, account, account.text("SCODE"), amount);
        shown.insert(incomePartOf(account.integer("ACTNO")));
    }
    // Rounding may give the summary an amount in a part that has no line. An empty one, which is not
    // printed, makes room for that difference.
    IncomeTotals totals(income, "GAMT");
    if (llRound)
        for (const Row& account : income) {
            const IncomePart part = incomePartOf(account.integer("ACTNO"));
            if (!totals.of(part).isZero() && shown.insert(part).second)
                addScheduleLine(lines, account, {}, {});
        }

    sortByAmounts(lines);
    for (Row& line : lines)
        if (line.text("IS_PART") == codeOf(IncomePart::Other))
            for (const char* amount : {"BALANCE", "SAMT"})
                line.set(amount, -line.money(amount));
    return lines;
}

}  // namespace statements
