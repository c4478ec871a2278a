// The account screen's second version. The balances are always in view, above pages for groups, prior
// years and notes. Accounts are found in the account listing, which may come first; while its settings
// are saved, this screen shows only the accounts of its search, in its order.
#pragma once

#include "superseded/chart/older_account_screen.h"
#include "superseded/listing/file_account_listing.h"

namespace superseded {

class file_account_add_edit_v2 : public OlderAccountScreen {
    Q_OBJECT

   public:
    // Runs the listing where the configuration wants that, and doesn't open when it is cancelled.
    file_account_add_edit_v2();

   private:
    QLayout* makeHead();
    void addPriorYearsPage();
    void addNotesPage();
    void addOwnButtons();

    void shown() override;
    void refreshed() override;
    void begun() override;
    void saved(Status was) override;

    void runListing(bool llStartup);
    void listAgain();
    void followListing(tables::RecordNumber otherwise);
    void setView();
    void reset();
    void lookUpAccount();

    FILE_ACCOUNT_LISTING::Outcome listing_;  // of the last time that it was open
    tables::RecordNumber justSaved_ = 0;     // in sight, whether the search finds it or not

    classes::a_lookup_button* cmdLU_ACNO;
    classes::a_label* lblFilterSet;
    classes::a_commandbutton *cmdReset, *cmdAccountListing;
};

}  // namespace superseded
