// The account listing: the chart in one of thirteen orders, narrowed by one of nine searches, with the
// balances of the highlighted account. It changes no account; one is chosen here for the account screen of
// the second version, and its key is left in gnAL_LastAcct. glAL_LSaved says whether that screen is to
// follow the listing's sort and search.
#pragma once

#include <array>

#include "classes/a_form.h"
#include "classes/lists/a_grid.h"
#include "superseded/listing/listed_chart.h"
#include "superseded/listing/search_criteria.h"

namespace superseded {

class FILE_ACCOUNT_LISTING : public classes::a_form {
    Q_OBJECT

   public:
    // llStartup: it comes before the account screen. Without an account it doesn't open.
    FILE_ACCOUNT_LISTING(const tables::Table& COA, bool llStartup);

    struct Outcome {
        bool llAddMode = false, llEditMode = false;  // the button by which it was left
        bool llExit = false;                         // the account screen is not to open
        std::optional<ListingChoices> applied;       // last; nothing when it has not opened
    } outcome;

   private:
    QLayout* makeChoices();
    QLayout* makeBalances();
    QLayout* makeButtons();

    void shown() override;
    bool eventFilter(QObject* list, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void QueryUnload() override;
    void giveUp() override;
    void leaveWithAccount();

    ListingChoices choices() const;  // as the controls stand
    void showChoices(const ListingChoices& choices);
    void searchAnew();
    void chosen();  // in one of the lists
    void set_grid();
    void set_filter();
    void showBalances();
    std::optional<tables::Record> highlighted() const;

    const tables::Table COA;
    const bool llStartup;
    ListedChart ALIST;

    bool isStepping_ = false;  // with keys through a list that is not open
    classes::a_combobox *cboSort, *cboBook, *cboFilterBy;
    SearchCriteria* criteria_;
    classes::a_grid* grdAccounts;
    std::array<classes::a_numberbox*, 5> balances_;
    classes::a_checkbox* chkSaveSettings;
};

}  // namespace superseded
