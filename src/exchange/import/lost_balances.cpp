#include "exchange/import/lost_balances.h"

#include "core/amount_text.h"
#include "core/asking.h"
#include "core/first_lines.h"
#include "core/written_number.h"
#include "exchange/import/totals.h"

namespace exchange {

using core::hasDigit;

namespace {

QString lineOf(const ImportRow& row, const QString& account, const QString& balance) {
    return QString("Row %1").arg(row.place + 1) +
           (account.isEmpty() ? "" : " ( " + account.left(40) + " )") + ":  " + balance.left(40);
}

QString told(const QStringList& lines, const QString& one, const QString& several) {
    if (lines.isEmpty()) return {};
    return (lines.size() == 1 ? one : several.arg(lines.size())) + "\n\n" +
           core::firstLines(lines) + "\n\n";
}

}  // namespace

void askAboutLostBalances(const Conversion& conversion) {
    QStringList unread, leftOut, debits;
    Totals totals;
    for (const ImportRow& row : conversion.rows) {
        const QString number = row.ACNO.trimmed(), name = row.ACNA.trimmed();
        if (number.isEmpty() && (!row.hasBalance() || totals.has(name, row.BB))) continue;
        totals.add(row.BB);
        if (number.isEmpty()) {
            leftOut += lineOf(row, name, core::amountText(row.BB));
            continue;
        }
        const QString account = name.isEmpty() ? number : number + " - " + name;
        if (row.isDoubtfulDebit) debits += lineOf(row, account, core::amountText(row.BB));
        // "Account", "Name", "Balance"
        const bool isHeading =
            !hasDigit(number) && !hasDigit(row.unread) && !row.unread.contains('#');
        if (!row.unread.isEmpty() && !isHeading) unread += lineOf(row, account, row.unread);
    }
    const bool isAnyLost = !unread.isEmpty() || !leftOut.isEmpty();
    if (!isAnyLost && debits.isEmpty()) return;
    const QString text =
        told(unread, "One balance in the import file can NOT be read, and counts as 0:",
             "%1 balances in the import file can NOT be read, and count as 0:") +
        told(
            leftOut,
            "One account has a balance, but no account number or no name, and will be left out:",
            "%1 accounts have a balance, but no account number or no name, and will be left out:") +
        told(debits,
             "One amount among the credits has another sign than the others, and will be imported "
             "as a DEBIT:",
             "%1 amounts among the credits have another sign than the others, and will be imported "
             "as DEBITS:");
    if (!core::asking().agree(isAnyLost ? "BALANCES CAN NOT BE IMPORTED!" : "ARE THESE DEBITS?",
                              text + "OK to proceed with importing?", core::Button::No))
        throw ImportStopped();
}

void askAboutRepeatedAccounts(const QStringList& accounts) {
    if (accounts.isEmpty()) return;
    if (!core::asking().agree(
            "ACCOUNTS ARE IN THE FILE MORE THAN ONCE!",
            "The following accounts stand on more than one row of the import file.  Each will keep "
            "only ONE of these balances:\n\n" +
                core::firstLines(accounts) +
                "\n\nIf they should have them all, click NO, add the rows up in your file, and "
                "import it again.\n\nOK to proceed with importing?",
            core::Button::No))
        throw ImportStopped();
}

}  // namespace exchange
