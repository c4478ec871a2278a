#include "accounts/file_account_add_edit.h"

#include "accounts/account_list.h"
#include "accounts/behind_account.h"
#include "accounts/file_account_add_edit_viewgroup.h"
#include "accounts/file_account_add_edit_viewjournal.h"
#include "accounts/file_account_add_edit_viewtrans.h"
#include "classes/controls/labels.h"
#include "classes/look.h"
#include "classes/toolbars.h"
#include "core/asking.h"
#include "core/client/client_tables.h"
#include "core/client/selected_client.h"
#include "core/dates.h"
#include "core/ledger/balances.h"
#include "reports/file_account_reports_list.h"

namespace accounts {

using namespace classes;
using core::asking;
using core::Icon;
using core::selectedClient;
using tables::Edit;
using tables::Record;
using tables::RecordNumber;
using tables::Written;

namespace {

constexpr int GroupsPageNumber = 2;

void refuseToDelete() {
    asking().tell("UNABLE TO DELETE ACCOUNT NUMBER!",
                  "Since this account has current year activity (beginning balance, cash "
                  "transactions, or adjustments), you can NOT delete this account number.",
                  Icon::Stop);
}

}  // namespace

FILE_ACCOUNT_ADD_EDIT::FILE_ACCOUNT_ADD_EDIT(const QString& lcDefaultAccount)
    : EntryScreen("FILE_ACCOUNT_ADD_EDIT",
                  selectedClient().gcCompany + " - " + core::SayDate(selectedClient().gdYr_End, 10),
                  core::openMember(selectedClient().gcFileSelected, core::Member::COA),
                  {{"ACNO", "Account", numberAndName}}),
      dowhat(tables::withoutTrailingBlanks(lcDefaultAccount).toString()),
      codes_(selectedClient().gcFileSelected) {
    table_description = "account";
    nounAtEnds = "record";

    auto* account = new QVBoxLayout;
    account->setSpacing(look::Gap);
    account->addLayout(makeFields());
    account->addWidget(makePages(), 1);
    auto* sides = new QHBoxLayout;
    sides->setSpacing(2 * look::Gap);
    sides->addLayout(makeLists());
    sides->addLayout(account, 1);
    static_cast<QBoxLayout*>(layout())->addLayout(sides);

    addButtons("AENPRDC")->insertWidget(0, makeWayBack());
    addToolbar("a_toolbar_accts");
    populate_listbox();
}

// --- Controls

QLayout* FILE_ACCOUNT_ADD_EDIT::makeLists() {
    lstSortBy = new a_listbox("lstSortBy");
    lstJumpTo = new a_listbox("lstJumpTo");
    lstAccounts = new AccountList(records);
    lstSortBy->setTexts(AccountSort::names());
    lstSortBy->setCurrentRow(0);

    auto* lists = new QGridLayout;
    lists->setVerticalSpacing(look::SmallGap);
    lists->setHorizontalSpacing(look::Gap);
    // All the orders are in sight, and the whole names of the types.
    const int height = lstSortBy->sizeHintForRow(0) * (lstSortBy->count() + 1);
    const int digit = fontMetrics().horizontalAdvance('0');
    int column = 0, whole = look::Gap;
    for (const auto& [list, text, width] :
         {std::tuple(lstSortBy, "Sor&t By", 19 * digit), {lstJumpTo, "Ju&mp To", 31 * digit}}) {
        auto* caption = new a_label(text);
        caption->setBuddy(list);
        list->turn_on_off = false;
        list->setFixedSize(width, height);
        whole += width;
        lists->addWidget(caption, 0, column);
        lists->addWidget(list, 1, column++);
    }
    lstAccounts->setFixedWidth(whole);
    lstAccounts->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Ignored);  // what height is left
    lists->setRowMinimumHeight(2, look::SmallGap);
    lists->addWidget(lstAccounts, 3, 0, 1, 2);
    lists->setRowStretch(3, 1);

