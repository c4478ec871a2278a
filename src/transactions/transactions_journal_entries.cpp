#include "transactions/transactions_journal_entries.h"

#include <QKeyEvent>

#include "accounts/chart_run.h"
#include "classes/controls/a_journals.h"
#include "classes/look.h"
#include "core/ledger/entry_numbers.h"
#include "transactions/archive_choice.h"
#include "transactions/listing_choice.h"

namespace transactions {

using namespace classes;
using core::asking;
using core::Entry;
using core::Objection;
using tables::Record;
using tables::RecordNumber;

namespace {

constexpr auto Kind = core::EntryKind::JournalEntry;
constexpr int ListPage = 1;

QString journalOf(const a_combobox& journals) { return journals.currentData().toString(); }

QLabel* captionOf(QWidget& field) {
    const QList<QLabel*> labels = field.parentWidget()->findChildren<QLabel*>();
    return *std::ranges::find(labels, &field, &QLabel::buddy);
}

// Captions of one width, so that what follows them begins below each other.
void lineUp(std::initializer_list<QLabel*> captions) {
    int width = 0;
    for (const QLabel* caption : captions)
        width = std::max(width, caption->sizeHint().width());
    for (QLabel* caption : captions)
        caption->setMinimumWidth(width * 11 / 10 + look::SmallGap);
}

}  // namespace

TRANSACTIONS_JOURNAL_ENTRIES::TRANSACTIONS_JOURNAL_ENTRIES(const QString& stem, Start start)
    : EntryScreen("TRANSACTIONS_JOURNAL_ENTRIES", "Journal Entries",
                  core::openMember(stem, core::Member::JTH),
                  {{"REFNO", "Reference Number"}, {"DESC", "Description"}}),
      ledger_(stem),
      start_(std::move(start)),
      archivefound(core::hasArchivedEntries(stem)) {
    table_description = "Journal Entry";
    endsAreTold = closesWhileEditing = false;
    addJournalChoice();
    addDetails();
    addOwnButtons();
    addToolbar();
}

// --- Controls

void TRANSACTIONS_JOURNAL_ENTRIES::addJournalChoice() {
    cboListJRL = new a_journals("cboJRL", ledger_.journals(), Kind);
    cboListJRL->turn_on_off = false;
    cboListJRL->setCurrentIndex(std::max(0, cboListJRL->findData(start_.JCODE)));
    cboListJRL->changed = [this] {
        filterList();
        goTo(records.numberAt(0));
        switchList();
    };
    filterList();  // before the list is read, so that it is read once

    addList();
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
    connect(pgfOne, &QTabWidget::currentChanged, this, [this] {
        if (pgfOne->activePage() == ListPage) enterList();
    });
}

void TRANSACTIONS_JOURNAL_ENTRIES::addDetails() {
    auto* page = new QVBoxLayout(pgfOne->addPage("Details"));
    auto* header = new Fields;
    page->addLayout(header);
    header->add("&Journal Code", cboJRL = new a_journals("cboJRL", ledger_.journals(), Kind));
    txtRefNo = edits("REFNO", new a_textbox("txtRefNo", core::ReferenceWidth));
    txtRefNo->setCapitals();
    header->add("&Reference No", txtRefNo);
    header->add("Descr&iption", txtDesc = edits("DESC", new a_textbox("txtDesc", 60)));
    header->nextColumn();
    header->add("Da&te", cntDate = edits("DATE", new a_cntdatepicker("cntDate")));
    header->add("Post to", books_ = new BookBoxes(ledger_.bookCount()));
    books_->changed = [this] { grid_->show_acct_balance(); };
    books_->allTicked = [this] { askAboutAllBooks(); };
    header->add(chkStatus = edits("STATUS", new a_checkbox("chkStatus", "Post Jo&urnal Entry?")));
    chkStatus->setFocusPolicy(Qt::NoFocus);

    grid_ = new JournalGrid(
        ledger_.accounts(),
        {.balancesWith = [this](const core::EntryLine& line) { return balancesWith(line); },
         .tryTo = [this](const std::function<void()>& work) { return tryTo(work); }});
    page->addSpacing(look::SmallGap);
    page->addWidget(grid_, 1);

    auto* notes = new Fields;
    page->addLayout(notes);
    notes->add("N&otes", edtNotes = edits("NOTES", new a_editbox("edtNotes", 250)));
    edtNotes->setFixedHeight(2 * look::fieldHeight(*edtNotes));

    lineUp({captionOf(*cboJRL), grid_->lblAcctBalance, captionOf(*edtNotes)});

    const QList<QWidget*> withoutAccount = {cboJRL, txtRefNo, txtDesc, cntDate->txtDate, edtNotes};
    connect(qApp, &QApplication::focusChanged, grid_,
            [this, withoutAccount](QWidget*, QWidget* to) {
                if (withoutAccount.contains(to)) grid_->cmdLookup->setEnabled(false);
            });
}

void TRANSACTIONS_JOURNAL_ENTRIES::addOwnButtons() {
    Buttons* row = addButtons("AENPDTC");
    for (const auto& [letter, tip] : {std::pair('A', "Add new record."),
                                      {'E', "Edit current record."},
                                      {'N', "Display next record."},
                                      {'P', "Display previous record."},
                                      {'D', "Delete current record."},
                                      {'T', "Print current record."}})
        button(letter)->setToolTip(tip);
    button('T')->setText("Print");
    connect(button('C'), &QPushButton::clicked, this, [this] { books_->makeTabStops(); });

    row->insertWidget(
        0, cmdGridView = new a_commandbutton("cmdGridView", "&Back to Visual Trial Balance"));
    if (start_.mode.isEmpty()) cmdGridView->hide();
    connect(cmdGridView, &QPushButton::clicked, this, [this] {
        lcCallForm = accounts::COA_GRID;
        release();
    });

    cmdArchive = new a_commandbutton("cmdArchive", "Select from Archi&ve");
    cmdArchive->setFocusPolicy(Qt::NoFocus);
    grid_->addBesideBalances(cmdArchive);
    connect(cmdArchive, &QPushButton::clicked, this, [this] { selectFromArchive(); });
}

void TRANSACTIONS_JOURNAL_ENTRIES::keyPressEvent(QKeyEvent* event) {
    // Esc is too near at hand for a key that throws a whole entry away.
    if (event->key() != Qt::Key_Escape) EntryScreen::keyPressEvent(event);
}

// --- Browsing

void TRANSACTIONS_JOURNAL_ENTRIES::shown() {
    fields_on_off();
    EntryScreen::shown();
    switchList();
    enterList();
    const QString mode = std::exchange(start_.mode, {});
    if (mode == "ADD") press('A');
    if (mode == "EDIT") editRequested();
    start_ = {};
}

void TRANSACTIONS_JOURNAL_ENTRIES::editRequested() {
    const tables::Table& JTH = ledger_.headers(Kind);
    const QString REFNO = start_.refacno.trimmed().toUpper();
    RecordNumber found = 0;
    for (int row = records.find(REFNO); !found && records.matches(row, REFNO); ++row) {
        const Record header = JTH.record(records.numberAt(row));
        if (header.text(JTH.field("REFNO")).trimmed().toUpper() != REFNO) break;
        if (start_.HTNO.isEmpty() || header.text(JTH.field("HTNO")) == start_.HTNO)
            found = header.number();
    }
    goTo(found);
    press('E');
    if (!found) goTo(records.numberAt(0));
}

void TRANSACTIONS_JOURNAL_ENTRIES::filterList() {
    records.setFilter([JCODE = ledger_.headers(Kind).field("JCODE"),
                       lcJFilterValue = journalOf(*cboListJRL).trimmed()](const Record& header) {
        return header.text(JCODE).trimmed() == lcJFilterValue;
    });
}

void TRANSACTIONS_JOURNAL_ENTRIES::switchList() {
    button_control(records.rowCount() > 0, "EPNTD");
    list->setSearchEnabled(records.rowCount() > 0);
}

void TRANSACTIONS_JOURNAL_ENTRIES::enterList() {
    const bool hasEntries = records.rowCount() > 0;
    list->setSearchEnabled(hasEntries);
    (hasEntries ? list->searchBox() : cboListJRL)->setFocus();
}

void TRANSACTIONS_JOURNAL_ENTRIES::refreshed() {
    if (de_status != Status::DEFAULT) return;
    switchDetails();
    stored_.reset();
    if (currentrecord()) stored_ = ledger_.read(Kind, currentrecord());
    Entry none;
    none.POST2BOOK = "100";
    const Entry& entry = stored_ ? stored_->entry() : none;
    refresh_header(entry);
    if (std::exchange(justEdited_, 0) == currentrecord() && stored_)
        grid_->show_acct_balance();
    else
        grid_->load(entry.lines);
}

void TRANSACTIONS_JOURNAL_ENTRIES::refresh_header(const Entry& entry) {
    // Another workstation may have moved it out of the list's journal.
    const int own = cboJRL->findData(entry.JCODE);
    cboJRL->setCurrentIndex(own < 0 ? cboListJRL->currentIndex() : own);
    books_->setPOST2BOOK(entry.POST2BOOK);
}

void TRANSACTIONS_JOURNAL_ENTRIES::switchDetails() {
    const bool isBrowsing = de_status == Status::DEFAULT;
    grid_->setReadOnly(isBrowsing);
    cmdArchive->setVisible(de_status == Status::ADD && archivefound);
    cmdGridView->setEnabled(isBrowsing);
}

JournalGrid::Balances TRANSACTIONS_JOURNAL_ENTRIES::balancesWith(
    const core::EntryLine& line) const {
    if (de_status == Status::DEFAULT) return ledger_.balancesWith(line.ACNO, {}, {});
    const core::StoredEntry* edited = de_status == Status::EDIT ? &*stored_ : nullptr;
    return ledger_.balancesWith(line.ACNO, line.AMT, books_->POST2BOOK(), edited);
}

// --- Adding and editing

void TRANSACTIONS_JOURNAL_ENTRIES::setDefaults(Record& header) {
    before_ = ledger_.proposal(Kind, journalOf(*cboListJRL));
    if (!start_.refacno.trimmed().isEmpty()) before_.lines = {{start_.refacno, {}}};
    const tables::Layout& JTH = header.layout();
    header.set(JTH.field("REFNO"), before_.REFNO);
    header.set(JTH.field("DATE"), before_.DATE);
    header.set(JTH.field("STATUS"), before_.STATUS);
}

bool TRANSACTIONS_JOURNAL_ENTRIES::mayEdit() {
    stored_ = ledger_.read(Kind, currentrecord());  // as it is now, like the fields
    before_ = stored_->entry();
    return isAccepted(ledger_.objectionToChanging(*stored_));
}

void TRANSACTIONS_JOURNAL_ENTRIES::begun() {
    refresh_header(before_);
    grid_->load(before_.lines);
    switchDetails();
    if (de_status == Status::ADD) books_->makeTabStops();
    txtRefNo->setFocus();
    before_ = typedEntry();
}

Entry TRANSACTIONS_JOURNAL_ENTRIES::typedEntry() const {
    Entry entry = before_;
    const Record& header = record();
    const tables::Layout& JTH = header.layout();
    entry.REFNO = header.text(JTH.field("REFNO"));
    entry.DESC = header.text(JTH.field("DESC"));
    entry.DATE = header.date(JTH.field("DATE"));
    entry.STATUS = header.flag(JTH.field("STATUS"));
    entry.NOTES = header.text(JTH.field("NOTES"));
    entry.JCODE = journalOf(*cboJRL);
    entry.POST2BOOK = books_->POST2BOOK();
    entry.lines = grid_->lines();
    return entry;
}

bool TRANSACTIONS_JOURNAL_ENTRIES::isTyped() const {
    if (de_status == Status::DEFAULT) return false;
    const Entry entry = typedEntry();
    return EntryScreen::isTyped() || entry.JCODE != before_.JCODE ||
           entry.POST2BOOK != before_.POST2BOOK || entry.lines != before_.lines;
}

void TRANSACTIONS_JOURNAL_ENTRIES::askAboutAllBooks() {
    const bool isOn = ledger_.postsToAllBooks();
    const bool isTurned =
        isOn ? asking().agree(
                   "TURN OFF AUTO SELECTING ALL BOOKS?",
                   "Do you wish to turn off auto selecting ALL books for journal entries?")
             : asking().agree("POST TO ALL BOOKS?",
                              "Do you wish to post journal entries to ALL books in the future?");
    if (isTurned) tryTo([&] { ledger_.setPostsToAllBooks(!isOn); });
}

void TRANSACTIONS_JOURNAL_ENTRIES::selectFromArchive() {
    tryTo([this] {
        const ArchiveChoice choice = chooseArchivedEntry(journalOf(*cboJRL));
        if (!choice.llSelectIt) return;
        Entry entry;
        core::takeOver(entry, choice.entry, choice.llIncludeAmts);
        grid_->load(entry.lines);
        grid_->update_totals();
        txtDesc->setText(entry.DESC);
        edtNotes->setText(entry.NOTES);
        grid_->grdEntries->go(0);
    });
}

// --- Saving, deleting, printing

bool TRANSACTIONS_JOURNAL_ENTRIES::isAccepted(const std::optional<Objection>& objection) {
    if (!objection) return true;
    asking().show(objection->message);
    using At = Objection::At;
    if (objection->at == At::Reference) txtRefNo->setFocus();
    if (objection->at == At::Date) cntDate->setFocus();
    if (objection->at == At::Lines) grid_->grdEntries->go(grid_->grdEntries->currentRow());
    if (objection->at == At::Accounts) grid_->goToUnknownAccount();
    return false;
}

bool TRANSACTIONS_JOURNAL_ENTRIES::verify_data() {
    const std::vector<Objection> objections = ledger_.check(typedEntry());
    return objections.empty() || isAccepted(objections.front());
}

RecordNumber TRANSACTIONS_JOURNAL_ENTRIES::writeRecord() {
    Entry entry = typedEntry();
    const bool isNew = de_status == Status::ADD;
    return isAccepted(isNew ? ledger_.add(entry) : ledger_.replace(*stored_, entry)) ? entry.header
                                                                                     : 0;
}

void TRANSACTIONS_JOURNAL_ENTRIES::saved(Status was) {
    switchDetails();
    if (was == Status::EDIT) justEdited_ = currentrecord();
    if (!chkStatus->isChecked()) asking().show(core::notPosted());
}

bool TRANSACTIONS_JOURNAL_ENTRIES::mayDelete() {
    return isAccepted(ledger_.objectionToChanging(*stored_));
}

// Only the entry that the person has seen is deleted, not what another has made of it since.
bool TRANSACTIONS_JOURNAL_ENTRIES::erase() {
    if (!isAccepted(ledger_.remove(*stored_))) {
        pgfrefresh();
        return false;
    }
    records.refresh();
    {
        const QSignalBlocker byTheProgram(pgfOne);  // or all entries would be read again
        pgfOne->setActivePage(ListPage);
    }
    enterList();
    return true;
}

// The listing covers what the list shows, in its order.
void TRANSACTIONS_JOURNAL_ENTRIES::print() {
    listJournalEntries(journalOf(*cboListJRL),
                       records.sortedBy() == 0 ? ListingOrder::REFNO : ListingOrder::DESC);
}

}  // namespace transactions
