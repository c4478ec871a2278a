#include "core/ledger/agree_to_copy.h"

#include "core/amount_text.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "core/first_lines.h"

namespace core {

namespace {

using Copying = Balances::Copying;
using Shared = Balances::SharedEntries;

bool settleSharedEntries(const Balances& balances, Copying& copying) {
    if (copying.shared || !balances.wouldCountTwice(copying.from, copying.to, copying.kind))
        return true;
    const QString entries = copying.kind == Balances::Kind::Trial
                                ? "cash transactions"
                                : "cash transactions or journal entries";
    const Button answer = asking().show(
        {"ENTRIES POSTED TO BOTH BOOKS!",
         "The balances to copy include " + entries + " that are also posted to your " +
             selectedClient().gcBTD[copying.to].trimmed() +
             " book.\n\nDo you wish to count them only ONCE there?\n\n"
             "Yes  leaves them out of its beginning balances.\n"
             "No  copies them too, so that they are counted TWICE.\n"
             "Cancel  copies nothing.",
         Icon::Question, Buttons::YesNoCancel});
    if (answer != Button::Cancel)
        copying.shared = answer == Button::Yes ? Shared::CountOnce : Shared::CountTwice;
    return answer != Button::Cancel;
}

}  // namespace

bool agreeToCopy(const Balances& balances, Copying& copying) {
    if (!settleSharedEntries(balances, copying)) return false;
    const bool isAskedAnew = copying.agreed.has_value();
    copying.agreed = balances.replacedBy(copying);
    if (copying.agreed->empty()) return true;

    const SelectedClient& client = selectedClient();
    QStringList lines;
    for (const Balances::Replaced& one : *copying.agreed)
        lines << one.ACNO +
                     (one.year == 0 ? QString() : ", " + client.priorYear(one.year).trimmed()) +
                     ":  " + withSide(one.balance);
    return asking().agree(
        "OVERWRITE BALANCES?",
        QString(isAskedAnew ? "Another user has changed these balances meanwhile.\n\n" : "") +
            "Your " + client.gcBTD[copying.to].trimmed() +
            " book already has the following balances, which will be OVERWRITTEN:\n\n" +
            firstLines(lines) + "\n\nOK to overwrite them?",
        Button::No);
}

}  // namespace core
