#include "statements/sections.h"

#include "core/ledger/balances.h"

namespace statements {

namespace {

constexpr int LastEquityType = 120, LastIncomeType = 200;

}  // namespace

QString captionOf(const Row& account) {
    const QString name = account.text("ACNA");
    return name.trimmed().isEmpty() ? account.text("ACNO") : name;
}

int statementType(std::int64_t ACTNO) {
    if (ACTNO < core::FirstIncomeType) return int(ACTNO / 10 * 10);
    return ACTNO % 10 == 0 && ACTNO <= LastIncomeType ? int(ACTNO) : OtherExpenses;
}

const char* balanceSheetSection(std::int64_t ACTNO) {
    const int type = statementType(ACTNO);
    if (type < FixedAssets) return "Current Assets";
    switch (type) {
        case FixedAssets:
            return "Plant, Property & Equipment";
        case 40:
            return "Other Assets";
        case 50:
            return "Current Liabilities";
        case 60:
            return "Long-term Liabilities";
        case 70:
            return "Other Liabilities";
        default:
            return "Stockholder's Equity";
    }
}

bool isAsset(std::int64_t ACTNO) { return ACTNO < 50; }
bool isLiability(std::int64_t ACTNO) { return !isAsset(ACTNO) && ACTNO < 80; }

RowList noBalanceSheetLines() {
    return RowList(
        "ACTNO N(3), BS_PART C(1), BS_SECTION C(35), ACNA C(40), GCODE C(40), BALANCE N(17,2), "
        "GAMT N(17,2), KEY N(3)");
}

Row& addBalanceSheetLine(RowList& lines, std::int64_t ACTNO, const QString& caption, Money amount) {
    const int type = statementType(ACTNO);
    const Money shown = isAsset(type) ? amount : -amount;
    return lines.add(type, QString(isAsset(type) ? "1" : "2"), QString(balanceSheetSection(ACTNO)),
                     caption, caption, shown, shown, type);
}

void addNetIncomeLine(RowList& lines, Money lnNetIncome, Money amount) {
    addBalanceSheetLine(lines, LastEquityType, lnNetIncome > Money() ? "Net Loss" : "Net Income",
                        amount)
        .set("KEY", core::FirstIncomeType - 1);
}

IncomePart incomePartOf(std::int64_t ACTNO) {
    switch (ACTNO) {
        case 130:
            return IncomePart::Revenues;
        case 150:
        case 160:
            return IncomePart::Costs;
        case 170:
            return IncomePart::Expenses;
        case 190:
        case 200:
            return IncomePart::Taxes;
        default:
            return IncomePart::Other;
    }
}

QString codeOf(IncomePart part) { return QString::number(int(part)); }

IncomeTotals::IncomeTotals(const RowList& accounts, const char* amounts) {
    for (const Row& account : accounts) {
        const IncomePart part = incomePartOf(account.integer("ACTNO"));
        const bool isCost = part == IncomePart::Costs || part == IncomePart::Expenses;
        of(part) += isCost ? account.money(amounts) : -account.money(amounts);
    }
}

Money& IncomeTotals::of(IncomePart part) {
    return *std::array{&lnREVENUES, &lnCOGS, &lnEXPENSES, &lnOTHER, &lnTAXES}[int(part) - 1];
}

RowList noScheduleLines() {
    return RowList(
        "IS_PART C(1), BALANCE N(17,2), SAMT N(17,2), ACNO C(20), ACNA C(40), SCODE C(40), "
        "DEBIT L");
}

void addScheduleLine(RowList& lines, const Row& account, const QString& caption, Money amount) {
    lines.add(codeOf(incomePartOf(account.integer("ACTNO"))), amount, amount, account.text("ACNO"),
              caption, caption, amount >= Money());
}

void sortByAmounts(RowList& lines) { lines.sort("IS_PART, DEBIT, SAMT DESC, ACNO"); }

}  // namespace statements
