#include "core/ledger/shared_entries.h"

#include "core/asking.h"
#include "core/client/selected_client.h"

namespace core {

std::optional<Balances::SharedEntries> askAboutSharedEntries(const Balances& balances, int fromBook,
                                                             int toBook, Balances::Kind kind) {
    using Shared = Balances::SharedEntries;
    if (!balances.wouldCountTwice(fromBook, toBook, kind)) return Shared::CountOnce;
    const QString entries = kind == Balances::Kind::Trial ? "cash transactions"
                                                          : "cash transactions or journal entries";
    const Button answer = asking().show(
        {"ENTRIES POSTED TO BOTH BOOKS!",
         "The balances to copy include " + entries + " that are also posted to your " +
             selectedClient().gcBTD[toBook].trimmed() +
             " book.\n\nDo you wish to count them only ONCE there?\n\n"
             "Yes  leaves them out of its beginning balances.\n"
             "No  copies them too, so that they are counted TWICE.\n"
             "Cancel  copies nothing.",
         Icon::Question, Buttons::YesNoCancel});
    if (answer == Button::Cancel) return {};
    return answer == Button::Yes ? Shared::CountOnce : Shared::CountTwice;
}

}  // namespace core
