#include "superseded/screens.h"

#include "classes/screens.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "superseded/cash_entries/older_cash_screen.h"
#include "superseded/chart/file_account_add_edit_v2.h"
#include "superseded/chart/file_account_add_edit_v3.h"
#include "superseded/listing/file_account_listing.h"
#include "superseded/lookup/transactions_lookup_acno_je_v3.h"

namespace superseded {

using classes::Arguments;
using core::selectedClient;

namespace {

tables::Table selectedChart() {
    return core::openMember(selectedClient().gcFileSelected, core::Member::COA);
}

// The caption, then six for each column. What is left out stays as for accounts.
LookupCall lookupCallIn(const Arguments& arguments, const tables::Table& COA) {
    LookupCall call = LookupCall::forAccounts();
    const auto isGiven = [&](int place) { return !arguments.value(place).trimmed().isEmpty(); };
    const auto takeText = [&](int place, QString& text) {
        if (isGiven(place)) text = arguments[place];
    };
    const auto takeField = [&](int place, QByteArray& field) {
        if (isGiven(place)) field = arguments[place].trimmed().toUpper().toLatin1();
        if (!COA.findField(field))
            throw classes::BadArguments(
                QString("Argument %1 must be the name of a field of the accounts.").arg(place + 1));
    };
    takeText(0, call.lcCap);
    takeText(2, call.lcDV1);
    takeField(8, call.lcDV2);
    for (int place = 1; LookupCall::Column & column : call.columns) {
        takeField(place, column.lcLUF);
        if (isGiven(place + 2)) column.lnLUFL = arguments.number(place + 2, 1, 254);
        takeText(place + 3, column.lcGH);
        takeField(place + 4, column.lcGC);
        takeField(place + 5, column.lcLUI);
        place += 6;
    }
    return call;
}

void runLookup(const Arguments& arguments) {
    const tables::Table COA = selectedChart();
    transactions_lookup_acno_je_v3 lookup(COA, lookupCallIn(arguments, COA));
    lookup.run();
    const auto chosen = lookup.chosen();
    classes::tellResult(chosen
                            ? "lcNewValue1 = " + chosen->first + ", lcNewValue2 = " + chosen->second
                            : "Nothing was chosen.");
}

void runListing(const Arguments&) {
    FILE_ACCOUNT_LISTING listing(selectedChart(), false);
    listing.run();
    classes::tellResult("gnAL_LastAcct = " + QString::number(selectedClient().gnAL_LastAcct));
}

}  // namespace

void nameScreens() {
    classes::nameScreen<file_account_add_edit_v3>("file_account_add_edit_v3");
    classes::nameScreen<file_account_add_edit_v2>("file_account_add_edit_v2");
    classes::nameProgram("FILE_ACCOUNT_LISTING", runListing);
    classes::nameProgram("transactions_lookup_acno_je_v3", runLookup);
    for (const auto& [name, kind] :
         {std::pair("transactions_cash_receipts_v3", core::EntryKind::Receipt),
          {"transactions_cash_disbursements_v3", core::EntryKind::Disbursement}})
        classes::nameScreen(name, [kind = kind](const Arguments&) {
            return std::make_unique<OlderCashScreen>(selectedClient().gcFileSelected, kind);
        });
}

}  // namespace superseded
