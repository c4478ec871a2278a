#include "transactions/screens.h"

#include "classes/screens.h"
#include "core/client/selected_client.h"
#include "transactions/transactions_journal_entries.h"

namespace transactions {

using classes::Arguments;

void nameScreens() {
    const auto stem = [] { return core::selectedClient().gcFileSelected; };
    classes::nameScreen("TRANSACTIONS_JOURNAL_ENTRIES", [=](const Arguments& arguments) {
        return std::make_unique<TRANSACTIONS_JOURNAL_ENTRIES>(
            stem(), TRANSACTIONS_JOURNAL_ENTRIES::Start{arguments.value(0), arguments.value(1),
                                                        arguments.value(2), arguments.value(3)});
    });
}

}  // namespace transactions
