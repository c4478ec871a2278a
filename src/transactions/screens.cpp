#include "transactions/screens.h"

#include "classes/screens.h"
#include "core/selected_client.h"
#include "transactions/transactions_journal_entries.h"
#include "transactions/transactions_lookup_acno_je.h"

namespace transactions {

void nameScreens() {
    const auto stem = [] { return core::selectedClient().gcFileSelected; };
    classes::nameScreen("TRANSACTIONS_JOURNAL_ENTRIES", [=](const QStringList& arguments) {
        return std::make_unique<TRANSACTIONS_JOURNAL_ENTRIES>(
            stem(), TRANSACTIONS_JOURNAL_ENTRIES::Start{arguments.value(0), arguments.value(1),
                                                        arguments.value(2), arguments.value(3)});
    });
    classes::nameScreen("TRANSACTIONS_LOOKUP_ACNO_JE", [=](const QStringList& arguments) {
        return std::make_unique<TRANSACTIONS_LOOKUP_ACNO_JE>(
            core::openMember(stem(), core::Member::COA), arguments.value(0), arguments.value(1));
    });
}

}  // namespace transactions
