#include "superseded/cash_entries/older_cash_screen.h"

#include "classes/desk.h"
#include "classes/look.h"
#include "lookups/accounts.h"
#include "lookups/transactions_lookup_acno_je.h"
#include "superseded/plain_toolbars.h"
#include "transactions/account_names.h"
#include "transactions/listings/cash_listing.h"
#include "transactions/listings/transactions_cash_disb_reports.h"

namespace superseded {

using namespace classes;
using core::Entry;
using core::EntryKind;

namespace {

transactions::CashTexts olderTextsOf(EntryKind kind) {
    transactions::CashTexts texts = transactions::textsOf(kind);
    texts.payeeInDetails = texts.payeeInList;
    texts.deleteConfirmation = "CONFIRM:  Delete " + core::nameOf(kind) + " transaction?";
    return texts;
}

// Where the list of accounts opens for what stands in the account's box.
QString beginningSought(const QString& typed) {
    if (tables::withoutTrailingBlanks(typed).size() == 5) return typed.left(4).trimmed();
    return typed.trimmed().size() == 1 ? QString() : typed.trimmed();
}

}  // namespace

OlderCashScreen::OlderCashScreen(const QString& stem, EntryKind kind)
    : CashJournalScreen(stem, kind, olderTextsOf(kind)) {
    addDetails();
    addOwnButtons();
    const PlainToolbars plain;
    addToolbar();
}

// --- Controls

void OlderCashScreen::addDetails() {
    auto* page = new QVBoxLayout(pgfOne->addPage("Details"));
    page->setSpacing(look::SmallGap);
    Fields* header = makeHeader("Amount");
    header->addWide(lblCashAccount);
    lblCashAccount->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    header->setStretch(1, 1);
    page->addLayout(header);
    editor_ = new LineEditor(ledger_.accounts(), kind_,
                             {.txtAmt = txtAmt,
                              .txtDesc = txtDesc,
                              .lookUp = [this] { tryTo([this] { lookUpAccount(); }); },
                              .addAccount = [this] { tryTo([this] { addAccount(); }); }});
    page->addWidget(editor_, 1);
    connect(editor_->boxes, &LineBoxes::entered, this, [this] { tab_stops_header(false); });
    connect(&Desk::desk(), &Desk::cursorMoved, this, [this](QWidget* now) {
        if (headerBoxes().contains(now)) tab_stops_header(true);
    });
}

QWidgetList OlderCashScreen::headerBoxes() const {
    return {txtRefNo, cntDate->txtDate, txtPayee, txtAmt, txtDesc};
}

// While a person works on the lines, the Tab key stays with them.
void OlderCashScreen::tab_stops_header(bool areOn) {
    for (QWidget* box : headerBoxes())
        box->setFocusPolicy(areOn ? Qt::StrongFocus : Qt::ClickFocus);
}

// --- Browsing

void OlderCashScreen::shown() {
    CashJournalScreen::shown();
    CashJournalScreen::switchList();
}

// The buttons are off only when the screen has begun without entries. Later on they say that there are
// none.
void OlderCashScreen::switchList() {
    const bool hasEntries = records.rowCount() > 0;
    if (hasEntries) button_control(true, {Edit, Prior, Next, Print, Delete});
    list->setSearchEnabled(hasEntries);
}

void OlderCashScreen::showLines(const Entry& entry) {
    const bool isBrowsing = de_status == Status::DEFAULT;
    if (isBrowsing) lblCashAccount->clear();
    cmdSaveAndNew->setVisible(!isBrowsing);
    if (!isReceipts()) {
        button(Add)->setToolTip(de_status == Status::ADD ? "Save Record." : "Add new record.");
        button(Edit)->setToolTip(de_status == Status::EDIT ? "Save record."
                                                           : "Edit current record.");
    }
    tab_stops_header(true);
    editor_->showEntry(entry, core::bankLineOf(entry, ledger_.cashAccount(entry.JCODE)),
                       cash_account, de_status);
}

// --- Adding and editing

void OlderCashScreen::amountLeft() {
    editor_->update_cash();
    show_cash_balance();
}

// A new description that begins an account's name becomes that name, and proposes the account; but never over
// one that stands there, nor over a line that is being changed.
void OlderCashScreen::memoLeft(bool isConfirmed) {
    const tables::Table& COA = ledger_.accounts();
    LineBoxes& boxes = *editor_->boxes;
    const bool mayPropose = isConfirmed && txtDesc->text() != memoOfLines_ && !txtDesc->isEmpty() &&
                            !boxes.hasAccount() && !editor_->lines().editing_ct_cursor();
    const auto named = mayPropose
                           ? transactions::firstAccountNamed(COA, txtDesc->text(), cash_account)
                           : std::nullopt;
    if (named) {
        txtDesc->setText(named->text(COA.field("ACNA")));
        boxes.setAccount(named->text(COA.field("ACNO")));
    }
    if (named || boxes.txtMemo->isEmpty()) boxes.txtMemo->setText(txtDesc->text());
    memoOfLines_ = txtDesc->text();
    amountLeft();
}

void OlderCashScreen::takePriorPayment() {
    const std::optional<tables::RowList::Row> chosen = pickPriorPayment();
    if (!chosen) return;
    txtPayee->setText(chosen->text("PAYEE"));
    editor_->boxes->setAccount(chosen->text("ACNO"));
    editor_->boxes->isAccountTaken();
    if (isReceipts()) return txtAmt->setFocus();
    takePriorMemo(chosen->text("DESC"));
    editor_->boxes->txtMemo->setText(chosen->text("DESC"));
    txtDesc->setFocus();
}

void OlderCashScreen::lookUpAccount() {
    LineBoxes& boxes = *editor_->boxes;
    if (focusWidget() != boxes.txtACNO && !write_buffer()) return;
    lookups::TRANSACTIONS_LOOKUP_ACNO_JE lookup(ledger_.accounts(),
                                                beginningSought(boxes.txtACNO->text()));
    lookup.run();
    boxes.takePicked(lookup.lcNewValue1);
}

void OlderCashScreen::addAccount() {
    std::optional<LOOKUP::Account> added;
    {
        const Hidden hidden(*this);
        added = lookups::addAccount();
    }
    if (added) editor_->boxes->takePicked(added->first);
}

Entry OlderCashScreen::typedEntry() const {
    Entry entry = typedHeader();
    entry.lines = editor_->lines().lines();
    return entry;
}

bool OlderCashScreen::isTyped() const {
    return CashJournalScreen::isTyped() || editor_->boxes->hasAccount();
}

// --- Saving and printing

// One objection at a time: reference and date, the line that is still in the editor, and then all lines.
bool OlderCashScreen::verify_data() {
    using At = core::Objection::At;
    constexpr auto TypedAs = core::Ledger::TypedAs::DebitsAndCredits;
    if (const auto first = ledger_.check(typedEntry(), TypedAs);
        !first.empty() && (first.front().at == At::Reference || first.front().at == At::Date))
        return isAccepted(first);
    return editor_->writePending() && isSound(TypedAs);
}

void OlderCashScreen::goToLine(core::Objection::At) { editor_->boxes->txtACNO->setFocus(); }

void OlderCashScreen::print() {
    if (isReceipts()) return transactions::CashListing(stem_, kind_, listedJournal()).run();
    transactions::TRANSACTIONS_CASH_DISB_REPORTS(stem_, listedJournal()).run();
}

}  // namespace superseded
