#include "transactions/ledger_screen.h"

#include <QKeyEvent>

#include "classes/look.h"

namespace transactions {

using namespace classes;
using core::Entry;
using core::Objection;

namespace {

constexpr int ListPage = 1;

}  // namespace

LedgerScreen::LedgerScreen(const char* name, const QString& caption, const QString& stem,
                           core::EntryKind kind, std::vector<RecordList::Column> columns)
    : EntryScreen(name, caption, core::openMember(stem, core::headersOf(kind)), std::move(columns)),
      stem_(stem),
      kind_(kind),
      ledger_(stem) {
    endsAreTold = false;
}

// --- Controls

void LedgerScreen::lineUp(std::initializer_list<QLabel*> captions) {
    int width = 0;
    for (const QLabel* caption : captions)
        width = std::max(width, caption->sizeHint().width());
    for (QLabel* caption : captions)
        caption->setMinimumWidth(width * 11 / 10 + look::SmallGap);
}

void LedgerScreen::addJournalList(a_combobox* journals, int sortable) {
    cboListJRL = journals;
    cboListJRL->turn_on_off = false;
    cboListJRL->changed = [this] {
        filterList();
        goTo(records.numberAt(0));
        switchList();
    };
    filterList();  // before the list is read, so that it is read once

    addList(sortable);
    list->sortKeepsRecord = false;
    connect(list->grdLookUp, &a_grid::headerClicked, this, [this] { switchList(); });
    auto* choice = new QHBoxLayout;
    auto* caption = new a_label_right_justified("&Journal Code", cboListJRL);
    list->lblSearch->setAlignment(caption->alignment());
    lineUp({caption, list->lblSearch});
    choice->addWidget(caption);
    choice->addWidget(cboListJRL);
    choice->addStretch();
    static_cast<QBoxLayout*>(pgfOne->page(ListPage)->layout())->insertLayout(0, choice);
}

Buttons* LedgerScreen::addRecordButtons() {
    Buttons* row = addButtons({Add, Edit, Next, Prior, Delete, Print, Cancel});
    for (const auto& [which, tip] : {std::pair(Add, "Add new record."),
                                     {Edit, "Edit current record."},
                                     {Next, "Display next record."},
                                     {Prior, "Display previous record."},
                                     {Delete, "Delete current record."},
                                     {Print, "Print current record."}})
        button(which)->setToolTip(tip);
    button(Print)->setText("Print");
    return row;
}

void LedgerScreen::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape) return EntryScreen::keyPressEvent(event);
    // It is too near at hand for a key that throws a whole entry away.
    if (de_status != Status::DEFAULT) takeBack();
}

// --- Browsing

void LedgerScreen::shown() {
    fields_on_off();
    EntryScreen::shown();
    switchList();
    enterList();
}

void LedgerScreen::filterList() {
    records.setFilter([JCODE = ledger_.headers(kind_).field("JCODE"),
                       lcJFilterValue = listedJournal().trimmed()](const tables::Record& header) {
        return header.text(JCODE).trimmed() == lcJFilterValue;
    });
}

void LedgerScreen::switchList() {
    button_control(records.rowCount() > 0, {Edit, Prior, Next, Print, Delete});
    list->setSearchEnabled(records.rowCount() > 0);
}

void LedgerScreen::enterList() {
    const bool hasEntries = records.rowCount() > 0;
    list->setSearchEnabled(hasEntries);
    (hasEntries ? list->searchBox() : cboListJRL)->setFocus();
}

void LedgerScreen::readCurrent() {
    stored_.reset();
    if (currentrecord()) stored_ = ledger_.read(kind_, currentrecord());
}

// --- Editing, saving, deleting

bool LedgerScreen::isAccepted(const std::vector<Objection>& objections) {
    if (objections.empty()) return true;
    for (const Objection& objection : objections)
        core::asking().show(objection.message);
    using At = Objection::At;
    const At at = objections.front().at;
    if (at == At::Reference) txtRefNo->setFocus();
    if (at == At::Date) cntDate->setFocus();
    if (at == At::Lines || at == At::Amounts || at == At::Accounts) goToLine(at);
    return false;
}

bool LedgerScreen::isAccepted(const std::optional<Objection>& objection) {
    return !objection || isAccepted(std::vector{*objection});
}

void LedgerScreen::tellIfInNoBook() const {
    if (!books_->POST2BOOK().contains('1')) core::asking().show(core::inNoBook(kind_));
}

bool LedgerScreen::mayEdit() {
    stored_ = ledger_.read(kind_, currentrecord());  // as it is now, like the fields
    before_ = stored_->entry();
    return isAccepted(ledger_.objectionToChanging(*stored_));
}

bool LedgerScreen::isTyped() const {
    if (de_status == Status::DEFAULT) return false;
    const Entry entry = typedEntry();
    return EntryScreen::isTyped() || entry.JCODE != before_.JCODE ||
           entry.POST2BOOK != before_.POST2BOOK || entry.lines != before_.lines;
}

tables::RecordNumber LedgerScreen::writeRecord() {
    Entry entry = typedEntry();
    const std::optional<Objection> objection = de_status == Status::ADD
                                                   ? ledger_.add(entry, reference())
                                                   : ledger_.replace(*stored_, entry);
    // A colleague was quicker than the write: the question comes once more.
    if (objection && objection->at == Objection::At::Reference)
        return verify_key() ? writeRecord() : 0;
    return isAccepted(objection) ? entry.header : 0;
}

// An entry may have gone into another journal. The list follows it there: the next Edit or Delete is for what was
// just saved.
void LedgerScreen::saved(Status) {
    const int own = cboListJRL->findData(record().text(table().field("JCODE")));
    if (own < 0 || own == cboListJRL->currentIndex()) return;
    cboListJRL->setCurrentIndex(own);
    filterList();
}

bool LedgerScreen::mayDelete() {
    // It could not be read when Next or Prior led to it.
    if (!stored_) goTo(currentrecord());
    return stored_ && isAccepted(ledger_.objectionToChanging(*stored_));
}

// Only the entry that the person has seen is deleted, not what another has made of it since.
bool LedgerScreen::erase() {
    const std::optional<Objection> objection = ledger_.remove(*stored_);
    if (isAccepted(objection)) return true;
    // Else the next one might take its place, and be deleted when he tries again.
    if (objection->at != Objection::At::File) pgfrefresh();
    return false;
}

void LedgerScreen::erased() {
    {
        const QSignalBlocker byTheProgram(pgfOne);  // or all entries would be read again
        pgfOne->setActivePage(ListPage);
    }
    enterList();
}

}  // namespace transactions
