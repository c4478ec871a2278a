#include "transactions/cash/cash_screen.h"

#include "classes/controls/a_journals.h"
#include "classes/look.h"
#include "classes/toolbars.h"
#include "classification/file_journals_add_edit.h"
#include "core/accounts.h"
#include "core/client/selected_client.h"
#include "core/ledger/entry_numbers.h"
#include "lookups/lookup_prior_pmts.h"
#include "transactions/account_names.h"
#include "transactions/cash/prior_payments.h"
#include "transactions/listings/cash_listing.h"

namespace transactions {

using namespace classes;
using core::asking;
using core::Entry;
using core::EntryKind;

namespace {

constexpr int Sorts = 4, SortingHeaders = 2;

a_label* boldLabel(const QString& text, const char* name) {
    auto* label = new a_label(text, name);
    label->setFont(look::bold(label->font()));
    return label;
}

}  // namespace

CashScreen::CashScreen(const QString& stem, EntryKind kind)
    : LedgerScreen(textsOf(kind).screen, textsOf(kind).caption, stem, kind,
                   {{"REFNO", "Reference #"},
                    {"DESC", "Description"},
                    {"PAYEE", textsOf(kind).payeeInList},
                    {"DATE", "Date"}}),
      texts_(textsOf(kind)) {
    table_description = texts_.caption;
    addJournalList(journalsWithBank(), Sorts);
    if (cboListJRL->count() == 0) {
        offerJournals();
        return;
    }
    list->clickable = SortingHeaders;
    // References are capitals and figures, which are wider than other texts.
    list->grdLookUp->setColumnWidth(0, list->grdLookUp->columnWidth(0) * 4 / 3);
    addDetails();
    addOwnButtons();
    addToolbar();
}

a_combobox* CashScreen::journalsWithBank() const {
    auto journals = std::make_unique<a_journals>("cboJrl", ledger_.journals(), kind_);
    for (int row = journals->count() - 1; row >= 0; --row) {
        const QString ACNO = ledger_.cashAccount(journals->itemData(row).toString());
        if (ACNO.trimmed().isEmpty() || !core::findAccount(ledger_.accounts(), ACNO))
            journals->removeItem(row);
    }
    return journals.release();
}

void CashScreen::offerJournals() {
    release();
    if (asking().agree("BANK ACCOUNT HAS NOT BEEN ASSIGNED TO A JOURNAL!", texts_.noBankAccount))
        classification::FILE_JOURNALS_ADD_EDIT(stem_).run();
}

// --- Controls

void CashScreen::addDetails() {
    auto* page = new QVBoxLayout(pgfOne->addPage("Details"));
    page->addWidget(boldLabel(texts_.details, "lblDetails"));
    auto* header = new Fields;
    page->addLayout(header);
    addHeaderFields(*header);
    header->nextColumn();
    addBalances(*header);

    auto* overGrid = new QHBoxLayout;
    overGrid->addWidget(boldLabel(texts_.distribution, "lblDistribution"));
    overGrid->addWidget(lblCashAccount = new a_label({}, "lblCashAccount"), 1);
    lblCashAccount->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    page->addSpacing(look::SmallGap);
    page->addLayout(overGrid);

    grid_ = new DistributionGrid(
        kind_, ledger_.accounts(),
        {.amount = [this] { return txtAmt->money(); },
         .tryTo = [this](const std::function<void()>& work) { return tryTo(work); }});
    page->addWidget(grid_, 1);
}

void CashScreen::addHeaderFields(Fields& fields) {
    txtRefNo = edits("REFNO", new a_textbox("txtRefNo", core::ReferenceWidth));
    txtRefNo->setCapitals();
    txtRefNo->valid = [this](LeftBy) { return isReferenceKept(); };
    fields.add("&Reference No", txtRefNo);
    fields.add("Da&te", cntDate = edits("DATE", new a_cntdatepicker("cntDate")));
    fields.add(texts_.payeeInDetails, txtPayee = edits("PAYEE", new PayeeBox("txtPayee")));

    txtAmt = edits("AMT", new a_numberbox("txtAmt"));
    txtAmt->valid = [this](LeftBy) { return amountLeft(), true; };
    cmdPriorPmts = new a_commandbutton("cmdPriorPmts", "Prior Pa&yments");
    cmdPriorPmts->setToolTip("View prior payments for this payee");
    cmdPriorPmts->setFocusPolicy(Qt::NoFocus);
    connect(cmdPriorPmts, &QPushButton::clicked, this,
            [this] { tryTo([this] { takePriorPayment(); }); });
    fields.add("$", {txtAmt, cmdPriorPmts});

    txtDesc = edits("DESC", new a_textbox("txtDesc", Distribution::MemoWidth));
    txtDesc->valid = [this](LeftBy) { return memoLeft(), true; };
    fields.add("&Memo", txtDesc);
}

void CashScreen::addBalances(Fields& fields) {
    fields.add("Post to", books_ = new BookBoxes(ledger_.bookCount()));
    books_->changed = [this] { tryTo([this] { show_cash_balance(); }); };
    for (a_checkbox* book : books_->chkBT)
        book->setFocusPolicy(Qt::NoFocus);  // typing goes on where it was
    for (int book = 1; book <= txtCashBalance.count; ++book) {
        const QByteArray name = "txtCashBalance" + QByteArray::number(book);
        auto* box = txtCashBalance[book] = new a_numberbox(name.constData(), a_numberbox::Total);
        box->setReadOnly(true);
        box->turn_on_off = false;
        auto* code = new a_label(core::selectedClient().gcBT[book]);
        fields.add(book == 1 ? "Cash Balance" : "", {box, code});
        if (book > ledger_.bookCount()) box->hide(), code->hide();
    }
}

void CashScreen::addOwnButtons() {
    Buttons* row = addRecordButtons();
    cmdSaveAndNew = new a_commandbutton("cmdSaveAndNew", "Save && Ne&w");
    cmdSaveAndNew->setToolTip("Save record and add new record.");
    cmdSaveAndNew->setFocusPolicy(Qt::NoFocus);  // behind the last line comes Save
    row->insertWidget(row->indexOf(button('A')), cmdSaveAndNew);
    connect(cmdSaveAndNew, &QPushButton::clicked, this, [this] {
        if (save()) press('A');
    });
}

// --- Browsing

void CashScreen::shown() {
    LedgerScreen::shown();
    if (auto* prints = toolbar->findChild<QWidget*>("cmdTB_Reports"))
        prints->setToolTip("Print a " + table_description + " listing");
}

bool CashScreen::is_data() {
    if (currentrecord()) return true;
    asking().tell(texts_.noEntriesTitle, texts_.noEntries, core::Icon::Information);
    return false;
}

void CashScreen::refreshed() {
    if (de_status != Status::DEFAULT) return;
    switchList();
    readCurrent();
    Entry none;
    none.JCODE = listedJournal();
    none.POST2BOOK = "100";
    showEntry(stored_ ? stored_->entry() : none);
}

void CashScreen::showEntry(const Entry& entry) {
    const bool isBrowsing = de_status == Status::DEFAULT;
    grid_->grdEntry->setReadOnly(isBrowsing);
    cmdPriorPmts->setEnabled(!isBrowsing);
    cmdSaveAndNew->setVisible(de_status == Status::ADD);

    books_->setPOST2BOOK(entry.POST2BOOK);
    grid_->distribution.load(core::distributionOf(entry, ledger_.cashAccount(entry.JCODE)));
    grid_->grdEntry->refresh();
    grid_->grdEntry->scrollToTop();
    get_cash_account(entry);
    show_cash_balance();
}

// An entry stays with the bank through which it went, also when its journal has got another one since.
// Only where that account is gone, the journal's takes its place: the entry could not be saved otherwise.
void CashScreen::get_cash_account(const Entry& entry) {
    const tables::Table& COA = ledger_.accounts();
    const QString ofJournal = ledger_.cashAccount(entry.JCODE);
    QString ACNO = core::bankAccountOf(entry, ofJournal);
    if (de_status == Status::EDIT && !core::findAccount(COA, ACNO)) ACNO = ofJournal;
    grid_->distribution.cash_account = ACNO;
    lblCashAccount->setText(texts_.cashAccount + ACNO.trimmed() + " - " +
                            shownAccountName(COA, ACNO).trimmed());
}

// As they will be after Save.
void CashScreen::show_cash_balance() {
    const tables::Money entered = de_status == Status::DEFAULT ? tables::Money() : txtAmt->money();
    const auto balances = ledger_.balancesWith(
        grid_->distribution.cash_account, kind_ == EntryKind::Receipt ? entered : -entered,
        books_->POST2BOOK(), de_status == Status::EDIT ? &*stored_ : nullptr);
    for (int book = 1; book <= balances.count; ++book)
        txtCashBalance[book]->setMoney(balances[book]);
}

// --- Adding and editing

void CashScreen::setDefaults(tables::Record& header) {
    before_ = ledger_.proposal(kind_, listedJournal(), lastAdded_ ? &*lastAdded_ : nullptr);
    header.set(header.layout().field("REFNO"), before_.REFNO);
    header.set(header.layout().field("DATE"), before_.DATE);
}

void CashScreen::begun() {
    showEntry(before_);
    memoSeen_ = txtDesc->text();
    before_ = typedEntry();
}

Entry CashScreen::typedEntry() const {
    Entry entry = before_;
    entry.REFNO = txtRefNo->text();
    entry.DATE = cntDate->date();
    entry.PAYEE = txtPayee->text();
    entry.AMT = txtAmt->money();
    entry.DESC = txtDesc->text();
    entry.POST2BOOK = books_->POST2BOOK();
    core::distribute(entry, grid_->distribution.cash_account, grid_->distribution.lines());
    return entry;
}

bool CashScreen::isReferenceKept() {
    const auto question = ledger_.duplicateReference(typedEntry());
    if (!question || asking().show(*question) == core::Button::Yes) return true;
    txtRefNo->setText({});
    return false;
}

void CashScreen::amountLeft() {
    grid_->distribution.amountEntered(txtAmt->money(), de_status == Status::ADD);
    grid_->grdEntry->refresh();
    show_cash_balance();
}

void CashScreen::memoLeft() {
    memoSeen_ = grid_->distribution.memoEntered(txtDesc->text(), txtDesc->text() != memoSeen_);
    if (memoSeen_ != txtDesc->text()) txtDesc->setText(memoSeen_);
    grid_->grdEntry->refresh();
}

void CashScreen::takePriorPayment() {
    if (txtAmt->money().isZero())
        return asking().tell("AMOUNT NOT ENTERED!", texts_.amountMissing, core::Icon::Stop);
    if (txtPayee->isEmpty())
        return asking().tell("PAYEE NOT ENTERED!", texts_.payeeMissing, core::Icon::Stop);

    using Lookup = lookups::LOOKUP_PRIOR_PMTS;
    const tables::RowList LU_DATA =
        priorPayments(stem_, txtPayee->text(), grid_->distribution.cash_account);
    Lookup lookup(LU_DATA,
                  kind_ == EntryKind::Receipt ? Lookup::For::Receipts : Lookup::For::Disbursements);
    lookup.run();
    if (lookup.llCancel) return;
    const tables::RowList::Row& chosen = LU_DATA[lookup.row];
    txtDesc->setText(memoSeen_ = chosen.text("DESC"));
    grid_->distribution.setAccount({chosen.text("ACNO"), chosen.text("ACNA")});
    grid_->grdEntry->refresh();
}

// --- Saving, deleting, printing

bool CashScreen::verify_data() { return isAccepted(ledger_.check(typedEntry())); }

void CashScreen::goToLine(core::Objection::At at) {
    const Distribution& distribution = grid_->distribution;
    if (distribution.CT_CURSOR.isEmpty()) return txtAmt->setFocus();  // leaving it brings a line
    const bool isAccount = at == core::Objection::At::Accounts;
    grid_->grdEntry->go(
        int(isAccount ? distribution.refusedLine() : distribution.CT_CURSOR.current()), "ACNO");
}

void CashScreen::saved(Status was) {
    if (was == Status::ADD) lastAdded_ = typedEntry();
    txtPayee->remember();
}

bool CashScreen::confirmDelete() {
    return EntryScreen::confirmDelete("DELETE TRANSACTION?", texts_.deleteQuestion,
                                      texts_.deleteConfirmation);
}

void CashScreen::print() { CashListing(stem_, kind_, listedJournal()).run(); }

}  // namespace transactions
