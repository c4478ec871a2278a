#include "transactions/screens.h"

#include "classes/screens.h"
#include "core/client/selected_client.h"
#include "core/ledger/remove_entries.h"
#include "reports/journal_entries/transactions_journal_entries_listing.h"
#include "tables/cursor.h"
#include "transactions/adjustment/file_account_add_edit_grid_adj.h"
#include "transactions/archive/transactions_journal_entries_archive.h"
#include "transactions/cash/cash_screen.h"
#include "transactions/listings/cash_listing.h"
#include "transactions/listings/transactions_cash_disb_payee_list.h"
#include "transactions/listings/transactions_cash_disb_reports.h"
#include "transactions/transactions_journal_entries.h"

namespace transactions {

using classes::Arguments;
using classes::nameScreen;
using core::EntryKind;

namespace {

QString selectedStem() { return core::selectedClient().gcFileSelected; }

// The first argument of those that work on one journal.
QString journalIn(const Arguments& arguments, EntryKind kind) {
    const QString JCODE = arguments.needed(0, "the code of a journal");
    const tables::Table JRLS = core::openMember(selectedStem(), core::Member::JRLS);
    tables::Cursor journal(JRLS, "JCODE");
    if (!journal.seekWhole(JCODE) || journal.integer(JRLS.field("TYPE")) != int(kind))
        throw classes::BadArguments(JCODE + " is no " + core::nameOf(kind) + " journal.");
    return JCODE;
}

void nameJournalEntries() {
    nameScreen("FILE_ACCOUNT_ADD_EDIT_GRID_ADJ", [](const Arguments& arguments) {
        return std::make_unique<FILE_ACCOUNT_ADD_EDIT_GRID_ADJ>(
            selectedStem(), arguments.needed(0, "an account number"));
    });
    nameScreen("TRANSACTIONS_JOURNAL_ENTRIES", [](const Arguments& arguments) {
        return std::make_unique<TRANSACTIONS_JOURNAL_ENTRIES>(
            selectedStem(),
            TRANSACTIONS_JOURNAL_ENTRIES::Start{arguments.value(0), arguments.value(1),
                                                arguments.value(2), arguments.value(3)});
    });
    nameScreen("TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE", [](const Arguments& arguments) {
        return std::make_unique<TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE>(
            selectedStem(), journalIn(arguments, EntryKind::JournalEntry));
    });
    nameScreen("TRANSACTIONS_JOURNAL_ENTRIES_LISTING", [](const Arguments& arguments) {
        return std::make_unique<reports::TRANSACTIONS_JOURNAL_ENTRIES_LISTING>(
            journalIn(arguments, EntryKind::JournalEntry), reports::ListedEntries::Order::REFNO,
            arguments.flag(1));
    });
}

void nameCash() {
    for (const EntryKind kind : {EntryKind::Receipt, EntryKind::Disbursement}) {
        nameScreen(textsOf(kind).screen, [kind](const Arguments&) {
            return std::make_unique<CashScreen>(selectedStem(), kind);
        });
        nameScreen(textsOf(kind).listingScreen, [kind](const Arguments& arguments) {
            return std::make_unique<CashListing>(selectedStem(), kind, journalIn(arguments, kind),
                                                 arguments.flag(1));
        });
    }
    nameScreen("TRANSACTIONS_CASH_DISB_REPORTS", [](const Arguments& arguments) {
        return std::make_unique<TRANSACTIONS_CASH_DISB_REPORTS>(
            selectedStem(), journalIn(arguments, EntryKind::Disbursement));
    });
    nameScreen("TRANSACTIONS_CASH_DISB_PAYEE_LIST", [](const Arguments& arguments) {
        return std::make_unique<TRANSACTIONS_CASH_DISB_PAYEE_LIST>(
            selectedStem(), journalIn(arguments, EntryKind::Disbursement), arguments.flag(1));
    });
    classes::nameProgram(
        "del_ct", [](const Arguments&) { core::del_ct(); }, classes::Needs::Nothing);
}

}  // namespace

void nameScreens() {
    nameJournalEntries();
    nameCash();
}

}  // namespace transactions
