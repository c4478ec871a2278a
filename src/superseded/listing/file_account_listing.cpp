#include "superseded/listing/file_account_listing.h"

#include <QKeyEvent>

#include "accounts/account_amounts.h"
#include "classes/controls/labels.h"
#include "classes/controls/short_hand.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "core/asking.h"
#include "core/client/selected_client.h"
#include "tables/cursor.h"

namespace superseded {

using namespace classes;
using core::asking;
using core::selectedClient;

FILE_ACCOUNT_LISTING::FILE_ACCOUNT_LISTING(const tables::Table& COA, bool llStartup)
    : a_form("FILE_ACCOUNT_LISTING", "Account Listing for " + selectedClient().gcCompany),
      COA(COA),
      llStartup(llStartup),
      ALIST(COA) {
    if (!tables::Cursor(COA).next()) {
        release();
        return;
    }
    auto* lines = new QVBoxLayout(this);
    lines->addLayout(makeChoices());
    lines->addWidget(grdAccounts = new a_grid("grdAccounts"), 1);
    lines->addLayout(makeBalances());
    lines->addLayout(makeButtons());

    grdAccounts->setModel(&ALIST);
    grdAccounts->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    grdAccounts->setGrowingColumn(1);
    const int digit = fontMetrics().horizontalAdvance('0');
    grdAccounts->setColumnWidth(0, 30 * digit);  // for a group's code
    grdAccounts->setColumnWidth(3, 13 * digit);
    connect(grdAccounts, &a_grid::rowChanged, this, [this] { showBalances(); });
    connect(grdAccounts, &a_grid::doubleClicked, this, [this] {
        tryTo([this] {
            outcome.llEditMode = true;
            leaveWithAccount();
        });
    });
}

// --- Controls

QLayout* FILE_ACCOUNT_LISTING::makeChoices() {
    cboSort = new a_assetlist_sort("cboSort");
    cboFilterBy = new a_assetlist_searchby("cboFilterBy");
    cboBook = new a_combobox("cboBook");
    const core::SelectedClient& client = selectedClient();
    for (int book = 1; book <= client.gnNO_BOOKS; ++book)
        cboBook->addColumns(client.gcBT[book], client.gcBTD[book], QString::number(book));
    criteria_ = new SearchCriteria([this](LeftBy by) {
        set_filter();
        if (by != LeftBy::Enter) return true;
        if (ALIST.rowCount() > 0) grdAccounts->setFocus();
        return ALIST.rowCount() > 0;  // or another text is typed at once
    });
    cboSort->changed = cboFilterBy->changed = [this] { searchAnew(); };
    cboBook->changed = [this] { chosen(); };
    for (a_combobox* list : {cboSort, cboFilterBy, cboBook})
        list->installEventFilter(this);

    auto* fields = new Fields;
    fields->add("S&ort", {cboSort, captionInLine("Boo&k", cboBook), cboBook});
    fields->add("Search b&y", cboFilterBy);
    fields->add("Search Criteria", criteria_);
    return fields;
}

QLayout* FILE_ACCOUNT_LISTING::makeBalances() {
    auto* places = new QGridLayout;
    places->setVerticalSpacing(look::SmallGap);
    int column = 0;
    for (const auto& [name, caption] : {std::pair("txtBB", "Beginning Balance"),
                                        {"txtTR", "Cash Transactions"},
                                        {"txtTB", "Trial Balance"},
                                        {"txtJE", "Journal Entries"},
                                        {"txtEB", "Adjusted Trial Bal."}}) {
        auto* box = balances_[std::size_t(column)] = new a_numberbox(name, a_numberbox::Total);
        box->setEnabled(false);
        places->addWidget(new a_label_right_justified(caption), 0, column);
        places->addWidget(box, 1, column++);
    }
    return places;
}

QLayout* FILE_ACCOUNT_LISTING::makeButtons() {
    const auto leavesTo = [this](bool& mode) {
        return [this, &mode] { mode = true, leaveWithAccount(); };
    };
    const auto reset = [this] {
        showChoices({});
        chkSaveSettings->setChecked(false);
        criteria_->takeCursor();
        set_grid();
    };
    Buttons* row =
        dialogButtons({makeButton("cmdSelect", "&Select", [this] { leaveWithAccount(); }),
                       makeButton("cmdAdd", "&Add", leavesTo(outcome.llAddMode)),
                       makeButton("cmdEdit", "&Edit", leavesTo(outcome.llEditMode)),
                       makeButton("cmdReset", "&Reset", reset)});
    chkSaveSettings =
        new a_checkbox("chkSaveSettings", "Sa&ve settings and filter accounts in Add/Edit screen?");
    row->insertWidget(0, chkSaveSettings);
    return row;
}

// --- Opening and closing

void FILE_ACCOUNT_LISTING::shown() {
    const auto saved = savedChoices(selectedClient().gcFileSelected, selectedClient().gnNO_BOOKS);
    showChoices(saved.value_or(ListingChoices()));
    chkSaveSettings->setChecked(saved.has_value());
    criteria_->takeCursor();
    set_grid();
    if (!saved) return;
    grdAccounts->setFocus();  // or the first key would replace what was saved
    if (llStartup)
        asking().tell("SETTINGS RESTORED",
                      "The account listing settings have been restored to your saved settings!\n\n"
                      "To restore the account listing to the default, click the 'Reset' button.",
                      core::Icon::Information);
}

void FILE_ACCOUNT_LISTING::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape) a_form::keyPressEvent(event);
}

