#include "core/ledger/agree_to_copy.h"

#include "core/asking.h"
#include "core/client/selected_client.h"

namespace core {

bool agreeToCopy(const Balances& balances, Balances::Copying& copying) {
    if (!balances.wouldCountTwice(copying.from, copying.to, copying.kind)) return true;
    const Button answer =
        asking().show({"ENTRIES POSTED TO BOTH BOOKS!",
                       "The balances to copy include entries that are also posted to your " +
                           selectedClient().gcBTD[copying.to].trimmed() +
                           " book.\n\nDo you wish to count them only ONCE there?\n\n"
                           "Yes  leaves them out of its beginning balances.\n"
                           "No  copies them too, so that they are counted TWICE.\n"
                           "Cancel  copies nothing.",
                       Icon::Question, Buttons::YesNoCancel});
    copying.shared = answer == Button::No ? Balances::SharedEntries::CountTwice
                                          : Balances::SharedEntries::CountOnce;
    return answer != Button::Cancel;
}

}  // namespace core
