#include "transactions/transactions_journal_entries.h"

#include "accounts/chart_run.h"
#include "classes/controls/a_journals.h"
#include "classes/desk.h"
#include "classes/look.h"
#include "core/ledger/entry_numbers.h"
#include "reports/journal_entries/transactions_journal_entries_listing.h"
#include "transactions/archive/transactions_journal_entries_archive.h"

namespace transactions {

using namespace classes;
using core::asking;
using core::Entry;
using core::Objection;
using tables::Record;
using tables::RecordNumber;

namespace {

constexpr auto Kind = core::EntryKind::JournalEntry;

QString journalOf(const a_combobox& journals) { return journals.currentData().toString(); }

QLabel* captionOf(QWidget& field) {
    const QList<QLabel*> labels = field.parentWidget()->findChildren<QLabel*>();
    return *std::ranges::find(labels, &field, &QLabel::buddy);
}

}  // namespace

TRANSACTIONS_JOURNAL_ENTRIES::TRANSACTIONS_JOURNAL_ENTRIES(const QString& stem, Start start)
    : LedgerScreen("TRANSACTIONS_JOURNAL_ENTRIES", "Journal Entries", stem, Kind,
                   {{"REFNO", "Reference Number"}, {"DESC", "Description"}}),
      start_(std::move(start)),
      archivefound(core::hasArchivedEntries(stem)) {
    table_description = "Journal Entry";
    closesWhileEditing = false;
    auto* journals = new a_journals("cboJRL", ledger_.journals(), Kind);
    journals->setCurrentIndex(std::max(0, journals->findData(start_.JCODE)));
    addJournalList(journals, 2);
    addDetails();
    addOwnButtons();
    addToolbar();
}

// --- Controls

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
    books_->makeTabStops();
    books_->changed = [this] { grid_->show_acct_balance(); };
    books_->allTicked = [this] { askAboutAllBooks(); };
    header->add(chkStatus = edits("STATUS", new a_checkbox("chkStatus", "Post Jo&urnal Entry?")));
    chkStatus->setFocusPolicy(Qt::NoFocus);
    chkStatus->changed = [this] { grid_->show_acct_balance(); };

    grid_ = new JournalGrid(
        ledger_.accounts(),
        {.balancesWith = [this](const core::EntryLine& line) { return balancesWith(line); }});
    page->addSpacing(look::SmallGap);
    page->addWidget(grid_, 1);

    auto* notes = new Fields;
    page->addLayout(notes);
    notes->add("N&otes", edtNotes = edits("NOTES", new a_editbox("edtNotes", 250)));
    edtNotes->setFixedHeight(2 * look::fieldHeight(*edtNotes));

    lineUp({captionOf(*cboJRL), grid_->lblAcctBalance, captionOf(*edtNotes)});

    const QList<QWidget*> withoutAccount = {cboJRL, txtRefNo, txtDesc, cntDate->txtDate, edtNotes};
    connect(&Desk::desk(), &Desk::cursorMoved, grid_, [this, withoutAccount](QWidget* to) {
        if (withoutAccount.contains(to)) grid_->cmdLookup->setEnabled(false);
    });
}

