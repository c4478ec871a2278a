// The screen on which the entries of one journal at a time are looked at, added, edited and deleted.
// Nothing is written before Save; then the ledger stores the entry with its lines and balances at once.
#pragma once

#include "classes/controls/book_boxes.h"
#include "classes/entry_screen.h"
#include "core/ledger/ledger.h"
#include "transactions/journal_grid.h"

namespace transactions {

class TRANSACTIONS_JOURNAL_ENTRIES : public classes::EntryScreen {
    Q_OBJECT

   public:
    // How the Visual Trial Balance opens it; the menu gives nothing.
    struct Start {
        QString mode = {};     // "ADD" or "EDIT"
        QString refacno = {};  // the account of the first line, or the entry's reference
        QString JCODE = {};
        QString HTNO = {};  // which one, where several entries have that reference
    };
    TRANSACTIONS_JOURNAL_ENTRIES(const QString& stem, Start start);

    QString lcCallForm;  // accounts::COA_GRID, when it leads back there

   private:
    void addJournalChoice();
    void addDetails();
    void addOwnButtons();

    void shown() override;
    void editRequested();
    void filterList();
    void switchList();
    void enterList();
    void refreshed() override;
    void refresh_header(const core::Entry& entry);
    void switchDetails();

    void setDefaults(tables::Record& header) override;
    bool mayEdit() override;
    void begun() override;
    void askAboutAllBooks();
    void selectFromArchive();
    core::Entry typedEntry() const;
    JournalGrid::Balances balancesWith(const core::EntryLine& line) const;

    bool isAccepted(const std::optional<core::Objection>& objection);
    bool verify_data() override;
    tables::RecordNumber writeRecord() override;
    void saved(Status was) override;
    bool mayDelete() override;
    bool erase() override;
    void print() override;
    bool isTyped() const override;
    void keyPressEvent(QKeyEvent* event) override;

    core::Ledger ledger_;
    Start start_;
    const bool archivefound;
    std::optional<core::StoredEntry> stored_;  // the one that is shown, as it was read
    core::Entry before_;                       // what an add or an edit began with
    tables::RecordNumber justEdited_ = 0;      // its lines stay as they were typed

    classes::a_combobox *cboListJRL, *cboJRL;
    classes::a_textbox *txtRefNo, *txtDesc;
    classes::a_cntdatepicker* cntDate;
    classes::BookBoxes* books_;
    classes::a_checkbox* chkStatus;
    classes::a_editbox* edtNotes;
    classes::a_commandbutton *cmdArchive, *cmdGridView;
    JournalGrid* grid_;
};

}  // namespace transactions