    connect(&records, &RecordList::modelReset, this, &FILE_ACCOUNT_ADD_EDIT::fillJumps);
    lstSortBy->changed = [this] {
        populate_listbox();
        goTo(currentrecord());
    };
    lstJumpTo->changed = [this] { jump_to(lstJumpTo->currentRow()); };
    // The item that is marked already can be chosen as well.
    const auto jumpAgain = [this] {
        const int item = lstJumpTo->currentRow();
        jumps_[std::size_t(item)].row < 0 ? lstJumpTo->setCurrentRow(item) : jump_to(item);
    };
    connect(lstJumpTo, &QListWidget::itemPressed, this, jumpAgain);
    connect(lstAccounts, &a_grid::rowChanged, this, [this](int row) {
        if (row >= 0 && records.numberAt(row) != currentrecord()) goTo(records.numberAt(row));
    });
    return lists;
}

QLayout* FILE_ACCOUNT_ADD_EDIT::makeFields() {
    txtACNO = shows("ACNO", new a_textbox("txtACNO"));
    txtACNO->setAccountNumbers();
    txtACNO->setMaximumWidth(fontMetrics().horizontalAdvance('0') * 27);  // twenty usual characters
    txtACNO->valid = [this](LeftBy) { return isNumberFree(); };
    txtACName = edits("ACNA", new a_textbox("txtACName", 40));
    auto* cboACType = edits("ACTYPE", new a_combobox("cboACType"));
    for (const core::AccountType& type : types_)
        cboACType->add(type.ACTYPE);
    cboACType->changed = [=, this] {
        chosenType_ = types_[std::size_t(cboACType->currentIndex())];
    };

    auto* fields = new Fields;
    auto* txtSetup = shows("SETUP", new a_datebox("txtSetup"));
    fields->add("Account Number", {txtACNO, captionInLine("Date Added", txtSetup), txtSetup});
    fields->add("Account Name", txtACName);
    fields->nextColumn();
    fields->add("Type", cboACType);
    fields->add("Cash Flow Section", edits("CASHFLOW", new a_cashflow("cboCashFlow")));
    return fields;
}

QWidget* FILE_ACCOUNT_ADD_EDIT::makePages() {
    pgfAccounts = new a_pageframe("pgfAccounts");
    balances_.emplace(*pgfAccounts->addPage("Ba&lances / WP Ref#'s"), COA);
    groups_.emplace(*pgfAccounts->addPage("&Groups / Sub-Groups / Notes"), codes_,
                    [this](const std::function<void()>& work) { tryTo(work); });
    for (const auto* boxes : {&balances_->boxes, &groups_->boxes})
        for (const auto& [field, box] : *boxes)
            shows(field.constData(), box);
    edits("NOTES", groups_->edtNotes);

    auto* third = new QVBoxLayout(pgfAccounts->addPage("S&upporting Document"));
    third->addWidget(document_ = new DocumentBox(DocumentBox::Of::Account));
    third->addStretch();
    shows("DOCPATH1", document_->txtDocFile);
    shows("DOCNOTES1", document_->edtDocNotes);

    const auto opens = [this](a_commandbutton* button, void (FILE_ACCOUNT_ADD_EDIT::*view)()) {
        connect(button, &QPushButton::clicked, this, view);
    };
    opens(balances_->cmdViewTrans, &FILE_ACCOUNT_ADD_EDIT::viewTransactions);
    opens(balances_->cmdViewJournal, &FILE_ACCOUNT_ADD_EDIT::viewJournalEntries);
    opens(groups_->cmdViewGroup, &FILE_ACCOUNT_ADD_EDIT::viewGroup);
    connect(pgfAccounts, &QTabWidget::currentChanged, this, [this] { Activate(); });
    return pgfAccounts;
}

QWidget* FILE_ACCOUNT_ADD_EDIT::makeWayBack() {
    cmdGridView = new a_commandbutton("cmdGridView", "&Back to Visual Trial Balance");
    if (dowhat.isEmpty()) cmdGridView->hide();
    connect(cmdGridView, &QPushButton::clicked, this, [this] {
        backToGridWith = record().text(COA.field("ACNO"));
        release();
    });
    return cmdGridView;
}

// --- The current account

void FILE_ACCOUNT_ADD_EDIT::shown() {
    EntryScreen::shown();
    lstAccounts->setFocus();
    if (dowhat == "ADD") return press('A');
    const std::optional<Record> wanted = core::findAccount(COA, dowhat);
    if (wanted && goTo(wanted->number())) press('E');
}

// The account is read again, but not the whole chart.
void FILE_ACCOUNT_ADD_EDIT::Activate() {
    if (currentrecord() && de_status == Status::DEFAULT) goTo(currentrecord());
}

