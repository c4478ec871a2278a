#include "transactions/adjustment/file_account_add_edit_grid_adj.h"

#include <QKeyEvent>

#include "classes/controls/a_journals.h"
#include "classes/controls/short_hand.h"
#include "classes/desk.h"
#include "classes/fields.h"
#include "classes/look.h"
#include "classes/storable_texts.h"
#include "core/client/selected_client.h"
#include "core/ledger/entry_numbers.h"

namespace transactions {

using namespace classes;
using core::asking;

namespace {

// Its date can't be typed here: before the client's year has begun, it is its first day.
core::Entry proposalOf(const core::Ledger& ledger) {
    core::Entry entry = ledger.proposal(core::EntryKind::JournalEntry, {});
    entry.DATE = std::max(entry.DATE, ledger.firstDay());
    return entry;
}

}  // namespace

FILE_ACCOUNT_ADD_EDIT_GRID_ADJ::FILE_ACCOUNT_ADD_EDIT_GRID_ADJ(const QString& stem,
                                                               const QString& lcACNO)
    : a_form("FILE_ACCOUNT_ADD_EDIT_GRID_ADJ", "Adjustment"),
      ledger_(stem),
      proposed_(proposalOf(ledger_)),
      cboJRL(new a_journals("cboJRL", ledger_.journals(), proposed_.kind)),
      txtRefNo(new a_textbox("txtRefNo", core::ReferenceWidth)),
      txtDesc(new a_textbox("txtDesc", 60)),
      books_(new BookBoxes(ledger_.bookCount())),
      grid_(new JournalGrid(ledger_.accounts(), {.balancesWith = {}, .fixedLines = 32})),
      edtNotes(new a_editbox("edtNotes", 250)) {
    grid_->load({{lcACNO, {}}});
    grid_->setReadOnly(false);
    grid_->grdEntries->rowsInSight = 12;
    connect(&Desk::desk(), &Desk::cursorMoved, grid_, [this](QWidget* to) {
        if (isAncestorOf(to) && !grid_->isAncestorOf(to)) grid_->cmdLookup->setEnabled(false);
    });

    auto* cmdSave = makeButton("cmdSave", "&Save", [this] { tryTo([this] { save(); }); });
    edtNotes->setFixedHeight(2 * look::fieldHeight(*edtNotes));
    auto* notes = new Fields;
    notes->add("N&otes", edtNotes);
    auto* parts = new QVBoxLayout(this);
    parts->addLayout(makeHeader());
    parts->addWidget(grid_, 1);
    parts->addLayout(notes);
    parts->addLayout(dialogButtons({cmdSave}));
}

QLayout* FILE_ACCOUNT_ADD_EDIT_GRID_ADJ::makeHeader() {
    txtRefNo->setCapitals();
    txtRefNo->setText(proposed_.REFNO);
    txtDate_ = new a_datebox("txtDate");
    txtDate_->setDate(proposed_.DATE);
    txtDate_->setReadOnly(true);
    books_->setPOST2BOOK("111");
    books_->chkBT[1]->setEnabled(false);

    auto* header = new Fields;
    header->add("&Journal Code", cboJRL);
    header->add("&Reference No", txtRefNo);
    header->add("Descr&iption", txtDesc);
    header->nextColumn();
    header->add("Date", txtDate_);
    header->add("Post to", books_);
    return header;
}

bool FILE_ACCOUNT_ADD_EDIT_GRID_ADJ::hasAmounts() const {
    return !std::ranges::all_of(grid_->lines(), &tables::Money::isZero, &core::EntryLine::AMT);
}

core::Entry FILE_ACCOUNT_ADD_EDIT_GRID_ADJ::typedEntry() const {
    core::Entry entry = proposed_;
    entry.JCODE = cboJRL->currentData().toString();
    entry.REFNO = txtRefNo->text();
    entry.DESC = txtDesc->text();
    entry.NOTES = edtNotes->toPlainText();
    entry.POST2BOOK = books_->POST2BOOK();
    entry.lines = grid_->lines();
    return entry;
}

void FILE_ACCOUNT_ADD_EDIT_GRID_ADJ::save() {
    if (!hasAmounts()) return;
    core::Entry entry = typedEntry();
    if (!core::sumOf(entry.lines).isZero()) {
        asking().tell("OUT OF BALANCE!", "The journal entry is NOT in balance.  Unable to Save!",
                      core::Icon::Stop);
        return grid_->grdEntries->go(grid_->grdEntries->currentRow());
    }
    if (!canBeStored({txtRefNo, txtDesc})) return;
    if (!asking().agree("SAVE JOURNAL ENTRY?",
                        "Save this journal entry?\n\nNOTE - This journal entry will be posted and "
                        "reflected on the chart of accounts grid when this form closes!")) {
        if (asking().agree("ABORT?", "Abort journal entry?")) release();
        return;
    }
    llPosted = isAdded(entry);
    if (llPosted) release();
}

bool FILE_ACCOUNT_ADD_EDIT_GRID_ADJ::isAdded(core::Entry& entry) {
    const std::optional<core::Objection> objection = ledger_.add(entry);
    if (!objection) return true;
    asking().show(objection->message);
    if (objection->at == core::Objection::At::Accounts) grid_->goToUnknownAccount();
    return false;
}

void FILE_ACCOUNT_ADD_EDIT_GRID_ADJ::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape || !takeBack()) a_form::keyPressEvent(event);
}

void FILE_ACCOUNT_ADD_EDIT_GRID_ADJ::QueryUnload() {
    write_buffer();  // an amount that is being typed counts
    if (!hasAmounts() ||
        asking().show(
            {"ABORT JOURNAL ENTRY?",
             "Your journal entry has not been saved!\n\nDo you wish to abort this journal "
             "entry?",
             core::Icon::Question, core::Buttons::YesNoCancel}) == core::Button::Yes)
        release();
    else if (grid_->isAncestorOf(focusWidget()))
        grid_->grdEntries->setFocus();
}

}  // namespace transactions