void TRANSACTIONS_JOURNAL_ENTRIES::addOwnButtons() {
    Buttons* row = addRecordButtons();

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

// --- Browsing

void TRANSACTIONS_JOURNAL_ENTRIES::shown() {
    LedgerScreen::shown();
    const QString mode = std::exchange(start_.mode, {});
    if (mode == "ADD") press(Add);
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
    press(Edit);
    if (!found) goTo(records.numberAt(0));
}

void TRANSACTIONS_JOURNAL_ENTRIES::refreshed() {
    if (de_status != Status::DEFAULT) return;
    if (currentrecord()) switchList();  // a colleague may have saved the journal's first one
    switchDetails();
    readCurrent();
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
    const QString postedTo = chkStatus->isChecked() ? books_->POST2BOOK() : QString();
    return ledger_.balancesWith(line.ACNO, line.AMT, postedTo, edited);
}

// --- Adding and editing

void TRANSACTIONS_JOURNAL_ENTRIES::setDefaults(Record& header) {
    before_ = ledger_.proposal(Kind, listedJournal());
    if (!start_.refacno.trimmed().isEmpty()) {
        before_.lines = {{start_.refacno, {}}};
        if (!core::isPostedTo(before_.POST2BOOK, start_.book))
            before_.POST2BOOK = QString("000").replace(start_.book - 1, 1, "1");
    }
    const tables::Layout& JTH = header.layout();
    header.set(JTH.field("REFNO"), before_.REFNO);
    header.set(JTH.field("DATE"), before_.DATE);
    header.set(JTH.field("STATUS"), before_.STATUS);
}

void TRANSACTIONS_JOURNAL_ENTRIES::begun() {
    refresh_header(before_);
    grid_->load(before_.lines);
    switchDetails();
    txtRefNo->setFocus();
    before_ = typedEntry();
    filledIn_ = pattern();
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

void TRANSACTIONS_JOURNAL_ENTRIES::askAboutAllBooks() {
    const bool isOn = ledger_.postsToAllBooks();
    const QString title = isOn ? "TURN OFF AUTO SELECTING ALL BOOKS?" : "POST TO ALL BOOKS?";
    const QString question =
        isOn ? "Do you wish to turn off auto selecting ALL books for journal entries?"
             : "Do you wish to post journal entries to ALL books in the future?";
    if (asking().agree(title, question + "\n\nThis holds for everybody who works on this client."))
        tryTo([&] { ledger_.setPostsToAllBooks(!isOn); });
}

core::ArchivedEntry TRANSACTIONS_JOURNAL_ENTRIES::pattern() const {
    core::ArchivedEntry shown{{}, txtDesc->text(), edtNotes->toPlainText(), grid_->lines()};
    std::erase(shown.lines, core::EntryLine());
    return shown;
}

// A description or notes without lines are for those that are about to come, and stay.
bool TRANSACTIONS_JOURNAL_ENTRIES::mayReplacePattern() const {
    const core::ArchivedEntry typed = pattern();
    return typed.lines.empty() || typed == filledIn_ ||
           asking().agree("REPLACE WHAT YOU HAVE ENTERED?",
                          "You have already entered data for this journal entry!\n\nDo you wish to "
                          "LOSE its description, notes and lines and replace them with those of "
                          "the archived entry?",
                          core::Button::No);
}

void TRANSACTIONS_JOURNAL_ENTRIES::selectFromArchive() {
    tryTo([this] {
        TRANSACTIONS_JOURNAL_ENTRIES_ARCHIVE viewer(stem_, journalOf(*cboJRL));
        viewer.run();
        const ArchiveChoice& choice = viewer.choice;
        if (!choice.llSelectIt || !mayReplacePattern()) return;
        const core::ArchivedEntry typed = pattern();
        Entry entry;
        core::takeOver(entry, choice.entry, choice.llIncludeAmts);
        grid_->load(entry.lines);
        grid_->update_totals();
        txtDesc->setText(entry.DESC);
        edtNotes->setText(entry.NOTES);
        filledIn_ = pattern();
        if (typed.lines.empty()) {
            if (!typed.DESC.isEmpty()) txtDesc->setText(typed.DESC);
            if (!typed.NOTES.isEmpty()) edtNotes->setText(typed.NOTES);
        }
        grid_->grdEntries->go(0);
    });
}

// --- Saving and printing

void TRANSACTIONS_JOURNAL_ENTRIES::goToLine(Objection::At at) {
    if (at == Objection::At::Accounts)
        grid_->goToUnknownAccount();
    else if (at == Objection::At::Amounts)
        grid_->goToAmount();
    else
        grid_->grdEntries->go(grid_->grdEntries->currentRow());
}

bool TRANSACTIONS_JOURNAL_ENTRIES::verify_data() {
    const std::vector<Objection> objections = ledger_.check(typedEntry());
    return objections.empty() || isAccepted(objections.front());
}

void TRANSACTIONS_JOURNAL_ENTRIES::saved(Status was) {
    switchDetails();
    if (was == Status::EDIT) justEdited_ = currentrecord();
    if (!chkStatus->isChecked())
        asking().show(core::notPosted());
    else
        tellIfInNoBook();
    LedgerScreen::saved(was);
}

// The listing covers what the list shows, in its order.
void TRANSACTIONS_JOURNAL_ENTRIES::print() {
    using Order = reports::ListedEntries::Order;
    const Order order = records.sortedBy() == 0 ? Order::REFNO : Order::DESC;
    reports::TRANSACTIONS_JOURNAL_ENTRIES_LISTING(listedJournal(), order).run();
}

}  // namespace transactions