void FILE_ACCOUNT_ADD_EDIT::refreshed() {
    const bool isBrowsing = de_status == Status::DEFAULT;
    for (QWidget* each :
         std::initializer_list<QWidget*>{lstSortBy, lstJumpTo, lstAccounts, cmdGridView})
        each->setEnabled(isBrowsing);
    txtACNO->setEnabled(de_status == Status::ADD);
    balances_->show(record(), de_status);
    groups_->show(de_status);
    document_->doc_controls_on_off(!isBrowsing);
    if (isBrowsing) refresh_data();
}

void FILE_ACCOUNT_ADD_EDIT::refresh_data() {
    if (COA.recordCount() != listed_) {  // another workstation has added accounts
        populate_listbox();
        if (records.rowOf(currentrecord()) < 0) return void(goTo(records.numberAt(0)));
    }
    const int row = records.rowOf(currentrecord());
    lstAccounts->goToRow(row);
    lstJumpTo->setCurrentRow(sort_.jumpOf(records.order(), row, jumps_));
    if (currentrecord() && !COA.isReadOnly() && balances_->canAddUp(record()))
        tryTo(
            [this] { core::Balances(COA, selectedClient().gnNO_BOOKS).correct(currentrecord()); });
}

void FILE_ACCOUNT_ADD_EDIT::populate_listbox() {
    listed_ = COA.recordCount();
    sort_ = AccountSort(lstSortBy->currentRow());
    records.sortByKey(sort_.key(COA));
}

void FILE_ACCOUNT_ADD_EDIT::fillJumps() {
    jumps_ = sort_.jumps(records.order());
    QStringList texts;
    for (const AccountSort::Jump& jump : jumps_)
        texts += jump.text;
    lstJumpTo->setTexts(texts);
}

void FILE_ACCOUNT_ADD_EDIT::jump_to(int item) {
    if (item < 0) return;
    const int row = jumps_[std::size_t(item)].row;
    if (row < 0) asking().tell("NO MATCH", "No items match your selection.", Icon::None);
    goTo(records.numberAt(std::max(row, 0)));
    lstJumpTo->setCurrentRow(row < 0 ? 0 : item);
}

// --- Adding and editing

void FILE_ACCOUNT_ADD_EDIT::setDefaults(Record& account) {
    const Record before = currentrecord() ? COA.record(currentrecord()) : COA.newRecord();
    account = core::newAccount(
        COA, {before.text(COA.field("ACTYPE")), int(before.integer(COA.field("ACTNO")))});
}

void FILE_ACCOUNT_ADD_EDIT::begun() { chosenType_.reset(); }

bool FILE_ACCOUNT_ADD_EDIT::isNumberFree() {
    if (txtACNO->isEmpty()) return true;
    const std::optional<Record> other = core::findAccount(COA, txtACNO->text());
    if (other) refuseNumber(*other);
    return !other;
}

void FILE_ACCOUNT_ADD_EDIT::refuseNumber(const Record& other) {
    asking().tell(
        "DUPLICATE ACCOUNT NUMBER ENTERED!",
        "WARNING - This account number has already been entered! Duplicate account numbers are not "
        "permitted.  \n\n"
        "When duplicate account numbers are entered, cash transactions and journal entries will "
        "ONLY be posted to the first account number found.\n\n"
        "The following account was found with the number you entered:\n\n" +
            numberAndName(other) + "\n\nPLEASE ENTER A NEW ACCOUNT NUMBER.",
        Icon::Stop);
    if (de_status != Status::ADD) return;
    txtACNO->setText({});
    txtACNO->setFocus();
}

bool FILE_ACCOUNT_ADD_EDIT::verify_data() {
    const auto has = [](a_textbox* box, const QString& what) {
        if (!box->isEmpty()) return true;
        asking().tell(what.toUpper() + " REQUIRED", "The " + what + " must be entered!");
        box->setFocus();
        return false;
    };
    if (de_status == Status::ADD && !has(txtACNO, "account number")) return false;
    if (!has(txtACName, "account name")) return false;
    const int set = codes_.setWithoutSubGroup(record());
    if (!set) return true;
    groups_->askForSubGroup(set);
    pgfAccounts->setActivePage(GroupsPageNumber);
    groups_->goToSubGroup(set);
    return false;
}