void FILE_ACCOUNT_LISTING::leaveWithAccount() {
    const std::optional<tables::Record> account = highlighted();
    selectedClient().gnAL_LastAcct = account ? int(account->integer(COA.field("PK"))) : 0;
    QueryUnload();
}

void FILE_ACCOUNT_LISTING::giveUp() {
    selectedClient().gnAL_LastAcct = 0;
    outcome.llExit = llStartup;
    QueryUnload();
}

void FILE_ACCOUNT_LISTING::QueryUnload() {
    core::SelectedClient& client = selectedClient();
    client.glAL_LSaved = chkSaveSettings->isChecked();
    const auto kept = client.glAL_LSaved ? std::optional(choices()) : std::nullopt;
    if (tryTo([&] { saveChoices(client.gcFileSelected, kept, client.gnAL_LastAcct); }) && kept)
        asking().tell(
            "ADD/EDIT SCREEN SORTED AND/OR FILTERED",
            "The Accounts Add/Edit screen will be sorted and/or filtered based on your saved "
            "settings.  To restore the Add/Edit screen back to the default settings, click the "
            "'Reset' button on the Add/Edit screen or Account Listing screen.");
    release();
}

// --- The list

ListingChoices FILE_ACCOUNT_LISTING::choices() const {
    ListingChoices choices = {cboSort->id(), cboFilterBy->id(), cboBook->currentIndex() + 1};
    criteria_->readInto(choices);
    return choices;
}

void FILE_ACCOUNT_LISTING::showChoices(const ListingChoices& choices) {
    cboSort->setId(choices.gnAL_SortBy);
    cboFilterBy->setId(choices.gnAL_FilterBy);
    cboBook->setCurrentIndex(choices.gnAL_Book - 1);
    criteria_->showFor(choices);
}

// What was sought means nothing in another order, or to another search.
void FILE_ACCOUNT_LISTING::searchAnew() {
    const ListingChoices now = choices();
    criteria_->showFor({now.gnAL_SortBy, now.gnAL_FilterBy, now.gnAL_Book, now.gnAL_FilterType});
    chosen();
}

// A click on an item leads on to the box for what is sought. A key does not: the G of "Group 3" is only its
// beginning.
void FILE_ACCOUNT_LISTING::chosen() {
    if (!isStepping_) criteria_->takeCursor();
    set_grid();
}

bool FILE_ACCOUNT_LISTING::eventFilter(QObject*, QEvent* event) {
    if (event->type() == QEvent::KeyPress) {
        isStepping_ = true;
        QMetaObject::invokeMethod(
            this, [this] { isStepping_ = false; }, Qt::QueuedConnection);
    }
    return false;
}

void FILE_ACCOUNT_LISTING::set_grid() {
    set_filter();
    grdAccounts->goToRow(ALIST.rowOf(accountWithKey(COA, selectedClient().gnAL_LastAcct)));
}

void FILE_ACCOUNT_LISTING::set_filter() {
    ALIST.list(choices());
    outcome.applied = choices();
    grdAccounts->showSorted(ALIST.sortingColumn());
    grdAccounts->goToRow(0);
    showBalances();
}

std::optional<tables::Record> FILE_ACCOUNT_LISTING::highlighted() const {
    const tables::RecordNumber number = ALIST.numberAt(grdAccounts->currentRow());
    return number ? std::optional(COA.record(number)) : std::nullopt;
}

void FILE_ACCOUNT_LISTING::showBalances() {
    const tables::Record account = highlighted().value_or(COA.newRecord());
    const core::BookFields book(COA, cboBook->currentIndex() + 1);
    const auto& [txtBB, txtTR, txtTB, txtJE, txtEB] = balances_;
    accounts::showSum(*txtBB, account, {&book.BB});
    accounts::showSum(*txtTR, account, {&book.TR});
    accounts::showSum(*txtTB, account, {&book.BB, &book.TR});
    accounts::showSum(*txtJE, account, {&book.JE});
    accounts::showSum(*txtEB, account, {&book.EB});
}

}  // namespace superseded
