#include "statements/sections.h"

namespace statements {

QString captionOf(const Row& account) {
    const QString name = account.text("ACNA");
    return name.trimmed().isEmpty() ? account.text("ACNO") : name;
}

RowList noBalanceSheetLines() {
    return RowList(
        "ACTNO N(3), BS_PART C(1), BS_SECTION C(35), ACNA C(40), GCODE C(40), BALANCE N(17,2), "
        "GAMT N(17,2), KEY N(3)");
}

Row& addBalanceSheetLine(RowList& lines, std::int64_t ACTNO, const QString& caption, Money amount) {
    const int type = core::typeOf(ACTNO);
    const Money shown = isAsset(type) ? amount : -amount;
    return lines.add(type, QString(isAsset(type) ? "1" : "2"), QString(balanceSheetSection(ACTNO)),
                     caption, caption, shown, shown, type);
}

void addNetIncomeLine(RowList& lines, Money lnNetIncome, Money amount) {
    addBalanceSheetLine(lines, core::LastEquityType,
                        lnNetIncome > Money() ? "Net Loss" : "Net Income", amount)
        .set("KEY", core::FirstIncomeType - 1);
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