RecordNumber FILE_ACCOUNT_ADD_EDIT::writeRecord() {
    if (de_status == Status::EDIT) return EntryScreen::writeRecord();
    Record account = record();
    if (chosenType_) core::setType(account, *chosenType_);
    if (const std::optional<Record> other = core::appendAccount(COA, account)) {
        refuseNumber(*other);
        return 0;
    }
    ++listed_;
    return account.number();
}

// Over what others have written into the same fields. An account that one of them has deleted comes back
// only when the person says so, and never beside another one with its number.
Written FILE_ACCOUNT_ADD_EDIT::write(Record& account, Edit::Against against) {
    if (COA.record(account.number()).isDeleted()) {
        if (against == Edit::Against::Check) return Written::DeletedMeanwhile;
        if (const std::optional<Record> other = core::findAccount(COA, txtACNO->text())) {
            refuseNumber(*other);
            return Written::DeletedMeanwhile;
        }
    }
    if (chosenType_) core::setType(account, *chosenType_);
    return edit.save(account.number(), Edit::Against::Over);
}

void FILE_ACCOUNT_ADD_EDIT::saved(Status) {
    tryTo([this] { codes_.save_lups(record()); });
}

// --- Deleting

bool FILE_ACCOUNT_ADD_EDIT::mayDelete() {
    if (!hasActivity(COA, currentrecord())) return true;
    refuseToDelete();
    return false;
}

bool FILE_ACCOUNT_ADD_EDIT::confirmDelete() {
    return asking().agree("DELETE ACCOUNT?", "CONFIRM:  Delete this account number?",
                          core::Button::No);
}

bool FILE_ACCOUNT_ADD_EDIT::erase() {
    if (eraseAccount(COA, currentrecord())) return true;
    refuseToDelete();
    Activate();
    return false;
}

// --- Reports and views

void FILE_ACCOUNT_ADD_EDIT::print() { reports::FILE_ACCOUNT_REPORTS_LIST().run(); }

void FILE_ACCOUNT_ADD_EDIT::viewTransactions() {
    tables::RowList TRANS;
    asking().notice(" SELECTING TRANSACTIONS ... ", core::Asking::Notice::Staying);
    const bool isRead = !currentrecord() || tryTo([&] { TRANS = cashLinesOf(record()); });
    asking().clearNotice();
    if (!isRead) return;
    if (TRANS.isEmpty())
        return asking().tell("NO TRANSACTIONS TO DISPLAY!", "There are no transactions to display!",
                             Icon::Stop);
    FILE_ACCOUNT_ADD_EDIT_VIEWTRANS view(numberAndName(record()), std::move(TRANS));
    runView(view, true);
}

void FILE_ACCOUNT_ADD_EDIT::viewJournalEntries() {
    tables::RowList JE_CURSOR;
    if (currentrecord() && !tryTo([&] { JE_CURSOR = journalLinesOf(record()); })) return;
    if (JE_CURSOR.isEmpty())
        return asking().tell("NO JOURNAL ENTRIES", "There are no journal entries for this account.",
                             Icon::None);
    FILE_ACCOUNT_ADD_EDIT_VIEWJOURNAL view(record(), std::move(JE_CURSOR));
    runView(view, true);
}

void FILE_ACCOUNT_ADD_EDIT::viewGroup() {
    bool isGrouped = false;
    for (int set = 1; set <= GroupSets; ++set)
        isGrouped |= !record().isBlank(COA.field(groupOf(set)));
    if (!isGrouped)
        return asking().tell("NO GROUPS", "This account has no groups assigned.", Icon::None);
    std::optional<FILE_ACCOUNT_ADD_EDIT_VIEWGROUP> view;
    if (tryTo([&] { view.emplace(record(), parentWidget()->y()); })) runView(*view, false);
}

// Of the toolbar the calculator stays.
void FILE_ACCOUNT_ADD_EDIT::runView(a_form& view, bool takesMyPlace) {
    auto& buttons = static_cast<EntryToolbar&>(*toolbar);
    std::optional<Hidden> hidden;
    if (takesMyPlace) hidden.emplace(*this);
    buttons.toolbar_control("1234", true);
    buttons.show();
    view.run();
    buttons.Refresh();
}

}  // namespace accounts
